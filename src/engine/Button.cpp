#include "engine/Button.h"

#include "engine/Renderer.h"

namespace {

constexpr Color kPressedTint{190, 190, 190, 255};
constexpr float kCaptionMargin = 10;  // points between the caption and the button's sides, at least

std::function<void(Button&)> anyTap;

}  // namespace

Button::Button() {
    setTouchable(true);
}

Button::Button(std::string_view normal, std::string_view pressed, std::string_view disabled) : Button() {
    setPictures(normal, pressed, disabled);
}

void Button::setPictures(std::string_view normal, std::string_view pressed, std::string_view disabled) {
    state_.pictures[0] = normal;
    state_.pictures[1] = pressed;
    state_.pictures[2] = disabled;
    if (!face_) {
        face_ = add<Sprite>();
        face_->setZ(-1);
        face_->setAnchor(0, 0);
    }
    face_->setPicture(normal);
    if (!state_.sized) Node::setSize(face_->picture().size);
    showState();
    arrange();
}

void Button::setCaption(std::string text) {
    caption().setText(std::move(text));
}

Label& Button::caption() {
    if (!caption_) {
        caption_ = add<Label>();
        caption_->setAlign(AlignX::Center);
        showState();
        arrange();
    }
    return *caption_;
}

void Button::setSize(Size size) {
    Node::setSize(size);
    state_.sized = true;
    arrange();
}

void Button::arrange() {
    if (face_) face_->setSize(size());
    if (!caption_) return;
    caption_->setPosition(size().center());
    if (size().width > 2 * kCaptionMargin) caption_->setBox({size().width - 2 * kCaptionMargin, size().height}, true);
}

void Button::setBright(bool bright) {
    state_.bright = bright;
    showState();
}

void Button::setEnabled(bool enabled) {
    Node::setEnabled(enabled);
    if (!enabled) pressed_ = false;
    showState();
}

void Button::showState() {
    const bool off = !enabled() || !state_.bright;
    const std::string& special = state_.pictures[off ? 2 : 1];
    const bool replaced = (off || pressed_) && !special.empty();
    if (face_) {
        const std::string& wanted = replaced ? special : state_.pictures[0];
        if (face_->pictureName() != wanted) {
            face_->setPicture(wanted);
            face_->setSize(size());
        }
        face_->setGrey(off && !replaced);
        face_->setColor(pressed_ && !off && !replaced ? kPressedTint : Color());
    }
}

void Button::touched(const Touch& touch) {
    const bool down = (touch.began() || touch.moved()) && touch.inside;
    if (down != pressed_) {
        pressed_ = down;
        showState();
    }
    if (touch.ended() && touch.inside && anyTap) anyTap(*this);
}

void Button::visit(Renderer& renderer, const Paint& parent) {
    const bool off = !enabled() || !state_.bright;
    Paint own = paintFrom(parent);
    if (!pressed_ && !off) return visitInside(renderer, own);
    if (pressed_) {
        const Vec2 middle = size().center();
        const Vec2 corner = middle - middle * state_.pressedScale;
        own.transform = own.transform * Affine{state_.pressedScale, 0, 0, state_.pressedScale, corner.x, corner.y};
    }
    Paint above = own;  // for everything that lies on the face
    if (pressed_) above.transform = own.transform * Affine{1, 0, 0, 1, 0, -state_.sink};
    above.grey = own.grey || off;
    const Node* face = face_.pointer();
    for (const std::unique_ptr<Node>& child : children())
        visitOther(*child, renderer, child.get() == face ? own : above);
}

void Button::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Button&>(from);
    face_ = twin(from, other.face_.pointer());
    caption_ = twin(from, other.caption_.pointer());
    state_ = other.state_;
    showState();
}

void Button::onAnyTap(std::function<void(Button&)> function) {
    anyTap = std::move(function);
}
