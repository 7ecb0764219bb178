#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

#include <optional>

/// A node that shows a picture. It is as large as the picture until a size is set; then the picture is stretched.
/// Pictures can have borders that stay unstretched.
class Sprite : public Node {
public:
    Sprite();
    explicit Sprite(std::string_view picture);
    explicit Sprite(Picture picture);
    ~Sprite() override;

    /// Shows the picture of a path, or "#name" for a frame of a loaded sheet. An empty text shows nothing.
    void setPicture(std::string_view picture);
    void setPicture(Picture picture);
    const Picture& picture() const { return state_.picture; }
    const std::string& pictureName() const { return state_.pictureName; }

    void setSize(Size size) override;
    using Node::setSize;
    /// Sets the borders that stay unstretched. When all are 0, the whole picture is stretched.
    void setSlice(Insets slice);

    /// Fills the node with copies of the picture in its own size. `shift` moves them, in points.
    void setRepeat(bool repeat, Vec2 shift = {});
    /// Shows a part of the picture, in points from its lower left corner.
    void setPart(Rect part);

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Sprite>(); }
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
