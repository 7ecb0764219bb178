#include "engine/Page.h"

#include <algorithm>

namespace {

constexpr int kSide = 480;  // makes room for nine icons
// Pictures that are drawn at much less than their size come from a smaller copy of the page, where up to 8 by 8 pixels
// have become one. Places begin and end between such pixels, so that none of them mixes the colours of two pictures.
constexpr int kStep = 8;
constexpr int kGap = kStep / 2;  // at least so many pixels continue a picture to all sides
static_assert(kSmallSide + 2 * kGap <= kSide);

/// The side of the place that a picture takes.
int placeFor(int side) {
    return (side + 2 * kGap + kStep - 1) / kStep * kStep;
}

struct Part {
    int left, top, right, bottom;

    int width() const { return right - left; }
    int height() const { return bottom - top; }
};

/// Gives the part of a picture in which something can be seen, and the clear line round it. Without that, its edges
/// would be jagged where it is turned.
Part seenPart(const Png& png) {
    Part seen{png.width, png.height, 0, 0};
    const std::uint8_t* opacity = png.pixels.data() + 3;
    for (int y = 0; y < png.height; ++y, opacity += png.width * 4) {
        int left = 0, right = png.width;
        while (left < right && !opacity[left * 4]) ++left;
        while (left < right && !opacity[(right - 1) * 4]) --right;
        if (left < right) seen = {std::min(seen.left, left), std::min(seen.top, y), std::max(seen.right, right), y + 1};
    }
    if (!seen.right) return {0, 0, 1, 1};
    return {std::max(seen.left - 1, 0), std::max(seen.top - 1, 0), std::min(seen.right + 1, png.width),
            std::min(seen.bottom + 1, png.height)};
}

/// Gives the pixels of a part's place. Beyond the border of the picture its last pixels go on, so that pictures that
/// stand side by side show no seam.
const std::vector<std::uint8_t>& continued(const Png& png, const Part& part) {
    static std::vector<std::uint8_t> pixels;  // stays, because the machine is slow to give so much memory anew
    pixels.clear();
    const int left = part.left - kGap, right = left + placeFor(part.width());
    const int top = part.top - kGap, bottom = top + placeFor(part.height());
    for (int y = top; y < bottom; ++y) {
        const auto row = png.pixels.begin() + std::clamp(y, 0, png.height - 1) * png.width * 4;
        const auto take = [&](int from, int to) { pixels.insert(pixels.end(), row + from * 4, row + to * 4); };
        for (int x = left; x < 0; ++x) take(0, 1);
        take(std::max(left, 0), std::min(right, png.width));
        for (int x = png.width; x < right; ++x) take(png.width - 1, png.width);
    }
    return pixels;
}

}  // namespace

Page::Page(int side, int channels)
    : side_(side), texture_(std::make_shared<Texture>(side, side, std::vector<std::uint8_t>(), channels)) {}

bool Page::place(int width, int height, int& x, int& y) {
    Row* best = nullptr;
    for (Row& row : rows_)
        if (row.height >= height && row.height <= height + height / 4 + 2 && row.used + width <= side_ &&
            (!best || row.height < best->height))
            best = &row;
    if (!best) {
        const int high = std::min((height + 3) / 4 * 4, side_ - top_);
        if (high < height || width > side_) return false;
        best = &rows_.emplace_back(Row{top_, high, 0});
        top_ += high;
    }
    x = best->used;
    y = best->y;
    best->used += width;
    return true;
}

void Page::empty() {
    rows_.clear();
    top_ = 0;
}

std::unique_ptr<Page> smallPicturesPage() {
    return std::make_unique<Page>(kSide, 4);
}

Picture placedOn(Pages& pages, Png png, bool withBorder, const std::function<Page&()>& emptyPage) {
    const Part part = withBorder ? Part{0, 0, png.width, png.height} : seenPart(png);
    const int wide = placeFor(part.width()), high = placeFor(part.height());
    const std::vector<std::uint8_t>& pixels = continued(png, part);
    Png::reuse(std::move(png.pixels));

    int x = 0, y = 0;
    const auto hasRoom = [&](const auto& page) { return page->place(wide, high, x, y); };
    const auto found = std::find_if(pages.rbegin(), pages.rend(), hasRoom);
    Page* page = found == pages.rend() ? nullptr : found->get();
    if (!page) {
        page = &emptyPage();
        hasRoom(page);
    }
    const std::shared_ptr<Texture>& texture = page->texture();
    texture->update(x, y, wide, high, pixels.data());

    Picture made;
    const float density = png.pixelsPerPoint;
    const auto points = [density](int count) { return static_cast<float>(count) / density; };
    made.texture = texture;
    made.pixels = {static_cast<float>(x + kGap), static_cast<float>(y + kGap), static_cast<float>(part.width()),
                   static_cast<float>(part.height())};
    made.size = {points(png.width), points(png.height)};
    made.offset = {points(part.left), points(png.height - part.bottom)};
    made.drawn = {points(part.width()), points(part.height())};
    return made;
}
