#include "engine/Textures.h"

#include "base/Files.h"
#include "base/Log.h"
#include "base/Value.h"
#include "engine/Stage.h"
#include "engine/Texture.h"

#include <SDL_image.h>

#include <map>
#include <mutex>
#include <set>

namespace {

constexpr int LargestSide = 8192;

struct Sheet {
    std::vector<std::string> names;
};

struct State {
    std::map<std::string, Picture, std::less<>> files;
    std::map<std::string, Picture, std::less<>> frames;
    std::map<std::string, Sheet, std::less<>> sheets;
    std::set<std::string, std::less<>> broken;  // told once, then empty
};

State& state() {
    static State* one = new State();
    return *one;
}

unsigned bigEndian(const std::string& bytes, std::size_t at) {
    unsigned number = 0;
    for (std::size_t i = 0; i < 4; ++i) number = number << 8 | static_cast<unsigned char>(bytes[at + i]);
    return number;
}

/// What a PNG tells before its pixels.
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
        if (png.compare(at + 4, 4, "pHYs") == 0 && length == 9 && png[at + 16] == 1) {
            float dotsPerInch = static_cast<float>(bigEndian(png, at + 8)) * 0.0254f;
            if (dotsPerInch > 7 && dotsPerInch < 1000) header.pixelsPerPoint = std::round(dotsPerInch) / 72;
        }
        at += length + 12;
    }
    return header;
}

struct Decoded {
    int width = 0, height = 0;
    float pixelsPerPoint = 1;
    std::vector<std::uint8_t> pixels;  // multiplied by their opacity
    std::string error;                 // why there are none
};

Decoded failed(std::string why) {
    Decoded none;
    none.error = std::move(why);
    return none;
}

void multiply(std::vector<std::uint8_t>& pixels) {
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (std::size_t k = i; k < i + 3; ++k) pixels[k] = static_cast<std::uint8_t>((pixels[k] * alpha + 127) / 255);
    }
}

/// Needs no window and may run on any thread.
Decoded decode(const std::string& path) {
    std::optional<std::string> png = files::read(path);
    if (!png) return failed("no such file");
    std::optional<Header> header = readHeader(*png);
    if (!header) return failed("not a PNG");
    if (!header->width || !header->height || header->width > LargestSide || header->height > LargestSide)
        return failed(fmt::format("{} x {} pixels are no size for a picture", header->width, header->height));
    SDL_RWops* source = SDL_RWFromConstMem(png->data(), static_cast<int>(png->size()));
    SDL_Surface* read = IMG_LoadPNG_RW(source);
    SDL_RWclose(source);
    if (!read) return failed(IMG_GetError());
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(read);
    if (!surface) return failed(SDL_GetError());
    Decoded made;
    made.width = surface->w;
    made.height = surface->h;
    made.pixelsPerPoint = header->pixelsPerPoint;
    auto row = static_cast<std::size_t>(surface->w) * 4;
    made.pixels.resize(row * static_cast<std::size_t>(surface->h));
    for (int y = 0; y < surface->h; ++y)
        std::copy_n(static_cast<const std::uint8_t*>(surface->pixels) + y * surface->pitch, row,
                    made.pixels.begin() + static_cast<std::ptrdiff_t>(row) * y);
    SDL_FreeSurface(surface);
    multiply(made.pixels);
    return made;
}

Picture pictureOf(Decoded decoded) {
    Picture made;
    float width = static_cast<float>(decoded.width), height = static_cast<float>(decoded.height);
    made.texture = std::make_shared<Texture>(decoded.width, decoded.height, std::move(decoded.pixels));
    made.pixels = {0, 0, width, height};
    made.size = made.drawn = {width / decoded.pixelsPerPoint, height / decoded.pixelsPerPoint};
    return made;
}

}  // namespace

Picture pictures::find(std::string_view name) {
    State& all = state();
    if (name.empty()) return {};
    if (name[0] == '#') {
        auto frame = all.frames.find(name.substr(1));
        return frame == all.frames.end() ? Picture() : frame->second;
    }
    auto known = all.files.find(name);
    if (known != all.files.end()) return known->second;
    if (!files::exists(name)) return {};
    Decoded decoded = decode(std::string(name));
    if (!decoded.error.empty()) return {};
    return all.files[std::string(name)] = pictureOf(std::move(decoded));
}

Picture pictures::get(std::string_view name) {
    Picture found = find(name);
    if (!found && !name.empty() && state().broken.insert(std::string(name)).second) echoError("no picture '{}'", name);
    return found;
}

Picture pictures::make(int width, int height, const std::uint8_t* rgba, float pixelsPerPoint) {
    if (width <= 0 || height <= 0 || width > LargestSide || height > LargestSide) return {};
    Decoded own;
    own.width = width;
    own.height = height;
    own.pixelsPerPoint = pixelsPerPoint > 0 ? pixelsPerPoint : 1;
    own.pixels.assign(rgba, rgba + std::size_t(width) * std::size_t(height) * 4);
    multiply(own.pixels);
    return pictureOf(std::move(own));
}

void pictures::forgetAll() {
    state() = {};
}

std::size_t pictures::memory() {
    return Texture::allBytes();
}
