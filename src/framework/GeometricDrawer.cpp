#include "framework/GeometricDrawer.h"

#include "engine/Shape.h"
#include "engine/Skeleton.h"

void GeometricDrawer::ShowAssistGeometric(Node& node) {
    Rect box{0, 0, node.size().width, node.size().height};
    if (dynamic_cast<Skeleton*>(&node)) box = node.contentBox();  // a skeleton has no box of its own
    Shape& drawn = node.add<Shape>();
    drawn.setZ(100);
    drawn.rectangle(box, {0, 0, 0, 0}, 2, {0, 255, 0, 255});
    drawn.dot({box.x + node.anchor().x * box.width, box.y + node.anchor().y * box.height}, 10, {255, 0, 0, 255});
}
