#pragma once

#include "engine/ScrollView.h"

/// Cells one after another, made from a template or added as they are. The order is kept up when cells come, go
/// or change their size. A long list fills itself over several frames.
class ListView : public ScrollView {
public:
    ListView() = default;
    ListView(Size size, Direction direction, float spacing = 0);

    void setSpacing(float spacing);
    /// More than one cell a row, or a column when horizontal.
    void setColumns(int columns, float spacing = 0);
    /// What `addCell` copies.
    void setTemplate(std::unique_ptr<Node> cell);
    Node& addCell();
    Node& addCell(std::unique_ptr<Node> cell);
    /// To another place in the order, 0 for the first: `list.moveCell(list.addCell(), 0)`.
    void moveCell(Node& cell, int index);
    void removeCell(Node& cell);
    void clear();
    int count() const;
    Node* cell(int index) const;
    /// -1 for what is no cell of this list.
    int indexOf(const Node& cell) const;

    /// Makes `count` cells from the template and calls `prepare` for each, a few a frame; the first screenful
    /// at once.
    void fill(int count, std::function<void(Node& cell, int index)> prepare);

    /// One for each of these, which are kept for that:
    /// `list.fill(mails, [this](Node& row, const Mail& mail) { showMail(row, mail); });`
    template <class Items>
    void fill(Items items, std::function<void(Node& cell, const typename Items::value_type& item)> prepare) {
        const int many = static_cast<int>(items.size());
        fill(many, [items = std::move(items), prepare = std::move(prepare)](Node& cell, int index) {
            prepare(cell, items[static_cast<std::size_t>(index)]);
        });
    }

    /// A cell was tapped where nothing inside it took the touch.
    Handle onCell(Owner& owner, std::function<void(int index, Node& cell)> function);

protected:
    void visit(Renderer& renderer, const Paint& parent) override;
    void tapped(Vec2 world) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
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
    Handle filling_;
    Listeners<int, Node&> tapped_;
};
