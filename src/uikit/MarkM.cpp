#include "uikit/MarkM.h"

#include "effects/Players.h"
#include "engine/Preferences.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/ccs.h"

namespace {

constexpr int kTag = 7373, kZ = 1000;
constexpr int kPromptZ = 2000, kEffectsTag = 1000;

std::string floorOf(const Node& object) {
    return "PromptCircle" + object.name();
}

std::string markKey(const std::string& name) {
    return "MARK" + name;
}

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

Node& MarkM::createPrompt(Node& object, const std::string& text, int tag) {
    Sprite& bubble = object.add<Sprite>(res::picture("dialog_box_1"));
    Label& words = bubble.add<Label>(text, ccs::plain(18, ccs::COLOR_BLACK));
    bubble.setTag(tag);
    bubble.setZ(kPromptZ);
    bubble.setSize(Size{words.size().width + 35, 47});
    bubble.setAnchor(0, 0);
    bubble.setPosition(45, 20);
    words.setAnchor(0, 0.5f);
    words.setPosition(15, 30);
    return bubble;
}

void MarkM::addFloor(Node& object, float scale) {
    Sprite& light = object.parent()->add<Sprite>(res::common("comm_round2"));
    light.setName(floorOf(object));
    light.setPosition(object.position());
    light.setScale(scale);
    light.setZ(object.z() - 1);
    light.run(rotateBy(0.2, -30).forever());
}

void MarkM::clearFloor(Node& object) {
    if (Node* light = object.parent()->find(floorOf(object))) light->remove();
}

void MarkM::addEffects(Node& object, float scale) {
    Node& sparks = cae::PlayJsonAnim("effectTask", "task",
                                     {.node = object, .pos = object.size().center(), .scale = scale}, WrapMode::Loop);
    sparks.setTag(kEffectsTag);
}

void MarkM::clearEffects(Node& object) {
    if (Node* sparks = object.childByTag(kEffectsTag)) sparks->remove();
}

void MarkM::saveMark(const std::string& name, int value) {
    preferences::set(markKey(name), value);
    preferences::flush();
}

int MarkM::obtainMark(const std::string& name) {
    return preferences::integer(markKey(name));
}
