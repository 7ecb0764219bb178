#pragma once

#include "base/Owner.h"
#include "engine/Geometry.h"

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

/// A picture in the driver's memory. Nodes hold the textures that they show, so they keep them when the cache is
/// emptied.
class Texture;

/// A picture that a node can draw: a whole file, or a frame of a sheet.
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

/// Finds pictures and sheets by path, and keeps them. A missing or broken file writes one error line and gives an empty
/// picture.
namespace pictures {

/// Gives the picture of a PNG file, or "#name" for a frame of a loaded sheet. Pictures that were packed into sheets are
/// found by their old paths.
Picture get(std::string_view name);
/// Like `get`, but a missing picture is no error.
Picture find(std::string_view name);
bool has(std::string_view name);
/// Gives a frame of one certain sheet, for names that several sheets have. A missing frame is no error.
Picture frame(std::string_view sheetPath, std::string_view name);

void loadSheet(std::string_view path);
std::vector<std::string> framesOf(std::string_view sheetPath);
/// Loads a picture on another thread. `done` runs on the main thread, also when that fails.
void load(std::string_view path, Owner& owner, std::function<void(bool loaded)> done);
void loadSheet(std::string_view path, Owner& owner, std::function<void(bool loaded)> done);
/// Makes a picture of pixels: red, green, blue and opacity, with the top row first.
Picture make(int width, int height, const std::uint8_t* rgba, float pixelsPerPoint = 1);

void forget(std::string_view path);
void forgetAll();
/// Forgets every picture that no node shows. Those that are shown stay, because reading them again would take their
/// memory twice. Frames can't be found by "#name" any more until their sheet is loaded again.
void forgetUnused();
/// While all textures together take more than so many bytes, frees those that nobody wanted for longest. Pictures that
/// a node has, but that nobody has asked for or seen since that frame, make room too. Whoever wants one of them again
/// finds it as before, and waits until its file has been read.
void keepWithin(std::size_t bytes, int frame);
/// The bytes that all textures take.
std::size_t memory();

}  // namespace pictures
