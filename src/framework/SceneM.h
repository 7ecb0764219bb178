#pragma once

#include "engine/Layers.h"
#include "engine/Transition.h"
#include "framework/Behavior.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>

/// Posted when a change of scene begins. Tips and the dialog make way then.
struct LeavingScene {};
/// Posted when a screen opens under which nothing can be touched.
struct ScreensCovered {};

/// The scenes, and the screens that lie over them. Every change of scene goes through the loading scene.
namespace SceneM {

// Screens by their types

/// Opens a screen over the current scene, and hands the arguments to its controller:
/// `SceneM::open<UIBagController>(page)`. Gives nothing when a screen of that name is open already, when the screen
/// can't be opened, or when it closes itself at once.
template <class T, class... Arguments>
T* open(Arguments&&... arguments);
/// Opens a screen in another way than its own: `SceneM::openAt<UIPopupWinController>({.priority = -130, .z = 1500})`.
template <class T, class... Arguments>
T* openAt(Opening opening, Arguments&&... arguments);
template <class T>
void close();
/// Like open(), for a screen that may be open already: that one is closed first.
template <class T, class... Arguments>
T* openAnew(Arguments&&... arguments);
template <class T>
bool isOpen();

// Screens by their names

/// Opens a layout without a controller, and gives its outermost widget. Gives an inert node when there is no scene,
/// when a screen of that name is open, or when the layout can't be read: components that are added to it run no hooks.
Node& addCCSUI(std::string_view layout, std::string_view name, Opening opening = {});
bool isOpen(std::string_view name);
void destroyCCSUI(std::string_view name);
void destroyAllCCSUI();
/// Closes the screen that was opened last.
void destroyCurrCCSUI();
/// Closes all screens but the main city's own: the chat bar, the menu and the player's frame.
void returnMainCCSUI();
/// Whether a screen is open that keeps all touches from the scene, as windows and the guides' talks do.
bool isCovered();
/// Gives the layer that holds the screen, or nothing when it isn't open.
TouchLayer* getCCSUI(std::string_view name);
/// Gives the name of the screen that was opened last, or an empty text once that one is closed.
const std::string& getCurrCCSUIName();

// Scenes

/// Registers a scene. `prepare` is called before the scene's resources are loaded, and may add to them by
/// `res::addToGroup`: the player's captain, or the fighters of the coming battle.
void setSceneParams(std::string_view scene, std::function<std::unique_ptr<Behavior>()> controller,
                    std::function<void()> prepare = {});
void removeSceneParams(std::string_view scene);
std::unique_ptr<Behavior> getSceneController(std::string_view scene);

/// Changes to a registered scene. The old scene stands until the next frame, so that the caller can finish, but nothing
/// can be touched any more.
void run(std::string_view scene);
/// True from `run` until the loading scene has come.
bool isChanging();
/// Changes to this scene at once, without loading anything.
void replaceScene(std::unique_ptr<Scene> scene);
/// Puts a scene in the place of the running one, which comes back with `popScene`.
void pushScene(std::unique_ptr<Scene> scene);
void popScene();
/// Makes a scene come over the running one by a transition ("FADE", "slideInL", "RANDOM"). `replaceScene` starts it.
std::unique_ptr<Scene> wrapSceneWithTransition(std::unique_ptr<Scene> scene, std::string_view name,
                                               double seconds = 0.2, TransitionOptions options = {});
/// Gives the name of the scene that was loaded last. While the next one loads, that is still the old one.
const std::string& getCurSceneName();
/// Gives the scene that screens are opened over, or an inert one while there is none.
Scene& curScene();
bool hasScene();

/// Adds a file to what the current scene loads the next time. The kind is one of the resource table's, such as
/// "sounds".
void pushTempRes(std::string_view path, std::string_view kind);

/// Makes the node above every scene, or gives the one there is. What stands on it stays when scenes change.
Node& createGlobalNode();
Node& globalNode();

// The communication spinner, under which nothing can be touched. There is one at a time.

/// The connection sets here what the spinner is.
void setNetLayer(std::function<std::unique_ptr<Behavior>()> spinner);
void createNetLayer();
void destroyNetLayer();
bool isNetLayerOpen();

// Whether the player can touch anything

/// Switches touches on or off. A change of scene does so; whoever waits for something else takes a lock.
void setDispatchEvents(bool on);
/// Keeps touches off until the handle or its owner ends, whatever the switch says.
Handle lockTouches(Owner& owner);
/// Ends every lock, when what they wait for can't come any more.
void giveTouchesBack();

// For the loading scene

/// Ends a change of scene: makes the scene with its controller, and puts it on stage.
void handOver(std::unique_ptr<Scene> scene, std::string_view name);
/// Forgets the screens of the old scene, which go with it.
void forgetUILayers();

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
template <class T, class... Arguments>
T* openAnew(Arguments&&... arguments) {
    close<T>();
    return open<T>(std::forward<Arguments>(arguments)...);
}
template <class T>
bool isOpen() {
    return isOpen(T::kScreen.name);
}

}  // namespace SceneM
