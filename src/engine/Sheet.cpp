#include "engine/Sheet.h"

#include "base/Files.h"
#include "base/Value.h"
#include "engine/Texture.h"

#include <cmath>

namespace {

/// Reads a list of a certain number of finite numbers. Anything else is no measure of a frame.
bool readNumbers(const Value& value, std::size_t count, float* into) {
    if (!value.isList() || value.size() != count) return false;
    for (std::size_t i = 0; i < count; ++i) {
        into[i] = static_cast<float>(value[i].number());
        if (!value[i].isNumber() || !(std::abs(into[i]) <= 4 * Png::LargestSide)) return false;
    }
    return true;
}

bool readFrame(const Value& entry, const Png& png, Picture& frame) {
    float at[4], drawn[2], full[2], offset[2] = {0, 0}, k = 1 / png.pixelsPerPoint;
    if (!readNumbers(entry["at"], 4, at)) return false;
    if (at[0] < 0 || at[1] < 0 || at[2] <= 0 || at[3] <= 0) return false;
    if (at[0] + at[2] > static_cast<float>(png.width) || at[1] + at[3] > static_cast<float>(png.height)) return false;
    // `at` counts pixels of the sheet, which holds soft pictures with fewer of them. All other numbers count pixels as
    // they are drawn.
    drawn[0] = at[2];
    drawn[1] = at[3];
    if (entry.has("drawn") && (!readNumbers(entry["drawn"], 2, drawn) || drawn[0] <= 0 || drawn[1] <= 0)) return false;
    full[0] = drawn[0];
    full[1] = drawn[1];
    if (entry.has("size") && (!readNumbers(entry["size"], 2, full) || full[0] <= 0 || full[1] <= 0)) return false;
    if (entry.has("offset") && !readNumbers(entry["offset"], 2, offset)) return false;
    if (entry.has("slice") && !readSlice(entry["slice"], png.pixelsPerPoint, frame)) return false;
    frame.pixels = {at[0], at[1], at[2], at[3]};
    frame.size = {full[0] * k, full[1] * k};
    frame.offset = {offset[0] * k, (full[1] - offset[1] - drawn[1]) * k};
    frame.drawn = {drawn[0] * k, drawn[1] * k};
    return true;
}

}  // namespace

bool readSlice(const Value& pixels, float pixelsPerPoint, Picture& into) {
    float borders[4], k = 1 / pixelsPerPoint;
    if (!readNumbers(pixels, 4, borders)) return false;
    for (const float border : borders)
        if (border < 0) return false;
    into.slice = {borders[0] * k, borders[1] * k, borders[2] * k, borders[3] * k};
    into.sliced = true;
    return true;
}

Picture pictureOf(Png png) {
    Picture made;
    const float width = static_cast<float>(png.width), height = static_cast<float>(png.height);
    const float density = png.pixelsPerPoint;
    made.texture = std::make_shared<Texture>(std::move(png));
    made.pixels = {0, 0, width, height};
    made.size = made.drawn = {width / density, height / density};
    return made;
}

Sheet Sheet::read(const std::string& path) {
    Sheet made;
    std::optional<std::string> text = files::read(path);
    std::optional<Value> data = text ? Value::parse(*text) : std::nullopt;
    if (!data || !(*data)["frames"].isObject() || !(*data)["picture"].isText()) {
        made.error_ = text ? "it is no sheet" : "no such file";
        return made;
    }
    const std::string picture = (*data)["picture"].text();
    made.png_ = Png::read(path.substr(0, path.rfind('/') + 1) + picture);
    if (!made.png_.error.empty()) {
        made.error_ = fmt::format("its picture '{}' can't be used, {}", picture, made.png_.error);
        return made;
    }
    for (auto& [name, entry] : (*data)["frames"].entries()) {
        Picture frame;
        if (readFrame(entry, made.png_, frame))
            made.frames_[name] = frame;
        else
            made.leftOut_.push_back(name);
    }
    return made;
}

void Sheet::makeTexture() {
    texture_ = pictureOf(std::move(png_)).texture;
    for (auto& [name, frame] : frames_) frame.texture = texture_;
}
