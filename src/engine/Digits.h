#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

/// A number that is written with pictures. The prefix and "0.png" to "9.png" name the digits; "+", "-", "x" and "." are
/// called plus, minus, times and point. With pictures of letters it can write any text: the prefix "#gold_" finds the
/// frames "gold_A.png" and so on of a sheet.
class Digits : public Node {
public:
    Digits() = default;
    Digits(double number, std::string prefix, float spacing = 0);

    void setNumber(double number);
    /// Sets a text such as "+12" or "x3", or anything else that there are pictures for.
    void setText(std::string text);
    const std::string& text() const { return state_.text; }
    void setPrefix(std::string prefix);
    void setSpacing(float spacing);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Digits>(); }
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

/// A text that is written with the characters of one picture. They stand side by side there, all equally wide,
/// beginning with `first`.
class StripLabel : public Node {
public:
    StripLabel() = default;
    /// `apart` is the way from one character to the next. Without it they stand side by side.
    StripLabel(std::string text, std::string_view picture, Size character, char first = '0', float apart = 0);

    void setText(std::string text);
    const std::string& text() const { return state_.text; }

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<StripLabel>(); }
    void copy(const Node& from) override;

private:
    /// All that a copy takes along.
    struct State {
        std::string text;
        Picture strip;
        Size character;
        char first = '0';
        float apart = 0;
    } state_;
};
