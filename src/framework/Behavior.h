#pragma once

#include "base/Ids.h"
#include "base/TypeName.h"
#include "engine/Node.h"
#include "framework/NotificationCenter.h"
#include "framework/Reply.h"

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

class GameObject;

/// How a screen lies over the scene. Of two windows the one that has opened later lies in front, whatever their numbers
/// say: nobody could see it otherwise, or touch it. The numbers tell how a window lies to everything else.
struct Opening {
    static constexpr int kWindow = 500;                // what has a lower z is a part of the scene
    static constexpr int kOverAll = 9999;              // what has this z or a higher one stays over all windows
    static constexpr int kOverWindows = kOverAll - 1;  // the z of tips and guides

    bool touch = false;                // true: nothing under the screen can be touched, not even beside it
    std::optional<int> priority = {};  // lower numbers hear a touch first
    int z = kWindow;                   // higher numbers are drawn over lower ones
};

/// What `SceneM::open` has to know of a screen. Each screen's controller declares one, as `kScreen`.
struct UIScreen {
    const char* name;    // only one screen of this name can be open at a time
    const char* layout;  // the path of the layout file
    Opening opening = {};
};

/// What the server has told may no longer hold, though the player did nothing: the connection was lost and is back, a
/// new day has begun, the team or its VIP has a new level, or a shop has new goods. Whoever notices that calls
/// `NetController::askAgain`, which posts this. A screen hears it through `Behavior::keepFresh`.
struct AskAgain {};

/// A component: it makes the node that it is added to a screen, a scene, or something that moves by itself. What a
/// component starts through its own methods (listeners, timers, sounds, touch locks) ends with it. The handle that such
/// a method gives ends it earlier.
///
///     class UIBagController : public Behavior {
///     public:
///         static constexpr UIScreen kScreen{"UIBagTab", "res/asset/common/atlas/bag/uiBag.json", {.touch = true}};
///         void onEnter() override;
///     };
///
///     void UIBagController::onEnter() {
///         listen<OnSold>([this](const OnSold& sold) { showCount(sold.itemId); });
///         listen(msgid_P_OPENBAG_ACK, [this] { showContents(); });
///         onBack("GoBackBtn", [this] { close(); });
///     }
///
/// `SceneM::open<UIBagController>()` opens this screen.
class Behavior : public Owner {
public:
    Behavior();
    ~Behavior() override;

    // The hooks. `onEnter` is called once, but `onExit` each time: a scene leaves the stage when another is pushed over
    // it, and comes back later. So what `onExit` ends, `onStart` begins.

    /// Called as soon as the component is on its node.
    virtual void onAwake() {}
    /// Called when the node comes on stage for the first time. A component that is added to a node on stage enters at
    /// once.
    virtual void onEnter() {}
    /// Called each time the node has come on stage with its scene, after the `onEnter` of all others. A component that
    /// is added later isn't called until the scene comes back.
    virtual void onStart() {}
    /// Called each time the node begins to leave the stage.
    virtual void onEnd() {}
    /// Called each time the node has left the stage, and when the component is removed.
    virtual void onExit() {}
    /// Called in every frame while the node is on stage.
    virtual void onUpdate(double /*seconds*/) {}

    // The node and what stands in it

    /// The node that the component was added to: for a screen, the outermost widget of its layout.
    Node& root() const;
    /// Gives the widget of that name: `get<Label>("Title").setText(title)`. A missing one is an error in the log, and a
    /// stand-in that shows nothing.
    template <class T = Node>
    T& get(std::string_view name) const {
        return root().get<T>(name);
    }
    /// Gives the widget of that name, or nothing.
    template <class T = Node>
    T* find(std::string_view name) const {
        return root().find<T>(name);
    }
    /// Closes the screen that the component belongs to.
    void close();
    /// Takes the component off its node. The node stays.
    void remove();

    // What ends with the component. A second function for the same widget, event or message takes the place of the
    // first, so a screen may wire its widgets again whenever it fills them.

    /// Plays the sound and calls the function when the widget is tapped. The empty name plays no sound.
    Handle onTap(std::string_view widget, std::function<void()> function, std::string sound = "SFX_002");
    Handle onTap(Node& widget, std::function<void()> function, std::string sound = "SFX_002");
    /// Like `onTap`, with the sound of buttons that close a screen or lead back.
    Handle onBack(std::string_view widget, std::function<void()> function);
    /// Calls the function at each event of a type: `listen<OnSold>([this](const OnSold& sold) { ... })`. A function
    /// that doesn't need the event takes nothing.
    template <EventType E>
    Handle listen(EventListener<E> listener) {
        return wire({typeid(E), 0}, NotificationCenter::listen<E>(*this, [listener = std::move(listener)](E& event) {
                        listener(event);  // what it returns doesn't matter: a component keeps no event from others
                    }));
    }
    /// Calls the function after a manager has handled a message: `listen(msgid_P_OPENBAG_ACK, [this](const Value&
    /// reply) { ... })`.
    Handle listen(int messageId, EventListener<const Value> listener);
    /// Calls the function when a manager has handled the next reply of that number, unless that is a refusal. What the
    /// component listens to otherwise stays.
    Handle once(int messageId, std::function<void()> function);
    /// Says how the screen asks the server for what it shows: `keepFresh([] { BagM::requestItems(); })`. It asks now,
    /// and anew whenever the answer may no longer hold (see AskAgain). Then the player goes on meanwhile, without a
    /// waiting layer, so a screen that fills itself anew keeps his place.
    ///
    /// Before something is sold whose price or number changes with the day, ask once more, because the server's day may
    /// begin earlier than the player's: `once(msgid_P_OPENRACE_ACK, [this] { offer(); })`, and then send the request.
    Handle keepFresh(std::function<void()> ask);
    /// Hears a message of the server itself, in the place of whoever heard it before, until this ends. A refusal is
    /// told to the player instead, unless there is a function for it.
    Handle on(int messageId, ReplyHandler handler, ReplyHandler refused = nullptr);

    /// Calls the function once for each interval. One that takes a number is told the seconds that have passed since
    /// its last call, which are more than one interval after a frame that took long.
    Handle every(double interval, std::function<void()> function);
    Handle every(double interval, std::function<void(double passed)> function);
    /// Calls the function once, after so many seconds; 0 means in the next frame. The node's `stopActions` drops it.
    Handle performWithDelay(std::function<void()> function, double delay);
    /// Plays a sound that breaks off when the component ends. `Audio::playSound` lets a sound ring out.
    Handle playSound(std::string_view key, bool loop = false);
    /// Keeps the player from touching anything until the handle or the component ends.
    Handle lockTouches();

    /// The name under which the node holds the component: that of its class, unless it was added under another one.
    const std::string& getName() const { return name_; }
    int id() const { return id_; }
    GameObject* getGameObject() const { return owner_; }

private:
    friend class GameObject;
    /// Names what is listened to: a kind of thing, and the number of one among them.
    using Place = std::pair<std::type_index, std::uintptr_t>;
    /// Remembers who listens there, and ends who did so before.
    Handle wire(Place place, Handle listener);

    const int id_ = getNextID();
    GameObject* owner_ = nullptr;
    std::string name_;
    bool entered_ = false;
    std::map<Place, Handle> wired_;
    std::size_t sweepAt_ = 16;
};

/// Holds the components of a node. A node gets one with its first component.
class GameObject : public NodeCompanion {
public:
    ~GameObject() override;
    static GameObject& of(Node& node);
    /// Gives nothing for a node that never had a component.
    static GameObject* find(const Node& node);

    Node& node() const { return node_; }
    /// Gives nothing, after a line in the log, when the node holds a component of that name. Capitals don't matter in
    /// names of components.
    Behavior* addComponent(std::string_view name, std::unique_ptr<Behavior> component);
    Behavior* getComponent(std::string_view name) const;
    /// Gives the names in the order in which the components were added.
    std::vector<std::string> getComponentNames() const;
    void removeComponent(std::string_view name);
    void removeComponent(const Behavior& component);
    /// Looks on this node first, and then on its ancestors, the nearest first.
    Behavior* getComponentFromParent(std::string_view name) const;
    /// Looks on the node's children only.
    Behavior* getComponentInChild(std::string_view name) const;

    // Events that only this node's listeners hear
    template <EventType E>
    Handle listen(Owner& owner, EventListener<E> listener) {
        return events_.listen<E>(owner, std::move(listener));
    }
    template <EventType E>
    void dispatchEvent(E event) {
        events_.post(event);
    }

private:
    explicit GameObject(Node& node) : node_(node) {}
    /// Calls the function for each component. Components may come and go meanwhile; a removed one isn't called.
    void each(const std::function<void(Behavior&)>& function);
    /// Calls the function for each component, until one of them takes the node off the stage.
    void eachOnStage(const std::function<void(Behavior&)>& function);
    void sweep();
    void startTicking();
    static void enter(Behavior& component);
    static void retire(Behavior& component);

    void entered() override;
    void enterFinished() override;
    void exitStarted() override;
    void exited() override;
    void removed() override;

    Node& node_;
    struct Held;
    std::vector<std::shared_ptr<Held>> components_;
    int passes_ = 0;
    EventBoard events_;
    Owner ticking_;
    Handle tick_;
};

/// The connection sets here how components get their messages.
using MessageSource = std::function<Handle(Owner& owner, int messageId, ReplyHandler handler, ReplyHandler refused)>;
void setMessageSource(MessageSource source);

/// Adds a component under a name of its own, for a node that holds several of one class. Gives nothing when the node
/// holds that name already: `addComponentAs<CAProgressUp>(bar, "CATeamProgressUp", levels)`.
template <class T, class... Arguments>
T* addComponentAs(Node& node, std::string_view name, Arguments&&... arguments) {
    return static_cast<T*>(
        GameObject::of(node).addComponent(name, std::make_unique<T>(std::forward<Arguments>(arguments)...)));
}
/// Adds a component under the name of its class: `addComponent<UIBagController>(root, page)`.
template <class T, class... Arguments>
T* addComponent(Node& node, Arguments&&... arguments) {
    return addComponentAs<T>(node, typeName<T>(), std::forward<Arguments>(arguments)...);
}

/// Gives the node's component of that class, or nothing.
template <class T>
T* getComponent(const Node& node, std::string_view name = typeName<T>()) {
    GameObject* host = GameObject::find(node);
    return host ? dynamic_cast<T*>(host->getComponent(name)) : nullptr;
}
