#include "uikit/UINoticeController.h"

#include "engine/ListView.h"
#include "engine/Slider.h"
#include "framework/ccs.h"
#include "uikit/NoticeSheet.h"

namespace {

/// Light letters can be read on parchment only with an outline.
bool isLight(Color color) {
    return 3 * color.r + 6 * color.g + color.b > 10 * 140;
}

TextStyle styleOf(const Value& line) {
    const auto part = [&line](const char* name) {
        return static_cast<std::uint8_t>(std::clamp(line[name].integer(), 0, 255));
    };
    TextStyle style;
    style.size = static_cast<float>(std::clamp(line["s"].number(), 8.0, 60.0));
    style.color = {part("r"), part("g"), part("b"), 255};
    style.bold = line["d"].integer() == 1 ? 0.5f : 0;
    style.outline = isLight(style.color) ? style.size * 0.1f : line["o"].integer() == 1 ? 1 : 0;
    style.outlineColor = ccs::COLOR_G_BROWNNESS;
    return style;
}

}  // namespace

UINoticeController::UINoticeController(const Value& reply, std::function<void()> closed)
    : message_(reply["repairMessage"].text()), closed_(std::move(closed)) {}

void UINoticeController::onEnter() {
    if (!message_.starts_with("[{")) return leave();
    onTap(
        "NotConfirmBtn", [this] { leave(); }, "");
    onTap(
        "NotGoBack", [this] { leave(); }, "");
    const Value lines = Value::parse(message_).value_or(Value());
    ListView& list = get<ListView>("NotListView");
    list.fill(lines.items(), [](Node& cell, const Value& line) {
        auto& label = static_cast<Label&>(cell);
        label.setStyle(styleOf(line));
        label.setAlign(line["c"].integer() == 1 ? AlignX::Center : AlignX::Left);
        label.setText(line["t"].text());
    });
    list.finishFilling();
    const Node* last = list.cell(list.count() - 1);
    fitToNotice(get("Window"), list, last ? list.inner().size().height - last->box().y : 0);
    list.setSlider(get<Slider>("Slider_Notice"));
}

void UINoticeController::leave() {
    const std::function<void()> closed = std::exchange(closed_, {});
    close();
    if (closed) closed();
}
