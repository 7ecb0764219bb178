#include "engine/Layout.h"

#include "engine/LayoutKinds.h"
#include "engine/ListView.h"
#include "engine/PageView.h"
#include "engine/ScrollView.h"

#include <algorithm>

namespace {

// Functions for the keys that all kinds have.

void place(Node& node, const LayoutEntry& entry, Size parent) {
    if (entry.has("size") && !dynamic_cast<Label*>(&node))
        if (std::optional<Size> size = entry.size("size"); size && !(*size == node.size())) node.setSize(*size);
    if (std::optional<Vec2> anchor = entry.pair("anchor")) node.setAnchor(*anchor);
    node.setPosition(entry.pair("at").value_or(parent.center()));
    if (std::optional<Vec2> scale = entry.pair("scale")) node.setScale(scale->x, scale->y);
    if (entry.has("turn")) node.setRotation(entry.number("turn"));
    if (entry.has("z")) node.setZ(static_cast<int>(entry.number("z")));
}

void dress(Node& node, const LayoutEntry& entry) {
    std::string name = entry.word("name");
    if (const std::size_t at = name.find('#'); at != std::string::npos) name.replace(at, 1, entry.reading.number);
    node.setName(std::move(name));
    if (entry.has("tag")) node.setTag(static_cast<int>(entry.number("tag")));
    if (entry.has("opacity")) node.setOpacity(static_cast<int>(entry.number("opacity", 255)));
    if (entry.has("color") && !dynamic_cast<Label*>(&node)) node.setColor(entry.color("color").value_or(Color()));
    if (entry.has("visible")) node.setVisible(entry.truth("visible", true));
    if (entry.has("touch")) node.setTouchable(entry.truth("touch"));
    if (entry.has("reach")) node.setTouchMargin(entry.number("reach"));
    if (entry.has("exit")) node.setExit(entry.truth("exit"));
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
    const LayoutEntry row(reading, entry, {});
    const int times = static_cast<int>(row.number("repeat"));
    const int columns = std::max(1, static_cast<int>(row.number("columns", 1)));
    const Vec2 at = row.pair("at").value_or(Vec2{}), step = row.pair("step").value_or(Vec2{});
    const std::string outer = reading.number;
    const LayoutReading::Step inside(reading, "cell");
    for (int i = 0; i < times && reading.countNode(); ++i) {
        reading.number = std::to_string(i + 1);
        std::unique_ptr<Node> cell = buildLayout(reading, row["cell"], {});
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
        takeIn(parent, buildLayout(reading, entry, roomIn(parent)));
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
    const bool inItself = std::ranges::find(reading.parts, name) != reading.parts.end();
    if (!part.isObject() || inItself) {
        reading.fault("template", fmt::format("'{}' {}", name, inItself ? "holds itself" : "isn't there"));
        return std::make_unique<Node>();
    }
    Value whole = part;
    for (const auto& [key, value] : entry.entries())
        if (key != "template" && key != "with") whole.set(key, value);
    if (entry["with"].isObject()) whole = changed(std::move(whole), entry["with"]);
    reading.parts.push_back(name);
    std::unique_ptr<Node> made = buildLayout(reading, whole, parent);
    reading.parts.pop_back();
    return made;
}

std::unique_ptr<Node> buildRoot(LayoutReading& reading) {
    std::unique_ptr<Node> root = buildLayout(reading, reading.root, {});
    if (!reading.root.has("anchor")) root->setAnchor(0, 0);
    return root;
}

}  // namespace

std::unique_ptr<Node> buildLayout(LayoutReading& reading, const Value& own, Size parent) {
    if (!own.isObject()) reading.fault("", "is no entry");
    if (!own.isObject() || !reading.countNode()) return std::make_unique<Node>();
    if (own.has("template")) return buildPart(reading, own, parent);

    const LayoutKind& kind = LayoutKind::of(own);
    for (const auto& [key, value] : own.entries())
        if (!kind.isKey(key)) reading.fault(key, "is no key of a layout");

    static const Value kNoStyle;
    std::string named = LayoutEntry(reading, own, {}).word(kind.name);
    const Value& style = reading.sheet ? reading.sheet->style(kind.name, named) : kNoStyle;
    Value whole = own;
    if (style.isNothing() && !named.empty()) {
        if (kind.byPicture)
            whole.set("picture", named);
        else
            reading.fault(kind.name, fmt::format("has no style '{}'", named));
    }
    const LayoutEntry entry(reading, whole, style);
    std::unique_ptr<Node> node = kind.make(entry);
    place(*node, entry, parent);
    dress(*node, entry);

    const Value& children = entry["children"];
    if (!children.isNothing() && !children.isList()) reading.fault("children", "is no list");
    for (std::size_t i = 0; i < children.size() && children.isList(); ++i) {
        const LayoutReading::Step step(reading, "children", static_cast<int>(i));
        buildInto(*node, reading, children[i]);
    }
    return node;
}

std::unique_ptr<Node> layout::read(std::string_view path) {
    const std::shared_ptr<LayoutFile> file = LayoutFile::open(path);
    if (!file) return nullptr;
    LayoutReading reading(file->path(), file->root());
    return buildRoot(reading);
}

std::unique_ptr<Node> layout::make(const Value& entry, std::string_view styles) {
    Value root = entry;
    if (!styles.empty()) root.set("styles", styles);
    LayoutReading reading("entry", root);
    return buildLayout(reading, reading.root, {});
}
