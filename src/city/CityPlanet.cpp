#include "city/CityPlanet.h"

#include "engine/Layout.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"

#include <cmath>
#include <numbers>

namespace {

constexpr float kLeast = -70, kMost = 60;  // degrees
constexpr float kFarLayer = 0.38f;         // of the planet's turn
constexpr int kBackRow = 0, kFrontRow = 1000;

struct Place {
    int buildId;
    Vec2 at;
    int row;
    float plate;
};
constexpr Place kPlaces[] = {
    {4, {1004, 1795}, kBackRow, 50},  {15, {1408, 1747}, kBackRow, 50}, {47, {605, 1714}, kBackRow, 68},
    {9, {1108, 1585}, kFrontRow, 50}, {3, {595, 1415}, kFrontRow, 50},  {20, {257, 1262}, kBackRow, 50},
    {14, {1765, 1435}, kBackRow, 50}, {6, {1540, 1170}, kFrontRow, 50}, {46, {1850, 1100}, kBackRow, 50},
};

float angleOf(Vec2 fromMiddle) {
    return std::atan2(fromMiddle.x, fromMiddle.y) * 180 / std::numbers::pi_v<float>;
}

}  // namespace

CityPlanet::CityPlanet() {
    setAnchor(0, 0);
    Node& layers = attach(layout::read(res::of("mainScene", "json", "earth")));
    near_ = &layers.get("Panel_earth1");
    ground_ = &layers.get("Panel_earth2");
    far_ = &layers.get("Panel_earth3");

    auto& crow = far_->attach(ObjectFactory::newArmature("Crow", ObjectFactory::Folder::MainScene));
    crow.setPosition(350, 1680);
    crow.setRotation(-19);
    animationOf(crow).play("Crow", WrapMode::Loop);

    const Vec2 middle = ground_->size().center();
    for (const Place& place : kPlaces) {
        CityBuilding& building = ground_->add<CityBuilding>(place.buildId, place.at, place.plate);
        building.setRotation(angleOf(place.at - middle));
        building.setZ(place.row);
        buildings_.push_back(&building);
    }
}

float CityPlanet::turned() const {
    return ground_->rotation();
}

void CityPlanet::turnTo(float degrees) {
    const float turn = std::clamp(degrees, kLeast, kMost);
    ground_->setRotation(turn);
    near_->setRotation(turn);
    far_->setRotation(turn * kFarLayer);
}

CityBuilding* CityPlanet::find(int buildId) const {
    for (CityBuilding* building : buildings_)
        if (building->buildId() == buildId) return building;
    return nullptr;
}

CityBuilding* CityPlanet::find(std::string_view menuId) const {
    for (CityBuilding* building : buildings_)
        if (building->name() == menuId) return building;
    return nullptr;
}

CityBuilding* CityPlanet::at(Vec2 world) const {
    // Of two that overlap, the one in front gets the touch.
    CityBuilding* touched = nullptr;
    for (CityBuilding* building : buildings_)
        if (building->hit(world) && (!touched || building->z() > touched->z())) touched = building;
    return touched;
}
