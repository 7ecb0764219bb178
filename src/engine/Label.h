#pragma once

#include "engine/Node.h"

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

struct TextStyle {
    std::string font = {};  // empty: the game's font
    float size = 20;
    Color color = {};
    float outline = 0;  // points that show around the letters
    Color outlineColor{0, 0, 0, 255};
    float drop = 0;  // a second outline lies so many points lower, as on buttons
    float bold = 0;  // points that strokes grow by

    bool operator==(const TextStyle&) const = default;
};

class TextRun;

/// A text. Its size is right as soon as the text is set. Lines break between words, and between any two Han characters.
/// Centred texts are broken into lines of about the same length.
class Label : public Node {
public:
    Label();
    explicit Label(std::string text, float size = 20, Color color = {});
    Label(std::string text, TextStyle style);

    const std::string& text() const { return state_.text; }
    void setText(std::string text);
    void setText(double number);
    const TextStyle& style() const { return state_.style; }
    void setStyle(TextStyle style);
    void setFontSize(float size);
    void setOutline(float width, Color color = {0, 0, 0, 255});
    void setBold(float strength);
    /// The colour of the letters. An outline has a colour of its own.
    Color color() const override { return state_.style.color; }
    void setColor(Color color) override;

    /// Breaks lines that are wider than this. The height follows the text. 0 ends that.
    void setWrap(float width);
    /// Gives the text a fixed box. Lines break at its width, and the alignment says where in the box the text stands.
    /// With `shrink` a text that is too large gets smaller until it fits; without it, it runs over the edge.
    void setBox(Size box, bool shrink = false);
    void setAlign(AlignX x, AlignY y = AlignY::Center);
    void setLineSpacing(float points);

    int lines() const;
    /// The width that a text would have in a style.
    static float measure(std::string_view text, const TextStyle& style);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Label>(); }
    void copy(const Node& from) override;

private:
    void layOut();

    /// All that a copy takes along.
    struct State {
        std::string text;
        TextStyle style;
        Size box;
        float wrap = 0, lineSpacing = 0;
        bool shrink = false;
        AlignX alignX = AlignX::Left;
        AlignY alignY = AlignY::Center;
    } state_;
    std::shared_ptr<TextRun> run_;
};

namespace fonts {
/// Sets the font for texts that name none, or one that doesn't exist. It is Noto Sans CJK SC Bold unless this is
/// called.
void setDefault(const std::string& path);
}  // namespace fonts
