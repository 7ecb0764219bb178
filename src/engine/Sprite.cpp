#include "engine/Sprite.h"

#include "engine/Renderer.h"

void Sprite::setPicture(std::string_view picture) {
    pictureName_ = picture;
    Picture found = pictures::get(picture);
    std::string name = std::move(pictureName_);
    setPicture(std::move(found));
    pictureName_ = std::move(name);
}

void Sprite::setPicture(Picture picture) {
    picture_ = std::move(picture);
    pictureName_.clear();
    if (!sized_) Node::setSize(picture_.size);
}

void Sprite::setSize(Size size) {
    sized_ = true;
    Node::setSize(size);
}

void Sprite::draw(Renderer& renderer, const Paint& paint) {
    if (!picture_ || picture_.size.width <= 0 || picture_.size.height <= 0) return;
    float x = size().width / picture_.size.width, y = size().height / picture_.size.height;
    renderer.picture(
        paint, picture_,
        {picture_.offset.x * x, picture_.offset.y * y, picture_.drawn.width * x, picture_.drawn.height * y});
}

std::unique_ptr<Node> Sprite::blank() const {
    return std::make_unique<Sprite>();
}

void Sprite::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const Sprite&>(from);
    picture_ = other.picture_;
    pictureName_ = other.pictureName_;
    slice_ = other.slice_;
    sized_ = other.sized_;
    repeat_ = other.repeat_;
    partly_ = other.partly_;
    shift_ = other.shift_;
    part_ = other.part_;
}
