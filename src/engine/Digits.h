#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

/// A number made of pictures, one a digit: prefix + "0.png" to "9.png", and "+", "-", "x", "." by the names
/// plus, minus, times and point. With pictures for other characters it writes any text: a sheet of them is a font
/// ("#gold_" for frames "gold_A.png").
class Digits : public Node {
public:
    Digits() = default;
    Digits(double number, std::string prefix, float spacing = 0);

    void setNumber(double number);
    /// For "+12" or "x3", or whatever the pictures can write.
    void setText(std::string text);
    const std::string& text() const { return state_.text; }
    void setPrefix(std::string prefix);
    void setSpacing(float spacing);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    void layOut();

    struct Glyph {
        Picture picture;
        float x;
    };
    /// All that a copy takes along.
    struct State {
        std::string text, prefix;
        float spacing = 0;
        std::vector<Glyph> glyphs;
    } state_;
};

/// A text whose characters stand side by side in one strip picture, beginning with `first`, all equally wide.
class StripLabel : public Node {
public:
    StripLabel() = default;
    StripLabel(std::string text, std::string_view picture, Size character, char first = '0');

    void setText(std::string text);
    const std::string& text() const { return state_.text; }

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        std::string text;
        Picture strip;
        Size character;
        char first = '0';
    } state_;
};
