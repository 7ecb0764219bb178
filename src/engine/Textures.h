#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A picture in the driver's memory. Nodes hold the textures they show, so emptying the cache blanks nothing.
class Texture;

/// What a node draws: a whole picture, or a frame of a sheet.
class Picture {
public:
    Picture() = default;

    explicit operator bool() const { return texture != nullptr; }

    std::shared_ptr<Texture> texture;
    Rect pixels;          // in the texture, y downward
    Size size;            // full size in points, the transparent border included
    Vec2 offset;          // from the full size's lower left corner to that of the drawn part, in points
    Size drawn;           // of the drawn part, in points
    Insets slice;         // borders that stay unstretched, from the sheet
    bool sliced = false;  // it has such borders
};

/// Pictures and sheets by path. A missing or broken file gives one error line and an empty picture.
namespace pictures {

/// A path to a PNG, or "#name" for a frame of a loaded sheet. A path whose picture was packed into a sheet
/// finds it there.
Picture get(std::string_view name);
/// As get, without an error line.
Picture find(std::string_view name);
bool has(std::string_view name);
/// A frame of one sheet, for sheets whose names repeat elsewhere. Without an error line.
Picture frame(std::string_view sheetPath, std::string_view name);

void loadSheet(std::string_view path);
std::vector<std::string> framesOf(std::string_view sheetPath);
/// Reads and decodes on another thread; `done` runs on the main thread, also after a failure.
void load(std::string_view path, Owner& owner, std::function<void(bool loaded)> done);
void loadSheet(std::string_view path, Owner& owner, std::function<void(bool loaded)> done);
/// A picture made of raw pixels, red green blue alpha, the first row at the top.
Picture make(int width, int height, const std::uint8_t* rgba, float pixelsPerPoint = 1);

void forget(std::string_view path);
void forgetAll();
/// All but what somebody still shows: read once more, that would lie in the driver's memory twice. Frames of sheets
/// lose their "#name" until the sheet is loaded again.
void forgetUnused();
/// Bytes of all textures that somebody still holds.
std::size_t memory();

}  // namespace pictures
