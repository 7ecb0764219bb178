#include "framework/SceneM.h"

#include "base/Chance.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Layout.h"
#include "engine/Panel.h"
#include "engine/Snapshot.h"
#include "engine/Stage.h"
#include "engine/Textures.h"
#include "engine/Timers.h"
#include "engine/Touch.h"
#include "framework/BackInCity.h"
#include "framework/LoadingController.h"
#include "framework/ResM.h"

#include <map>

namespace {

struct SceneParams {
    std::function<std::unique_ptr<Behavior>()> controller;
    std::function<void()> prepare;
};

struct State {
    std::map<std::string, SceneParams, std::less<>> scenes;
    Ref<Scene> curScene;
    std::unique_ptr<Scene> next;  // the loading scene that comes with the next frame
    std::string sceneName;
    std::size_t loaded = 0;  // bytes of the pictures with which the scene began
    std::map<std::string, Ref<TouchLayer>, std::less<>> uiLayers;
    std::string currCCSUIName;
    Ref<Node> globalNode, netLayer;
    std::function<std::unique_ptr<Behavior>()> makeNetLayer;
    bool dispatching = true;
    std::vector<Handle> locks;
};
State& state = *new State();  // never freed, because touch locks that end with the program still come here

// So many bytes of pictures may come to those with which a scene has begun.
constexpr std::size_t kRoomForScreens = 42'000'000;
constexpr double kLastDrawn = 0.1;  // seconds after which a new screen is drawn, and a closed one no longer
// The main city shows these screens at all times.
constexpr std::string_view kCityLayers[] = {"UIChat", "UIMainMenu", "UIRoleFrame"};

/// Lifts a window over those that are open.
Opening inFront(Opening opening) {
    if (opening.z < Opening::kWindow || opening.z >= Opening::kOverAll) return opening;
    for (const auto& [name, layer] : state.uiLayers) {
        if (!layer || layer->z() >= Opening::kOverAll) continue;
        opening.z = std::max(opening.z, layer->z());
        opening.priority = std::min(opening.priority.value_or(0), layer->priority());
    }
    return opening;
}

void applyTouches() {
    std::erase_if(state.locks, [](const Handle& lock) { return !lock.running(); });
    const bool on = state.dispatching && state.locks.empty();
    if (on != touches::enabled()) echoInfo("touches {}", on ? "on" : "off");
    touches::setEnabled(on);
}

/// Called when a screen has opened or closed. If all pictures together take too much memory, it frees those that nobody
/// has asked for or seen since. A fight keeps what was loaded for it, so that no blow has to wait for its pictures.
void makeRoom() {
    if (!state.curScene) return;
    timers::after(*state.curScene, kLastDrawn,
                  [change = stage::frameNumber()] { pictures::keepWithin(state.loaded + kRoomForScreens, change); });
}

/// Lets a screen take the touches that begin beside its widgets, also outside the design.
void swallowTouches(Node& root) {
    root.setTouchable(true);
    Panel& behind = root.add<Panel>(Size{1000, 1000});
    behind.setPosition(root.size().center());
    behind.setZ(-9999);
    behind.setTouchable(true);
}

}  // namespace

void SceneM::setSceneParams(std::string_view scene, std::function<std::unique_ptr<Behavior>()> controller,
                            std::function<void()> prepare) {
    state.scenes[std::string(scene)] = {std::move(controller), std::move(prepare)};
}

void SceneM::removeSceneParams(std::string_view scene) {
    if (auto found = state.scenes.find(scene); found != state.scenes.end()) state.scenes.erase(found);
}

std::unique_ptr<Behavior> SceneM::getSceneController(std::string_view scene) {
    auto found = state.scenes.find(scene);
    return found == state.scenes.end() ? nullptr : found->second.controller();
}

void SceneM::run(std::string_view scene) {
    auto found = state.scenes.find(scene);
    if (found == state.scenes.end()) {
        echoError("error scene!!!! {}", scene);
        return;
    }
    res::forgetAdded(scene);
    if (found->second.prepare) found->second.prepare();
    auto loading = std::make_unique<Scene>();
    loading->setName("loadingScene");
    addComponent<LoadingController>(*loading, std::string(scene));
    if (!std::exchange(state.next, std::move(loading)))
        stage::later([] { replaceScene(std::exchange(state.next, nullptr)); });
}

bool SceneM::isChanging() {
    return state.next != nullptr;
}

void SceneM::replaceScene(std::unique_ptr<Scene> scene) {
    if (scene) stage::replace(std::move(scene));
}

void SceneM::pushScene(std::unique_ptr<Scene> scene) {
    if (!scene) return;
    state.curScene = *scene;
    stage::push(std::move(scene));
}

void SceneM::popScene() {
    stage::pop();
    state.curScene = stage::current();
}

std::unique_ptr<Scene> SceneM::wrapSceneWithTransition(std::unique_ptr<Scene> scene, std::string_view name,
                                                       double seconds, TransitionOptions options) {
    Scene* old = stage::current();
    if (!scene || !old) return scene;
    std::string way = upper(name);
    if (way == "RANDOM") {
        const auto all = Transition::names();
        way = all[static_cast<std::size_t>(chance::between(0, static_cast<int>(all.size()) - 1))];
    }
    auto transition =
        Transition::make(way, seconds, snapshot(*old, {0, 0, old->size().width, old->size().height}), options);
    if (!transition) echoError("SceneM.wrapSceneWithTransition() - invalid transitionType {}", name);
    scene->setTransition(std::move(transition));
    return scene;
}

const std::string& SceneM::getCurSceneName() {
    return state.sceneName;
}
Scene& SceneM::curScene() {
    return *state.curScene;
}
bool SceneM::hasScene() {
    return static_cast<bool>(state.curScene);
}

void SceneM::pushTempRes(std::string_view path, std::string_view kind) {
    if (!state.sceneName.empty()) res::addPathToGroup(state.sceneName, kind, path);
}

void SceneM::handOver(std::unique_ptr<Scene> scene, std::string_view name) {
    // Controllers open screens in their onAwake, and these need a current scene.
    state.curScene = *scene;
    const Ref<Scene> loading(stage::current());
    // If the controller fails, the player still gets a scene, and can leave it.
    stage::guard([&] { GameObject::of(*scene).addComponent(name, getSceneController(name)); });
    if (state.next || loading != stage::current()) return;  // the controller has asked for another scene
    setDispatchEvents(true);
    state.sceneName = name;
    state.loaded = pictures::memory();
    echoInfo("scene {}", name);
    replaceScene(std::move(scene));
}

void SceneM::forgetUILayers() {
    state.uiLayers.clear();
}

Node& SceneM::createGlobalNode() {
    if (!state.globalNode) {
        state.globalNode = stage::overlay().add<Node>();
        state.globalNode->setAnchor(0, 0);
    }
    return *state.globalNode;
}

Node& SceneM::globalNode() {
    return *state.globalNode;
}

void SceneM::setNetLayer(std::function<std::unique_ptr<Behavior>()> spinner) {
    state.makeNetLayer = std::move(spinner);
}

void SceneM::createNetLayer() {
    if (state.netLayer || !state.makeNetLayer) return;
    state.netLayer = createGlobalNode().add<ColorLayer>(Color{0, 0, 0, 125});
    GameObject::of(*state.netLayer).addComponent("NetLayer", state.makeNetLayer());
}

void SceneM::destroyNetLayer() {
    if (state.netLayer) state.netLayer->remove();
    state.netLayer = nullptr;
}

bool SceneM::isNetLayerOpen() {
    return static_cast<bool>(state.netLayer);
}

Node& SceneM::addCCSUI(std::string_view layout, std::string_view name, Opening opening) {
    if (!state.curScene) return inert<Node>();
    if (isOpen(name)) {
        echoInfo("ui have been added: {}", name);
        return inert<Node>();
    }
    echoInfo("open {} from {}", name, layout);
    std::unique_ptr<Node> read = layout::read(layout);
    if (!read) return inert<Node>();
    opening = inFront(opening);
    auto layer = std::make_unique<TouchLayer>(opening.priority.value_or(0));
    Node& root = layer->attach(std::move(read));
    root.setName(std::string(name));
    if (opening.touch) {
        swallowTouches(root);
        NotificationCenter::postEvent(ScreensCovered{});
    }
    layer->setZ(opening.z);
    state.uiLayers[std::string(name)] = *layer;
    state.currCCSUIName = name;
    state.curScene->attach(std::move(layer));
    makeRoom();
    return root;
}

bool SceneM::isOpen(std::string_view name) {
    return getCCSUI(name) != nullptr;
}

bool SceneM::isCovered() {
    const auto& all = curScene().children();
    return std::ranges::any_of(all, [](const std::unique_ptr<Node>& child) {
        const auto* layer = dynamic_cast<const TouchLayer*>(child.get());
        return layer && (layer->swallows() || (!layer->children().empty() && layer->children().front()->touchable()));
    });
}

TouchLayer* SceneM::getCCSUI(std::string_view name) {
    auto found = state.uiLayers.find(name);
    return found == state.uiLayers.end() ? nullptr : found->second.pointer();
}

const std::string& SceneM::getCurrCCSUIName() {
    return state.currCCSUIName;
}

void SceneM::destroyCCSUI(std::string_view name) {
    auto found = state.uiLayers.find(name);
    if (found == state.uiLayers.end()) return;
    echoInfo("close {}", name);
    const Ref<TouchLayer> layer = found->second;
    if (state.currCCSUIName == name) state.currCCSUIName.clear();
    state.uiLayers.erase(found);
    if (!layer) return;
    layer->remove();
    makeRoom();
}

void SceneM::destroyAllCCSUI() {
    while (!state.uiLayers.empty()) destroyCCSUI(std::string(state.uiLayers.begin()->first));
}

void SceneM::destroyCurrCCSUI() {
    destroyCCSUI(std::string(state.currCCSUIName));
}

void SceneM::returnMainCCSUI() {
    std::vector<std::string> open;
    for (auto& [name, layer] : state.uiLayers)
        if (std::ranges::find(kCityLayers, name) == std::end(kCityLayers)) open.push_back(name);
    const std::string current = state.currCCSUIName;
    for (const std::string& name : open) destroyCCSUI(name);
    NotificationCenter::postEvent(BackInCity{});
    state.currCCSUIName = current;
}

void SceneM::setDispatchEvents(bool on) {
    state.dispatching = on;
    applyTouches();
}

Handle SceneM::lockTouches(Owner& owner) {
    Handle lock = owner.own(applyTouches);
    state.locks.push_back(lock);
    applyTouches();
    return lock;
}

void SceneM::giveTouchesBack() {
    for (const Handle& lock : std::exchange(state.locks, {})) lock.end();
    setDispatchEvents(true);
}
