#include "engine/Batcher.h"

#include "base/Log.h"
#include "engine/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <array>
#include <cstddef>

namespace {

constexpr int MostTextures = 8;
constexpr std::size_t MostQuads = 16384;  // what 16-bit indices reach
constexpr int MostMasks = 8;              // one bit of the stencil each

struct Corner {
    float x, y, u, v;
    Color color;  // multiplied by its opacity
    std::uint8_t slot, plain, grey, unused;
};

/// The sides of all clips in force. A point p shows where a x + b y >= c for each.
struct Side {
    float a, b, c;
    float distance(const Corner& p) const { return a * p.x + b * p.y - c; }
};

struct Batch {
    std::size_t first = 0, count = 0;  // quads
    std::array<Texture*, MostTextures> textures{};
    int used = 0;
    bool effects = false;  // greyness or plain colour among pictures

    enum class Stencil { Draw, Mark, Clear } stencil = Stencil::Draw;
    int bits = 0, wanted = 0;  // which bits of the stencil count, and as what
    float threshold = 0;
};

std::uint8_t times(int a, int b) {
    return static_cast<std::uint8_t>((a * b + 127) / 255);
}

/// An alpha of zero over colours that are multiplied by it already: light that adds.
Color mixed(const Paint& paint, Color own) {
    int alpha = times(paint.color.a, own.a);
    return {times(times(paint.color.r, own.r), alpha), times(times(paint.color.g, own.g), alpha),
            times(times(paint.color.b, own.b), alpha), static_cast<std::uint8_t>(paint.additive ? 0 : alpha)};
}

GLuint compile(GLenum kind, const std::string& source) {
    GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    char why[1000] = "";
    glGetShaderInfoLog(shader, sizeof why, nullptr, why);
    echoError("the driver refuses a shader: {}", why);
    glDeleteShader(shader);
    return 0;
}

struct Program {
    GLuint id = 0;
    GLint world = -1, threshold = -1;
};

/// One for each number of textures: a software driver reads all that a program names.
Program makeProgram(int textures, bool effects, bool mask) {
    std::string vertex =
        "attribute vec2 place; attribute vec2 at; attribute vec4 color; attribute vec4 extra;\n"
        "uniform vec4 world; varying vec2 from; varying vec4 tint; varying vec3 effect;\n"
        "void main() { gl_Position = vec4(place * world.xy + world.zw, 0.0, 1.0); from = at; tint = color;\n";
    if (effects) vertex += "effect = vec3(extra.x, extra.yz / 255.0);";
    vertex += "}";

    std::string fragment = "precision mediump float; varying vec4 tint; varying vec3 effect;\n";
    fragment += "#ifdef GL_FRAGMENT_PRECISION_HIGH\nvarying highp vec2 from;\n#else\nvarying vec2 from;\n#endif\n";
    for (int i = 0; i < textures; ++i) fragment += fmt::format("uniform sampler2D texture{};\n", i);
    fragment += "uniform float threshold; void main() { vec4 c;\n";
    for (int i = 0; i + 1 < textures; ++i)
        fragment += fmt::format("if (effect.x < {}.5) c = texture2D(texture{}, from); else\n", i, i);
    fragment += fmt::format("c = texture2D(texture{}, from);\n", textures - 1);
    if (effects) fragment += "c = max(c, vec4(effect.y));\n";
    fragment += "c *= tint;\n";
    if (effects) fragment += "c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), effect.z);\n";
    if (mask) fragment += "if (c.a <= threshold) discard;\n";
    fragment += "gl_FragColor = c; }";

    GLuint vertexShader = compile(GL_VERTEX_SHADER, vertex), fragmentShader = compile(GL_FRAGMENT_SHADER, fragment);
    Program made;
    if (!vertexShader || !fragmentShader) return made;
    made.id = glCreateProgram();
    glAttachShader(made.id, vertexShader);
    glAttachShader(made.id, fragmentShader);
    const char* names[] = {"place", "at", "color", "extra"};
    for (GLuint i = 0; i < 4; ++i) glBindAttribLocation(made.id, i, names[i]);
    glLinkProgram(made.id);
    glDeleteShader(vertexShader);
    glDeleteShader(fragmentShader);
    glUseProgram(made.id);
    for (int i = 0; i < textures; ++i)
        glUniform1i(glGetUniformLocation(made.id, fmt::format("texture{}", i).c_str()), i);
    made.world = glGetUniformLocation(made.id, "world");
    made.threshold = glGetUniformLocation(made.id, "threshold");
    return made;
}

class GlesBatcher : public Batcher {
public:
    bool open() override {
        std::vector<std::uint16_t> indices;
        indices.reserve(MostQuads * 6);
        for (std::size_t quad = 0; quad < MostQuads; ++quad)
            for (int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(static_cast<std::uint16_t>(quad * 4 + corner));
        glGenBuffers(1, &indexBuffer_);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(indices.size() * 2), indices.data(),
                     GL_STATIC_DRAW);
        glGenBuffers(1, &cornerBuffer_);
        white_ = std::make_shared<Texture>(1, 1, std::vector<std::uint8_t>(4, 255));
        return program(1, false, false).id != 0;
    }

    void begin(const Rect& world, const Rect& pixels) override {
        world_ = world;
        pixels_ = pixels;
        float wide = pixels.width / world.width, high = pixels.height / world.height;
        toPixels_ = {wide, 0, 0, high, pixels.x - world.x * wide, pixels.y - world.y * high};
        corners_.clear();
        batches_.clear();
        sides_.clear();
        clips_.clear();
        masks_ = 0;
        held_.clear();
        current_ = {};
        // What lies outside of the picture needn't reach the driver.
        addSides({}, world);
        calls_ = 0;
    }

    void picture(const Paint& paint, const Picture& picture, const Rect& place) override {
        if (!picture.texture) return;
        float wide = 1.0f / static_cast<float>(picture.texture->width());
        float high = 1.0f / static_cast<float>(picture.texture->height());
        float left = picture.pixels.x * wide, right = picture.pixels.right() * wide;
        float top = picture.pixels.y * high, bottom = picture.pixels.top() * high;
        const Affine& t = paint.transform;
        Vec2 corner = t(Vec2{place.x, place.y});
        Vec2 across{t.a * place.width, t.b * place.width}, up{t.c * place.height, t.d * place.height};
        Color color = mixed(paint, {});
        std::uint8_t slot = slotFor(picture.texture), grey = paint.grey ? 255 : 0;
        if (grey) current_.effects = true;
        Corner quad[] = {{corner.x, corner.y, left, bottom, color, slot, 0, grey, 0},
                         {corner.x + across.x, corner.y + across.y, right, bottom, color, slot, 0, grey, 0},
                         {corner.x + across.x + up.x, corner.y + across.y + up.y, right, top, color, slot, 0, grey, 0},
                         {corner.x + up.x, corner.y + up.y, left, top, color, slot, 0, grey, 0}};
        add(quad);
    }

    void quad(const Paint& paint, const std::shared_ptr<Texture>& texture, const Vertex corners[4]) override {
        std::uint8_t slot = slotFor(texture);
        Corner quad[4];
        for (int i = 0; i < 4; ++i) quad[i] = made(paint, corners[i], slot, !texture);
        add(quad);
    }

    void triangles(const Paint& paint, const std::shared_ptr<Texture>& texture,
                   const std::vector<Vertex>& vertices) override {
        for (std::size_t i = 0; i + 2 < vertices.size(); i += 3) {
            std::uint8_t slot = slotFor(texture);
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

    void beginMask(float alphaThreshold) override {
        closeBatch();
        ++masks_;
        if (masks_ > MostMasks) return;
        current_.stencil = Batch::Stencil::Mark;
        current_.threshold = alphaThreshold;
    }

    void beginMasked(bool inverted) override {
        closeBatch();
        if (masks_ > MostMasks) return;
        int bit = 1 << (masks_ - 1);
        current_.stencil = Batch::Stencil::Draw;
        current_.bits |= bit;
        current_.wanted = inverted ? current_.wanted & ~bit : current_.wanted | bit;
    }

    void endMask() override {
        closeBatch();
        if (masks_ == 0 || masks_-- > MostMasks) return;
        int bit = 1 << masks_;
        Batch clear = current_;
        clear.first = corners_.size() / 4;
        clear.stencil = Batch::Stencil::Clear;
        clear.bits = bit;
        batches_.push_back(clear);
        current_.bits &= ~bit;
        current_.wanted &= ~bit;
    }

    void finish() override {
        closeBatch();
        glViewport(static_cast<GLint>(pixels_.x), static_cast<GLint>(pixels_.y), static_cast<GLsizei>(pixels_.width),
                   static_cast<GLsizei>(pixels_.height));
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glEnable(GL_BLEND);
        glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
        glStencilMask(0xff);
        glClearColor(0, 0, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
        glBindBuffer(GL_ARRAY_BUFFER, cornerBuffer_);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(corners_.size() * sizeof(Corner)), corners_.data(),
                     GL_STREAM_DRAW);
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
        for (GLuint i = 0; i < 4; ++i) glEnableVertexAttribArray(i);
        for (const Batch& batch : batches_) send(batch);
        held_.clear();
    }

    int drawCalls() const override { return calls_; }

private:
    Corner made(const Paint& paint, const Vertex& vertex, std::uint8_t slot, bool plain) {
        if (plain || paint.grey) current_.effects = true;
        Vec2 at = paint.transform(Vec2{vertex.x, vertex.y});
        return {at.x,
                at.y,
                vertex.u,
                vertex.v,
                mixed(paint, vertex.color),
                slot,
                static_cast<std::uint8_t>(plain ? 255 : 0),
                static_cast<std::uint8_t>(paint.grey ? 255 : 0),
                0};
    }

    void addSides(const Affine& t, const Rect& rect) {
        Vec2 p[] = {t(Vec2{rect.x, rect.y}), t(Vec2{rect.right(), rect.y}), t(Vec2{rect.right(), rect.top()}),
                    t(Vec2{rect.x, rect.top()})};
        float turn = (p[1].x - p[0].x) * (p[3].y - p[0].y) - (p[1].y - p[0].y) * (p[3].x - p[0].x);
        if (turn < 0) std::swap(p[1], p[3]);
        if (turn == 0) return sides_.push_back({0, 0, 1});  // nothing shows in a clip without an area
        for (int i = 0; i < 4; ++i) {
            Vec2 from = p[i], way = p[(i + 1) % 4] - from;
            float length = way.length();
            if (length == 0) continue;
            float a = -way.y / length, b = way.x / length;
            sides_.push_back({a, b, a * from.x + b * from.y});
        }
    }

    /// Where the texture lies in the current batch; begins another one when that is full.
    std::uint8_t slotFor(const std::shared_ptr<Texture>& texture) {
        if (!texture) return 0;
        for (int i = 0; i < current_.used; ++i)
            if (current_.textures[static_cast<std::size_t>(i)] == texture.get()) return static_cast<std::uint8_t>(i);
        if (current_.used == MostTextures) closeBatch();
        if (held_.empty() || held_.back() != texture) held_.push_back(texture);
        current_.textures[static_cast<std::size_t>(current_.used)] = texture.get();
        return static_cast<std::uint8_t>(current_.used++);
    }

    void add(const Corner quad[4]) {
        bool inside = true;
        for (const Side& side : sides_) {
            float a = side.distance(quad[0]), b = side.distance(quad[1]), c = side.distance(quad[2]),
                  d = side.distance(quad[3]);
            if (a <= 0 && b <= 0 && c <= 0 && d <= 0) return;
            if (a < 0 || b < 0 || c < 0 || d < 0) inside = false;
        }
        if (inside) return emit(quad);
        cut(quad);
    }

    void emit(const Corner quad[4]) {
        corners_.insert(corners_.end(), quad, quad + 4);
        if (++current_.count < MostQuads) return;
        Batch full = current_;
        closeBatch();
        current_.textures = full.textures;  // more of the same quad may follow
        current_.used = full.used;
        current_.effects = full.effects;
    }

    void cut(const Corner quad[4]) {
        std::vector<Corner> shape(quad, quad + 4), next;
        for (const Side& side : sides_) {
            next.clear();
            for (std::size_t i = 0; i < shape.size(); ++i) {
                const Corner &from = shape[i], &to = shape[(i + 1) % shape.size()];
                float here = side.distance(from), there = side.distance(to);
                if (here >= 0) next.push_back(from);
                if ((here > 0 && there < 0) || (here < 0 && there > 0))
                    next.push_back(between(from, to, here / (here - there)));
            }
            shape.swap(next);
            if (shape.size() < 3) return;
        }
        for (std::size_t i = 1; i + 1 < shape.size(); i += 2) {
            Corner part[] = {shape[0], shape[i], shape[i + 1], shape[std::min(i + 2, shape.size() - 1)]};
            emit(part);
        }
    }

    static Corner between(const Corner& from, const Corner& to, float t) {
        auto mix = [t](int a, int b) {
            return static_cast<std::uint8_t>(static_cast<float>(a) + static_cast<float>(b - a) * t + 0.5f);
        };
        Corner made = from;
        made.x += (to.x - from.x) * t;
        made.y += (to.y - from.y) * t;
        made.u += (to.u - from.u) * t;
        made.v += (to.v - from.v) * t;
        made.color = {mix(from.color.r, to.color.r), mix(from.color.g, to.color.g), mix(from.color.b, to.color.b),
                      mix(from.color.a, to.color.a)};
        return made;
    }

    void closeBatch() {
        if (current_.count > 0) batches_.push_back(current_);
        current_.first = corners_.size() / 4;
        current_.count = 0;
        current_.used = 0;
        current_.effects = false;
    }

    void send(const Batch& batch) {
        if (batch.stencil == Batch::Stencil::Clear) {
            glStencilMask(static_cast<GLuint>(batch.bits));
            glClear(GL_STENCIL_BUFFER_BIT);
            return;
        }
        bool marks = batch.stencil == Batch::Stencil::Mark;
        setStencil(batch, marks);
        const Program& used = program(std::max(batch.used, 1), batch.effects || batch.used > 1, marks);
        glUseProgram(used.id);
        glUniform4f(used.world, 2 / world_.width, 2 / world_.height, -1 - 2 * world_.x / world_.width,
                    -1 - 2 * world_.y / world_.height);
        if (marks) glUniform1f(used.threshold, batch.threshold);
        for (int i = 0; i < std::max(batch.used, 1); ++i) {
            glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(i));
            Texture* texture = batch.used == 0 ? white_.get() : batch.textures[static_cast<std::size_t>(i)];
            glBindTexture(GL_TEXTURE_2D, texture->id());
        }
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

    void setStencil(const Batch& batch, bool marks) {
        glColorMask(!marks, !marks, !marks, !marks);
        if (!marks && batch.bits == 0) return glDisable(GL_STENCIL_TEST);
        glEnable(GL_STENCIL_TEST);
        // The mask in the making takes the lowest bit that isn't in force yet.
        int bit = marks ? batch.bits + 1 : 0;
        glStencilMask(static_cast<GLuint>(bit));
        glStencilFunc(GL_EQUAL, batch.wanted | bit, static_cast<GLuint>(batch.bits));
        glStencilOp(GL_KEEP, GL_KEEP, marks ? GL_REPLACE : GL_KEEP);
    }

    const Program& program(int textures, bool effects, bool mask) {
        Program& one = programs_[static_cast<std::size_t>(textures)][effects][mask];
        if (!one.id) one = makeProgram(textures, effects, mask);
        return one;
    }

    Rect world_, pixels_;
    std::vector<Corner> corners_;
    std::vector<Batch> batches_;
    Batch current_;
    std::vector<std::shared_ptr<Texture>> held_;  // until they are drawn
    std::vector<Side> sides_;
    std::vector<std::size_t> clips_;
    int masks_ = 0, calls_ = 0;
    GLuint indexBuffer_ = 0, cornerBuffer_ = 0;
    std::shared_ptr<Texture> white_;
    Program programs_[MostTextures + 1][2][2];
};

}  // namespace

std::unique_ptr<Batcher> Batcher::make() {
    return std::make_unique<GlesBatcher>();
}
