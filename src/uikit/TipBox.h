#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

#include <memory>
#include <string>
#include <vector>

/// The dark box that hangs beside a finger and tells what something is: a picture, the name beside it, short lines
/// below the name, and texts over the whole width. The box is as high as its texts.
class TipBox : public Sprite {
public:
    explicit TipBox(float width);

    void setPicture(std::unique_ptr<Node> picture);
    /// Adds what stands beside the picture: first the name, then the lines below it.
    void addLine(std::string text, float size, Color color = {});
    void addLine(std::unique_ptr<Node> line);
    /// Adds a text below the picture.
    void addText(std::string text, float size, Color color = {});
    void addText(std::unique_ptr<Node> text);
    /// The width that a text below the picture can have.
    float room() const { return size().width - 2 * kEdge; }

    /// To be called when everything is in the box.
    void layOut();
    /// Puts the box above a point of the world, to its right, or to its left in the right part of the screen. It
    /// stands whole on the screen.
    void standBeside(Vec2 at, bool centred = false);

private:
    static constexpr float kEdge = 16;

    Node* picture_ = nullptr;
    std::vector<Node*> lines_, texts_;
};
