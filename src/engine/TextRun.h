#pragma once

#include "engine/Label.h"
#include "engine/LineBreaks.h"
#include "engine/Renderer.h"

#include <memory>
#include <string>
#include <string_view>
#include <vector>

class Font;

/// A text in one style that is laid out in a box. That happens once, in points. Its letters are painted when it is
/// first drawn, as sharp as the screen, and again when it has come to rest in another size.
class TextRun {
public:
    struct Box {
        float width = 0, height = 0;  // 0: as large as the text needs
        float spacing = 0;            // between lines
        bool shrink = false;
        AlignX x = AlignX::Left;
        AlignY y = AlignY::Center;
    };

    void layOut(std::string_view text, const TextStyle& style, const Box& box);
    Size size() const { return size_; }
    int lines() const { return lines_; }

    /// The letters of the text, in order.
    struct Letter {
        char32_t character;
        float x, baseline;  // of its left end
        float width;
    };
    const std::vector<Letter>& letters() const { return letters_; }

    void draw(Renderer& renderer, const Paint& paint, const TextStyle& style);

    /// The height of a line, and the part of it that lies above the baseline.
    static float lineHeight(const TextStyle& style) { return style.size * 1.25f; }
    static float ascent(const TextStyle& style);
    /// The character that is drawn for another one: ' ' for every narrow space, '\n' for every end of a line, and 0 for
    /// characters without a look, such as marks of direction.
    static char32_t drawn(char32_t character);
    /// False for characters that the font doesn't have. They would be seen as empty boxes.
    static bool canShow(char32_t character, const TextStyle& style);
    static void append(std::vector<Unit>& units, std::string_view text, const TextStyle& style);

private:
    struct Quad {
        std::size_t page;
        Rect place, uv;
    };
    void place(const std::vector<std::size_t>& starts, const std::vector<Unit>& units, const TextStyle& style,
               const Box& box);
    void paint(const TextStyle& style, float pixelsPerPoint);
    void add(const TextStyle& style, float pixelsPerPoint, float grow);
    void send(Renderer& renderer, const Paint& paint, std::size_t begin, std::size_t end, Color color, Vec2 shift);

    Size size_;
    int lines_ = 0;
    float shrunk_ = 1;  // what is left of the font size
    std::vector<Letter> letters_;

    std::vector<Quad> quads_;  // outlines first
    std::size_t fillsFrom_ = 0;
    std::vector<std::shared_ptr<Texture>> pages_;
    bool painted_ = false;
    float paintedFor_ = 0;  // pixels a point
    int age_ = 0;
    Affine last_;
    int still_ = 0;  // frames that it has been at rest
};
