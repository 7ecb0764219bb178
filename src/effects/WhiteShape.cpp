#include "effects/WhiteShape.h"

#include "engine/Clip.h"
#include "engine/Layers.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"

Node& addWhiteShape(Node& node, const std::string& picture, Vec2 pos, float size) {
    constexpr int kOver = 2000;
    auto& light = node.add<Clip>();
    light.setZ(kOver);
    light.setPosition(pos);
    auto& shape = light.mask<Sprite>(res::common(picture));
    shape.setScale(size);
    auto& white = light.add<ColorLayer>(Color{});
    white.setSize(shape.size().width * size, shape.size().height * size);
    white.setAnchor(0.5f, 0.5f);
    white.setPosition(0, 0);
    return light;
}
