#include "uikit/NoticeSheet.h"

#include "engine/ScrollView.h"

#include <algorithm>

void fitToNotice(Node& window, ScrollView& sheet, float height) {
    constexpr float kLeast = 36;
    const Rect place = sheet.box();
    const float spare = place.height - std::max(height, kLeast);
    if (spare <= 0) return;
    for (const auto& part : window.children()) {
        const Rect box = part->box();
        if (box.top() <= place.y) continue;  // what stands below the sheet stays there
        const bool around = box.y < place.top();
        if (around) part->setSize(part->size().width, part->size().height - spare);
        part->setY(part->position().y - (around ? spare / 2 : spare));
    }
    window.setSize(window.size().width, window.size().height - spare);
}
