#pragma once

#include "base/Log.h"
#include "base/Owner.h"
#include "engine/Action.h"
#include "engine/Geometry.h"
#include "engine/Touch.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeinfo>
#include <vector>

class AllSteps;
class Node;
class Renderer;
struct Paint;

/// Belongs to a node, and hears when the node comes on stage and leaves it. The game's components are attached to nodes
/// through one.
class NodeCompanion {
public:
    virtual ~NodeCompanion() = default;
    virtual void entered() {}
    virtual void enterFinished() {}
    virtual void exitStarted() {}
    virtual void exited() {}
    /// The node was removed, and will be destroyed at the end of the frame.
    virtual void removed() {}
};

/// Everything on the screen is a node. It has a place in its parent, which owns it, and can have children of its own.
/// Positions count from the lower left corner of the parent's box. The anchor is a point of the node's own box, from 0
/// to 1; it stands at the position, and the node turns and scales around it. A node that is removed leaves the stage at
/// once and is destroyed at the end of the frame.
class Node : public Owner {
public:
    Node();
    ~Node() override;

    // The tree
    /// Makes a child, as in `auto& title = panel.add<Label>("Hello", 20);`
    template <class T, class... Arguments>
    T& add(Arguments&&... arguments) {
        return attach(std::make_unique<T>(std::forward<Arguments>(arguments)...));
    }
    /// Adds a node that has no parent yet.
    template <class T>
    T& attach(std::unique_ptr<T> child) {
        T& known = *child;
        adopt(std::move(child));
        return known;
    }
    void remove();
    void removeChildren();
    /// Moves the node to another parent, where it has the same position. When both are on stage, the node doesn't hear
    /// that it left, and a touch in progress goes on.
    void moveInto(Node& parent);
    /// Takes the node out of the tree and gives it to the caller. It leaves the stage. Gives nothing when the node has
    /// no parent, or when something that heard of its leaving has removed it or put it elsewhere.
    std::unique_ptr<Node> detach();

    Node* parent() const { return parent_; }
    /// The children in the order in which they are drawn, the hindmost first.
    const std::vector<std::unique_ptr<Node>>& children() const { return children_; }
    bool onStage() const { return life_ != Life::Away; }
    /// True when the other node is an ancestor of this one, or this node itself.
    bool isInside(const Node& ancestor) const;

    /// Finds a node inside this one by name and class, nearer ones first. Gives nothing when there is none, without an
    /// error line.
    template <class T = Node>
    T* find(std::string_view name) const {
        return dynamic_cast<T*>(findNamed(name, [](Node* node) { return dynamic_cast<T*>(node) != nullptr; }));
    }
    /// Finds a node that must exist. When there is none, it writes an error line and gives a stand-in that is never
    /// shown.
    template <class T = Node>
    T& get(std::string_view name) const {
        if (T* found = find<T>(name)) return *found;
        tellMissing(name, typeid(T).name());
        return inert<T>();
    }
    /// Finds a direct child by its tag.
    Node* childByTag(int tag) const;

    /// Copies the node and everything in it, with names, tags, looks and the states of widgets. Listeners, actions and
    /// companions aren't copied.
    std::unique_ptr<Node> clone() const;

    // Place and look
    Vec2 position() const { return state_.position; }
    void setPosition(Vec2 position) {
        state_.position = position;
        moved_ = true;
    }
    void setPosition(float x, float y) { setPosition({x, y}); }
    void setX(float x) { setPosition({x, state_.position.y}); }
    void setY(float y) { setPosition({state_.position.x, y}); }
    Vec2 anchor() const { return state_.anchor; }
    void setAnchor(Vec2 anchor);
    void setAnchor(float x, float y) { setAnchor({x, y}); }
    /// Changes the anchor, and moves the position so that the node stays where it is seen.
    void setAnchorInPlace(Vec2 anchor);
    Vec2 scale() const { return state_.scale; }
    void setScale(float both) { setScale(both, both); }
    /// Sets both scales. A scale below 0 mirrors the node.
    void setScale(float x, float y);
    float rotation() const { return state_.rotation; }
    void setRotation(float degrees) {
        state_.rotation = degrees;
        moved_ = true;
    }
    Size size() const { return state_.size; }
    virtual void setSize(Size size);
    void setSize(float width, float height) { setSize(Size{width, height}); }

    int opacity() const { return state_.opacity; }
    /// Sets the opacity, from 0 to 255. It also fades everything in the node.
    void setOpacity(int opacity);
    virtual Color color() const { return state_.color; }
    /// Sets a tint for the node and everything in it. White changes nothing.
    virtual void setColor(Color color);
    bool visible() const { return state_.visible; }
    void setVisible(bool visible) { state_.visible = visible; }
    /// True when neither this node nor an ancestor is hidden.
    bool shown() const;
    /// Draws the node and everything in it without colours.
    void setGrey(bool grey) { state_.grey = grey; }
    bool grey() const { return state_.grey; }
    /// Adds the light of the node and of everything in it to what lies behind.
    void setAdditive(bool additive) { state_.additive = additive; }

    int z() const { return state_.z; }
    /// Nodes with a higher z are drawn over their siblings. Among equal ones, the node that was added or moved there
    /// last is drawn last. A node with a z below 0 is drawn behind its parent.
    void setZ(int z);
    int tag() const { return state_.tag; }
    void setTag(int tag) { state_.tag = tag; }
    const std::string& name() const { return state_.name; }
    void setName(std::string name) { state_.name = std::move(name); }

    /// The box that the node takes up in its parent, after turning and scaling.
    Rect box() const;
    /// The box around this node and everything visible in it, in the node's own space.
    virtual Rect contentBox() const;
    Vec2 toWorld(Vec2 own) const;
    Vec2 fromWorld(Vec2 world) const;
    /// The position in the world, instead of in the parent.
    Vec2 worldPosition() const;
    void setWorldPosition(Vec2 world);
    /// The middle of the node's own box, in the world.
    Vec2 worldCenter() const { return toWorld(size().center()); }
    Affine worldTransform() const;
    const Affine& transform() const;

    // Motion
    /// Runs an action on this node. It ends with the node at the latest. With a tag, `stopAction` can stop it.
    ActionRun run(Action action, int tag = 0);
    void stopActions();
    void stopAction(int tag);
    void pauseActions();
    void resumeActions();

    // Touch: any node can be touched inside its box
    /// Hears all of a touch that began on this node. From now on the node can be touched.
    Handle onTouch(Owner& owner, std::function<void(const Touch&)> function);
    /// Hears taps. From now on the node can be touched.
    Handle onTap(Owner& owner, std::function<void()> function);
    bool touchable() const { return state_.touchable; }
    void setTouchable(bool touchable) { state_.touchable = touchable; }
    /// A node that is off takes no touches, and neither does anything in it.
    bool enabled() const { return state_.enabled; }
    virtual void setEnabled(bool enabled) { state_.enabled = enabled; }
    /// True when a point of the world lies on the node, and the node isn't hidden or cut off there.
    virtual bool hit(Vec2 world) const;
    /// Lets fingers miss the node by so many points.
    void setTouchMargin(float margin) { setTouchMargin(margin, margin); }
    void setTouchMargin(float aside, float above) { state_.touchMargin = {aside, above}; }
    /// Marks the way out of a screen. Of two fast taps on it, the second counts for the next screen's exit, too.
    void setExit(bool exit) { state_.exit = exit; }
    bool isExit() const { return state_.exit; }

    NodeCompanion* companion() const { return companion_.get(); }
    void setCompanion(std::unique_ptr<NodeCompanion> companion) { companion_ = std::move(companion); }

protected:
    friend class NodeTree;
    friend class ActionQueue;
    friend class TouchDispatch;

    virtual void onEnter() {}
    virtual void onEnterFinished() {}
    /// While it gives true, `onEnterFinished` waits for this node and everything in it. Call `NodeTree::enter` again
    /// when that is over.
    virtual bool stillComing() const { return false; }
    virtual void onExitStarted() {}
    virtual void onExit() {}

    /// Draws the node without its children. The paint holds the transform to the world, and the tint and effects of the
    /// node and all its ancestors.
    virtual void draw(Renderer&, const Paint&) {}
    /// Draws the node and its children. Nodes that cut off their children or draw them elsewhere override it, and call
    /// `visitInside` with what `paintFrom` gives. It isn't called for hidden nodes.
    virtual void visit(Renderer& renderer, const Paint& parent);
    Paint paintFrom(const Paint& parent) const;
    void visitInside(Renderer& renderer, const Paint& own);
    /// Draws another node, such as a mask or a background.
    static void visitOther(Node& node, Renderer& renderer, const Paint& parent);

    /// False where the children are cut off. The point counts in the node's own space.
    virtual bool opensAt(Vec2) const { return true; }
    /// Widgets hear their touches here, before the listeners of `onTouch` and `onTap`.
    virtual void touched(const Touch&) {}
    /// Lets an ancestor, such as a scroll view, take over a touch that one of its descendants has. The descendant then
    /// hears that the touch was cancelled.
    virtual bool takesOver(const Touch&) { return false; }

    /// `clone` makes a `blank` node of the same class and then calls its `copy`. Node's own `copy` also copies all
    /// children. A widget that keeps references to parts among its children finds the copied parts with `twin`.
    virtual std::unique_ptr<Node> blank() const;
    virtual void copy(const Node& from);
    /// Gives the copy of a child of the other node, or nothing for nothing.
    template <class T>
    T* twin(const Node& from, const T* child) const {
        return static_cast<T*>(twinOf(from, child));
    }

private:
    void adopt(std::unique_ptr<Node> child);
    void insert(std::unique_ptr<Node> child);
    std::unique_ptr<Node> unlink();
    std::unique_ptr<Node> takeOff(AllSteps& steps);
    /// True when the node is on stage and isn't leaving it.
    bool stays() const { return onStage() && life_ < Life::ExitStarted; }
    void enterStage();
    void finishEntering();
    void startExit();
    void leaveStage();
    void retire();
    template <class Function>
    void eachChild(Function function);
    Node* findNamed(std::string_view name, bool (*fits)(Node*)) const;
    void tellMissing(std::string_view name, const char* wanted) const;
    Node* twinOf(const Node& from, const Node* child) const;

    std::unique_ptr<NodeCompanion> companion_;
    struct Ears;  // listeners, made when first asked for
    std::unique_ptr<Ears> ears_;
    Node* parent_ = nullptr;
    unsigned changes_ = 0;  // of the children, so that walks notice
    /// The steps of a node's life on stage. A node hears of each once, whatever its hooks do to the tree. It stays
    /// `Entered` until everything that came with it has entered too.
    enum class Life : std::uint8_t { Away, Entering, Entered, Here, ExitStarted, Leaving } life_ = Life::Away;
    bool removed_ = false, actionsPaused_ = false;

    /// All that a copy takes along, apart from the children. What drawing reads stands at the end, next to the fields
    /// that follow: together they are fetched faster.
    struct State {
        std::string name;
        Vec2 touchMargin;
        int tag = 0;
        bool touchable = false, enabled = true, exit = false;

        Vec2 position, anchor{0.5f, 0.5f}, scale{1, 1};
        float rotation = 0;
        Size size;
        bool visible = true, grey = false, additive = false;
        std::uint8_t opacity = 255;
        Color color;
        int z = 0;
    } state_;
    mutable Affine transform_;
    mutable bool moved_ = false;
    std::vector<std::unique_ptr<Node>> children_;
};
