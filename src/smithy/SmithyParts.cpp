#include "smithy/SmithyParts.h"

#include "catalogue/AttribM.h"
#include "catalogue/ItemM.h"
#include "framework/Audio.h"

namespace {

constexpr float kSlotLight = 42;  // points across, in the effects for slots

const std::map<int, Color> kLights{
    {AttribM::HP, {0xff, 0x6a, 0x5e}},       {AttribM::Attack, {0xff, 0x9a, 0x4a}},
    {AttribM::Hit, {0x7a, 0xe8, 0x6a}},      {AttribM::Dodge, {0x6a, 0xee, 0xff}},
    {AttribM::Crit, {0xff, 0x8a, 0xd0}},     {AttribM::DeCrit, {0xe6, 0xee, 0xff}},
    {AttribM::Block, {0xd8, 0xb0, 0x8a}},    {AttribM::Break, {0xa0, 0x90, 0xe8}},
    {AttribM::Pdefense, {0x6a, 0xb0, 0xff}}, {AttribM::Mdefense, {0xc8, 0x84, 0xff}},
    {AttribM::Speed, {0xff, 0xe0, 0x5a}},
};

}  // namespace

void smithy::onPress(Behavior& screen, Node& node, std::function<void()> function) {
    node.onTouch(screen, [function = std::move(function)](const Touch& touch) {
        if (touch.began()) function();
        if (touch.ended()) Audio::playSound("SFX_002");
    });
}

Color smithy::lightOf(int gemId) {
    const auto found = kLights.find(ItemM::getDB(gemId)["Param1"].integer());
    return found == kLights.end() ? Color{} : found->second;
}

Skeleton* smithy::standingHero(const Node& screen) {
    const Node* place = screen.find("Figure");
    return place && !place->children().empty() ? dynamic_cast<Skeleton*>(place->children().front().get()) : nullptr;
}

Vec2 smithy::middleOf(const Node& place, const Node& stage) {
    return stage.fromWorld(place.worldCenter());
}

Node& smithy::lightOver(Node& stage, const Node& place, int z) {
    Node& light = stage.add<Node>();
    light.setPosition(middleOf(place, stage));
    light.setZ(z);
    return light;
}

float smithy::slotScale(const Node& place) {
    return place.size().width / kSlotLight;
}
