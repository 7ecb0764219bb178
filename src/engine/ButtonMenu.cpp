#include "engine/ButtonMenu.h"

Button& ButtonMenu::addPicture(std::string_view normal, std::string_view pressed, std::string_view disabled,
                               Owner& owner, std::function<void(int)> tapped) {
    Button& item = add<Button>(normal, pressed, disabled);
    item.onTap(owner, [&item, tapped = std::move(tapped)] { tapped(item.tag()); });
    return item;
}

Button& ButtonMenu::addText(std::string text, TextStyle style, Owner& owner, std::function<void(int)> tapped) {
    Button& item = addPicture({}, {}, {}, owner, std::move(tapped));
    item.caption().setStyle(std::move(style));
    item.setCaption(std::move(text));
    item.setSize(item.caption().size());
    return item;
}
