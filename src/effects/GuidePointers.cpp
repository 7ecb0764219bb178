#include "effects/cae.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

namespace {

constexpr float kSwing = 40;  // the way of a pointer that swings toward its target

/// How a pointer stands on one side of its target.
struct Stand {
    Vec2 away;      // from the target
    Vec2 target;    // what is added to the target
    Vec2 picture;   // where the arrow stands in the pointer
    float turn;     // of the arrow, which is drawn pointing down
    Vec2 box, far;  // where the text's box begins, and which part of its size lies between there and its middle
};

Stand standOn(cae::Side side) {
    switch (side) {
        case cae::Side::Below:
            return {{0, -1}, {}, {}, 180, {0, -40}, {0, -0.5f}};
        case cae::Side::Left:
            return {{-1, 0}, {25, 5}, {-50, -5}, -90, {-90, -5}, {-0.5f, 0}};
        case cae::Side::Right:
            return {{1, 0}, {40, 5}, {-20, -5}, 90, {20, -5}, {0.5f, 0}};
        default:
            return {{0, 1}, {}, {}, 0, {0, 40}, {0, 0.5f}};
    }
}

void addTextBox(Node& pointer, const std::string& text, const Stand& stand) {
    constexpr std::size_t kOneLine = 24;  // bytes
    constexpr float kWrap = 200;
    auto& box = pointer.add<Sprite>(res::common("comm_suspensionBox"));
    auto& label = box.add<Label>(text, ccs::plain(23));
    if (text.size() > kOneLine) label.setWrap(kWrap);
    const Size size{label.size().width + 80, label.size().height + 100};
    box.setSize(size);
    box.setPosition(stand.box + Vec2{size.width, size.height} * stand.far);
    label.setPosition(size.center());
}

}  // namespace

void cae::CreateGuideArrow(Node& node, Vec2 pos, int z) {
    auto& arrow = node.add<Sprite>(res::common("comm_guideArrow"));
    arrow.setZ(z);
    const Vec2 rest = pos + Vec2{0, 50};
    arrow.setPosition(rest);
    arrow.run(sequence({moveTo(0.8, rest + Vec2{0, 30}).ease(Ease::SineOut), moveTo(0.5, rest).ease(Ease::SineIn)})
                  .forever());
}

Node& cae::CreateArrow(const Arrow& arrow) {
    const Stand stand = standOn(arrow.direction);
    const Vec2 near = arrow.pos + stand.target + stand.away * arrow.offset, far = near + stand.away * kSwing;

    Node& pointer = arrow.node.add<Node>();
    if (!arrow.strText.empty()) addTextBox(pointer, arrow.strText, stand);
    auto& picture = pointer.add<Sprite>(res::common("comm_guideArrow"));
    picture.setRotation(stand.turn);
    picture.setPosition(stand.picture);

    pointer.setPosition(near);
    if (!arrow.strText.empty()) return pointer;
    pointer.setPosition(far + stand.away * 50);
    pointer.run(sequence({moveTo(0.5, near).ease(Ease::SineIn), moveTo(0.5, far).ease(Ease::SineOut)}).forever());
    return pointer;
}

void cae::CreateMoveArrow(Node& node, Vec2 fromPos, std::optional<Vec2> toPos) {
    constexpr float kSpeed = 100;  // points a second
    auto& hand = node.add<Sprite>(res::common("comm_arrow"));
    hand.setAnchor(0, 0);
    hand.setZ(2000);
    hand.setPosition(fromPos);
    if (toPos)
        hand.run(sequence({moveTo((*toPos - fromPos).length() / kSpeed, *toPos), place(fromPos)}).forever());
    else
        hand.run(sequence({moveBy(0.5, {30, 30}), moveBy(0.5, {-30, -30})}).forever());
}
