#include "engine/Png.h"

#include "base/Files.h"

#include <libdeflate.h>
#include <png.h>

#include <atomic>
#include <cstring>
#include <memory>
#include <mutex>
#include <optional>

namespace {

constexpr std::size_t kHeaderBytes = 1024;  // the header fits into so many

std::atomic<bool> leavingPixels = false;

/// The picture of the PNG library, which must be freed in any case.
struct Image : png_image {
    Image() : png_image{} { version = PNG_IMAGE_VERSION; }
    ~Image() { png_image_free(this); }
    Image(const Image&) = delete;
    Image& operator=(const Image&) = delete;
};

unsigned bigEndian(std::string_view bytes, std::size_t at) {
    unsigned number = 0;
    for (std::size_t i = 0; i < 4; ++i) number = number << 8 | static_cast<unsigned char>(bytes[at + i]);
    return number;
}

/// The facts that stand in the file before its pixels.
struct Header {
    unsigned width = 0, height = 0;
    float pixelsPerPoint = 1;
};

std::optional<Header> readHeader(const std::string& png) {
    if (png.size() < 33 || png.compare(0, 8, "\x89PNG\r\n\x1a\n") != 0 || png.compare(12, 4, "IHDR") != 0) return {};
    Header header{bigEndian(png, 16), bigEndian(png, 20), 1};
    for (std::size_t at = 33; at + 12 <= png.size();) {
        const std::size_t length = bigEndian(png, at);
        if (png.compare(at + 4, 4, "IDAT") == 0 || length > png.size() - at - 12) break;
        const bool inMetres = png.compare(at + 4, 4, "pHYs") == 0 && length == 9 && png[at + 16] == 1;
        if (inMetres) {
            const float dotsPerInch = std::round(static_cast<float>(bigEndian(png, at + 8)) * 0.0254f);
            if (dotsPerInch >= 18 && dotsPerInch <= 720) header.pixelsPerPoint = dotsPerInch / 72;
        }
        at += length + 12;
    }
    return header;
}

/// Gives the packed rows of a file that is made like those of our own painter: with four channels of 8 bits, all rows
/// in one part, and no parts but those that `save` in tools/painter/canvas.py writes. For any other file it gives
/// nothing.
std::string_view packedRows(std::string_view png) {
    constexpr std::string_view kOurs("\x08\x06\0\0\0", 5);
    if (png.substr(24, kOurs.size()) != kOurs) return {};
    std::string_view rows;
    for (std::size_t at = 33; at + 12 <= png.size();) {
        const std::size_t length = bigEndian(png, at);
        if (length > png.size() - at - 12) return {};
        const std::string_view kind = png.substr(at + 4, 4);
        if (kind == "IDAT" && rows.empty())
            rows = png.substr(at + 8, length);
        else if (kind != "pHYs" && kind != "IEND")
            return {};
        at += length + 12;
    }
    return rows;
}

/// Memory of a picture that nobody needs any more, for the next one that any thread reads. To get such a large piece
/// anew takes the machine longer than to unpack a picture into it, and giving it back takes long, too.
class Spare {
public:
    std::vector<std::uint8_t> take() {
        const std::lock_guard lock(mutex_);
        return std::exchange(pixels_, {});
    }
    /// Keeps the larger one of two.
    void keep(std::vector<std::uint8_t> pixels) {
        const std::lock_guard lock(mutex_);
        if (pixels.capacity() > pixels_.capacity() && pixels.capacity() <= kMost) pixels_.swap(pixels);
    }

private:
    static constexpr std::size_t kMost = 4'000'000;  // bytes, which most sheets need

    std::mutex mutex_;
    std::vector<std::uint8_t> pixels_;
};
Spare& spare = *new Spare();  // never freed, because other threads may read until the program ends

/// Reads a picture of our own painter several times as fast as the library. Gives false for every other file, and for a
/// broken one.
bool readPainted(std::string_view png, Png& made) {
    // A row stands there as it is, or each byte is less by its neighbour to the left or by the one in the row before.
    enum Way : std::uint8_t { Plain, Left, Before };
    constexpr std::size_t kPixel = 4;
    constexpr std::size_t kMostPacked = 1032;  // no byte can stand for more than so many
    const std::string_view packed = packedRows(png);
    const std::size_t row = static_cast<std::size_t>(made.width) * kPixel, rows = static_cast<std::size_t>(made.height);
    if (packed.size() * kMostPacked < rows * (row + 1)) return false;  // a damaged file can claim any size
    made.pixels = spare.take();
    made.pixels.resize(rows * (row + 1));  // each row follows the number of its way
    const std::unique_ptr<libdeflate_decompressor, decltype(&libdeflate_free_decompressor)> unpacker(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    if (!unpacker || libdeflate_zlib_decompress(unpacker.get(), packed.data(), packed.size(), made.pixels.data(),
                                                made.pixels.size(), nullptr) != LIBDEFLATE_SUCCESS)
        return false;
    for (std::size_t y = 0; y < rows; ++y) {
        const std::uint8_t* from = &made.pixels[y * (row + 1)];
        const std::uint8_t way = *from;
        std::uint8_t* to = &made.pixels[y * row];
        if (way > Before) return false;
        std::memmove(to, from + 1, row);
        if (way == Left)
            for (std::size_t x = kPixel; x < row; ++x) to[x] = static_cast<std::uint8_t>(to[x] + to[x - kPixel]);
        if (way == Before && y > 0) {
            const std::uint8_t* before = to - row;
            for (std::size_t x = 0; x < row; ++x) to[x] = static_cast<std::uint8_t>(to[x] + before[x]);
        }
    }
    made.pixels.resize(rows * row);
    return true;
}

Png failed(std::string why) {
    Png none;
    none.error = std::move(why);
    return none;
}

Png readFile(const std::string& path, bool withPixels) {
    std::optional<std::string> bytes = files::readBeginning(path, withPixels ? std::string::npos : kHeaderBytes);
    if (!bytes) return failed("no such file");
    std::optional<Header> header = readHeader(*bytes);
    if (!header) return failed("it is no PNG");
    // A damaged file can claim any size. This is checked before memory is taken for it.
    if (!header->width || !header->height || header->width > Png::LargestSide || header->height > Png::LargestSide)
        return failed(fmt::format("it claims to have {} x {} pixels", header->width, header->height));

    Png made{static_cast<int>(header->width), static_cast<int>(header->height), header->pixelsPerPoint, {}, {}, path};
    if (!withPixels) return made;
    if (readPainted(*bytes, made)) {
        made.multiply();
        return made;
    }

    Image image;
    if (png_image_begin_read_from_memory(&image, bytes->data(), bytes->size())) {
        image.format = PNG_FORMAT_RGBA;
        image.flags |= PNG_IMAGE_FLAG_16BIT_sRGB;  // else those of 16 bits would come out too light
        made.pixels.resize(PNG_IMAGE_SIZE(image));
        if (png_image_finish_read(&image, nullptr, made.pixels.data(), 0, nullptr)) {
            made.multiply();
            return made;
        }
    }
    return failed(fmt::format("it is broken, {}", image.message));
}

}  // namespace

Png Png::read(const std::string& path) {
    return readFile(path, !leavingPixels);
}

Png Png::readWhole(const std::string& path) {
    return readFile(path, true);
}

void Png::reuse(std::vector<std::uint8_t> pixels) {
    spare.keep(std::move(pixels));
}

void Png::leavePixels(bool leave) {
    leavingPixels = leave;
}

void Png::multiply() {
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) {
        const unsigned alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (std::size_t k = i; k < i + 3; ++k) pixels[k] = static_cast<std::uint8_t>((pixels[k] * alpha + 127) / 255);
    }
}

bool Png::write(const std::string& path) const {
    std::vector<std::uint8_t> rgb;
    rgb.reserve(pixels.size() / 4 * 3);
    for (std::size_t i = 0; i + 3 < pixels.size(); i += 4) rgb.insert(rgb.end(), &pixels[i], &pixels[i + 3]);
    Image image;
    image.width = static_cast<png_uint_32>(width);
    image.height = static_cast<png_uint_32>(height);
    image.format = PNG_FORMAT_RGB;
    image.flags = PNG_IMAGE_FLAG_FAST;
    return png_image_write_to_file(&image, path.c_str(), 0, rgb.data(), 0, nullptr) != 0;
}
