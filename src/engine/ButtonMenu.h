#pragma once

#include "engine/Button.h"
#include "engine/Layers.h"

/// A touch group of its own for buttons that stand in a scene without a layout. Its priority is that of
/// buttons, -128.
class ButtonMenu : public TouchLayer {
public:
    ButtonMenu() : TouchLayer(-128) {}

    Button& addPicture(std::string_view normal, std::string_view pressed, std::string_view disabled, Owner& owner,
                       std::function<void(int tag)> tapped);
    Button& addText(std::string text, TextStyle style, Owner& owner, std::function<void(int tag)> tapped);

protected:
    std::unique_ptr<Node> blank() const override { return std::make_unique<ButtonMenu>(); }
};
