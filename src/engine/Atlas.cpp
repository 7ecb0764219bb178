/*
 * Looks a letter up by its key and, when it is new, has the font paint it, finds room on a page
 * and uploads the pixels with a clear border. When the pages are full, the oldest goes together
 * with its letters, and the age tells callers that glyphs they got earlier may be gone.
 */
#include "engine/Atlas.h"

#include "engine/Font.h"
#include "engine/Page.h"

#include <algorithm>
#include <unordered_map>
#include <vector>

namespace {

constexpr int kSide = 2048;
constexpr int kGap = 1;                // clear pixels around each letter, for when it is drawn between pixels
constexpr std::size_t kMostPages = 3;  // more of them only while old texts stay on screen

struct Hash {
    std::size_t operator()(const atlas::Key& key) const {
        std::size_t hash = reinterpret_cast<std::size_t>(key.font) >> 4;
        // `shift` counts quarters, 0 to 3, so it fits into the two bits below `grow`: a `grow` of
        // 5 and a `shift` of 3 give 23.
        for (const std::size_t part :
             {std::size_t(key.character), std::size_t(key.pixels), std::size_t(key.grow << 2 | key.shift)})
            hash = (hash ^ part) * 0x9E3779B97F4A7C15ull;
        return hash ^ hash >> 29;
    }
};

struct State {
    std::unordered_map<atlas::Key, Glyph, Hash> glyphs;
    Pages pages;
    int age = 0;
};

State& state() {
    static State* one = new State();
    return *one;
}

/// Forgets the letters of the oldest page. Texts that show them keep its texture.
void giveUpOldest() {
    State& all = state();
    // Held here because the page is already gone when its letters are looked for.
    auto texture = all.pages.front()->texture();
    all.pages.erase(all.pages.begin());
    std::erase_if(all.glyphs, [&](auto& entry) { return entry.second.page == texture; });
    ++all.age;
}

Page& roomFor(int width, int height, int& x, int& y) {
    State& all = state();
    for (auto page = all.pages.rbegin(); page != all.pages.rend(); ++page)
        if ((*page)->place(width, height, x, y)) return **page;
    if (all.pages.size() == kMostPages) giveUpOldest();
    Page& fresh = *all.pages.emplace_back(std::make_unique<Page>(kSide, 1));
    // An empty page has room, since `glyph` turns away what is larger than `kSide`.
    fresh.place(width, height, x, y);
    return fresh;
}

}  // namespace

// The reference holds until a later call gives up the letter's page.
const Glyph& atlas::glyph(const Key& key) {
    State& all = state();
    if (auto known = all.glyphs.find(key); known != all.glyphs.end()) return known->second;
    Font::Shape shape = key.font->paint(key.character, static_cast<float>(key.pixels) / 16,
                                        static_cast<float>(key.grow) / 16, static_cast<float>(key.shift) / 4);
    int width = shape.width + 2 * kGap, height = shape.height + 2 * kGap, x = 0, y = 0;
    // What has no pixels or is too large is stored as an empty glyph, so it isn't painted again.
    if (shape.covered.empty() || width > kSide || height > kSide) return all.glyphs[key];

    static std::vector<std::uint8_t> pixels;
    pixels.assign(static_cast<std::size_t>(width * height), 0);
    for (int line = 0; line < shape.height; ++line)
        std::copy_n(shape.covered.begin() + line * shape.width, shape.width,
                    pixels.begin() + (line + kGap) * width + kGap);
    const Page& page = roomFor(width, height, x, y);
    page.texture()->update(x, y, width, height, pixels.data());

    Glyph& made = all.glyphs[key];
    made.page = page.texture();
    made.uv = {static_cast<float>(x) / kSide, static_cast<float>(y) / kSide, static_cast<float>(width) / kSide,
               static_cast<float>(height) / kSide};
    // With `top` 9 and a shape 12 high, `height` is 14 and the lower edge lies at 9 + 1 - 14 = -4,
    // one gap below the shape.
    made.pixels = {static_cast<float>(shape.left - kGap), static_cast<float>(shape.top + kGap - height),
                   static_cast<float>(width), static_cast<float>(height)};
    return made;
}

int atlas::age() {
    return state().age;
}
int atlas::pages() {
    return static_cast<int>(state().pages.size());
}
