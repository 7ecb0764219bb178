#pragma once

#include "base/Ids.h"
#include "engine/Node.h"
#include "framework/NotificationCenter.h"
#include "framework/Reply.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

class GameObject;

/// A part of what a node does: a screen, a scene, an animation. It owns all that it starts through its own methods:
/// listeners, message handlers, timers, sounds and touch locks end with it, each earlier through its handle.
///
///     void UIBagController::onEnter() {
///         listen("refreshCurrentNum", [this] { showPage(page_); });
///         listen(msgid_P_OPENBAG_ACK, [this] { showContents(); });
///         onBack("GoBackBtn", [this] { close(); });
///     }
class Behavior : public Owner {
public:
    explicit Behavior(std::string name = {}) : name_(std::move(name)) {}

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
    /// What it is found by; capitals don't matter. One without a name is found by its class.
    virtual std::string getName() const { return name_; }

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
    /// A component hears every posting and never keeps one from others.
    Handle listen(std::string_view event, EventListener listener);
    /// What a manager posts after it has handled that message.
    Handle listen(int messageId, EventListener listener);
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
    const int id_ = getNextID();
    GameObject* owner_ = nullptr;
    std::string name_;
    bool entered_ = false;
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
    Handle listen(Owner& owner, std::string_view event, EventListener listener) {
        return events_.listen(owner, event, std::move(listener));
    }
    void dispatchEvent(std::string_view event, Value data = {});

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

/// Nothing when the node holds one of that name.
template <class T, class... Arguments>
T* addComponent(Node& node, Arguments&&... arguments) {
    auto made = std::make_unique<T>(std::forward<Arguments>(arguments)...);
    std::string name = made->getName();
    if (name.empty()) name = typeid(T).name();
    return static_cast<T*>(GameObject::of(node).addComponent(name, std::move(made)));
}

template <class T>
T* getComponent(const Node& node, std::string_view name = typeid(T).name()) {
    GameObject* host = GameObject::find(node);
    return host ? dynamic_cast<T*>(host->getComponent(name)) : nullptr;
}
