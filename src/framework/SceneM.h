#pragma once

#include "engine/Layers.h"
#include "engine/Transition.h"
#include "framework/Behavior.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

/// Posted when a change of scene begins: tips and the dialog make way.
inline constexpr const char* leavingScene = "leavingScene";

/// The scenes and the screens that lie over them. Every change of scene goes through the loading scene.
namespace SceneM {

/// A scene registers its controller, and what adds to its resources before they are loaded (`res::addToGroup`): the
/// player's captain, the fighters of the coming battle.
void setSceneParams(std::string_view scene, std::function<std::unique_ptr<Behavior>()> controller,
                    std::function<void()> prepare = {});
void removeSceneParams(std::string_view scene);
std::unique_ptr<Behavior> getSceneController(std::string_view scene);

void run(std::string_view scene);
void replaceScene(std::unique_ptr<Scene> scene);
/// Over the running one, which waits until it is popped.
void pushScene(std::unique_ptr<Scene> scene);
void popScene();
/// Lets a scene come over the running one as the name tells ("FADE", "slideInL", "RANDOM"); `replaceScene` starts it.
std::unique_ptr<Scene> wrapSceneWithTransition(std::unique_ptr<Scene> scene, std::string_view name,
                                               double seconds = 0.2, TransitionOptions options = {});
/// The scene handed over last, by both names: while the next one loads it is still the old one.
const std::string& getCurSceneName();
const std::string& getLastSceneName();
/// The scene that screens are opened over; inert before the first one is handed over.
Scene& curScene();
bool hasScene();

/// Another file for what the current scene loads when it is begun again; the kind is one of the resource table's.
void pushTempRes(std::string_view path, std::string_view kind);

// For the loading scene: the last step of a change, and the screens that go with the old scene.
void handOver(std::unique_ptr<Scene> scene, std::string_view name);
void forgetUILayers();

/// The node above every scene. What stands on it outlives them.
Node& createGlobalNode();
Node& globalNode();

/// The communication spinner: nothing can be touched while it turns. One at a time. The connection says what it is.
void setNetLayer(std::function<std::unique_ptr<Behavior>()> spinner);
void createNetLayer();
void destroyNetLayer();
bool isNetLayerOpen();

bool isOpen(std::string_view name);
struct Opening {
    bool touch = true;  // takes every touch, also beside the screen
    std::optional<int> priority = {};
    int z = 500;
};
/// Opens a layout as a screen over the current scene and gives its root. What can't be opened (no scene, that name is
/// open, a broken layout) gives an inert root: components added to it run no hooks. `isOpen` tells.
Node& addCCSUI(std::string_view layout, std::string_view name, Opening opening = {});
/// With its controller, which gets what follows; nothing when refused:
/// `SceneM::open<UIBagController>("res/asset/common/atlas/bag/uiBag.json", "UIBagTab", {}, state);`
template <class T, class... Arguments>
T* open(std::string_view layout, std::string_view name, Opening opening = {}, Arguments&&... arguments) {
    if (isOpen(name)) return nullptr;
    Node& root = addCCSUI(layout, name, opening);
    return isOpen(name) ? addComponent<T>(root, std::forward<Arguments>(arguments)...) : nullptr;
}
void destroyCCSUI(std::string_view name);
void destroyAllCCSUI();
void destroyCurrCCSUI();
/// Closes all but the main city's chat, menu and player frame.
void returnMainCCSUI();
/// The layer that holds the root; nothing when it isn't open.
TouchLayer* getCCSUI(std::string_view name);
/// The one opened last; empty when that was closed.
const std::string& getCurrCCSUIName();

/// Ignored while the tutorial holds the lock.
void setDispatchEvents(bool on);
/// False takes the tutorial's lock, true gives it back.
void setDispatchEventsGuide(bool on);
/// Touches are off as long as one of these runs, whatever the switch says.
Handle lockTouches(Owner& owner);
/// Whoever holds them: what was waited for won't come.
void giveTouchesBack();

}  // namespace SceneM
