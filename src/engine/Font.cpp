#include "engine/Font.h"

#include "base/Files.h"
#include "base/Log.h"
#include "engine/Label.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>
#include <optional>

namespace {

constexpr const char* kGameFont = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
// Font files can hold a face for each country's way of writing Han characters. This is the one to use.
constexpr const char* kWantedFace = "Noto Sans CJK SC";

struct Fonts {
    FT_Library library = nullptr;
    std::string standard = kGameFont;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> byPath;
};

Fonts& fontsHere() {
    static Fonts* one = [] {
        auto* made = new Fonts();
        FT_Init_FreeType(&made->library);
        return made;
    }();
    return *one;
}

FT_Face openFace(const std::string& path) {
    FT_Face first = nullptr;
    const std::string file = files::find(path);
    if (file.empty() || FT_New_Face(fontsHere().library, file.c_str(), 0, &first)) return nullptr;
    for (FT_Long i = 1; i < first->num_faces; ++i) {
        FT_Face other = nullptr;
        if (FT_New_Face(fontsHere().library, file.c_str(), i, &other)) continue;
        if (other->family_name && std::strcmp(other->family_name, kWantedFace) == 0) {
            FT_Done_Face(first);
            return other;
        }
        FT_Done_Face(other);
    }
    return first;
}

FT_Pos fixed(float pixels) {
    return static_cast<FT_Pos>(std::lround(pixels * 64));
}

/// The outline of a letter as short straight lines, in pixels.
class Edge {
public:
    struct Line {
        Vec2 from, way;
    };

    explicit Edge(FT_Outline& outline) {
        const FT_Outline_Funcs steps{
            [](const FT_Vector* to, void* edge) { return static_cast<Edge*>(edge)->move(point(to)); },
            [](const FT_Vector* to, void* edge) { return static_cast<Edge*>(edge)->line(point(to)); },
            [](const FT_Vector* a, const FT_Vector* to, void* edge) {
                Edge& self = *static_cast<Edge*>(edge);
                const Vec2 control = point(a), end = point(to);
                return self.curve(self.at_ + (control - self.at_) * (2 / 3.0f), end + (control - end) * (2 / 3.0f),
                                  end);
            },
            [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* edge) {
                return static_cast<Edge*>(edge)->curve(point(a), point(b), point(to));
            },
            0,
            0};
        FT_Outline_Decompose(&outline, &steps, this);
        line(start_);
    }

    const std::vector<Line>& lines() const { return lines_; }

private:
    static Vec2 point(const FT_Vector* at) { return {static_cast<float>(at->x) / 64, static_cast<float>(at->y) / 64}; }

    int move(Vec2 to) {
        line(start_);
        start_ = at_ = to;
        return 0;
    }
    int line(Vec2 to) {
        if (to != at_) lines_.push_back({at_, to - at_});
        at_ = to;
        return 0;
    }
    int curve(Vec2 a, Vec2 b, Vec2 to) {
        const Vec2 from = at_;
        const float bend = std::max((from - a * 2 + b).length(), (a - b * 2 + to).length());
        const int steps = std::clamp(static_cast<int>(std::ceil(std::sqrt(bend * 3))), 1, 24);
        for (int i = 1; i <= steps; ++i) {
            const float t = static_cast<float>(i) / static_cast<float>(steps), u = 1 - t;
            line(from * (u * u * u) + a * (3 * u * u * t) + b * (3 * u * t * t) + to * (t * t * t));
        }
        return 0;
    }

    std::vector<Line> lines_;
    Vec2 start_, at_;
};

/// Measures how far the pixels of a row are from a line. Keeps the squares of the distances that are smaller than those
/// known.
void measureRow(float* nearest, int count, Vec2 first, const Edge::Line& line) {
    const float length = line.way.x * line.way.x + line.way.y * line.way.y;
    const Vec2 share = line.way * (1 / length);
    const float x0 = first.x - line.from.x, y = first.y - line.from.y;
    for (int i = 0; i < count; ++i) {
        const float x = x0 + static_cast<float>(i);
        float along = x * share.x + y * share.y;
        along = along < 0 ? 0 : along;
        along = along > 1 ? 1 : along;
        const float dx = x - along * line.way.x, dy = y - along * line.way.y;
        const float distance = dx * dx + dy * dy;
        nearest[i] = distance < nearest[i] ? distance : nearest[i];
    }
}

/// Covers all pixels that lie within the distance `grow` of the letter's edge.
void widen(Font::Shape& shape, const Edge& edge, float grow) {
    const float reach = grow + 0.5f;
    auto width = static_cast<std::size_t>(shape.width);
    std::vector<float> nearest(shape.covered.size(), reach * reach);
    auto left = static_cast<float>(shape.left), top = static_cast<float>(shape.top);
    for (const Edge::Line& line : edge.lines()) {
        const Vec2 to = line.from + line.way;
        const int from = std::max(0, static_cast<int>(std::min(line.from.x, to.x) - reach - left));
        const int until = std::min(shape.width, static_cast<int>(std::max(line.from.x, to.x) + reach - left) + 1);
        int row = std::max(0, static_cast<int>(top - std::max(line.from.y, to.y) - reach));
        const int last = std::min(shape.height, static_cast<int>(top - std::min(line.from.y, to.y) + reach) + 1);
        for (; row < last; ++row) {
            const Vec2 first{left + static_cast<float>(from) + 0.5f, top - static_cast<float>(row) - 0.5f};
            measureRow(&nearest[static_cast<std::size_t>(row) * width + static_cast<std::size_t>(from)], until - from,
                       first, line);
        }
    }
    for (std::size_t i = 0; i < nearest.size(); ++i) {
        const float covered = std::min(reach - std::sqrt(nearest[i]), 1.0f);
        shape.covered[i] = std::max(shape.covered[i], static_cast<std::uint8_t>(covered * 255 + 0.5f));
    }
}

}  // namespace

struct Font::Face {
    FT_Face face = nullptr;
    ~Face() {
        if (face) FT_Done_Face(face);
    }
};

Font& Font::named(const std::string& name) {
    Fonts& fonts = fontsHere();
    auto known = fonts.byPath.find(name);
    if (known != fonts.byPath.end()) return known->second ? *known->second : named(fonts.standard);
    const bool standard = name == fonts.standard;
    const bool usable = standard || (!name.empty() && files::exists(name));
    std::unique_ptr<Font>& made = fonts.byPath[name];
    if (usable) made = std::make_unique<Font>(name);
    return made ? *made : named(fonts.standard);
}

void fonts::setDefault(const std::string& path) {
    fontsHere().standard = path;
}

Font::Font(const std::string& path) : face_(std::make_unique<Face>()) {
    std::ranges::fill(latin_, -1.0f);
    face_->face = openFace(path);
    if (!face_->face) {
        echoError("no usable font: {}", path);
        return;
    }
    auto* facts = static_cast<TT_OS2*>(FT_Get_Sfnt_Table(face_->face, FT_SFNT_OS2));
    if (facts && facts->version != 0xFFFF && facts->version >= 2 && facts->sCapHeight > 0)
        middle_ = static_cast<float>(facts->sCapHeight) / static_cast<float>(face_->face->units_per_EM) / 2;
}

Font::~Font() = default;

bool Font::has(char32_t character) const {
    return face_->face && FT_Get_Char_Index(face_->face, character) != 0;
}

float Font::width(char32_t character) {
    if (character < 32 || !face_->face) return 0;
    float* known = character < 128 ? &latin_[character] : &widths_.try_emplace(character, -1.0f).first->second;
    if (*known >= 0) return *known;
    FT_Fixed units = 0;
    FT_Get_Advance(face_->face, FT_Get_Char_Index(face_->face, character), FT_LOAD_NO_SCALE, &units);
    return *known = static_cast<float>(units) / static_cast<float>(face_->face->units_per_EM);
}

Font::Shape Font::paint(char32_t character, float pixels, float grow, float shift) {
    Shape shape;
    FT_Face face = face_->face;
    if (!face || character <= 32 || FT_Set_Char_Size(face, 0, fixed(pixels), 72, 72)) return shape;
    // Hinting would change the width of letters, so that they wouldn't fit their measured places.
    if (FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return shape;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return shape;
    FT_Outline& outline = face->glyph->outline;
    FT_Outline_Translate(&outline, fixed(shift), 0);
    std::optional<Edge> edge;
    if (grow > 0) edge.emplace(outline);
    if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) return shape;

    const FT_Bitmap& bits = face->glyph->bitmap;
    const int border = grow > 0 ? static_cast<int>(std::ceil(grow + 0.5f)) : 0;
    shape.left = face->glyph->bitmap_left - border;
    shape.top = face->glyph->bitmap_top + border;
    shape.width = static_cast<int>(bits.width) + 2 * border;
    shape.height = static_cast<int>(bits.rows) + 2 * border;
    shape.covered.resize(static_cast<std::size_t>(shape.width) * static_cast<std::size_t>(shape.height));
    for (int y = 0; y < static_cast<int>(bits.rows); ++y)
        std::copy_n(bits.buffer + y * bits.pitch, bits.width,
                    shape.covered.begin() + (y + border) * shape.width + border);
    if (edge) widen(shape, *edge, grow);
    return shape;
}
