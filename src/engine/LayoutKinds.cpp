#include "engine/LayoutKinds.h"

#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/Clip.h"
#include "engine/Digits.h"
#include "engine/EditBox.h"
#include "engine/Layers.h"
#include "engine/ListView.h"
#include "engine/PageView.h"
#include "engine/Particles.h"
#include "engine/Progress.h"
#include "engine/RichText.h"
#include "engine/ScrollView.h"
#include "engine/Shape.h"
#include "engine/Skeleton.h"
#include "engine/Slider.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace {

std::unique_ptr<Node> makeNode(const LayoutEntry&) {
    return std::make_unique<Node>();
}

std::unique_ptr<Node> makePanel(const LayoutEntry& entry) {
    auto panel = std::make_unique<Panel>(entry.size("size").value_or(Size{}));
    if (entry.has("picture")) panel->setBackground(entry.picture("picture"));
    const Value& fill = entry["fill"];
    if (fill.isList()) {
        const LayoutEntry sides(entry.reading,
                                Value::object({{"from", fill[0]}, {"to", fill[1]}, {"towards", fill[2]}}), {});
        panel->setBackground(sides.color("from").value_or(Color()), sides.color("to").value_or(Color()),
                             sides.pair("towards").value_or(Vec2{0, -1}));
    } else if (std::optional<Color> color = entry.color("fill")) {
        panel->setBackground(*color);
    }
    panel->setClip(entry.truth("clip"));
    const int order = entry.choice("order", {"free", "column", "row"});
    panel->setOrder(static_cast<Panel::Order>(order), entry.number("spacing"), entry.insets("border"));
    return panel;
}

std::unique_ptr<Node> makeImage(const LayoutEntry& entry) {
    auto image = std::make_unique<Sprite>(entry.picture("picture"));
    if (entry.has("slice")) image->setSlice(entry.insets("slice"));
    if (entry.truth("repeat")) image->setRepeat(true);
    return image;
}

void align(Label& label, const LayoutEntry& entry) {
    if (!entry.has("align")) {
        const Vec2 anchor = entry.pair("anchor").value_or(Vec2{.5f, .5f});
        label.setAlign(anchor.x == 0   ? AlignX::Left
                       : anchor.x == 1 ? AlignX::Right
                                       : AlignX::Center,
                       anchor.y == 0   ? AlignY::Bottom
                       : anchor.y == 1 ? AlignY::Top
                                       : AlignY::Center);
        return;
    }
    std::string words = entry.word("align");
    auto says = [&words](std::string_view word) { return words.find(word) != std::string::npos; };
    AlignX x = AlignX::Center;
    AlignY y = AlignY::Center;
    if (says("left")) x = AlignX::Left;
    if (says("right")) x = AlignX::Right;
    if (says("top")) y = AlignY::Top;
    if (says("bottom")) y = AlignY::Bottom;
    label.setAlign(x, y);
}

std::unique_ptr<Node> makeLabel(const LayoutEntry& entry) {
    auto label = std::make_unique<Label>();
    if (entry.has("wrap")) label->setWrap(entry.number("wrap"));
    if (std::optional<Size> box = entry.size("size")) label->setBox(*box, entry.truth("shrink", true));
    if (entry.has("line")) label->setLineSpacing(entry.number("line"));
    align(*label, entry);
    label->setStyle(entry.textStyle());
    label->setText(entry.text("text"));
    return label;
}

std::unique_ptr<Node> makeDigits(const LayoutEntry& entry) {
    auto digits = std::make_unique<Digits>();
    digits->setPrefix(entry.path("picture"));
    digits->setSpacing(entry.number("spacing"));
    digits->setText(entry.text("text"));
    return digits;
}

std::unique_ptr<Node> makeStrip(const LayoutEntry& entry) {
    return std::make_unique<StripLabel>(entry.text("text"), entry.picture("picture"),
                                        entry.size("character").value_or(Size{1, 1}), entry.word("first", "0")[0]);
}

std::unique_ptr<Node> makeRich(const LayoutEntry& entry) {
    auto rich = std::make_unique<RichText>(entry.number("width"), entry.number("line", 4));
    rich->setAlign(static_cast<AlignX>(entry.choice("align", {"left", "center", "right"})));
    const Value::List& parts = entry["parts"].items();
    for (std::size_t i = 0; i < parts.size() && entry.reading.countNode(); ++i) {
        const LayoutReading::Step step(entry.reading, "parts", static_cast<int>(i));
        const Value one = parts[i].isObject() ? parts[i] : Value::object({{"text", parts[i]}});
        const LayoutEntry part(entry.reading, one, entry["letters"]);
        if (part.has("picture"))
            rich->picture(part.picture("picture"), part.number("scale", 1));
        else if (part.has("cell"))
            rich->node(buildLayout(entry.reading, part["cell"], {}));
        else
            rich->text(part.text("text"), part.textStyle());
    }
    return rich;
}

std::unique_ptr<Node> makeBar(const LayoutEntry& entry) {
    const int way = entry.choice("way", {"right", "left", "up", "down", "clockwise", "counterclockwise"});
    auto bar = std::make_unique<Progress>(entry.picture("picture"), static_cast<Progress::Way>(way));
    const Size size = entry.size("size").value_or(bar->size());
    if (entry.has("ground")) {
        Sprite& ground = bar->add<Sprite>(entry.picture("ground"));
        ground.setZ(-1);
        ground.setSize(size);
        ground.setPosition(size.center());
    }
    bar->setPercent(entry.number("percent", 100));
    return bar;
}

std::unique_ptr<Node> makeButton(const LayoutEntry& entry) {
    auto button = std::make_unique<Button>();
    button->setPictures(entry.picture("picture"), entry.picture("pressed"), entry.picture("disabled"));
    if (entry.has("size")) button->setSize(entry.size("size").value_or(Size{}));
    if (entry.has("text")) {
        button->caption().setStyle(entry.inside("caption").textStyle());
        button->setCaption(entry.text("text"));
    }
    if (entry.has("sink")) button->setSink(entry.number("sink"));
    if (entry.has("grow")) button->setPressedScale(entry.number("grow", 1));
    if (!entry.truth("bright", true)) button->setBright(false);
    return button;
}

std::unique_ptr<Node> makeSlider(const LayoutEntry& entry) {
    auto slider = std::make_unique<Slider>(entry.picture("picture"), entry.picture("filling"), entry.picture("knob"));
    slider->setPercent(entry.number("percent"));
    return slider;
}

std::unique_ptr<Node> makeCheck(const LayoutEntry& entry) {
    auto box = std::make_unique<CheckBox>(entry.picture("picture"), entry.picture("mark"));
    box->setSelected(entry.truth("selected"));
    return box;
}

std::unique_ptr<Node> makeEdit(const LayoutEntry& entry) {
    auto box = std::make_unique<EditBox>(entry.size("size").value_or(Size{200, 40}), entry.picture("picture"));
    box->setStyle(entry.inside("caption").textStyle());
    if (entry.has("hint")) box->setPlaceholder(entry.text("hint"));
    box->setPassword(entry.truth("password"));
    box->setNumeric(entry.truth("numeric"));
    box->setLongest(static_cast<int>(entry.number("longest")));
    box->setText(entry.text("text"));
    return box;
}

void prepareScroll(ScrollView& view, const LayoutEntry& entry) {
    if (std::optional<Size> size = entry.size("size")) view.setSize(*size);
    if (std::optional<Size> inner = entry.size("inner")) view.setInnerSize(*inner);
    view.setBounce(entry.truth("bounce", true));
    view.setInertia(entry.truth("inertia", true));
    if (entry.has("knob")) view.setScrollBar(entry.picture("knob"), entry.has("ground") ? entry.picture("ground") : "");
    if (!entry.has("way")) return;
    const int way = entry.choice("way", {"none", "vertical", "horizontal", "both"});
    view.setDirection(static_cast<ScrollView::Direction>(way));
}

std::unique_ptr<Node> makeScroll(const LayoutEntry& entry) {
    auto view = std::make_unique<ScrollView>();
    prepareScroll(*view, entry);
    return view;
}

std::unique_ptr<Node> makeList(const LayoutEntry& entry) {
    auto list = std::make_unique<ListView>();
    prepareScroll(*list, entry);
    const Vec2 spacing = entry.pair("spacing").value_or(Vec2{});
    list->setSpacing(spacing.y);
    list->setColumns(static_cast<int>(entry.number("columns", 1)), spacing.x);
    if (entry.has("cell")) {
        const LayoutReading::Step step(entry.reading, "cell");
        list->setTemplate(buildLayout(entry.reading, entry["cell"], {}));
    }
    return list;
}

std::unique_ptr<Node> makePage(const LayoutEntry& entry) {
    auto view = std::make_unique<PageView>();
    prepareScroll(*view, entry);
    return view;
}

/// Half the clip's size as the radius makes a circle.
void roundCorners(Clip& clip, float radius) {
    constexpr int kSteps = 10;
    constexpr float kQuarter = std::numbers::pi_v<float> / 2;
    const Size size = clip.size();
    radius = std::clamp(radius, 0.0f, std::min(size.width, size.height) / 2);
    const Vec2 middles[] = {{size.width - radius, size.height - radius},
                            {radius, size.height - radius},
                            {radius, radius},
                            {size.width - radius, radius}};
    std::vector<Vec2> outline;
    for (int corner = 0; corner < 4; ++corner)
        for (int step = 0; step <= kSteps; ++step) {
            const float angle = kQuarter * (static_cast<float>(corner) + static_cast<float>(step) / kSteps);
            outline.push_back(middles[corner] + Vec2{std::cos(angle), std::sin(angle)} * radius);
        }
    clip.mask<Shape>().polygon(std::move(outline), Color());
}

std::unique_ptr<Node> makeClip(const LayoutEntry& entry) {
    auto clip = std::make_unique<Clip>(entry.size("size").value_or(Size{}));
    if (entry.has("mask")) {
        const LayoutReading::Step step(entry.reading, "mask");
        clip->setMask(buildLayout(entry.reading, entry["mask"], clip->size()));
    }
    if (entry.has("corner")) roundCorners(*clip, entry.number("corner"));
    if (entry.has("threshold")) clip->setAlphaThreshold(entry.number("threshold"));
    clip->setInverted(entry.truth("inverted"));
    return clip;
}

std::unique_ptr<Node> makeSkeleton(const LayoutEntry& entry) {
    const std::string file = entry.file("picture");
    auto figure = file.empty() ? std::make_unique<Skeleton>() : std::make_unique<Skeleton>(file);
    if (entry.has("speed")) figure->setSpeed(entry.number("speed", 1));
    if (entry.has("play")) figure->play(entry.word("play"));
    return figure;
}

std::unique_ptr<Node> makeParticles(const LayoutEntry& entry) {
    const std::string file = entry.file("picture");
    auto sparks = file.empty() ? std::make_unique<Particles>() : std::make_unique<Particles>(file);
    if (entry.has("duration")) sparks->setDuration(entry.number("duration"));
    return sparks;
}

std::unique_ptr<Node> makeLayer(const LayoutEntry& entry) {
    return std::make_unique<TouchLayer>(static_cast<int>(entry.number("priority")), entry.truth("swallow"));
}

/// The kinds of widgets. When the name of one kind is also a key of another kind, the other comes first.
constexpr LayoutKind kKinds[] = {
    {"panel", makePanel},
    {"label", makeLabel},
    {"image", makeImage, true},
    {"button", makeButton},
    {"scroll", makeScroll},
    {"list", makeList},
    {"page", makePage},
    {"bar", makeBar},
    {"digits", makeDigits, true},
    {"strip", makeStrip, true},
    {"rich", makeRich},
    {"slider", makeSlider},
    {"check", makeCheck},
    {"edit", makeEdit},
    {"skeleton", makeSkeleton, true},
    {"particles", makeParticles, true},
    {"layer", makeLayer},
    {"clip", makeClip},
    {"node", makeNode},
};

const std::set<std::string, std::less<>> kKeys = {
    "additive", "align",     "anchor",    "at",    "bold",      "border",   "bounce",  "bright",   "caption",
    "cell",     "character", "children",  "clip",  "color",     "columns",  "corner",  "disabled", "duration",
    "enabled",  "exit",      "face",      "fill",  "filling",   "first",    "font",    "grey",     "ground",
    "grow",     "hint",      "inertia",   "inner", "inverted",  "knob",     "letters", "like",     "line",
    "longest",  "mark",      "mask",      "name",  "numeric",   "opacity",  "order",   "outline",  "parts",
    "password", "percent",   "picture",   "play",  "pressed",   "priority", "reach",   "repeat",   "scale",
    "selected", "shrink",    "sink",      "size",  "slice",     "spacing",  "speed",   "step",     "styles",
    "swallow",  "tag",       "templates", "text",  "threshold", "touch",    "turn",    "visible",  "way",
    "width",    "wrap",      "z"};

}  // namespace

const LayoutKind& LayoutKind::of(const Value& entry) {
    const auto* kind = std::ranges::find_if(kKinds, [&](auto& one) { return entry.has(one.name); });
    return kind == std::end(kKinds) ? *(std::end(kKinds) - 1) : *kind;
}

bool LayoutKind::isKey(std::string_view key) const {
    return key == name || kKeys.contains(key);
}
