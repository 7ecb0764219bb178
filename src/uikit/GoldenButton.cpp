#include "uikit/GoldenButton.h"

#include "engine/Button.h"
#include "engine/Label.h"
#include "framework/ResM.h"

void makeGolden(Button& button, bool golden) {
    constexpr Color kBrown{0x6b, 0x34, 0x06}, kBlue{0x10, 0x28, 0x5e};
    const char* picture = golden ? "kit_gold" : "kit_blue";
    button.setPictures(res::common(picture), res::common(fmt::format("{}_pressed", picture)), res::common("kit_off"));
    for (const auto& part : button.children())
        if (auto* text = dynamic_cast<Label*>(part.get()))
            text->setOutline(text->style().outline, golden ? kBrown : kBlue);
}
