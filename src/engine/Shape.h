#pragma once

#include "engine/Node.h"
#include "engine/Renderer.h"

/// Lines, dots and filled outlines, in the order they were drawn.
class Shape : public Node {
public:
    Shape& polygon(std::vector<Vec2> points, Color fill, float border = 0, Color borderColor = {0, 0, 0, 0});
    Shape& rectangle(Rect rect, Color fill, float border = 0, Color borderColor = {0, 0, 0, 0});
    Shape& line(Vec2 from, Vec2 to, float width, Color color);
    Shape& dot(Vec2 center, float radius, Color color);
    Shape& circle(Vec2 center, float radius, float width, Color color);
    void clear();

    Rect contentBox() const override;

protected:
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    std::vector<Vertex> vertices_;  // triangles
    Rect bounds_;
};
