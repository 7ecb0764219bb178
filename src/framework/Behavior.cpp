#include "framework/Behavior.h"

#include "base/AllSteps.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/SceneM.h"

struct GameObject::Held {
    std::string name;  // in capitals
    std::unique_ptr<Behavior> component;
    bool removed = false;
};

namespace {

MessageSource messageSource;

struct Once {};  // the kind of thing that `once` listens to

}  // namespace

void setMessageSource(MessageSource source) {
    messageSource = std::move(source);
}

Behavior::Behavior() = default;
Behavior::~Behavior() = default;

Node& Behavior::root() const {
    return owner_ ? owner_->node() : inert<Node>();
}

void Behavior::close() {
    for (Node* node = &root(); node; node = node->parent()) {
        TouchLayer* layer = SceneM::getCCSUI(node->name());
        if (layer && node->parent() == layer) return SceneM::destroyCCSUI(std::string(node->name()));
    }
}

void Behavior::remove() {
    if (owner_) owner_->removeComponent(*this);
}

Handle Behavior::onTap(std::string_view widget, std::function<void()> function, std::string sound) {
    return onTap(get(widget), std::move(function), std::move(sound));
}

Handle Behavior::onTap(Node& widget, std::function<void()> function, std::string sound) {
    // The widget owns its listener, because widgets such as the cells of a list come and go while a screen is open.
    return wire({typeid(Node), reinterpret_cast<std::uintptr_t>(&widget)},
                widget.onTap(widget, [self = Ref<Behavior>(*this), function = std::move(function), sound] {
                    if (!self) return;
                    if (!sound.empty()) Audio::playSound(sound);
                    function();
                }));
}

Handle Behavior::onBack(std::string_view widget, std::function<void()> function) {
    return onTap(get(widget), std::move(function), "SFX_003");
}

Handle Behavior::listen(int messageId, EventListener<const Value> listener) {
    return wire({typeid(Value), messageId},
                NotificationCenter::board().listen(
                    *this, messageId, [listener = std::move(listener)](const Value& data) { listener(data); }));
}

Handle Behavior::once(int messageId, std::function<void()> function) {
    const auto heard = std::make_shared<Handle>(), answered = std::make_shared<Handle>();
    const auto hear = [heard, function = std::move(function)](const Value& reply) {
        const auto call = function;  // ending the listener destroys what it holds
        heard->end();
        if (reply["ErrCode"].integer() == 0) call();
    };
    // Managers don't post refusals, so the wait ends with the answer itself.
    *answered = NotificationCenter::listen<AnsweredEvent>(*this, [=](const AnsweredEvent& answer) {
        if (answer.messageId != messageId) return;
        heard->end();
        answered->end();
    });
    return *heard = wire({typeid(Once), messageId}, NotificationCenter::board().listen(*this, messageId, hear));
}

Handle Behavior::keepFresh(std::function<void()> ask) {
    const Handle listening = listen<AskAgain>(ask);
    ask();
    return listening;
}

Handle Behavior::on(int messageId, ReplyHandler handler, ReplyHandler refused) {
    if (!messageSource) return {};
    return wire({typeid(Reply), messageId}, messageSource(*this, messageId, std::move(handler), std::move(refused)));
}

Handle Behavior::wire(Place place, Handle listener) {
    if (wired_.size() >= sweepAt_) {
        std::erase_if(wired_, [](auto& known) { return !known.second.running(); });
        sweepAt_ = std::max<std::size_t>(16, wired_.size() * 2);
    }
    std::exchange(wired_[place], listener).end();
    return listener;
}

Handle Behavior::every(double interval, std::function<void()> function) {
    return timers::every(*this, interval, std::move(function));
}

Handle Behavior::every(double interval, std::function<void(double passed)> function) {
    return timers::every(*this, interval, std::move(function));
}

Handle Behavior::performWithDelay(std::function<void()> function, double delay) {
    if (!owner_) {
        echoError("Behavior init after addComponet");
        return {};
    }
    auto waiting = std::make_shared<Handle>();
    const ActionRun run = root().run(sequence({::delay(delay), call([waiting, function = std::move(function)] {
                                                   waiting->end();
                                                   function();
                                               })}));
    return *waiting = own([run] { run.end(); });
}

Handle Behavior::playSound(std::string_view key, bool loop) {
    const int playing = Audio::playSound(key, loop);
    return playing ? own([playing] { Audio::stopSound(playing); }) : Handle();
}

Handle Behavior::lockTouches() {
    return SceneM::lockTouches(*this);
}

GameObject::~GameObject() = default;

GameObject& GameObject::of(Node& node) {
    if (GameObject* host = find(node)) return *host;
    auto made = std::unique_ptr<GameObject>(new GameObject(node));
    GameObject& host = *made;
    node.setCompanion(std::move(made));
    return host;
}

GameObject* GameObject::find(const Node& node) {
    return dynamic_cast<GameObject*>(node.companion());
}

Behavior* GameObject::addComponent(std::string_view name, std::unique_ptr<Behavior> component) {
    if (!component) return nullptr;
    // The inert node stands in for a screen that couldn't be opened. What is added to it runs no hooks, and is freed
    // when the next component comes.
    const bool lives = &node_ != &inert<Node>();
    if (!lives) stage::later([before = std::exchange(components_, {})] {});
    if (getComponent(name)) {
        echoInfo("{} component has been added!", name);
        return nullptr;
    }
    auto held = std::make_shared<Held>(Held{upper(name), std::move(component)});
    Behavior& added = *held->component;
    added.owner_ = this;
    added.name_ = name;
    components_.push_back(held);
    if (!lives) return &added;
    AllSteps steps;
    steps.run([&] { added.onAwake(); });
    if (node_.onStage() && !held->removed) {
        startTicking();
        steps.run([&] { enter(added); });
    }
    steps.finish();
    return held->removed ? nullptr : &added;
}

Behavior* GameObject::getComponent(std::string_view name) const {
    const std::string wanted = upper(name);
    for (auto& held : components_)
        if (!held->removed && held->name == wanted) return held->component.get();
    return nullptr;
}

std::vector<std::string> GameObject::getComponentNames() const {
    std::vector<std::string> names;
    for (auto& held : components_)
        if (!held->removed) names.push_back(held->component->getName());
    return names;
}

void GameObject::removeComponent(std::string_view name) {
    if (Behavior* unwanted = getComponent(name)) removeComponent(*unwanted);
}

void GameObject::removeComponent(const Behavior& component) {
    auto found = std::ranges::find_if(
        components_, [&](auto& held) { return !held->removed && held->component.get() == &component; });
    if (found == components_.end()) return;
    std::shared_ptr<Held> held = *found;
    held->removed = true;
    sweep();
    stage::later([held] {});  // keeps it for now: it may be the one that is running
    AllSteps steps;
    steps.run([&] { held->component->onExit(); });
    retire(*held->component);
    steps.finish();
}

void GameObject::each(const std::function<void(Behavior&)>& function) {
    struct Pass {
        explicit Pass(GameObject& walked) : host(walked) { ++host.passes_; }
        ~Pass() {
            --host.passes_;
            host.sweep();
        }
        GameObject& host;
    } pass(*this);
    AllSteps steps;  // a component that fails doesn't keep the others from their call
    for (std::size_t i = 0, count = components_.size(); i < count; ++i)
        if (std::shared_ptr<Held> held = components_[i]; !held->removed) steps.run([&] { function(*held->component); });
    steps.finish();
}

void GameObject::eachOnStage(const std::function<void(Behavior&)>& function) {
    each([&](Behavior& component) {
        if (node_.onStage()) function(component);
    });
}

void GameObject::sweep() {
    if (passes_ > 0) return;
    std::erase_if(components_, [](auto& held) { return held->removed; });
}

Behavior* GameObject::getComponentFromParent(std::string_view name) const {
    for (Node* node = &node_; node; node = node->parent())
        if (GameObject* host = find(*node))
            if (Behavior* found = host->getComponent(name)) return found;
    return nullptr;
}

Behavior* GameObject::getComponentInChild(std::string_view name) const {
    for (auto& child : node_.children())
        if (GameObject* host = find(*child))
            if (Behavior* found = host->getComponent(name)) return found;
    return nullptr;
}

void GameObject::enter(Behavior& component) {
    if (component.entered_) return;
    component.entered_ = true;
    component.onEnter();
}

void GameObject::retire(Behavior& component) {
    component.endAll();
    component.die();
}

void GameObject::startTicking() {
    if (tick_.running()) return;
    tick_ = timers::everyFrame(
        ticking_, [this](double seconds) { eachOnStage([&](Behavior& component) { component.onUpdate(seconds); }); });
}

void GameObject::entered() {
    startTicking();  // comes first, because a component may take the node off the stage again
    eachOnStage([](Behavior& component) { enter(component); });
}

void GameObject::enterFinished() {
    eachOnStage([](Behavior& component) { component.onStart(); });
}

void GameObject::exitStarted() {
    eachOnStage([](Behavior& component) { component.onEnd(); });
}

void GameObject::exited() {
    tick_.end();
    each([](Behavior& component) { component.onExit(); });
}

void GameObject::removed() {
    each([](Behavior& component) { retire(component); });
}
