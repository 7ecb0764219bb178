#include "engine/Touch.h"

#include "base/Clock.h"
#include "engine/Button.h"
#include "engine/Ears.h"
#include "engine/Stage.h"
#include "engine/TouchDispatch.h"

#include <algorithm>
#include <cstdint>

namespace {

/// A touch group: a layer, a listener without a node, or the scene or the node above all scenes.
struct Group {
    int priority = 0;
    Ref<Node> root;
    bool swallow = false;
    std::shared_ptr<touches::Listener> listener;  // a group has this or a root
    int height = 0;                               // among equal priorities the higher one comes first
    double since = timing::now();                 // when it was opened
    bool open = true;
};

constexpr int kSceneHeight = 0, kLayerHeight = 1, kOverlayHeight = 2, kOverlayLayerHeight = 3;

// The second of two fast taps comes so soon after the first, and so near.
constexpr double kFast = 0.3;
constexpr float kNear = 40;
// Nobody sees a new window and presses a button of it so soon.
constexpr double kReact = 0.2;
// So many seconds go by until a player has seen what has appeared, and taps on it because he means it.
constexpr double kLook = 1.5;

/// The last tap, to tell whether the second of two fast ones still finds the same.
struct Tap {
    std::optional<std::string> beneath;  // what lay there; nothing when that has another meaning now
    Vec2 at;
    double lifted, time;  // when the finger was lifted, and when all was done that this led to
    Ref<Scene> scene;
};

/// What has just appeared, where the finger was then, and until when nobody can mean it there.
struct Appeared {
    Ref<Node> node;
    Vec2 finger;
    double until;
};

bool on = true;
std::optional<Tap> lastTap;
struct {
    Vec2 at;
    double time = 0;
} lastContact;  // where and when a finger went down last, even if nothing heard it
std::vector<Appeared> appeared;
std::vector<std::shared_ptr<Group>> opened;  // in the order of their opening
std::vector<std::shared_ptr<TouchDispatch::Gesture>> gestures;

Handle openGroup(Owner& owner, std::shared_ptr<Group> group) {
    opened.push_back(group);
    return owner.own([group] {
        group->open = false;
        std::erase(opened, group);
    });
}

std::vector<std::shared_ptr<Group>> inOrder() {
    std::vector<std::shared_ptr<Group>> order;
    for (auto group = opened.rbegin(); group != opened.rend(); ++group) {
        if (!(*group)->listener) {
            auto* layer = static_cast<TouchLayer*>((*group)->root.pointer());
            if (!layer) continue;
            (*group)->priority = layer->priority();
            (*group)->swallow = layer->swallows();
            (*group)->height = layer->isInside(stage::overlay()) ? kOverlayLayerHeight : kLayerHeight;
        }
        order.push_back(*group);
    }
    auto addRoot = [&order](Node& root, int height) {
        auto group = std::make_shared<Group>();
        group->root = root;
        group->height = height;
        order.push_back(group);
    };
    addRoot(stage::overlay(), kOverlayHeight);
    if (Scene* scene = stage::current()) addRoot(*scene, kSceneHeight);
    std::ranges::stable_sort(order, [](auto& a, auto& b) {
        return a->priority != b->priority ? a->priority < b->priority : a->height > b->height;
    });
    return order;
}

}  // namespace

/// The gesture of one finger, from the moment when it goes down until it is lifted.
struct TouchDispatch::Gesture {
    int finger;
    Vec2 start, previous;
    std::string beneath{};  // what lay there
    Ref<Node> holder{};
    bool settled = false;  // it is a drag that stays with its node, and no tap any more
    bool over = false;
    bool telling = false;  // a function that hears of it is running
    std::vector<std::shared_ptr<Group>> listeners{};

    Touch touch(Touch::Phase phase, Vec2 at) const {
        Touch made{phase, start, previous, at, false, timing::now()};
        made.inside = holder && holder->hit(at) && takesTouches(*holder);
        return made;
    }

    void begin() {
        for (const std::shared_ptr<Group>& group : inOrder()) {
            if (over) return;
            if (!group->open) continue;
            if (group->listener) {
                if (ask(group) && group->listener->swallow) return;
            } else if (Node* found = claimant(*group)) {
                hold(*found);
                return;
            } else if (group->swallow && takesTouches(*group->root)) {
                return;
            }
        }
    }

    bool ask(const std::shared_ptr<Group>& group) {
        listeners.push_back(group);
        Touch first = touch(Touch::Phase::Began, start);
        first.inside = true;
        if (group->listener->claim && group->listener->claim(first)) return true;
        std::erase(listeners, group);
        return false;
    }

    Node* claimant(const Group& group) const {
        Node* root = group.root.pointer();
        if (!root || !root->onStage() || !takesTouches(*root)) return nullptr;
        const Affine above = root->parent() ? root->parent()->worldTransform() : Affine();
        if (isCutOff(*root, start)) return nullptr;
        return foremost(*root, above, start, *root);
    }

    void hold(Node& node) {
        for (auto& other : gestures) {
            const bool taken = other.get() != this && other->holder && node.isInside(*other->holder);
            if (taken && (other->settled || other->holder == &node)) return;  // a node takes one finger at a time
        }
        holder = node;
        const Touch first = touch(Touch::Phase::Began, start);
        letScrollersTake(first);
        if (holder) tell(*holder, first, false);
    }

    /// Lets scroll views take the gesture. The node that has it is asked first, then its ancestors.
    void letScrollersTake(const Touch& now) {
        for (Node* node = holder.pointer(); node && !settled; node = node->parent()) {
            if (!node->touchable() || !takesTouches(*node) || isHeldByOther(*node) || !node->takesOver(now)) continue;
            settled = true;
            if (holder == node) return;
            const Ref<Node> before = std::exchange(holder, Ref<Node>(node));
            if (now.began()) return;
            tell(*before, {Touch::Phase::Cancelled, start, previous, now.at, false, now.time}, false);
            if (holder) tell(*holder, {Touch::Phase::Began, start, start, start, true, now.time}, false);
            return;
        }
    }

    bool isHeldByOther(const Node& node) const {
        return std::ranges::any_of(gestures,
                                   [&](auto& other) { return other.get() != this && other->holder == &node; });
    }

    void go(Touch::Phase phase, Vec2 at) {
        auto lost = [&] {
            return over && phase == Touch::Phase::Moved;
        };  // a function that was just called has cancelled it
        if (phase == Touch::Phase::Moved && holder && !settled) letScrollersTake(touch(phase, at));
        Touch now = touch(phase, at), shared = now;
        shared.inside = true;
        previous = at;
        for (const std::shared_ptr<Group>& group : std::vector(listeners))
            if (!lost() && group->open && group->listener->follow) group->listener->follow(shared);
        if (lost() || !holder) return;
        const Ref<Node> node = holder;
        if (!node->onStage()) {  // its scene waits under another one, where a touch must not do anything
            now.phase = Touch::Phase::Cancelled;
            now.inside = false;
            holder = nullptr;
        }
        tell(*node, now, !settled);
    }
};

Node* TouchDispatch::under(Vec2 world) {
    const Gesture probe{-1, world, world};
    for (const std::shared_ptr<Group>& group : inOrder()) {
        if (group->listener) continue;
        if (Node* found = probe.claimant(*group)) return found;
        if (group->swallow && takesTouches(*group->root)) return nullptr;
    }
    return nullptr;
}

bool TouchDispatch::isCutOff(const Node& node, Vec2 world) {
    for (const Node* around = node.parent(); around; around = around->parent())
        if (!around->opensAt(around->fromWorld(world))) return true;
    return false;
}

bool TouchDispatch::isUnseen(Vec2 world) {
    if (!lastTap || timing::now() - lastTap->time > kReact) return false;
    if (lastTap->beneath == "exit") return false;  // the player knows where that leads
    const auto* found = dynamic_cast<const Button*>(under(world));
    return found && !found->isExit() && std::ranges::any_of(opened, [found](const std::shared_ptr<Group>& group) {
               return group->root && group->since >= lastTap->lifted && found->isInside(*group->root);
           });
}

bool TouchDispatch::isFree(Vec2 world) {
    const auto groups = inOrder();
    return !under(world) && std::ranges::none_of(groups, [](const std::shared_ptr<Group>& group) {
        return !group->listener && group->swallow && takesTouches(*group->root);
    });
}

Node* TouchDispatch::holder(int finger) {
    for (auto& gesture : gestures)
        if (gesture->finger == finger) return gesture->holder.pointer();
    return nullptr;
}

Node* TouchDispatch::foremost(Node& node, const Affine& parentToWorld, Vec2 world, const Node& group) {
    if (!node.visible() || !node.enabled()) return nullptr;
    if (&node != &group && dynamic_cast<TouchLayer*>(&node)) return nullptr;
    Affine toWorld = parentToWorld * node.transform();
    const bool open = !node.children().empty() && node.opensAt(toWorld.inverse()(world));
    auto amongChildren = [&](bool behind) -> Node* {
        const auto& children = node.children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            if (((*child)->z() < 0) != behind) continue;
            if (Node* found = foremost(**child, toWorld, world, group)) return found;
        }
        return nullptr;
    };
    if (Node* found = open ? amongChildren(false) : nullptr) return found;
    if (node.touchable() && node.hit(world)) return &node;
    return open ? amongChildren(true) : nullptr;
}

bool TouchDispatch::takesTouches(const Node& node) {
    for (const Node* one = &node; one; one = one->parent())
        if (!one->visible() || !one->enabled()) return false;
    return true;
}

void TouchDispatch::tell(Node& node, const Touch& touch, bool tap) {
    const Ref<Node> still(node);
    node.touched(touch);
    if (!still || !node.onStage() || !node.ears_) return;
    node.ears_->touched.call(touch);
    if (tap && touch.ended() && touch.inside && still && node.onStage()) node.ears_->tapped.call();
}

void touches::setEnabled(bool enabled) {
    on = enabled;
    if (!enabled) cancelAll();
}

bool touches::enabled() {
    return on;
}

Handle touches::listen(Owner& owner, Listener listener) {
    auto group = std::make_shared<Group>();
    group->priority = listener.priority;
    group->height = kLayerHeight;
    group->listener = std::make_shared<Listener>(std::move(listener));
    return openGroup(owner, group);
}

namespace {

/// Says what a touched node is for the player: the names of the node and of all that it stands in. Empty when there is
/// none, and only listeners hear the touch. The exits of all screens are one thing, as he may want to leave several.
std::string meaningOf(const Node* node) {
    if (!node) return "";
    return node->isExit() ? "exit" : meaningOf(node->parent()) + '/' + node->name();
}

std::shared_ptr<TouchDispatch::Gesture> take(int finger) {
    for (auto gesture = gestures.begin(); gesture != gestures.end(); ++gesture) {
        if ((*gesture)->finger != finger) continue;
        std::shared_ptr<TouchDispatch::Gesture> taken = *gesture;
        gestures.erase(gesture);
        return taken;
    }
    return nullptr;
}

void finish(TouchDispatch::Gesture& gesture, Touch::Phase phase, Vec2 at) {
    gesture.over = true;
    if (!gesture.telling) stage::guard([&] { gesture.go(phase, at); });
}

/// Calls functions that hear of the gesture. When one of them cancels it, that is told after all have been called.
void follow(TouchDispatch::Gesture& gesture, const std::function<void()>& tell) {
    gesture.telling = true;
    stage::guard(tell);
    gesture.telling = false;
    if (gesture.over) finish(gesture, Touch::Phase::Cancelled, gesture.previous);
}

/// Cancels the touches for which the function gives true, but not one whose listeners are being called.
template <class Condition>
void cancelWhere(Condition isLost) {
    const auto kept = [&](auto& one) { return one->telling || !isLost(*one); };
    const auto others = std::stable_partition(gestures.begin(), gestures.end(), kept);
    const std::vector<std::shared_ptr<TouchDispatch::Gesture>> lost(others, gestures.end());
    gestures.erase(others, gestures.end());
    for (auto& gesture : lost) finish(*gesture, Touch::Phase::Cancelled, gesture->previous);
}

/// True for the second of two fast taps when something else lies now where the first one was. A row that was only made
/// anew is there again under its old names, and may be tapped on.
bool comesTooLate(Vec2 at) {
    if (!lastTap || lastTap->scene != stage::current()) return false;
    if (timing::now() - lastTap->time > kFast || (at - lastTap->at).length() > kNear) return false;
    return meaningOf(TouchDispatch::under(lastTap->at)) != lastTap->beneath;
}

/// True when the player taps on at the same place and can't have seen yet what has appeared there. Once he taps
/// elsewhere, he means everything.
bool comesTooEarly(Vec2 at) {
    std::erase_if(appeared, [at](const Appeared& one) {
        return !one.node || timing::now() >= one.until || (at - one.finger).length() > kNear;
    });
    if (appeared.empty()) return false;
    const Node* found = TouchDispatch::under(at);
    return found && !found->isExit() &&
           std::ranges::any_of(appeared, [found](auto& one) { return found->isInside(*one.node); });
}

}  // namespace

Handle TouchDispatch::open(TouchLayer& layer) {
    auto group = std::make_shared<Group>();
    group->root = layer;
    const Handle open = openGroup(layer, group);
    cancelWhere([&layer](const Gesture& gesture) {
        const Node* now = under(gesture.previous);
        return now ? now->isInside(layer) : layer.swallows();
    });
    return open;
}

void touches::begin(Vec2 at, int finger) {
    if (auto lost = take(finger)) finish(*lost, Touch::Phase::Cancelled, lost->previous);
    const bool isMeant = on && !comesTooLate(at) && !comesTooEarly(at) && !TouchDispatch::isUnseen(at);
    lastContact = {at, timing::now()};
    if (!isMeant) return;
    auto gesture = std::make_shared<TouchDispatch::Gesture>(
        TouchDispatch::Gesture{finger, at, at, meaningOf(TouchDispatch::under(at))});
    gestures.push_back(gesture);
    follow(*gesture, [&] { gesture->begin(); });
}

void touches::move(Vec2 at, int finger) {
    for (const auto& gesture : std::vector(gestures)) {
        if (gesture->finger != finger || gesture->over) continue;
        follow(*gesture, [&] { gesture->go(Touch::Phase::Moved, at); });
        return;
    }
}

void touches::end(Vec2 at, int finger) {
    auto known = std::ranges::find(gestures, finger, &TouchDispatch::Gesture::finger);
    if (known != gestures.end() && !((*known)->previous == at)) move(at, finger);
    auto gesture = take(finger);
    if (!gesture) return;
    const bool isTap = !gesture->settled && (at - gesture->start).length() <= kNear;  // a drag may move what lies there
    if (isTap) lastTap = Tap{gesture->beneath, gesture->start, timing::now(), 0, stage::current()};
    finish(*gesture, Touch::Phase::Ended, at);
    if (isTap) lastTap->time = timing::now();  // closing a window may have taken long
}

void touches::cancelAll() {
    for (auto& gesture : std::exchange(gestures, {})) finish(*gesture, Touch::Phase::Cancelled, gesture->previous);
}

void touches::cancelOthers() {
    cancelWhere([](auto&) { return true; });
}

void touches::dropSecondTap() {
    if (lastTap) lastTap->beneath.reset();
}

void touches::letLook(Node& node, bool awaited) {
    if (awaited && timing::now() - lastContact.time > kLook) return;
    appeared.push_back({node, lastContact.at, timing::now() + kLook});
}
