#include "uikit/MarkM.h"

#include "engine/Sprite.h"
#include "framework/ResM.h"

namespace {

constexpr int kTag = 7373, kZ = 1000;

}  // namespace

void MarkM::addExclamation(Node& object, std::optional<Vec2> pos, float scale) {
    if (object.childByTag(kTag)) return;
    const Size size = object.size();
    Sprite& dot = object.add<Sprite>(res::common("comm_excl"));
    dot.setTag(kTag);
    dot.setZ(kZ);
    dot.setScale(scale);
    dot.setPosition(pos.value_or(Vec2{size.width * 5 / 6, size.height * 5 / 6}));
}

void MarkM::clearExclamation(Node& object) {
    if (Node* dot = object.childByTag(kTag)) dot->remove();
}

bool MarkM::hasShowExclamation(const Node& object) {
    const Node* dot = object.childByTag(kTag);
    return dot && dot->visible();
}

void MarkM::changeExclamationStation(Node& object, bool shown) {
    if (Node* dot = object.childByTag(kTag)) dot->setVisible(shown);
}
