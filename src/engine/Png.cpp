#include "engine/Png.h"

#include "base/Files.h"

#include <SDL_image.h>

#include <memory>
#include <optional>

namespace {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

unsigned bigEndian(const std::string& bytes, std::size_t at) {
    unsigned number = 0;
    for (std::size_t i = 0; i < 4; ++i) number = number << 8 | static_cast<unsigned char>(bytes[at + i]);
    return number;
}

/// What the file tells before its pixels.
struct Header {
    unsigned width = 0, height = 0;
    float pixelsPerPoint = 1;
};

std::optional<Header> readHeader(const std::string& png) {
    if (png.size() < 33 || png.compare(0, 8, "\x89PNG\r\n\x1a\n") != 0 || png.compare(12, 4, "IHDR") != 0) return {};
    Header header{bigEndian(png, 16), bigEndian(png, 20), 1};
    for (std::size_t at = 33; at + 12 <= png.size();) {
        std::size_t length = bigEndian(png, at);
        if (png.compare(at + 4, 4, "IDAT") == 0 || length > png.size() - at - 12) break;
        bool inMetres = png.compare(at + 4, 4, "pHYs") == 0 && length == 9 && png[at + 16] == 1;
        if (inMetres) {
            float dotsPerInch = std::round(static_cast<float>(bigEndian(png, at + 8)) * 0.0254f);
            if (dotsPerInch >= 18 && dotsPerInch <= 720) header.pixelsPerPoint = dotsPerInch / 72;
        }
        at += length + 12;
    }
    return header;
}

Png failed(std::string why) {
    Png none;
    none.error = std::move(why);
    return none;
}

}  // namespace

Png Png::read(const std::string& path) {
    std::optional<std::string> bytes = files::read(path);
    if (!bytes) return failed("no such file");
    std::optional<Header> header = readHeader(*bytes);
    if (!header) return failed("it is no PNG");
    // Before the decoder believes it and asks for the memory.
    if (!header->width || !header->height || header->width > LargestSide || header->height > LargestSide)
        return failed(fmt::format("it claims to have {} x {} pixels", header->width, header->height));

    SDL_RWops* source = SDL_RWFromConstMem(bytes->data(), static_cast<int>(bytes->size()));
    Surface decoded(IMG_LoadPNG_RW(source), SDL_FreeSurface);
    SDL_RWclose(source);
    if (!decoded) return failed(fmt::format("it is broken: {}", IMG_GetError()));
    Surface surface(SDL_ConvertSurfaceFormat(decoded.get(), SDL_PIXELFORMAT_RGBA32, 0), SDL_FreeSurface);
    if (!surface) return failed(SDL_GetError());

    Png made{surface->w, surface->h, header->pixelsPerPoint, {}, {}};
    auto row = static_cast<std::size_t>(surface->w) * 4;
    made.pixels.reserve(row * static_cast<std::size_t>(surface->h));
    for (int y = 0; y < surface->h; ++y) {
        auto* from = static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch;
        made.pixels.insert(made.pixels.end(), from, from + row);
    }
    return made;
}

bool Png::write(const std::string& path) const {
    auto* bytes = const_cast<std::uint8_t*>(pixels.data());
    Surface own(SDL_CreateRGBSurfaceWithFormatFrom(bytes, width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32),
                SDL_FreeSurface);
    Surface opaque(own ? SDL_ConvertSurfaceFormat(own.get(), SDL_PIXELFORMAT_RGB24, 0) : nullptr, SDL_FreeSurface);
    return opaque && IMG_SavePNG(opaque.get(), path.c_str()) == 0;
}
