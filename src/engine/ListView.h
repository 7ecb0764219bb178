#pragma once

#include "engine/ScrollView.h"

/// A scroll view of cells, one after another. Cells are copies of a template, or nodes that are added. They keep their
/// order and distances when cells are added, removed or resized. Hidden cells take no room. A long list fills itself
/// over several frames.
///
///     {"list": "", "name": "Mails", "size": [500, 310],
///      "cell": {"panel": "row", "name": "Mail", "size": [480, 56], "children": [...]}}
///
///     get<ListView>("Mails").fill(mails, [this](Node& row, const Mail& mail) {
///         row.get<Label>("Title").setText(mail.title);
///         onTap(row.get("OpenBtn"), [this, id = mail.id] { openMail(id); });
///     });
class ListView : public ScrollView {
public:
    ListView();
    ~ListView() override;
    ListView(Size size, Direction direction, float spacing = 0);

    void setSpacing(float spacing);
    /// Puts several cells into each row, or into each column of a horizontal list. A cell that is as wide as the view,
    /// such as a title, has a row of its own.
    void setColumns(int columns, float spacing = 0);
    /// Sets the cell that `addCell()` and `fill` copy.
    void setTemplate(std::unique_ptr<Node> cell);
    Node& addCell();
    Node& addCell(std::unique_ptr<Node> cell);
    /// Moves a cell to another place in the order. 0 is the first: `list.moveCell(list.addCell(), 0)`.
    void moveCell(Node& cell, int index);
    /// A button in the cell may call this when it is tapped.
    void removeCell(Node& cell);
    void clear();
    int count() const;
    Node* cell(int index) const;
    /// The index of a cell, or -1 when the node is no cell of this list.
    int indexOf(const Node& cell) const;

    /// Replaces all cells by `count` copies of the template, and calls `prepare` for each. The first screenful is made
    /// at once, the rest over the next frames. Until then, `count()` leaves out the cells that are still to come, and a
    /// cell that is added stands before them. Call `finishFilling` first where that matters.
    void fill(int count, std::function<void(Node& cell, int index)> prepare);

    /// Makes the cells at once that would come over the next frames.
    void finishFilling();

    /// Makes a cell for each item of a list or vector, which is kept until the cells are made.
    template <class Items>
    void fill(Items items, std::function<void(Node& cell, const typename Items::value_type& item)> prepare) {
        const int many = static_cast<int>(items.size());
        fill(many, [items = std::move(items), prepare = std::move(prepare)](Node& cell, int index) {
            prepare(cell, items[static_cast<std::size_t>(index)]);
        });
    }

    /// Calls the function as soon as no finger is on the list, at once if there is none. A list that fills itself anew
    /// for another reason than a tap does it so, because the tap of a finger would get lost with its cell. Of several
    /// functions that wait, the last one is called.
    void whenFree(std::function<void()> function);

    /// Hears taps on cells. Taps on something inside a cell that takes touches itself don't count.
    Handle onCell(Owner& owner, std::function<void(int index, Node& cell)> function);

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    void tapped(Vec2 world) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<ListView>(); }
    void copy(const Node& from) override;

private:
    bool isHeld() const;
    const std::vector<Ref<Node>>& cells() const;
    Node& append(std::unique_ptr<Node> cell);
    void fillSome(std::size_t most);
    void arrange();

    /// All that a copy takes along.
    struct State {
        float spacing = 0, crossSpacing = 0;
        std::size_t columns = 1;
    } state_;
    std::unique_ptr<Node> template_;
    std::size_t made_ = 0, wanted_ = 0;  // of the cells that it fills itself with
    mutable std::vector<Ref<Node>> cells_;
    std::function<void(Node&, int)> prepare_;
    Handle filling_, waiting_;
    Listeners<int, Node&> tapped_;
};
