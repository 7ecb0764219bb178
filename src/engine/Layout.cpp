#include "engine/Layout.h"

#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/Clip.h"
#include "engine/Digits.h"
#include "engine/EditBox.h"
#include "engine/Layers.h"
#include "engine/LayoutEntry.h"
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

std::unique_ptr<Node> build(LayoutReading& reading, const Value& entry, Size parent);
void buildInto(Node& parent, LayoutReading& reading, const Value& entry);

// Functions that make each kind of widget.

std::unique_ptr<Node> makeNode(const LayoutEntry&) {
    return std::make_unique<Node>();
}

std::unique_ptr<Node> makePanel(const LayoutEntry& entry) {
    auto panel = std::make_unique<Panel>(entry.size("size").value_or(Size{}));
    if (entry.has("picture")) panel->setBackground(entry.picture("picture"));
    const Value& fill = entry["fill"];
    if (fill.isList()) {
        LayoutEntry sides(entry.reading, Value::object({{"from", fill[0]}, {"to", fill[1]}, {"towards", fill[2]}}), {});
        panel->setBackground(sides.color("from").value_or(Color()), sides.color("to").value_or(Color()),
                             sides.pair("towards").value_or(Vec2{0, -1}));
    } else if (std::optional<Color> color = entry.color("fill")) {
        panel->setBackground(*color);
    }
    panel->setClip(entry.truth("clip"));
    int order = entry.choice("order", {"free", "column", "row"});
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
        Vec2 anchor = entry.pair("anchor").value_or(Vec2{.5f, .5f});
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
        LayoutReading::Step step(entry.reading, "parts", static_cast<int>(i));
        Value one = parts[i].isObject() ? parts[i] : Value::object({{"text", parts[i]}});
        LayoutEntry part(entry.reading, one, entry["letters"]);
        if (part.has("picture"))
            rich->picture(part.picture("picture"), part.number("scale", 1));
        else if (part.has("cell"))
            rich->node(build(entry.reading, part["cell"], {}));
        else
            rich->text(part.text("text"), part.textStyle());
    }
    return rich;
}

std::unique_ptr<Node> makeBar(const LayoutEntry& entry) {
    int way = entry.choice("way", {"right", "left", "up", "down", "clockwise", "counterclockwise"});
    auto bar = std::make_unique<Progress>(entry.picture("picture"), static_cast<Progress::Way>(way));
    Size size = entry.size("size").value_or(bar->size());
    if (entry.has("ground")) {
        Sprite& ground = bar->add<Sprite>(entry.picture("ground"));
        ground.setZ(-1);
        ground.setSize(size);
        ground.setPosition(size.width / 2, size.height / 2);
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
    int way = entry.choice("way", {"none", "vertical", "horizontal", "both"});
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
    Vec2 spacing = entry.pair("spacing").value_or(Vec2{});
    list->setSpacing(spacing.y);
    list->setColumns(static_cast<int>(entry.number("columns", 1)), spacing.x);
    if (entry.has("cell")) {
        LayoutReading::Step step(entry.reading, "cell");
        list->setTemplate(build(entry.reading, entry["cell"], {}));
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
        LayoutReading::Step step(entry.reading, "mask");
        clip->setMask(build(entry.reading, entry["mask"], clip->size()));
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
struct Kind {
    const char* name;
    std::unique_ptr<Node> (*make)(const LayoutEntry&);
    bool byPicture = false;  // what it names may be its picture or file instead of a style
} constexpr kKinds[] = {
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
    "additive", "align",     "anchor",   "at",        "bold",     "border",  "bounce",  "bright",   "caption",
    "cell",     "character", "children", "clip",      "color",    "columns", "corner",  "disabled", "duration",
    "enabled",  "face",      "fill",     "filling",   "first",    "font",    "grey",    "ground",   "grow",
    "hint",     "inertia",   "inner",    "inverted",  "knob",     "letters", "like",    "line",     "longest",
    "mark",     "mask",      "name",     "numeric",   "opacity",  "order",   "outline", "parts",    "password",
    "percent",  "picture",   "play",     "pressed",   "priority", "reach",   "repeat",  "scale",    "selected",
    "shrink",   "sink",      "size",     "slice",     "spacing",  "speed",   "step",    "styles",   "swallow",
    "tag",      "templates", "text",     "threshold", "touch",    "turn",    "visible", "way",      "width",
    "wrap",     "z"};

// Functions for the keys that all kinds have.

void place(Node& node, const LayoutEntry& entry, Size parent) {
    if (entry.has("size") && !dynamic_cast<Label*>(&node))
        if (std::optional<Size> size = entry.size("size"); size && !(*size == node.size())) node.setSize(*size);
    if (std::optional<Vec2> anchor = entry.pair("anchor")) node.setAnchor(*anchor);
    node.setPosition(entry.pair("at").value_or(Vec2{parent.width / 2, parent.height / 2}));
    if (std::optional<Vec2> scale = entry.pair("scale")) node.setScale(scale->x, scale->y);
    if (entry.has("turn")) node.setRotation(entry.number("turn"));
    if (entry.has("z")) node.setZ(static_cast<int>(entry.number("z")));
}

void dress(Node& node, const LayoutEntry& entry) {
    std::string name = entry.word("name");
    if (std::size_t at = name.find('#'); at != std::string::npos) name.replace(at, 1, entry.reading.number);
    node.setName(std::move(name));
    if (entry.has("tag")) node.setTag(static_cast<int>(entry.number("tag")));
    if (entry.has("opacity")) node.setOpacity(static_cast<int>(entry.number("opacity", 255)));
    if (entry.has("color") && !dynamic_cast<Label*>(&node)) node.setColor(entry.color("color").value_or(Color()));
    if (entry.has("visible")) node.setVisible(entry.truth("visible", true));
    if (entry.has("touch")) node.setTouchable(entry.truth("touch"));
    if (entry.has("reach")) node.setTouchMargin(entry.number("reach"));
    if (entry.has("enabled")) node.setEnabled(entry.truth("enabled", true));
    if (entry.has("grey")) node.setGrey(entry.truth("grey"));
    if (entry.has("additive")) node.setAdditive(entry.truth("additive"));
}

void takeIn(Node& parent, std::unique_ptr<Node> child) {
    if (auto* list = dynamic_cast<ListView*>(&parent))
        list->addCell(std::move(child));
    else if (auto* pages = dynamic_cast<PageView*>(&parent))
        pages->addPage(std::move(child));
    else if (auto* scroll = dynamic_cast<ScrollView*>(&parent))
        scroll->inner().attach(std::move(child));
    else
        parent.attach(std::move(child));
}

Size roomIn(Node& parent) {
    auto* scroll = dynamic_cast<ScrollView*>(&parent);
    return scroll ? scroll->inner().size() : parent.size();
}

void repeat(Node& parent, LayoutReading& reading, const Value& entry) {
    LayoutEntry row(reading, entry, {});
    int times = static_cast<int>(row.number("repeat"));
    int columns = std::max(1, static_cast<int>(row.number("columns", 1)));
    Vec2 at = row.pair("at").value_or(Vec2{}), step = row.pair("step").value_or(Vec2{});
    std::string outer = reading.number;
    LayoutReading::Step inside(reading, "cell");
    for (int i = 0; i < times && reading.countNode(); ++i) {
        reading.number = std::to_string(i + 1);
        std::unique_ptr<Node> cell = build(reading, row["cell"], {});
        auto column = static_cast<float>(i % columns), line = static_cast<float>(i / columns);
        cell->setPosition(cell->position() + at + Vec2{column * step.x, -line * step.y});
        takeIn(parent, std::move(cell));
    }
    reading.number = outer;
}

void buildInto(Node& parent, LayoutReading& reading, const Value& entry) {
    if (entry["repeat"].isNumber())
        repeat(parent, reading, entry);
    else
        takeIn(parent, build(reading, entry, roomIn(parent)));
}

/// Gives the entry with other keys for what stands in it, by names.
Value changed(Value entry, const Value& with) {
    for (const auto& [key, value] : with[entry["name"].text()].entries()) entry.set(key, value);
    if (entry["children"].isList()) {
        Value children = Value::list();
        for (const Value& child : entry["children"].items()) children.push(changed(child, with));
        entry.set("children", std::move(children));
    }
    return entry;
}

/// Makes an entry from the template that it names. The entry's own keys replace those of the template.
std::unique_ptr<Node> buildPart(LayoutReading& reading, const Value& entry, Size parent) {
    std::string name = entry["template"].text();
    const Value& own = reading.root["templates"][name];
    const Value& part = own.isNothing() && reading.sheet ? reading.sheet->root()["templates"][name] : own;
    bool inItself = std::find(reading.parts.begin(), reading.parts.end(), name) != reading.parts.end();
    if (!part.isObject() || inItself) {
        reading.fault("template", fmt::format("'{}' {}", name, inItself ? "holds itself" : "isn't there"));
        return std::make_unique<Node>();
    }
    Value whole = part;
    for (const auto& [key, value] : entry.entries())
        if (key != "template" && key != "with") whole.set(key, value);
    if (entry["with"].isObject()) whole = changed(std::move(whole), entry["with"]);
    reading.parts.push_back(name);
    std::unique_ptr<Node> made = build(reading, whole, parent);
    reading.parts.pop_back();
    return made;
}

std::unique_ptr<Node> build(LayoutReading& reading, const Value& own, Size parent) {
    if (!own.isObject()) reading.fault("", "is no entry");
    if (!own.isObject() || !reading.countNode()) return std::make_unique<Node>();
    if (own.has("template")) return buildPart(reading, own, parent);

    const Kind* kind = std::find_if(std::begin(kKinds), std::end(kKinds), [&](auto& one) { return own.has(one.name); });
    if (kind == std::end(kKinds)) kind = std::end(kKinds) - 1;
    for (const auto& [key, value] : own.entries())
        if (key != kind->name && !kKeys.count(key)) reading.fault(key, "is no key of a layout");

    static const Value kNoStyle;
    std::string named = LayoutEntry(reading, own, {}).word(kind->name);
    const Value& style = reading.sheet ? reading.sheet->style(kind->name, named) : kNoStyle;
    Value whole = own;
    if (style.isNothing() && !named.empty()) {
        if (kind->byPicture)
            whole.set("picture", named);
        else
            reading.fault(kind->name, fmt::format("has no style '{}'", named));
    }
    LayoutEntry entry(reading, whole, style);
    std::unique_ptr<Node> node = kind->make(entry);
    place(*node, entry, parent);
    dress(*node, entry);

    const Value& children = entry["children"];
    if (!children.isNothing() && !children.isList()) reading.fault("children", "is no list");
    for (std::size_t i = 0; i < children.size() && children.isList(); ++i) {
        LayoutReading::Step step(reading, "children", static_cast<int>(i));
        buildInto(*node, reading, children[i]);
    }
    return node;
}

std::unique_ptr<Node> buildRoot(LayoutReading& reading) {
    std::unique_ptr<Node> root = build(reading, reading.root, {});
    if (!reading.root.has("anchor")) root->setAnchor(0, 0);
    return root;
}

}  // namespace

std::unique_ptr<Node> layout::read(std::string_view path) {
    std::shared_ptr<LayoutFile> file = LayoutFile::open(path);
    if (!file) return nullptr;
    LayoutReading reading(file->path(), file->root());
    return buildRoot(reading);
}

std::unique_ptr<Node> layout::make(const Value& entry, std::string_view styles) {
    Value root = entry;
    if (!styles.empty()) root.set("styles", styles);
    LayoutReading reading("entry", root);
    return build(reading, reading.root, {});
}
