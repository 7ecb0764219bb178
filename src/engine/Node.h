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

/// Lives with a node and hears when it comes on stage and leaves it. The component host of the client is one.
class NodeCompanion {
public:
    virtual ~NodeCompanion() = default;
    virtual void entered() {}
    virtual void enterFinished() {}
    virtual void exitStarted() {}
    virtual void exited() {}
    /// It was taken off for good and will be freed at the end of the frame.
    virtual void removed() {}
};

/// A thing in the scene graph: it has a place in its parent, children of its own, and can be touched and
/// moved. Parents own their children. Child positions count from the lower left corner of the parent's box;
/// the anchor is the point of the own box (0 to 1) that stands at the position and around which it turns and
/// scales. A removed node runs its exit hooks at once and is freed at the end of the frame.
class Node : public Owner {
public:
    Node();
    ~Node() override;

    // The tree
    /// Makes a child: `auto& title = panel.add<Label>("Hello", 20);`
    template <class T, class... Arguments>
    T& add(Arguments&&... arguments) {
        return attach(std::make_unique<T>(std::forward<Arguments>(arguments)...));
    }
    /// Takes a free node as a child.
    template <class T>
    T& attach(std::unique_ptr<T> child) {
        T& known = *child;
        adopt(std::move(child));
        return known;
    }
    void remove();
    void removeChildren();
    /// To another parent, with its place in the new parent's space unchanged in numbers. From stage to stage
    /// no stage event is fired and a touch in progress goes on.
    void moveInto(Node& parent);
    /// Takes it off the tree without freeing it; the stage is left, actions and timers of others may go on.
    /// Nothing when it stood alone, or when an exit hook removed it or put it elsewhere.
    std::unique_ptr<Node> detach();

    Node* parent() const { return parent_; }
    /// In drawing order, the first at the back.
    const std::vector<std::unique_ptr<Node>>& children() const { return children_; }
    bool onStage() const { return life_ != Life::Away; }
    /// True for one of this node's ancestors and for itself.
    bool isInside(const Node& ancestor) const;

    /// The first of that name and kind, breadth first at any depth; nothing, silently, when there is none.
    template <class T = Node>
    T* find(std::string_view name) const {
        return dynamic_cast<T*>(findNamed(name, [](Node* node) { return dynamic_cast<T*>(node) != nullptr; }));
    }
    /// As find, for what must be there: else one error line, and a stand-in that shows nothing.
    template <class T = Node>
    T& get(std::string_view name) const {
        if (T* found = find<T>(name)) return *found;
        tellMissing(name, typeid(T).name());
        return inert<T>();
    }
    /// A direct child.
    Node* childByTag(int tag) const;

    /// A deep copy with names, tags, looks and widget states; listeners, actions and companions stay behind.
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
    /// Changes the anchor and the position with it, so that nothing is seen to move.
    void setAnchorInPlace(Vec2 anchor);
    Vec2 scale() const { return state_.scale; }
    void setScale(float both) { setScale(both, both); }
    /// Below zero it mirrors.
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
    /// 0 to 255; reaches all descendants.
    void setOpacity(int opacity);
    virtual Color color() const { return state_.color; }
    /// A tint; reaches all descendants.
    virtual void setColor(Color color);
    bool visible() const { return state_.visible; }
    void setVisible(bool visible) { state_.visible = visible; }
    /// True when this node and all its ancestors are visible.
    bool shown() const;
    /// Drawn without colours, with all descendants.
    void setGrey(bool grey) { state_.grey = grey; }
    bool grey() const { return state_.grey; }
    /// Adds its light to what lies behind, with all descendants.
    void setAdditive(bool additive) { state_.additive = additive; }

    int z() const { return state_.z; }
    /// Higher is drawn later; among equals the one added later, or moved there later. Below zero it is drawn
    /// behind what its parent draws itself.
    void setZ(int z);
    int tag() const { return state_.tag; }
    void setTag(int tag) { state_.tag = tag; }
    const std::string& name() const { return state_.name; }
    void setName(std::string name) { state_.name = std::move(name); }

    /// The box in the parent's space, after scaling and turning.
    Rect box() const;
    /// The box that holds this node and everything visible in it, in its own space.
    virtual Rect contentBox() const;
    Vec2 toWorld(Vec2 own) const;
    Vec2 fromWorld(Vec2 world) const;
    /// From the parent's space to the world and back.
    Vec2 worldPosition() const;
    void setWorldPosition(Vec2 world);
    Affine worldTransform() const;
    const Affine& transform() const;

    // Motion
    /// The run ends with the node. A tag lets it be stopped by number.
    ActionRun run(Action action, int tag = 0);
    void stopActions();
    void stopAction(int tag);
    void pauseActions();
    void resumeActions();

    // Touch: any node can be touched inside its box
    /// All phases of a gesture that began on this node. Switches touching on.
    Handle onTouch(Owner& owner, std::function<void(const Touch&)> function);
    /// Finger went down and up again on it.
    Handle onTap(Owner& owner, std::function<void()> function);
    bool touchable() const { return state_.touchable; }
    void setTouchable(bool touchable) { state_.touchable = touchable; }
    /// Off: neither it nor anything in it takes touches.
    bool enabled() const { return state_.enabled; }
    virtual void setEnabled(bool enabled) { state_.enabled = enabled; }
    /// Whether a point of the world lies on it; clipped or hidden parts don't count.
    virtual bool hit(Vec2 world) const;
    /// Widens the touched area on all sides without changing the look.
    void setTouchMargin(float margin) { setTouchMargin(margin, margin); }
    void setTouchMargin(float aside, float above) { state_.touchMargin = {aside, above}; }

    NodeCompanion* companion() const { return companion_.get(); }
    void setCompanion(std::unique_ptr<NodeCompanion> companion) { companion_ = std::move(companion); }

protected:
    friend class NodeTree;
    friend class ActionQueue;
    friend class TouchDispatch;

    virtual void onEnter() {}
    virtual void onEnterFinished() {}
    /// Keeps `onEnterFinished` back, here and in all that it holds; `NodeTree::enter` again when it has come.
    virtual bool stillComing() const { return false; }
    virtual void onExitStarted() {}
    virtual void onExit() {}

    /// Draws itself only. The paint holds its transform to the world, tint and effects of all ancestors and
    /// itself.
    virtual void draw(Renderer&, const Paint&) {}
    /// Draws itself and its children; what clips or redirects drawing overrides it and calls `visitInside`
    /// with what `paintFrom` gives. Nothing that isn't seen gets so far.
    virtual void visit(Renderer& renderer, const Paint& parent);
    Paint paintFrom(const Paint& parent) const;
    void visitInside(Renderer& renderer, const Paint& own);
    /// Draws a node that isn't a child, such as a mask.
    static void visitOther(Node& node, Renderer& renderer, const Paint& parent);

    /// Whether its children show, and take touches, at a point of its own space.
    virtual bool opensAt(Vec2) const { return true; }
    /// Widgets hear touches here first; the listeners of onTouch and onTap after it.
    virtual void touched(const Touch&) {}
    /// A scrolling ancestor may take over a gesture that a descendant claimed; that one hears it cancelled.
    virtual bool takesOver(const Touch&) { return false; }

    /// What clone is made of: a new node of the same class, and then the own fields. Node's `copy` replaces
    /// all children by copies of the other's, so a widget looks for its own parts among them with `twin`.
    virtual std::unique_ptr<Node> blank() const;
    virtual void copy(const Node& from);
    /// The copy of a child of the other node; nothing for nothing.
    template <class T>
    T* twin(const Node& from, const T* child) const {
        return static_cast<T*>(twinOf(from, child));
    }

private:
    void adopt(std::unique_ptr<Node> child);
    void insert(std::unique_ptr<Node> child);
    std::unique_ptr<Node> unlink();
    std::unique_ptr<Node> takeOff(AllSteps& steps);
    /// On stage, and not about to leave it.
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
    /// The way over the stage. Each step is told once, whatever the hooks do to the tree. What has entered waits there
    /// until all that came with it has.
    enum class Life : std::uint8_t { Away, Entering, Entered, Here, ExitStarted, Leaving } life_ = Life::Away;
    bool removed_ = false, actionsPaused_ = false;

    /// All that a copy takes along, apart from the children. What drawing reads stands at the end, next to the fields
    /// that follow: together they are fetched faster.
    struct State {
        std::string name;
        Vec2 touchMargin;
        int tag = 0;
        bool touchable = false, enabled = true;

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
