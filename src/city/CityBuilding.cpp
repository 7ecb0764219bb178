#include "city/CityBuilding.h"

#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MainCityM.h"
#include "uikit/MarkM.h"

namespace {

constexpr int kNeverOpens = 99;
constexpr float kPressed = 1.1f;
constexpr float kClosedFoot = 30;  // where a closed building's picture has its ground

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
    addPlate(plate);
    if (!MainCityM::buildingIsOpen(buildId)) addLock();
}

void CityBuilding::addPlate(float above) {
    Sprite& plate = add<Sprite>(res::picture("building_name_bg"));
    plate_ = &plate;
    plate.setName("Plate");
    plate.setPosition(size().width / 2, size().height / 2 + above);
    Sprite& sign = plate.add<Sprite>(res::picture(name() + "_icon"));
    sign.setName("Sign");
    sign.setPosition(4, 15);
    Label& label = plate.add<Label>(MainCityM::getBuildingName(buildId_), ccs::plain(17.5f, ccs::COLOR_G_WHITE));
    label.setBox({92, 22}, true);
    label.setAlign(AlignX::Center);
    label.setPosition(70, 15);
}

void CityBuilding::addLock() {
    const Vec2 middle = size().center();
    figure_->setVisible(false);
    Sprite& closed = add<Sprite>(res::picture(name() + "_closed"));
    closed_ = closed;
    closed.setZ(-1);
    closed.setPosition(middle.x, closed.size().height / 2 - kClosedFoot);
    plate_->setPicture(res::picture("building_name_off"));
    plate_->get("Sign").setGrey(true);
    lock_ = add<Sprite>(res::picture("building_lock2"));
    lock_->setPosition(middle - Vec2{0, 14});
}

void CityBuilding::setMark(bool shown) {
    constexpr float kBeside = 8;
    const Vec2 place{plate_->size().width + kBeside, plate_->size().height / 2};
    shown ? MarkM::addExclamation(*plate_, place) : MarkM::clearExclamation(*plate_);
}

void CityBuilding::setPressed(bool pressed) {
    setScale(pressed && !lock_ ? kPressed : 1);
}

std::string CityBuilding::openingTime() const {
    const int level = MainCityM::getBuildingOpenLevel(buildId_);
    return level == kNeverOpens ? getTips("str_donot_open") : getTips("level_open", {level});
}

void CityBuilding::unlock() {
    if (!lock_) return;
    for (Ref<Node>* part : {&closed_, &lock_}) {
        (*part)->remove();
        *part = nullptr;
    }
    plate_->setPicture(res::picture("building_name_bg"));
    plate_->get("Sign").setGrey(false);
    figure_->setVisible(true);
}
