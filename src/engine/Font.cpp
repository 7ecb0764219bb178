#include "engine/Font.h"

#include "base/Files.h"
#include "base/Log.h"
#include "engine/Label.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <cmath>
#include <cstring>
#include <map>

namespace {

constexpr const char* kGameFont = "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc";
// A file of several faces holds one for each way of writing Han characters.
constexpr const char* kWantedFace = "Noto Sans CJK SC";

struct Fonts {
    FT_Library library = nullptr;
    FT_Stroker stroker = nullptr;
    std::string standard = kGameFont;
    std::map<std::string, std::unique_ptr<Font>, std::less<>> byPath;
};

Fonts& fontsHere() {
    static Fonts* one = [] {
        auto* made = new Fonts();
        FT_Init_FreeType(&made->library);
        FT_Stroker_New(made->library, &made->stroker);
        return made;
    }();
    return *one;
}

FT_Face openFace(const std::string& path) {
    FT_Face first = nullptr;
    std::string file = files::find(path);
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

/// Two pictures of the same letter in one.
void join(Font::Shape& shape, const FT_BitmapGlyph glyph) {
    const FT_Bitmap& bits = glyph->bitmap;
    for (int y = 0; y < static_cast<int>(bits.rows); ++y) {
        const unsigned char* from = bits.buffer + y * bits.pitch;
        std::uint8_t* to = shape.covered.data() + (shape.top - glyph->top + y) * shape.width + glyph->left - shape.left;
        for (unsigned x = 0; x < bits.width; ++x) to[x] = std::max(to[x], from[x]);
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
    bool standard = name == fonts.standard;
    bool usable = standard || (!name.empty() && files::exists(name));
    std::unique_ptr<Font>& made = fonts.byPath[name];
    if (usable) made = std::make_unique<Font>(name);
    return made ? *made : named(fonts.standard);
}

void Font::setDefault(const std::string& path) {
    fontsHere().standard = path;
}

void fonts::setDefault(const std::string& path) {
    Font::setDefault(path);
}

Font::Font(const std::string& path) : face_(std::make_unique<Face>()) {
    std::fill(std::begin(latin_), std::end(latin_), -1.0f);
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
    // Without hinting a letter is as wide as it was measured, in every size.
    if (FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP)) return shape;
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return shape;
    FT_Outline_Translate(&face->glyph->outline, fixed(shift), 0);

    FT_Glyph fill = nullptr, rim = nullptr;
    if (FT_Get_Glyph(face->glyph, &fill)) return shape;
    if (grow > 0) {
        FT_Stroker stroker = fontsHere().stroker;
        FT_Stroker_Set(stroker, fixed(grow), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        rim = fill;
        if (FT_Glyph_Stroke(&rim, stroker, 0) || FT_Glyph_To_Bitmap(&rim, FT_RENDER_MODE_NORMAL, nullptr, 1)) {
            if (rim != fill) FT_Done_Glyph(rim);
            rim = nullptr;
        }
    }
    if (FT_Glyph_To_Bitmap(&fill, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
        auto inner = reinterpret_cast<FT_BitmapGlyph>(fill), outer = reinterpret_cast<FT_BitmapGlyph>(rim ? rim : fill);
        shape.left = outer->left;
        shape.top = outer->top;
        shape.width = static_cast<int>(outer->bitmap.width);
        shape.height = static_cast<int>(outer->bitmap.rows);
        shape.covered.resize(static_cast<std::size_t>(shape.width) * static_cast<std::size_t>(shape.height));
        join(shape, inner);
        if (rim) join(shape, outer);
    }
    FT_Done_Glyph(fill);
    if (rim) FT_Done_Glyph(rim);
    return shape;
}
