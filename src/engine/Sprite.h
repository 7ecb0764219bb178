#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

#include <optional>

/// A picture. It is as large as the picture until a size is set; then the picture is stretched, with its
/// borders kept where it has such.
class Sprite : public Node {
public:
    Sprite() = default;
    explicit Sprite(std::string_view picture) { setPicture(picture); }
    explicit Sprite(Picture picture) { setPicture(std::move(picture)); }

    /// A path, or "#name" for a frame of a loaded sheet; the empty text shows nothing.
    void setPicture(std::string_view picture);
    void setPicture(Picture picture);
    const Picture& picture() const { return state_.picture; }
    const std::string& pictureName() const { return state_.pictureName; }

    void setSize(Size size) override;
    using Node::setSize;
    /// Unstretched borders; all zero stretches the whole picture.
    void setSlice(Insets slice);

    /// Repeats the picture in its own size over the node's; `shift` moves it, in points.
    void setRepeat(bool repeat, Vec2 shift = {});
    /// Shows only this part of the picture, in points from its lower left corner.
    void setPart(Rect part);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

    /// True when the borders of the picture stay unstretched.
    bool hasSlices() const {
        return !state_.part && !state_.repeat && (state_.slice ? *state_.slice != Insets{} : state_.picture.sliced);
    }
    /// Draws the sprite as if it had this size.
    void drawAs(Renderer& renderer, const Paint& paint, Size size) const;

private:
    void drawCells(Renderer& renderer, const Paint& paint, Size size) const;

    /// All that a copy takes along.
    struct State {
        Picture picture;
        bool sized = false, repeat = false;
        std::optional<Rect> part;
        std::optional<Insets> slice;
        Vec2 shift;
        std::string pictureName;
    } state_;
};
