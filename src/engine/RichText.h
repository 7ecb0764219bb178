#pragma once

#include "engine/Label.h"

/// A flow of texts in different styles, pictures and other nodes. Lines break at a fixed width, and the height follows.
/// Its parts are added in order: `rich.text("Gained ", plain).picture("#coin.png").text("120", gold);`
class RichText : public Node {
public:
    explicit RichText(float width = 0, float lineSpacing = 4);
    ~RichText() override;

    RichText& text(std::string text, TextStyle style = {});
    RichText& picture(std::string_view picture, float scale = 1);
    /// Adds any node, such as a button.
    RichText& node(std::unique_ptr<Node> node);
    RichText& newLine();
    void clear();

    /// Sets the width at which lines break. With 0 they break only at `newLine`.
    void setWidth(float width);
    void setLineSpacing(float points);
    void setAlign(AlignX align);
    int lines() const { return lines_; }
    /// All texts, one after another.
    std::string plainText() const;

protected:
    void onEnter() override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<RichText>(); }
    void copy(const Node& from) override;

private:
    void layOut();
    struct Flow;
    struct Part;  // of a piece, in one line
    Flow gather() const;
    Part partAt(const Flow& flow, std::size_t& i, std::size_t end, float middle) const;
    float placeLine(const Flow& flow, std::size_t begin, std::size_t end, float x);

    struct Piece {
        enum class Kind { Text, Picture, Node, NewLine } kind;
        std::string text;  // or the picture's name
        TextStyle style;
        float scale = 1;
        Ref<Node> node;
    };
    /// All that a copy takes along.
    struct State {
        float width = 0, lineSpacing = 4;
        AlignX align = AlignX::Left;
        std::vector<Piece> pieces;
    } state_;
    int lines_ = 0;
    std::vector<Part> parts_;
};
