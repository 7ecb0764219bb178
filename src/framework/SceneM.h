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
struct LeavingScene {};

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

/// Opens a screen over the current scene: `SceneM::open<UIBagController>(page);` hands the arguments to the controller.
/// Gives nothing when the screen is open already, can't be opened, or has closed itself at once.
template <class T, class... Arguments>
T* open(Arguments&&... arguments);
/// Opens a screen at another place than its own: `SceneM::openAt<UIPopupWinController>({.priority = -130, .z = 1500});`
template <class T, class... Arguments>
T* openAt(Opening opening, Arguments&&... arguments);
template <class T>
void close();
template <class T>
bool isOpen();

// Screens by their names, for rooms that don't know each other's controllers

/// Opens a layout without a controller, and gives its root. What can't be opened (there is no scene, a screen of that
/// name is open, the layout is broken) gives an inert root: components added to it run no hooks. `isOpen` tells.
Node& addCCSUI(std::string_view layout, std::string_view name, Opening opening = {});
bool isOpen(std::string_view name);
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

template <class T, class... Arguments>
T* open(Arguments&&... arguments) {
    return openAt<T>(T::kScreen.opening, std::forward<Arguments>(arguments)...);
}
template <class T, class... Arguments>
T* openAt(Opening opening, Arguments&&... arguments) {
    constexpr UIScreen screen = T::kScreen;
    if (isOpen(screen.name)) return nullptr;
    Node& root = addCCSUI(screen.layout, screen.name, opening);
    if (!isOpen(screen.name)) return nullptr;
    T* controller = addComponent<T>(root, std::forward<Arguments>(arguments)...);
    return isOpen(screen.name) ? controller : nullptr;
}
template <class T>
void close() {
    destroyCCSUI(T::kScreen.name);
}
template <class T>
bool isOpen() {
    return isOpen(T::kScreen.name);
}

}  // namespace SceneM
