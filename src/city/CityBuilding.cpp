#include "city/CityBuilding.h"

#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/Sprite.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MainCityM.h"
#include "uikit/MarkM.h"

namespace {

constexpr int kNeverOpens = 99;
constexpr float kPressed = 1.1f;
constexpr Color kClosed{206, 218, 255};

std::string explainClosed(int buildId) {
    const int level = MainCityM::getBuildingOpenLevel(buildId);
    return level == kNeverOpens ? getTips("str_donot_open") : getTips("level_open", {level});
}

}  // namespace

CityBuilding::CityBuilding(int buildId, Vec2 place, float plate) : buildId_(buildId) {
    const std::string& name = MainCityM::getBuildingEnName(buildId);
    setName(name);
    setTag(buildId);
    setPosition(place);
    figure_ = &attach(ObjectFactory::newArmature(name, ObjectFactory::Folder::MainScene));
    setSize(figure_->size());
    figure_->setPosition(size().width / 2, 0);
    animationOf(*figure_).play(name, WrapMode::Loop);
    if (!MainCityM::buildingIsOpen(buildId)) addLock();
    addPlate(plate);
    if (bubble_) bubble_->setPosition(size().width / 2, size().height / 2 + plate + 22);
}

void CityBuilding::addPlate(float above) {
    Node& plate = add<Sprite>(res::picture("building_name_bg"));
    plate_ = &plate;
    plate.setName("Plate");
    plate.setPosition(size().width / 2, size().height / 2 + above);
    plate.add<Sprite>(res::picture(name() + "_icon")).setPosition(4, 15);
    Label& label = plate.add<Label>(MainCityM::getBuildingName(buildId_), ccs::plain(17.5f, ccs::COLOR_G_WHITE));
    label.setBox({92, 22}, true);
    label.setAlign(AlignX::Center);
    label.setPosition(70, 15);
}

void CityBuilding::addLock() {
    figure_->setGrey(true);
    figure_->setColor(kClosed);
    figure_->pauseActions();
    animationOf(*figure_).stop();
    const Vec2 middle{size().width / 2, size().height / 2};
    lock_ = add<Sprite>(res::picture("building_lock2"));
    lock_->setPosition(middle - Vec2{0, 14});

    Node& bubble = add<Node>();
    bubble_ = bubble;
    bubble.setName("Bubble");
    bubble.setZ(2000);
    bubble.setVisible(false);
    auto label = std::make_unique<Label>(explainClosed(buildId_), ccs::plain(18, ccs::COLOR_BLACK));
    Panel& ground = bubble.add<Panel>(Size{label->size().width + 35, 47});
    ground.setBackground(res::picture("dialog_box_1"));
    ground.setAnchor(0.5f, 0);
    label->setPosition(ground.size().width / 2, 30);
    ground.attach(std::move(label));
}

void CityBuilding::setMark(bool shown) {
    constexpr float kBeside = 8;
    const Vec2 place{plate_->size().width + kBeside, plate_->size().height / 2};
    shown ? MarkM::addExclamation(*plate_, place) : MarkM::clearExclamation(*plate_);
}

void CityBuilding::setPressed(bool pressed) {
    if (bubble_) return bubble_->setVisible(pressed);
    setScale(pressed ? kPressed : 1);
}

void CityBuilding::unlock() {
    if (!lock_) return;
    lock_->remove();
    bubble_->remove();
    lock_ = nullptr;
    bubble_ = nullptr;
    figure_->setGrey(false);
    figure_->setColor({});
    animationOf(*figure_).play(name(), WrapMode::Loop);
}
