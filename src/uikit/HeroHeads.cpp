#include "catalogue/HeroM.h"
#include "engine/Panel.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "uikit/UICommModule.h"

namespace {

// All places count from the lower left corner of the frame.
constexpr Size kFrame{148, 166}, kName{138, 24};
constexpr Rect kWindow{3, 61, 142, 102};  // in which the head is seen
constexpr float kMiddle = 74, kNameY = 44, kStarsY = 20, kStar = 22, kStarsApart = 25;
constexpr Vec2 kLevel{132, 64}, kCareer{16, 64}, kPlaced{12, 100};
constexpr int kMostStars = 5;

void addHead(Node& frame, int id) {
    Panel& window = frame.add<Panel>(Size{kWindow.width, kWindow.height});
    window.setClip(true);
    window.setAnchor(0, 0);
    window.setPosition(kWindow.x, kWindow.y);
    Sprite& head = window.add<Sprite>(HeroM::getIconPath(id));
    head.setAnchor(0.5f, 0);
    head.setPosition(kWindow.width / 2, -4);
}

Sprite& addBadge(Node& frame, const std::string& picture, Vec2 at) {
    Sprite& badge = frame.add<Sprite>(res::common(picture));
    badge.setPosition(at);
    return badge;
}

void addStars(Node& frame, int count) {
    for (int i = 0; i < kMostStars; ++i) {
        Sprite& star = addBadge(frame, i < count ? "comm_stars" : "comm_starBack",
                                {kMiddle + kStarsApart * static_cast<float>(i - 2), kStarsY});
        star.setSize(Size{kStar, kStar});
    }
}

}  // namespace

std::unique_ptr<Icon> UICommModule::createHeroImg(int id, int color) {
    std::unique_ptr<Icon> icon = createImgByParams({.kind = RewardEntry::Hero, .count = 1, .id = id});
    if (!icon) return nullptr;
    Sprite& frame = icon->add<Sprite>(ResM::getFrameByColor(HeroM::getLevelParam(color).grade));
    frame.setPosition(icon->size().width / 2, icon->size().height / 2);
    return icon;
}

std::unique_ptr<Label> UICommModule::createHeroNameLabel(int id, int color) {
    auto name = std::make_unique<Label>(HeroM::getDispName(id, color),
                                        ccs::outlined(17, ccs::legible(HeroM::getLevelColor(color)), 1.6f));
    name->setAlign(AlignX::Center);
    return name;
}

std::unique_ptr<Node> UICommModule::createHeroHeadImg(const HeroLook& hero) {
    auto frame = std::make_unique<Node>();
    frame->setSize(kFrame);
    addBadge(*frame, "comm_heroSimpleBack", {kFrame.width / 2, kFrame.height / 2});
    addHead(*frame, hero.id);
    Label& name = frame->attach(createHeroNameLabel(hero.id, hero.color));
    name.setBox(kName, true);
    name.setPosition(kMiddle, kNameY);
    addStars(*frame, hero.star);
    if (const std::string career = HeroM::getCareerIDIcon(hero.id); !career.empty())
        addBadge(*frame, career, kCareer).setSize(Size{30, 30});
    if (hero.level > 0) {
        Sprite& badge = addBadge(*frame, "comm_round4", kLevel);
        badge.add<Label>(std::to_string(hero.level), ccs::outlined(14, ccs::COLOR_WHITE, 1.5f))
            .setPosition(badge.size().width / 2, badge.size().height / 2);
    }
    if (hero.placed) {
        Sprite& badge = addBadge(*frame, "comm_round5", kPlaced);
        if (*hero.placed)
            badge.add<Sprite>(res::common("comm_battleSelected"))
                .setPosition(badge.size().width / 2, badge.size().height / 2);
    }
    return frame;
}
