#pragma once

#include "engine/Node.h"
#include "engine/Renderer.h"

/// Lines, dots and filled outlines with smooth edges, in the order they were drawn. An outline may be hollow
/// but must not cross itself.
class Shape : public Node {
public:
    Shape& polygon(std::vector<Vec2> points, Color fill, float border = 0, Color borderColor = {0, 0, 0, 0});
    Shape& rectangle(Rect rect, Color fill, float border = 0, Color borderColor = {0, 0, 0, 0});
    Shape& line(Vec2 from, Vec2 to, float width, Color color);
    Shape& dot(Vec2 center, float radius, Color color);
    Shape& circle(Vec2 center, float radius, float width, Color color);
    void clear();

    /// True where something was drawn, whatever its colour.
    bool covers(Vec2 own) const;
    /// The triangles that it is drawn with, three vertices each. At its smooth edges they lose their opacity.
    const std::vector<Vertex>& triangles() const { return state_.vertices; }
    /// False when it was drawn of several parts, which may lie over each other.
    bool isOnePart() const { return state_.parts == 1; }

    Rect contentBox() const override;

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Shape>(); }
    void copy(const Node& from) override;

private:
    void triangle(Vec2 a, Vec2 b, Vec2 c, Color color);
    void strip(const std::vector<Vec2>& from, const std::vector<Vec2>& to, Color fromColor, Color toColor);
    void fill(const std::vector<Vec2>& outline, Color color);
    void stroke(const std::vector<Vec2>& outline, float width, Color color);

    /// All that a copy takes along.
    struct State {
        std::vector<Vertex> vertices;  // triangles
        Rect bounds;
        int parts = 0;
    } state_;
};
