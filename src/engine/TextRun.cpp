#include "engine/TextRun.h"

#include "base/Text.h"
#include "engine/Atlas.h"
#include "engine/Font.h"
#include "engine/Stage.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float kSmallest = 0.4f;      // that a text shrinks to
constexpr float kLargestPixels = 240;  // larger letters are stretched
constexpr float kFinePixels = 40;      // up to here letters stand on quarters of pixels
constexpr int kRest = 3;               // frames after which a new size is worth painting

Font& fontFor(const TextStyle& style, char32_t character) {
    Font& wanted = Font::named(style.font);
    if (character < 128 || wanted.has(character)) return wanted;
    return Font::named({});
}

bool same(const Affine& a, const Affine& b) {
    return a.a == b.a && a.b == b.b && a.c == b.c && a.d == b.d && a.tx == b.tx && a.ty == b.ty;
}

std::uint16_t sixteenths(float pixels) {
    return static_cast<std::uint16_t>(std::lround(std::clamp(pixels, 0.0f, kLargestPixels) * 16));
}

/// Allows one text in each frame to leave a texture that was given up, so that no frame paints many letters anew.
bool mayLeaveOldPage() {
    static int last = -1;
    if (last == stage::frameNumber()) return false;
    last = stage::frameNumber();
    return true;
}

}  // namespace

char32_t TextRun::drawn(char32_t c) {
    auto in = [c](char32_t first, char32_t last) { return c >= first && c <= last; };
    if (in(' ', '~') || in(0x3000, 0xFDFF)) return c;
    if (c == '\n' || c == 0x85 || in(0x2028, 0x2029)) return '\n';
    if (c == '\t' || in(0x2000, 0x200A) || c == 0x202F || c == 0x205F) return ' ';
    const bool hidden = c < 0xA0 || c == 0xAD || in(0x200B, 0x200F) || in(0x202A, 0x202E) || in(0x2060, 0x206F) ||
                        in(0xFE00, 0xFE0F) || c == 0xFEFF || in(0xE0000, 0xE0FFF);
    return hidden ? 0 : c;
}

bool TextRun::canShow(char32_t character, const TextStyle& style) {
    return fontFor(style, character).has(character);
}

void TextRun::append(std::vector<Unit>& units, std::string_view text, const TextStyle& style) {
    for (std::size_t at = 0; at < text.size();) {
        const char32_t character = drawn(nextCharacter(text, at));
        if (character) units.push_back({character, fontFor(style, character).width(character) * style.size});
    }
}

float TextRun::ascent(const TextStyle& style) {
    return lineHeight(style) / 2 + Font::named(style.font).middle() * style.size;
}

void TextRun::layOut(std::string_view text, const TextStyle& style, const Box& box) {
    static std::vector<Unit> units;
    units.clear();
    append(units, text, style);

    shrunk_ = 1;
    std::vector<std::size_t> starts = lineStarts(units, box.width);
    auto fits = [&] {
        const float high =
            static_cast<float>(starts.size()) * (lineHeight(style) * shrunk_ + box.spacing) - box.spacing;
        if (box.height > 0 && high > box.height + 0.01f) return false;
        if (box.width <= 0) return true;
        for (std::size_t i = 0; i < starts.size(); ++i)
            if (lineWidth(units, starts[i], i + 1 < starts.size() ? starts[i + 1] : units.size()) * shrunk_ >
                box.width + 0.01f)
                return false;
        return true;
    };
    while (box.shrink && shrunk_ > kSmallest && !fits()) {
        shrunk_ = std::max(shrunk_ * 0.96f, kSmallest);
        starts = lineStarts(units, box.width / shrunk_);
    }
    if (box.x == AlignX::Center && starts.size() > 1) starts = evenLineStarts(units, box.width / shrunk_);
    place(starts, units, style, box);
    painted_ = false;
}

void TextRun::place(const std::vector<std::size_t>& starts, const std::vector<Unit>& units, const TextStyle& style,
                    const Box& box) {
    lines_ = static_cast<int>(starts.size());
    const float pitch = lineHeight(style) * shrunk_ + box.spacing;
    float high = pitch * static_cast<float>(lines_) - box.spacing, widest = 0;
    auto end = [&](std::size_t line) { return line + 1 < starts.size() ? starts[line + 1] : units.size(); };
    for (std::size_t i = 0; i < starts.size(); ++i)
        widest = std::max(widest, lineWidth(units, starts[i], end(i)) * shrunk_);
    size_ = {box.width > 0 ? box.width : widest, box.height > 0 ? box.height : high};

    const float free = size_.height - high;
    const float top = size_.height - (box.y == AlignY::Top ? 0 : box.y == AlignY::Center ? free / 2 : free);
    letters_.clear();
    for (std::size_t i = 0; i < starts.size(); ++i) {
        const float rest = size_.width - lineWidth(units, starts[i], end(i)) * shrunk_;
        float x = box.x == AlignX::Left ? 0 : box.x == AlignX::Center ? rest / 2 : rest;
        const float baseline = top - pitch * static_cast<float>(i) - ascent(style) * shrunk_;
        for (std::size_t k = starts[i]; k < end(i); ++k) {
            letters_.push_back({units[k].character, x, baseline, units[k].width * shrunk_});
            x += units[k].width * shrunk_;
        }
    }
}

/// Adds the quads of all letters, with strokes that are wider by `grow`. They cover whole pixels.
void TextRun::add(const TextStyle& style, float pixelsPerPoint, float grow) {
    const float pixels = style.size * shrunk_ * pixelsPerPoint;
    if (pixels < 1) return;
    const bool fine = pixels <= kFinePixels;
    for (const Letter& letter : letters_) {
        if (letter.character <= ' ') continue;
        // Small letters would stand at uneven distances on whole pixels, so they may stand between them. Han characters
        // are wide enough for whole ones.
        const float exact = letter.x * pixelsPerPoint, step = fine && letter.character < 0x2E80 ? 0.25f : 1;
        const float stepped = std::round(exact / step) * step, x = std::floor(stepped), quarters = (stepped - x) * 4;
        const Glyph& glyph = atlas::glyph({&fontFor(style, letter.character), letter.character, sixteenths(pixels),
                                           sixteenths(grow * pixelsPerPoint), static_cast<std::uint8_t>(quarters)});
        if (!glyph.page) continue;
        auto page = std::ranges::find(pages_, glyph.page);
        if (page == pages_.end()) page = pages_.insert(page, glyph.page);
        const float y = std::round(letter.baseline * pixelsPerPoint);
        quads_.push_back({static_cast<std::size_t>(page - pages_.begin()),
                          {(x + glyph.pixels.x) / pixelsPerPoint, (y + glyph.pixels.y) / pixelsPerPoint,
                           glyph.pixels.width / pixelsPerPoint, glyph.pixels.height / pixelsPerPoint},
                          glyph.uv});
    }
}

void TextRun::paint(const TextStyle& style, float pixelsPerPoint) {
    age_ = atlas::age();
    painted_ = true;
    paintedFor_ = pixelsPerPoint;
    const float most = kLargestPixels / std::max(style.size * shrunk_, 1.0f);
    const float density = std::min(pixelsPerPoint, most);
    quads_.clear();
    pages_.clear();
    if (style.outline > 0) add(style, density, style.outline + style.bold / 2);
    fillsFrom_ = quads_.size();
    add(style, density, style.bold / 2);
}

void TextRun::draw(Renderer& renderer, const Paint& own, const TextStyle& style) {
    const Affine& pixels = renderer.toPixels();
    const Affine onScreen = pixels * own.transform;
    const bool rests = still_ == 0 || same(onScreen, last_);
    still_ = rests ? std::min(still_ + 1, kRest) : 1;
    last_ = onScreen;

    // A text that grows or shrinks isn't painted in each of its sizes, only in the one in which it rests.
    const float seen = std::max(std::hypot(onScreen.a, onScreen.b), std::hypot(onScreen.c, onScreen.d));
    if (!painted_) paint(style, paintedFor_ > 0 ? paintedFor_ : pixels.a);
    const bool resized = std::abs(seen - paintedFor_) > paintedFor_ * 0.01f;
    if (resized && still_ == kRest && seen > 0.05f) paint(style, seen);
    if (age_ != atlas::age() && mayLeaveOldPage()) paint(style, paintedFor_);

    Paint paint = own;
    const bool upright = onScreen.b == 0 && onScreen.c == 0 && onScreen.a > 0 && onScreen.d > 0;
    if (rests && upright) {
        // On whole pixels a resting text is sharp. A moving one would tremble there.
        paint.transform.tx += (std::round(onScreen.tx) - onScreen.tx) / pixels.a;
        paint.transform.ty += (std::round(onScreen.ty) - onScreen.ty) / pixels.d;
    }
    if (style.drop != 0) send(renderer, paint, 0, fillsFrom_, style.outlineColor, {0, -style.drop});
    send(renderer, paint, 0, fillsFrom_, style.outlineColor, {});
    send(renderer, paint, fillsFrom_, quads_.size(), style.color, {});
}

void TextRun::send(Renderer& renderer, const Paint& paint, std::size_t begin, std::size_t end, Color color,
                   Vec2 shift) {
    for (std::size_t i = begin; i < end; ++i) {
        const Quad& quad = quads_[i];
        float left = quad.place.x + shift.x, bottom = quad.place.y + shift.y;
        float right = left + quad.place.width, top = bottom + quad.place.height;
        const Rect& uv = quad.uv;
        Vertex corners[] = {{left, bottom, uv.x, uv.top(), color},
                            {right, bottom, uv.right(), uv.top(), color},
                            {right, top, uv.right(), uv.y, color},
                            {left, top, uv.x, uv.y, color}};
        renderer.quad(paint, pages_[quad.page], corners);
    }
}
