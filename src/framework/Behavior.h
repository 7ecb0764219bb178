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

/// How a screen lies over the scene.
struct Opening {
    bool touch = false;                // it takes every touch, also beside itself
    std::optional<int> priority = {};  // of two screens, the one with the lower number hears a touch first
    int z = 500;                       // the higher one is drawn over the lower one
};

/// What `SceneM::open` has to know of a screen. The screen's controller declares it as `kScreen`.
struct UIScreen {
    const char* name;    // one screen of a name can be open at a time
    const char* layout;  // the layout file
    Opening opening = {};
};

/// A part of what a node does: a screen, a scene, an animation. It owns all that it starts through its own methods:
/// listeners, message handlers, timers, sounds and touch locks end with it, each earlier through its handle.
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
class Behavior : public Owner {
public:
    /// When it was added to its node.
    virtual void onAwake() {}
    /// When its node first came on stage: once in its life.
    virtual void onEnter() {}
    /// Each time the scene's entrance is finished, and when it begins to leave.
    virtual void onStart() {}
    virtual void onEnd() {}
    /// Each time it leaves the stage.
    virtual void onExit() {}
    virtual void onUpdate(double /*seconds*/) {}

    /// The name under which its node holds it: that of its class, unless it was added under another one.
    const std::string& getName() const { return name_; }
    int id() const { return id_; }
    GameObject* getGameObject() const { return owner_; }
    /// The node it was added to; an inert one before that.
    Node& root() const;
    template <class T = Node>
    T& get(std::string_view name) const {
        return root().get<T>(name);
    }
    template <class T = Node>
    T* find(std::string_view name) const {
        return root().find<T>(name);
    }
    /// Closes the UI layer that it stands in.
    void close();
    /// Takes it off its node, which stays: a panel of a screen ends so.
    void remove();

    /// A tap on the widget plays the sound, then calls the function. Without a name of a sound it is silent.
    Handle onTap(std::string_view widget, std::function<void()> function, std::string sound = "SFX_002");
    Handle onTap(Node& widget, std::function<void()> function, std::string sound = "SFX_002");
    /// For what closes and leads back, which sounds otherwise.
    Handle onBack(std::string_view widget, std::function<void()> function);
    /// Hears each event of a type: `listen<OnSold>([this](const OnSold& sold) { showCount(sold.itemId); })`. The
    /// function may also take nothing. A second one for the same event takes the place of the first.
    template <EventType E>
    Handle listen(EventListener<E> listener) {
        return wire({typeid(E), 0}, NotificationCenter::listen<E>(*this, [listener = std::move(listener)](E& event) {
                        listener(event);  // whatever it returns: a component keeps no event from others
                    }));
    }
    /// Hears the data of a message after a manager has handled it.
    Handle listen(int messageId, EventListener<const Value> listener);
    /// The message itself, when no manager handles it. Covers another's handler until this ends.
    Handle on(int messageId, ReplyHandler handler);
    /// Calls the function once for each interval. One that takes a number is told the seconds that have passed since
    /// its last call, which are more than one interval after a frame that took long.
    Handle every(double interval, std::function<void()> function);
    Handle every(double interval, std::function<void(double passed)> function);
    /// Once, after a delay; 0 is the next frame. On the node's own time: stopping the node's actions drops it.
    Handle performWithDelay(std::function<void()> function, double delay);
    /// Ends with the component; a sound that may ring out is played by `Audio`.
    Handle playSound(std::string_view key, bool loop = false);
    /// No touches anywhere until the handle ends, or this does.
    Handle lockTouches();

private:
    friend class GameObject;
    /// What a listener belongs to: the type of the event, or of what else is listened to, and which one it is.
    using Place = std::pair<std::type_index, std::uintptr_t>;
    /// Ends what listened there before.
    Handle wire(Place place, Handle listener);

    const int id_ = getNextID();
    GameObject* owner_ = nullptr;
    std::string name_;
    bool entered_ = false;
    std::map<Place, Handle> wired_;
    std::size_t sweepAt_ = 16;
};

/// Turns a node into a host of components. Made when the first one is added: `addComponent<UIBagController>(root)`.
class GameObject : public NodeCompanion {
public:
    ~GameObject() override;
    static GameObject& of(Node& node);
    static GameObject* find(const Node& node);

    Node& node() const { return node_; }
    /// Nothing, after a line in the log, when it holds a component of that name.
    Behavior* addComponent(std::string_view name, std::unique_ptr<Behavior> component);
    Behavior* getComponent(std::string_view name) const;
    /// In the order in which they were added.
    std::vector<std::string> getComponentNames() const;
    void removeComponent(std::string_view name);
    void removeComponent(const Behavior& component);
    /// On this node or the nearest ancestor that has one.
    Behavior* getComponentFromParent(std::string_view name) const;
    /// On the first of the node's children that has one.
    Behavior* getComponentInChild(std::string_view name) const;

    // Events of this node alone.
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
    /// Calls it for each component; they may come and go meanwhile, and what was removed isn't called any more.
    void each(const std::function<void(Behavior&)>& function);
    /// The same until one of them takes the node off the stage.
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

/// The connection says here how a component's message handlers are kept.
using MessageSource = std::function<Handle(Owner& owner, int messageId, ReplyHandler handler)>;
void setMessageSource(MessageSource source);

/// Adds a component under a name of its own, for a node that holds several of one class. Gives nothing when the node
/// holds that name already: `addComponentAs<CAProgressUp>(bar, "CATeamProgressUp", levels);`
template <class T, class... Arguments>
T* addComponentAs(Node& node, std::string_view name, Arguments&&... arguments) {
    return static_cast<T*>(
        GameObject::of(node).addComponent(name, std::make_unique<T>(std::forward<Arguments>(arguments)...)));
}
/// Adds a component under the name of its class: `addComponent<UIBagController>(root, page);`
template <class T, class... Arguments>
T* addComponent(Node& node, Arguments&&... arguments) {
    return addComponentAs<T>(node, typeName<T>(), std::forward<Arguments>(arguments)...);
}

template <class T>
T* getComponent(const Node& node, std::string_view name = typeName<T>()) {
    GameObject* host = GameObject::find(node);
    return host ? dynamic_cast<T*>(host->getComponent(name)) : nullptr;
}
