#include "engine/RichText.h"

#include "base/Text.h"
#include "engine/Renderer.h"
#include "engine/TextRun.h"
#include "engine/Textures.h"

#include <algorithm>

struct RichText::Part {
    std::size_t piece = 0;
    Vec2 at;      // lower left corner
    TextRun run;  // of a text
    Picture picture;
    Size size;
};

RichText::RichText(float width, float lineSpacing) {
    state_.width = width;
    state_.lineSpacing = lineSpacing;
}
RichText::~RichText() = default;

RichText& RichText::text(std::string text, TextStyle style) {
    state_.pieces.push_back({Piece::Kind::Text, std::move(text), std::move(style), 1, {}});
    layOut();
    return *this;
}

RichText& RichText::picture(std::string_view picture, float scale) {
    state_.pieces.push_back({Piece::Kind::Picture, std::string(picture), {}, scale, {}});
    layOut();
    return *this;
}

RichText& RichText::node(std::unique_ptr<Node> node) {
    state_.pieces.push_back({Piece::Kind::Node, {}, {}, 1, attach(std::move(node))});
    layOut();
    return *this;
}

RichText& RichText::newLine() {
    state_.pieces.push_back({Piece::Kind::NewLine, {}, {}, 1, {}});
    layOut();
    return *this;
}

void RichText::clear() {
    for (const Piece& piece : state_.pieces)
        if (piece.node) piece.node->remove();
    state_.pieces.clear();
    layOut();
}

void RichText::setWidth(float width) {
    state_.width = width;
    layOut();
}

void RichText::setLineSpacing(float points) {
    state_.lineSpacing = points;
    layOut();
}

void RichText::setAlign(AlignX align) {
    state_.align = align;
    layOut();
}

std::string RichText::plainText() const {
    std::string all;
    for (const Piece& piece : state_.pieces) {
        if (piece.kind == Piece::Kind::Text) all += piece.text;
        if (piece.kind == Piece::Kind::NewLine) all += '\n';
    }
    return all;
}

/// The nodes in the text may have changed their size since they were added.
void RichText::onEnter() {
    layOut();
}

/// All pieces as characters that can be broken into lines.
struct RichText::Flow {
    std::vector<Unit> units;
    std::vector<std::size_t> pieces;  // of each unit
    std::vector<Picture> pictures;    // of each piece
};

RichText::Flow RichText::gather() const {
    Flow flow;
    flow.pictures.resize(state_.pieces.size());
    for (std::size_t i = 0; i < state_.pieces.size(); ++i) {
        const Piece& piece = state_.pieces[i];
        switch (piece.kind) {
            case Piece::Kind::Text:
                TextRun::append(flow.units, piece.text, piece.style);
                break;
            case Piece::Kind::NewLine:
                flow.units.push_back({'\n', 0});
                break;
            case Piece::Kind::Node:
                flow.units.push_back({kThing, piece.node->box().width});
                break;
            case Piece::Kind::Picture:
                flow.pictures[i] = pictures::get(piece.text);
                flow.units.push_back({kThing, flow.pictures[i].size.width * piece.scale});
                break;
        }
        flow.pieces.resize(flow.units.size(), i);
    }
    return flow;
}

/// Makes the part of a line that begins at `i` and has one style. Its baseline lies at 0.
RichText::Part RichText::partAt(const Flow& flow, std::size_t& i, std::size_t end, float middle) const {
    Part part;
    part.piece = flow.pieces[i];
    const Piece& piece = state_.pieces[part.piece];
    if (piece.kind == Piece::Kind::Text) {
        std::string text;
        for (; i < end && flow.pieces[i] == part.piece; ++i) {
            if (flow.units[i].character != '\n') text += toUtf8(flow.units[i].character);
            part.size.width += flow.units[i].width;
        }
        part.run.layOut(text, piece.style, {});
        part.size.height = TextRun::lineHeight(piece.style);
        part.at.y = TextRun::ascent(piece.style) - part.size.height;
        return part;
    }
    part.picture = flow.pictures[part.piece];
    part.size.width = flow.units[i++].width;
    if (piece.kind == Piece::Kind::Picture) part.size.height = part.picture.size.height * piece.scale;
    if (piece.kind == Piece::Kind::Node) part.size.height = piece.node->box().height;
    part.at.y = middle - part.size.height / 2;
    return part;
}

/// Places the parts of a line, and gives the line's height. Letters of all sizes stand on one baseline. Pictures and
/// nodes have their middle at that of the largest letters. The upper edge of the line lies at 0.
float RichText::placeLine(const Flow& flow, std::size_t begin, std::size_t end, float x) {
    TextStyle largest;
    bool words = false;
    for (std::size_t i = begin; i < end; ++i) {
        const Piece& piece = state_.pieces[flow.pieces[i]];
        if (piece.kind != Piece::Kind::Text || (words && piece.style.size <= largest.size)) continue;
        largest = piece.style;
        words = true;
    }
    const float height = TextRun::lineHeight(largest), ascent = TextRun::ascent(largest);
    const bool empty = begin == end;
    float above = empty || words ? ascent : 0, below = empty || words ? height - ascent : 0;
    const std::size_t first = parts_.size();
    for (std::size_t i = begin; i < end;) {
        Part& part = parts_.emplace_back(partAt(flow, i, end, ascent - height / 2));
        part.at.x = x;
        x += part.size.width;
        above = std::max(above, part.at.y + part.size.height);
        below = std::max(below, -part.at.y);
    }
    for (std::size_t i = first; i < parts_.size(); ++i) parts_[i].at.y -= above;
    return above + below;
}

void RichText::layOut() {
    const Flow flow = gather();
    const bool even = state_.align == AlignX::Center;
    std::vector<std::size_t> starts =
        even ? evenLineStarts(flow.units, state_.width) : lineStarts(flow.units, state_.width);
    lines_ = static_cast<int>(starts.size());
    starts.push_back(flow.units.size());
    std::vector<float> widths;
    for (std::size_t i = 0; i + 1 < starts.size(); ++i)
        widths.push_back(lineWidth(flow.units, starts[i], starts[i + 1]));
    const float wide = state_.width > 0 ? state_.width : *std::ranges::max_element(widths);

    parts_.clear();
    float high = 0;
    for (std::size_t i = 0; i < widths.size(); ++i) {
        const float rest = wide - widths[i];
        const float x = state_.align == AlignX::Left ? 0 : state_.align == AlignX::Center ? rest / 2 : rest;
        if (i > 0) high += state_.lineSpacing;
        const std::size_t first = parts_.size();
        const float line = placeLine(flow, starts[i], starts[i + 1], x);
        for (std::size_t k = first; k < parts_.size(); ++k) parts_[k].at.y -= high;
        high += line;
    }
    setSize(wide, high);
    for (Part& part : parts_) {
        part.at.y += high;
        if (Node* node = state_.pieces[part.piece].node.pointer()) {
            const Rect box = node->box();
            node->setPosition(node->position() + part.at - Vec2{box.x, box.y});
        }
    }
}

void RichText::draw(Renderer& renderer, const Paint& paint) {
    for (Part& part : parts_) {
        const Piece& piece = state_.pieces[part.piece];
        if (piece.kind == Piece::Kind::Text) {
            Paint own = paint;
            own.transform = paint.transform * Affine{1, 0, 0, 1, part.at.x, part.at.y};
            part.run.draw(renderer, own, piece.style);
        }
        if (!part.picture) continue;
        const Picture& picture = part.picture;
        renderer.picture(paint, picture,
                         {part.at.x + picture.offset.x * piece.scale, part.at.y + picture.offset.y * piece.scale,
                          picture.drawn.width * piece.scale, picture.drawn.height * piece.scale});
    }
}

void RichText::copy(const Node& from) {
    Node::copy(from);
    state_ = static_cast<const RichText&>(from).state_;
    for (Piece& piece : state_.pieces) piece.node = twin(from, piece.node.pointer());
    layOut();
}
