#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "engine/Shape.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "uikit/InfoPanels.h"

#include <array>

namespace {

struct Axis {
    int attribute;
    Vec2 label, end;     // from the middle
    const char* growth;  // the column that tells how fast a hero grows, in percent
    float most;          // what fills the axis
};
constexpr std::array kAxes{
    Axis{AttribM::HP, {0, 74}, {0, 50}, "HPGrowRate", 23400},
    Axis{AttribM::Mdefense, {94, 16}, {47.55f, 15.45f}, "MDefenseGrowRate", 3250},
    Axis{AttribM::Speed, {68, -66}, {29.39f, -40.45f}, "SpeedGrowRate", 2600},
    Axis{AttribM::Attack, {-68, -66}, {-29.39f, -40.45f}, "AttackGrowRate", 3250},
    Axis{AttribM::Pdefense, {-94, 16}, {-47.55f, 15.45f}, "PDefenseGrowRate", 3250},
};
constexpr float kLeast = 0.3f, kOfGrowth = 0.2f, kOfValue = 0.4f;  // of the axis
constexpr Size kSize{260, 180};
constexpr Vec2 kMiddle{130, 88};

/// How far the hero reaches on an axis, as a part of it.
float reach(const HeroRecord& hero, const Axis& axis) {
    const float growth = static_cast<float>(HeroM::getPubPosProp(hero.id)[axis.growth].number()) / 100;
    const int value =
        hero.basicAttr[axis.attribute] + hero.equipsAttr[axis.attribute] + hero.skillsAttr[axis.attribute];
    return kLeast + kOfGrowth * growth + kOfValue * std::min(1.0f, static_cast<float>(value) / axis.most);
}

}  // namespace

std::unique_ptr<Node> UICommModule::createHeroAttrImg(const HeroRecord& hero) {
    auto chart = std::make_unique<Node>();
    chart->setSize(kSize);
    chart->add<Sprite>(res::common("comm_attr_img")).setPosition(kMiddle);
    std::vector<Vec2> corners;
    for (const Axis& axis : kAxes) {
        corners.push_back(axis.end * reach(hero, axis));
        Label& name = chart->add<Label>(AttribM::getAttribDispName(axis.attribute), ccs::plain(15, ccs::kInk));
        name.setPosition(kMiddle + axis.label);
    }
    Shape& shape = chart->add<Shape>();
    shape.setName("Values");
    shape.polygon(corners, ccs::COLOR_G_BLUE);
    shape.setPosition(kMiddle);
    return chart;
}
