#include "engine/Hand.h"

#include "base/Chance.h"
#include "base/Clock.h"
#include "base/Text.h"
#include "engine/Digits.h"
#include "engine/EditBox.h"
#include "engine/RichText.h"
#include "engine/Stage.h"
#include "engine/TouchDispatch.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace {

constexpr double kFrame = 1 / 60.0;

/// True when the node has the name. "Row#2" means the second Row of its parent.
bool isCalled(const Node& node, std::string_view step) {
    const std::size_t sign = step.find('#');
    if (node.name() != step.substr(0, sign)) return false;
    if (sign == std::string_view::npos) return true;
    int number = 1;
    for (const std::unique_ptr<Node>& sibling : node.parent()->children()) {
        if (sibling.get() == &node) break;
        if (sibling->name() == node.name()) ++number;
    }
    return Value(step.substr(sign + 1)).integer() == number;
}

/// Searches the front first, so that of two windows the upper one is found.
Node* search(const Node& root, const std::vector<std::string>& path, std::size_t step, bool hiddenToo) {
    const auto& children = root.children();
    for (auto child = children.rbegin(); child != children.rend(); ++child) {
        Node& node = **child;
        if (!hiddenToo && !node.visible()) continue;
        const bool named = isCalled(node, path[step]);
        if (named && step + 1 == path.size()) return &node;
        if (Node* found = search(node, path, named ? step + 1 : step, hiddenToo)) return found;
    }
    return nullptr;
}

std::string textOf(const Node& node) {
    if (auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (auto* box = dynamic_cast<const EditBox*>(&node)) return box->text();
    if (auto* digits = dynamic_cast<const Digits*>(&node)) return digits->text();
    if (auto* strip = dynamic_cast<const StripLabel*>(&node)) return strip->text();
    auto* rich = dynamic_cast<const RichText*>(&node);
    std::string all = rich ? rich->plainText() : std::string();
    for (const std::unique_ptr<Node>& child : node.children())
        if (child->visible() && child->opacity() > 0) all += textOf(*child);
    return all;
}

/// True when a touch that has reached one node counts for the wanted one. A node that takes no touches itself counts as
/// touched when something in it or around it is.
bool means(const Node& wanted, const Node* reached) {
    if (!reached) return false;
    if (reached == &wanted) return true;
    return !wanted.touchable() && (reached->isInside(wanted) || wanted.isInside(*reached));
}

/// Points of a widget, the middle first, that are on the screen and not cut off.
std::vector<Vec2> openSpots(const Node& node) {
    constexpr Vec2 kParts[] = {{.5f, .5f}, {.5f, .25f}, {.5f, .75f}, {.25f, .5f}, {.75f, .5f}, {.1f, .5f}, {.9f, .5f},
                               {.5f, .1f}, {.5f, .9f},  {.1f, .1f},  {.9f, .1f},  {.1f, .9f},  {.9f, .9f}};
    const Rect screen = stage::visibleArea();
    std::vector<Vec2> spots;
    for (const Vec2 part : kParts) {
        const Vec2 at = node.toWorld(part * Vec2{node.size().width, node.size().height});
        if (screen.contains(at) && node.hit(at)) spots.push_back(at);
    }
    return spots;
}

/// A node without a size shows when something in it does.
bool isSeen(const Node& node) {
    for (const Node* one = &node; one; one = one->parent())
        if (!one->visible() || one->opacity() == 0) return false;
    if (!openSpots(node).empty()) return true;
    const auto& children = node.children();
    return node.size() == Size{} && std::ranges::any_of(children, [](auto& child) { return isSeen(*child); });
}

std::optional<Vec2> freeSpot(const Node& node, std::string& why) {
    why = node.size().width <= 0 || node.size().height <= 0 ? "it has no size" : "it is outside the screen or cut off";
    for (Vec2 at : openSpots(node)) {
        Node* reached = TouchDispatch::under(at);
        if (means(node, reached)) return at;
        why = reached ? fmt::format("'{}' covers it", reached->name())
                      : "nothing there takes touches, or a layer over it keeps them";
    }
    return {};
}

}  // namespace

void hand::begin() {
    stage::Options options;
    options.title = "hand";
    options.hidden = true;
    stage::open(options);
    timing::turn(0);
    const char* wished = std::getenv("SEED");
    chance::seed(wished ? static_cast<std::uint32_t>(std::atoi(wished)) : 1);
}

void hand::wait(double seconds) {
    const int frames = std::max(1, static_cast<int>(std::lround(seconds / kFrame)));
    for (int i = 0; i < frames; ++i) stage::frame(kFrame);
}

bool hand::waitFor(const std::function<bool()>& condition, double seconds) {
    for (double left = seconds; left > 0 && !condition(); left -= kFrame) wait();
    return condition();
}

Node* hand::see(std::string_view name) {
    const std::vector<std::string> path = split(name, "/");
    for (const bool hiddenToo : {false, true}) {
        if (Node* found = search(stage::overlay(), path, 0, hiddenToo)) return found;
        if (!stage::current()) continue;
        if (Node* found = search(*stage::current(), path, 0, hiddenToo)) return found;
    }
    return nullptr;
}

std::string hand::read(std::string_view name) {
    if (Node* found = see(name)) return textOf(*found);
    echoError("can't read '{}': there is no such widget", name);
    return {};
}

bool hand::reads(std::string_view text) {
    if (textOf(stage::overlay()).find(text) != std::string::npos) return true;
    return stage::current() && textOf(*stage::current()).find(text) != std::string::npos;
}

bool hand::shows(std::string_view name) {
    const Node* found = see(name);
    return found && isSeen(*found);
}

bool hand::tap(std::string_view name) {
    return hold(name, 0);
}

bool hand::hold(std::string_view name, double seconds) {
    auto fail = [name](std::string_view why) {
        echoError("can't tap '{}': {}", name, why);
        return false;
    };
    Node* node = see(name);
    if (!node) return fail("there is no such widget");
    if (!node->shown()) return fail("it is hidden");
    if (!touches::enabled()) return fail("touches are switched off");
    std::string why;
    std::optional<Vec2> at = freeSpot(*node, why);
    if (!at) return fail(why);
    if (TouchDispatch::isUnseen(*at)) {
        wait(0.1);
        return hold(name, seconds);
    }
    const Ref<Node> wanted(*node);
    touches::begin(*at);
    if (wanted && !means(*wanted, TouchDispatch::holder())) {
        touches::cancelAll();
        return fail("something took the touch before it");
    }
    wait(seconds);
    touches::end(*at);
    wait();
    return true;
}

void hand::tap(Vec2 at) {
    touches::begin(at);
    wait();
    touches::end(at);
    wait();
}

void hand::drag(Vec2 from, Vec2 to, double seconds) {
    const int steps = std::max(1, static_cast<int>(std::lround(seconds / kFrame)));
    touches::begin(from);
    for (int i = 1; i <= steps; ++i) {
        wait();
        touches::move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    }
    touches::end(to);
    wait();
}

bool hand::type(std::string_view editBox, std::string_view text) {
    if (!tap(editBox)) return false;
    auto* box = dynamic_cast<EditBox*>(see(editBox));
    if (!box || !box->focused()) {
        echoError("can't type into '{}': it is no edit box that takes the focus", editBox);
        return false;
    }
    EditBox::type(text);
    wait();
    return true;
}
