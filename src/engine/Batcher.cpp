#include "engine/Batcher.h"

#include "engine/Corners.h"
#include "engine/Shaders.h"
#include "engine/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cstddef>

using namespace corners;
using namespace shaders;

namespace {

constexpr std::size_t kMostQuads = 16384;  // more can't be numbered with 16 bits
// A texture that covers a larger part of the screen than this gets a draw call of its own. A software driver looks up
// each pixel in all textures of a call, which then costs more than another call.
constexpr float kLarge = 0.05f;

/// What a batch needs of its program.
enum Need {
    Tint = 1,     // something isn't white
    Colors = 2,   // colours without a picture
    Effects = 4,  // greyness, or pictures that are filled with their colour
};

/// How the stencil is used: which pixels may be drawn on, and whether they are drawn or marked.
struct Masking {
    int bits = 0, wanted = 0;  // `bits` selects bits of the stencil, and `wanted` is the value that they must have
    int mark = 0;              // the bit that is set instead of drawing
    float threshold = 0;
};

struct Batch {
    std::size_t first = 0, count = 0;  // quads
    std::array<Texture*, kMostPictures> pictures{};
    int used = 0;
    Texture* letters = nullptr;
    bool large = false;  // it holds something that covers much of the screen
    int needs = 0;
    int clears = 0;  // the bits of the stencil that it clears instead of drawing
    Masking masking;

    Kind kind() const {
        const int sources = used + (letters ? 1 : 0) + (needs & Colors ? 1 : 0);
        if (sources > 1 || letters || needs & Effects) return used > shaders::pictures(Few) ? Many : Few;
        return needs & Tint ? Tinted : Plain;
    }
};

std::uint8_t times(int a, int b) {
    return static_cast<std::uint8_t>((a * b + 127) / 255);
}

constexpr Color White;

/// The colour of a vertex, multiplied by its opacity. An additive one then gets the opacity 0, with which the driver
/// adds its light to what lies behind.
Color mixed(const Paint& paint, Color own) {
    if (paint.color == White && !paint.additive && own.a == 255) return own;
    const int alpha = times(paint.color.a, own.a);
    return {times(times(paint.color.r, own.r), alpha), times(times(paint.color.g, own.g), alpha),
            times(times(paint.color.b, own.b), alpha), static_cast<std::uint8_t>(paint.additive ? 0 : alpha)};
}

class GlesBatcher : public Batcher {
public:
    bool open() override {
        std::vector<std::uint16_t> indices;
        indices.reserve(kMostQuads * 6);
        for (std::size_t quad = 0; quad < kMostQuads; ++quad)
            for (const int corner : {0, 1, 2, 0, 2, 3})
                indices.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
        glGenBuffers(1, &indexBuffer_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 2), indices.data(),
                     GL_STATIC_DRAW);
        glGenBuffers(1, &cornerBuffer_);
        white_ = std::make_shared<Texture>(3, 3, std::vector<std::uint8_t>(3 * 3 * 4, 255));
        noLetters_ = std::make_shared<Texture>(2, 2, std::vector<std::uint8_t>(), 1);
        return program(Plain, false).id != 0;
    }

    void begin(const Rect& world, const Rect& pixels) override {
        world_ = world;
        pixels_ = pixels;
        const float wide = pixels.width / world.width, high = pixels.height / world.height;
        toPixels_ = {wide, 0, 0, high, pixels.x - world.x * wide, pixels.y - world.y * high};
        used_ = 0;
        batches_.clear();
        sides_.clear();
        clips_.clear();
        masks_.clear();
        outlines_.clear();
        held_.clear();
        current_ = {};
        calls_ = 0;
        // Everything is cut at the edge of the world here, because a software driver draws a whole call slower when one
        // triangle reaches over the edge. The small distance allows for rounding.
        constexpr float kHair = 1e-3f;
        inner_ = {world.x + kHair, world.y + kHair, world.width - 2 * kHair, world.height - 2 * kHair};
        addSides({}, inner_);
        edges_ = sides_.size();
    }

    void picture(const Paint& paint, const Picture& picture, const Rect& place) override {
        if (!picture.texture) return;
        const Affine& t = paint.transform;
        const Vec2 corner = t(Vec2{place.x, place.y});
        const Vec2 across{t.a * place.width, t.b * place.width}, up{t.c * place.height, t.d * place.height};
        const Vec2 middle = corner + (across + up) * 0.5f;
        const float halfWidth = (std::abs(across.x) + std::abs(up.x)) / 2,
                    halfHeight = (std::abs(across.y) + std::abs(up.y)) / 2;
        const float low = middle.x - halfWidth, high = middle.x + halfWidth;
        const float bottom = middle.y - halfHeight, top = middle.y + halfHeight;
        const bool seen = high > inner_.x && low < inner_.right() && top > inner_.y && bottom < inner_.top();
        if (!seen) return;
        const bool whole = sides_.size() == edges_ && outlines_.empty() && low >= inner_.x && high <= inner_.right() &&
                           bottom >= inner_.y && top <= inner_.top();

        const std::shared_ptr<Texture>& texture = fitting(picture, across, up);
        const float wide = texture->filled().x / static_cast<float>(picture.texture->width());
        const float tall = texture->filled().y / static_cast<float>(picture.texture->height());
        const float u = picture.pixels.x * wide, endU = picture.pixels.right() * wide;
        const float v = picture.pixels.y * tall, endV = picture.pixels.top() * tall;
        const Color color = mixed(paint, {});
        const std::uint8_t slot = slotFor(texture, halfWidth * halfHeight * 4);
        const std::uint8_t grey = paint.grey ? 255 : 0, shape = paint.shape ? 255 : 0;
        if (paint.grey || paint.shape) current_.needs |= Effects;
        if (color != White) current_.needs |= Tint;
        const Vec2 opposite = corner + across + up;
        Corner own[4];
        Corner* quad = whole ? room() : own;
        quad[0] = {corner.x, corner.y, u, endV, color, slot, 0, grey, shape};
        quad[1] = {corner.x + across.x, corner.y + across.y, endU, endV, color, slot, 0, grey, shape};
        quad[2] = {opposite.x, opposite.y, endU, v, color, slot, 0, grey, shape};
        quad[3] = {corner.x + up.x, corner.y + up.y, u, v, color, slot, 0, grey, shape};
        if (whole)
            taken();
        else
            add(quad);
    }

    void quad(const Paint& paint, const std::shared_ptr<Texture>& texture, const Vertex corners[4]) override {
        const Affine& t = paint.transform;
        const float across = corners[2].x - corners[0].x, up = corners[2].y - corners[0].y;
        const std::uint8_t slot = slotFor(texture, std::abs(across * up * (t.a * t.d - t.b * t.c)));
        Corner quad[4];
        for (int i = 0; i < 4; ++i) quad[i] = made(paint, corners[i], slot, !texture);
        add(quad);
    }

    void triangles(const Paint& paint, const std::shared_ptr<Texture>& texture,
                   const std::vector<Vertex>& vertices) override {
        for (std::size_t i = 0; i + 2 < vertices.size(); i += 3) {
            const std::uint8_t slot = slotFor(texture, 0);
            Corner quad[4];
            for (std::size_t k = 0; k < 3; ++k) quad[k] = made(paint, vertices[i + k], slot, !texture);
            quad[3] = quad[2];
            add(quad);
        }
    }

    void pushClip(const Paint& paint, const Rect& rect) override {
        clips_.push_back(sides_.size());
        addSides(paint.transform, rect);
    }

    void popClip() override {
        if (clips_.empty()) return;
        sides_.resize(clips_.back());
        clips_.pop_back();
    }

    void pushOutline(const Paint& paint, const std::vector<Vertex>& triangles, bool inverted) override {
        std::vector<Window>& windows = outlines_.emplace_back();
        for (std::size_t i = 0; i + 2 < triangles.size(); i += 3) {
            Window window;
            float most = 0;
            for (std::size_t k = 0; k < 3; ++k) {
                const Vertex& vertex = triangles[i + k];
                const Vec2 at = paint.transform(Vec2{vertex.x, vertex.y});
                window[k] = {at.x, at.y, (vertex.color.a > 0) != inverted ? 1.0f : 0.0f};
                most = std::max(most, window[k].share);
            }
            if (most > 0) windows.push_back(window);
        }
    }

    void popOutline() override {
        if (!outlines_.empty()) outlines_.pop_back();
    }

    void beginMask(float alphaThreshold) override {
        closeBatch();
        masks_.push_back(current_.masking);
        current_.masking.mark = 1 << (masks_.size() - 1);  // masks nested deeper than the stencil has bits hide nothing
        current_.masking.threshold = alphaThreshold;
    }

    void beginMasked(bool inverted) override {
        closeBatch();
        const int bit = current_.masking.mark;
        current_.masking = masks_.back();
        current_.masking.bits |= bit;
        if (!inverted) current_.masking.wanted |= bit;
    }

    void endMask() override {
        closeBatch();
        Batch clear;
        clear.clears = 1 << (masks_.size() - 1);
        batches_.push_back(clear);
        current_.masking = masks_.back();
        masks_.pop_back();
    }

    void finish(Color ground) override {
        closeBatch();
        // Textures come first, because some are drawn by the driver, which changes its state.
        for (const Batch& batch : batches_)
            for (int i = 0; i < batch.used; ++i) batch.pictures[static_cast<std::size_t>(i)]->id();
        glViewport(static_cast<GLint>(pixels_.x), static_cast<GLint>(pixels_.y), static_cast<GLsizei>(pixels_.width),
                   static_cast<GLsizei>(pixels_.height));
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glStencilMask(0xff);
        auto part = [](int value) { return static_cast<float>(value) / 255; };
        glClearColor(part(ground.r), part(ground.g), part(ground.b), part(ground.a));
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        upload();
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
        for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
        for (const Batch& batch : batches_) send(batch);
        held_.clear();
    }

    int drawCalls() const override { return calls_; }

private:
    Corner made(const Paint& paint, const Vertex& vertex, std::uint8_t slot, bool plain) {
        current_.needs |= Tint;
        if (plain) current_.needs |= Colors;
        if (paint.grey || paint.shape) current_.needs |= Effects;
        const Vec2 at = paint.transform(Vec2{vertex.x, vertex.y});
        return {at.x,
                at.y,
                vertex.u,
                vertex.v,
                mixed(paint, vertex.color),
                slot,
                static_cast<std::uint8_t>(plain ? 255 : 0),
                static_cast<std::uint8_t>(paint.grey ? 255 : 0),
                static_cast<std::uint8_t>(paint.shape ? 255 : 0)};
    }

    void addSides(const Affine& t, const Rect& rect) {
        Vec2 p[] = {t(Vec2{rect.x, rect.y}), t(Vec2{rect.right(), rect.y}), t(Vec2{rect.right(), rect.top()}),
                    t(Vec2{rect.x, rect.top()})};
        const float turn = (p[1].x - p[0].x) * (p[3].y - p[0].y) - (p[1].y - p[0].y) * (p[3].x - p[0].x);
        if (turn < 0) std::swap(p[1], p[3]);
        if (turn == 0) return sides_.push_back({0, 0, 1});  // nothing shows in a clip without an area
        for (int i = 0; i < 4; ++i) {
            const Vec2 from = p[i], way = p[(i + 1) % 4] - from;
            const float length = way.length();
            if (length == 0) continue;
            const float a = -way.y / length, b = way.x / length;
            sides_.push_back({a, b, a * from.x + b * from.y});
        }
    }

    /// The picture's texture, or a smaller copy where it is drawn at much less than its size.
    const std::shared_ptr<Texture>& fitting(const Picture& picture, Vec2 across, Vec2 up) {
        constexpr int kSmallest = 8;  // the most pixels that come together in one, to each side
        const std::shared_ptr<Texture>* texture = &picture.texture;
        for (int size = 1; size < kSmallest && isSmall(across, picture.pixels.width / static_cast<float>(size)) &&
                           isSmall(up, picture.pixels.height / static_cast<float>(size));
             size *= 2) {
            hold(*texture);  // the smaller one is made of it when it is drawn
            texture = &(*texture)->half();
        }
        return *texture;
    }

    /// Keeps a texture until it is drawn.
    void hold(const std::shared_ptr<Texture>& texture) {
        texture->noteUse();
        held_.push_back(texture);
    }

    /// True when so many pixels of a picture have to share much fewer of the window.
    bool isSmall(Vec2 side, float pixels) const {
        constexpr float kRagged = 0.4f;  // a picture at half its size is still smooth
        const float least = pixels * kRagged / toPixels_.a;
        return side.x * side.x + side.y * side.y < least * least;
    }

    /// Gives the texture's number in the current batch. Begins a new batch when the texture doesn't fit in.
    std::uint8_t slotFor(const std::shared_ptr<Texture>& texture, float area) {
        const bool large = area > kLarge * world_.width * world_.height;
        const Texture* only = current_.used == 1 ? current_.pictures[0] : nullptr;
        const bool alone = current_.used <= 1 && !current_.letters && only == texture.get();
        if ((large || current_.large) && !alone) closeBatch();
        current_.large |= large;
        if (!texture) return 0;
        const bool letters = texture->hasLetters();
        if (letters && current_.letters == texture.get()) return kLetters;
        for (std::size_t i = 0; i < static_cast<std::size_t>(current_.used); ++i)
            if (current_.pictures[i] == texture.get()) return static_cast<std::uint8_t>(i);
        if (letters ? current_.letters != nullptr : current_.used == kMostPictures) closeBatch();
        if (held_.empty() || held_.back() != texture) hold(texture);
        if (letters) {
            current_.letters = texture.get();
            return kLetters;
        }
        current_.pictures[static_cast<std::size_t>(current_.used)] = texture.get();
        return static_cast<std::uint8_t>(current_.used++);
    }

    void add(const Corner quad[4]) {
        if (outlines_.empty()) return addInSides(quad);
        current_.needs |= Tint;
        addInOutlines(quad, outlines_.size());
    }

    /// Shows the quad through the triangles of so many outlines, the innermost first.
    void addInOutlines(const Corner quad[4], std::size_t outlines) {
        if (outlines == 0) return addInSides(quad);
        for (const Window& window : outlines_[outlines - 1]) {
            for (const int half : {1, 2}) {
                const Corner triangle[] = {quad[0], quad[half], quad[half + 1]};
                inQuads(seenThrough(window, triangle),
                        [&](const Corner part[4]) { addInOutlines(part, outlines - 1); });
            }
        }
    }

    void addInSides(const Corner quad[4]) {
        bool inside = true;
        for (const Side& side : sides_) {
            const float a = side.distance(quad[0]), b = side.distance(quad[1]), c = side.distance(quad[2]),
                        d = side.distance(quad[3]);
            if (a <= 0 && b <= 0 && c <= 0 && d <= 0) return;
            if (a < 0 || b < 0 || c < 0 || d < 0) inside = false;
        }
        if (inside) return emit(quad);
        inQuads(insideOf(sides_, quad), [&](const Corner part[4]) { emit(part); });
    }

    /// The place for the next quad. It counts when `taken` is called.
    Corner* room() {
        if (used_ + 4 > corners_.size()) corners_.resize(std::max<std::size_t>(4096, corners_.size() * 2));
        return &corners_[used_];
    }

    void emit(const Corner quad[4]) {
        std::copy_n(quad, 4, room());
        taken();
    }

    void taken() {
        used_ += 4;
        if (++current_.count < kMostQuads) return;
        const Batch full = current_;
        closeBatch();
        current_.pictures = full.pictures;  // more of the same quad may follow
        current_.used = full.used;
        current_.letters = full.letters;
        current_.large = full.large;
        current_.needs = full.needs;
    }

    void closeBatch() {
        if (current_.count > 0) batches_.push_back(current_);
        current_.first = used_ / 4;
        current_.count = 0;
        current_.used = 0;
        current_.letters = nullptr;
        current_.large = false;
        current_.needs = 0;
    }

    void upload() {
        glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer_);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(used_ * sizeof(Corner)), corners_.data(), GL_STREAM_DRAW);
    }

    void send(const Batch& batch) {
        if (batch.clears) {
            glStencilMask(static_cast<GLuint>(batch.clears));
            return glClear(GL_STENCIL_BUFFER_BIT);
        }
        setStencil(batch.masking);
        const bool marks = batch.masking.mark != 0;
        const Kind kind = batch.kind();
        const Program& used = program(kind, marks);
        glUseProgram(used.id);
        glUniform4f(used.world, 2 / world_.width, 2 / world_.height, -1 - 2 * world_.x / world_.width,
                    -1 - 2 * world_.y / world_.height);
        if (marks) glUniform1f(used.threshold, batch.masking.threshold);
        for (int i = 0; i < shaders::pictures(kind); ++i)
            bind(i, i < batch.used ? *batch.pictures[static_cast<std::size_t>(i)] : *white_);
        if (kind == Few || kind == Many) bind(kLetters, batch.letters ? *batch.letters : *noLetters_);
        auto at = [&](std::size_t field) {
            return reinterpret_cast<const void*>(batch.first * 4 * sizeof(Corner) + field);
        };
        glVertexAttribPointer(0, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, x)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(Corner), at(offsetof(Corner, u)));
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(Corner), at(offsetof(Corner, color)));
        glVertexAttribPointer(3, 4, GL_UNSIGNED_BYTE, GL_FALSE, sizeof(Corner), at(offsetof(Corner, slot)));
        glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.count * 6), GL_UNSIGNED_SHORT, nullptr);
        ++calls_;
    }

    static void bind(int place, Texture& texture) {
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(place));  // the driver puts a texture here while it gets it
        glBindTexture(GL_TEXTURE_2D, texture.id());
    }

    static void setStencil(const Masking& masking) {
        const GLboolean seen = masking.mark == 0;
        glColorMask(seen, seen, seen, seen);
        if (seen && masking.bits == 0) return glDisable(GL_STENCIL_TEST);
        glEnable(GL_STENCIL_TEST);
        glStencilMask(static_cast<GLuint>(masking.mark));
        glStencilFunc(GL_EQUAL, masking.wanted | masking.mark, static_cast<GLuint>(masking.bits));
        glStencilOp(GL_KEEP, GL_KEEP, seen ? GL_KEEP : GL_REPLACE);
    }

    const Program& program(Kind kind, bool marks) {
        Program& one = programs_[kind][marks];
        if (!one.id) one = shaders::make(kind, marks);
        return one;
    }

    Rect world_, pixels_, inner_;
    std::vector<Corner> corners_;  // grows and never shrinks
    std::size_t used_ = 0;
    std::vector<Batch> batches_;
    Batch current_;
    std::vector<std::shared_ptr<Texture>> held_;  // textures that must live until they are drawn
    std::vector<Side> sides_;                     // the first are the edges of the world
    std::size_t edges_ = 0;
    std::vector<std::size_t> clips_;
    std::vector<std::vector<Window>> outlines_;
    std::vector<Masking> masks_;  // the masking around each open mask
    int calls_ = 0;
    GLuint indexBuffer_ = 0, cornerBuffer_ = 0;
    std::shared_ptr<Texture> white_, noLetters_;  // for the places that a batch leaves empty
    Program programs_[Kinds][2];
};

}  // namespace

std::unique_ptr<Batcher> Batcher::make() {
    return std::make_unique<GlesBatcher>();
}
