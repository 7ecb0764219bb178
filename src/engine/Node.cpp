#include "engine/Node.h"

#include "engine/Core.h"
#include "engine/Ears.h"
#include "engine/Renderer.h"
#include "engine/Stage.h"

#include <algorithm>
#include <cmath>

Node::Node() = default;

Node::~Node() {
    die();
    endAll();
    companion_.reset();  // it may look at the children once more
}

/// Calls the function for each child. Children that are removed meanwhile are left out, and so are new ones.
template <class Function>
void Node::eachChild(Function function) {
    std::vector<Node*> before;
    before.reserve(children_.size());
    for (auto& child : children_) before.push_back(child.get());
    const unsigned known = changes_;
    for (Node* child : before) {
        const bool here =
            known == changes_ || std::ranges::any_of(children_, [child](auto& one) { return one.get() == child; });
        if (here) function(*child);
    }
}

void Node::enterStage() {
    AllSteps steps;
    life_ = Life::Entering;
    steps.run([this] { onEnter(); });
    if (life_ == Life::Entering && companion_) steps.run([this] { companion_->entered(); });
    eachChild([&](Node& child) {
        if (life_ == Life::Entering && !child.onStage()) steps.run([&] { child.enterStage(); });
    });
    if (life_ == Life::Entering) life_ = Life::Entered;
    steps.finish();
}

void Node::finishEntering() {
    if (life_ != Life::Entered) return;
    AllSteps steps;
    life_ = Life::Here;
    steps.run([this] { onEnterFinished(); });
    if (life_ == Life::Here && companion_) steps.run([this] { companion_->enterFinished(); });
    eachChild([&](Node& child) {
        if (life_ == Life::Here) steps.run([&] { child.finishEntering(); });
    });
    steps.finish();
}

void Node::startExit() {
    if (!onStage() || life_ == Life::Leaving) return;
    AllSteps steps;
    if (std::exchange(life_, Life::ExitStarted) != Life::ExitStarted) {
        steps.run([this] { onExitStarted(); });
        if (life_ == Life::ExitStarted && companion_) steps.run([this] { companion_->exitStarted(); });
    }
    eachChild([&](Node& child) {
        if (life_ == Life::ExitStarted) steps.run([&] { child.startExit(); });
    });
    steps.finish();
}

void Node::leaveStage() {
    if (life_ != Life::ExitStarted) return;
    AllSteps steps;
    life_ = Life::Leaving;
    eachChild([&](Node& child) { steps.run([&] { child.leaveStage(); }); });
    steps.run([this] { onExit(); });
    if (companion_) steps.run([this] { companion_->exited(); });
    life_ = Life::Away;
    steps.finish();
}

void Node::retire() {
    AllSteps steps;
    removed_ = true;
    if (companion_) steps.run([this] { companion_->removed(); });
    steps.run([this] { endAll(); });
    die();
    eachChild([&](Node& child) { steps.run([&] { child.retire(); }); });
    steps.finish();
}

void NodeTree::enter(Node& root) {
    AllSteps steps;
    if (!root.onStage()) steps.run([&] { root.enterStage(); });
    // A node that joins a tree that is still entering finishes together with that tree.
    const bool waits = root.stillComing() || (root.parent_ && root.parent_->life_ < Node::Life::Here);
    if (!waits) steps.run([&] { root.finishEntering(); });
    steps.finish();
}

void NodeTree::exit(Node& root) {
    AllSteps steps;
    steps.run([&] { root.startExit(); });
    steps.run([&] { root.leaveStage(); });
    steps.finish();
}

void NodeTree::draw(Node& root, Renderer& renderer, const Paint& paint) {
    Node::visitOther(root, renderer, paint);
}

void NodeTree::retire(Node& root) {
    root.retire();
}

void Node::insert(std::unique_ptr<Node> child) {
    child->parent_ = this;
    ++changes_;
    auto place = children_.end();
    while (place != children_.begin() && (*std::prev(place))->state_.z > child->state_.z) --place;
    children_.insert(place, std::move(child));
}

std::unique_ptr<Node> Node::unlink() {
    auto& all = parent_->children_;
    auto place = std::ranges::find_if(all, [this](auto& one) { return one.get() == this; });
    std::unique_ptr<Node> self = std::move(*place);
    all.erase(place);
    ++parent_->changes_;
    parent_ = nullptr;
    return self;
}

/// Takes the node off the stage and out of its parent. Gives nothing when something that heard of its leaving has
/// already removed it or put it elsewhere on stage.
std::unique_ptr<Node> Node::takeOff(AllSteps& steps) {
    steps.run([this] { NodeTree::exit(*this); });
    return parent_ && !removed_ && !onStage() ? unlink() : nullptr;
}

void Node::adopt(std::unique_ptr<Node> child) {
    Node& known = *child;
    insert(std::move(child));
    if (stays()) NodeTree::enter(known);
}

std::unique_ptr<Node> Node::detach() {
    if (!parent_ || life_ == Life::Leaving) return nullptr;
    AllSteps steps;
    std::unique_ptr<Node> self = takeOff(steps);
    stage::guard([&] { steps.finish(); });  // what an exit hook throws must not cost the caller the node
    return self;
}

void Node::remove() {
    if (!parent_ || life_ == Life::Leaving) return;
    AllSteps steps;
    if (std::unique_ptr<Node> self = takeOff(steps)) steps.run([&] { core::bury(std::move(self)); });
    steps.finish();
}

void Node::removeChildren() {
    AllSteps steps;
    eachChild([&](Node& child) { steps.run([&] { child.remove(); }); });
    steps.finish();
}

void Node::moveInto(Node& parent) {
    if (&parent == parent_ || !parent_ || life_ == Life::Leaving) return;
    if (parent.isInside(*this)) return echoError("'{}' can't be moved into itself", state_.name);
    if (stays() && life_ != Life::Entering && parent.stays()) return parent.adopt(unlink());
    AllSteps steps;
    std::unique_ptr<Node> self = takeOff(steps);
    if (self && parent.isInside(*self)) {  // an exit hook put it there
        echoError("'{}' went into what was moved into it; both are gone", parent.state_.name);
        steps.run([&] { core::bury(std::move(self)); });
    }
    if (self) steps.run([&] { parent.adopt(std::move(self)); });
    steps.finish();
}

bool Node::isInside(const Node& ancestor) const {
    for (const Node* node = this; node; node = node->parent_)
        if (node == &ancestor) return true;
    return false;
}

Node* Node::findNamed(std::string_view name, bool (*fits)(Node*)) const {
    std::vector<const Node*> row{this};
    for (std::size_t i = 0; i < row.size(); ++i) {
        for (auto& child : row[i]->children_) {
            if (child->state_.name == name && fits(child.get())) return child.get();
            if (!child->children_.empty()) row.push_back(child.get());
        }
    }
    return nullptr;
}

void Node::tellMissing(std::string_view name, const char* wanted) const {
    auto called = [](std::string_view type) { return type.substr(type.find_first_not_of("0123456789")); };
    if (const Node* other = findNamed(name, [](Node*) { return true; }))
        return echoError("the widget '{}' inside '{}' is a {}, no {}", name, state_.name, called(typeid(*other).name()),
                         called(wanted));
    echoError("no widget '{}' inside '{}'", name, state_.name);
}

Node* Node::childByTag(int tag) const {
    for (auto& child : children_)
        if (child->state_.tag == tag) return child.get();
    return nullptr;
}

std::unique_ptr<Node> Node::clone() const {
    std::unique_ptr<Node> made = blank();
    const Node& copied = *made;
    if (typeid(copied) != typeid(*this)) echoError("'{}' can't be copied whole: its class has no blank()", state_.name);
    made->copy(*this);
    return made;
}

std::unique_ptr<Node> Node::blank() const {
    return std::make_unique<Node>();
}

void Node::copy(const Node& from) {
    state_ = from.state_;
    moved_ = true;
    children_.clear();
    for (auto& child : from.children_) insert(child->clone());
}

Node* Node::twinOf(const Node& from, const Node* child) const {
    for (std::size_t i = 0; i < from.children_.size() && i < children_.size(); ++i)
        if (from.children_[i].get() == child) return children_[i].get();
    return nullptr;
}

void Node::setAnchor(Vec2 anchor) {
    state_.anchor = anchor;
    moved_ = true;
}

void Node::setAnchorInPlace(Vec2 anchor) {
    const Vec2 position = transform()(Vec2{anchor.x * state_.size.width, anchor.y * state_.size.height});
    setAnchor(anchor);
    setPosition(position);
}

void Node::setScale(float x, float y) {
    state_.scale = {x, y};
    moved_ = true;
}

void Node::setSize(Size size) {
    state_.size = size;
    moved_ = true;
}

void Node::setOpacity(int opacity) {
    state_.opacity = static_cast<std::uint8_t>(std::clamp(opacity, 0, 255));
}

void Node::setColor(Color color) {
    state_.color = color;
}

bool Node::shown() const {
    for (const Node* node = this; node; node = node->parent_)
        if (!node->state_.visible) return false;
    return true;
}

void Node::setZ(int z) {
    state_.z = z;
    if (Node* parent = parent_) parent->insert(unlink());
}

const Affine& Node::transform() const {
    if (!moved_) return transform_;
    moved_ = false;
    float sine = 0, cosine = 1;
    if (state_.rotation != 0) {
        const float angle = state_.rotation * 0.017453292f;
        sine = std::sin(angle);
        cosine = std::cos(angle);
    }
    transform_.a = cosine * state_.scale.x;
    transform_.b = -sine * state_.scale.x;
    transform_.c = sine * state_.scale.y;
    transform_.d = cosine * state_.scale.y;
    const float x = state_.anchor.x * state_.size.width, y = state_.anchor.y * state_.size.height;
    transform_.tx = state_.position.x - transform_.a * x - transform_.c * y;
    transform_.ty = state_.position.y - transform_.b * x - transform_.d * y;
    return transform_;
}

Affine Node::worldTransform() const {
    Affine all = transform();
    for (const Node* node = parent_; node; node = node->parent_) all = node->transform() * all;
    return all;
}

Rect Node::box() const {
    return transform()(Rect{0, 0, state_.size.width, state_.size.height});
}

Rect Node::contentBox() const {
    Rect all{0, 0, state_.size.width, state_.size.height};
    for (auto& child : children_)
        if (child->state_.visible) all = all.with(child->transform()(child->contentBox()));
    return all;
}

Vec2 Node::toWorld(Vec2 own) const {
    return worldTransform()(own);
}

Vec2 Node::fromWorld(Vec2 world) const {
    return worldTransform().inverse()(world);
}

Vec2 Node::worldPosition() const {
    return parent_ ? parent_->toWorld(state_.position) : state_.position;
}

void Node::setWorldPosition(Vec2 world) {
    setPosition(parent_ ? parent_->fromWorld(world) : world);
}

Paint Node::paintFrom(const Paint& parent) const {
    Paint own{parent.transform * transform(), parent.color, parent.grey || state_.grey,
              parent.additive || state_.additive, parent.shape};
    if (state_.color != Color()) own.color = own.color * state_.color;
    if (state_.opacity < 255) own.color = own.color * Color{255, 255, 255, state_.opacity};
    return own;
}

void Node::visit(Renderer& renderer, const Paint& parent) {
    visitInside(renderer, paintFrom(parent));
}

void Node::visitInside(Renderer& renderer, const Paint& own) {
    std::size_t i = 0;
    for (; i < children_.size() && children_[i]->state_.z < 0; ++i) visitOther(*children_[i], renderer, own);
    draw(renderer, own);
    for (; i < children_.size(); ++i) visitOther(*children_[i], renderer, own);
}

void Node::visitOther(Node& node, Renderer& renderer, const Paint& parent) {
    if (node.state_.visible && node.state_.opacity > 0) node.visit(renderer, parent);
}
