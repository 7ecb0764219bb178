#include "engine/EditBox.h"

#include "base/Clock.h"
#include "base/Text.h"
#include "engine/Core.h"
#include "engine/Device.h"
#include "engine/Renderer.h"
#include "engine/Stage.h"
#include "engine/TextRun.h"
#include "engine/Touch.h"

#include <SDL.h>

#include <algorithm>
#include <limits>
#include <utility>

namespace {

constexpr float kBorder = 10;                           // between the box and its text
constexpr float kDragToMark = 6;                        // a finger that moves less only places the cursor
constexpr char32_t kDot = U'•';                         // in place of a password's characters
constexpr float kDotWidth = 0.62f, kDotGrowth = 0.23f;  // parts of the font size
constexpr float kCursor = 1.5f;                         // wide
constexpr Color kMarkColor{90, 150, 255, 140};

/// The box that has the focus. This owns everything that ends when it loses the focus.
struct Typing : Owner {
    Ref<EditBox> box;
};

Typing& typing() {
    static auto* one = new Typing();
    return *one;
}

void hearKey(const SDL_KeyboardEvent& event) {
    const bool marking = event.keysym.mod & KMOD_SHIFT, command = event.keysym.mod & (KMOD_CTRL | KMOD_GUI);
    using Key = EditBox::Key;
    static const std::pair<SDL_Keycode, Key> plain[] = {{SDLK_BACKSPACE, Key::Backspace}, {SDLK_DELETE, Key::Delete},
                                                        {SDLK_LEFT, Key::Left},           {SDLK_RIGHT, Key::Right},
                                                        {SDLK_HOME, Key::Home},           {SDLK_END, Key::End},
                                                        {SDLK_RETURN, Key::Return},       {SDLK_KP_ENTER, Key::Return},
                                                        {SDLK_ESCAPE, Key::Escape},       {SDLK_TAB, Key::Tab}};
    static const std::pair<SDL_Keycode, Key> commands[] = {
        {SDLK_a, Key::SelectAll}, {SDLK_c, Key::Copy}, {SDLK_x, Key::Cut}, {SDLK_v, Key::Paste}};
    if (command) {
        for (auto& [code, key] : commands)
            if (code == event.keysym.sym) return EditBox::press(key);
    }
    for (auto& [code, key] : plain)
        if (code == event.keysym.sym) return EditBox::press(key, marking);
}

/// Collects all boxes of a tree that can be typed into, in order.
void collectBoxes(Node& node, std::vector<EditBox*>& found) {
    if (!node.visible() || !node.enabled()) return;
    if (auto* box = dynamic_cast<EditBox*>(&node)) found.push_back(box);
    for (auto& child : node.children()) collectBoxes(*child, found);
}

void focusNext(EditBox& box) {
    for (Node* around = box.parent(); around; around = around->parent()) {
        std::vector<EditBox*> boxes;
        collectBoxes(*around, boxes);
        if (boxes.size() < 2) continue;
        auto here = std::ranges::find(boxes, &box);
        if (here != boxes.end() && ++here == boxes.end()) here = boxes.begin();
        return (*here)->setFocus(true);
    }
}

}  // namespace

struct EditBox::Editor {
    std::u32string letters;
    std::size_t cursor = 0, mark = 0;  // the marked part lies between them
    std::string draft;                 // what the input method is still composing
    /// All that a copy takes along, apart from the text.
    struct State {
        TextStyle style;
        std::string placeholder;
        Color placeholderColor{180, 180, 180, 255};
        AlignX align = AlignX::Left;
        bool password = false, numeric = false;
        std::size_t longest = std::numeric_limits<std::size_t>::max();
    } state;

    TextRun run, hint;
    std::size_t draftLetters = 0;
    float scrolled = 0;
    double awake = 0;  // when the cursor last moved
    bool touchedAgain = false;

    Listeners<bool> focused;
    Listeners<std::string> changed;
    Listeners<> returned;

    std::size_t from() const { return std::min(cursor, mark); }
    std::size_t to() const { return std::max(cursor, mark); }

    std::string text(std::size_t begin, std::size_t end) const {
        std::string all;
        for (std::size_t i = begin; i < end; ++i) all += toUtf8(letters[i]);
        return all;
    }

    void place(std::size_t at, bool marking) {
        cursor = std::min(at, letters.size());
        if (!marking) mark = cursor;
        awake = timing::now();
    }

    TextStyle runStyle() const {
        TextStyle own = state.style;
        if (!state.password) return own;
        own.size *= kDotWidth;
        own.bold = state.style.size * kDotGrowth;
        return own;
    }

    void layOut() {
        std::string shown;
        auto show = [&](char32_t letter) { shown += toUtf8(state.password ? kDot : letter); };
        for (std::size_t i = 0; i <= letters.size(); ++i) {
            for (std::size_t at = 0; i == cursor && at < draft.size();) show(nextCharacter(draft, at));
            if (i < letters.size()) show(letters[i]);
        }
        run.layOut(shown, runStyle(), {});
        TextStyle quiet = state.style;
        quiet.color = state.placeholderColor;
        hint.layOut(state.placeholder, quiet, {});
        draftLetters = draft.empty() ? 0 : run.letters().size() - letters.size();
    }

    /// The left end of a letter of the shown text.
    float edge(std::size_t letter) const {
        auto& all = run.letters();
        if (all.empty()) return 0;
        return letter < all.size() ? all[letter].x : all.back().x + all.back().width;
    }

    std::size_t letterAt(float x) const {
        std::size_t letter = 0;
        while (letter < letters.size() && x > (edge(letter) + edge(letter + 1)) / 2) ++letter;
        return letter;
    }
};

EditBox::EditBox() : editor_(std::make_shared<Editor>()) {
    setTouchable(true);
    editor().layOut();
}

EditBox::EditBox(Size size, std::string_view background) : EditBox() {
    setBackground(background);
    setSize(size);
}

void EditBox::setText(std::string text) {
    if (text == text_) return;
    Editor& own = editor();
    own.letters.clear();
    for (std::size_t at = 0; at < text.size();)
        if (const char32_t letter = nextCharacter(text, at); TextRun::drawn(letter) >= ' ') own.letters += letter;
    own.draft.clear();
    own.place(own.letters.size(), false);
    text_ = own.text(0, own.letters.size());
    own.layOut();
}

void EditBox::setPlaceholder(std::string text, Color color) {
    editor().state.placeholder = std::move(text);
    editor().state.placeholderColor = color;
    editor().layOut();
}

void EditBox::setStyle(TextStyle style) {
    editor().state.style = std::move(style);
    editor().layOut();
}

void EditBox::setAlign(AlignX align) {
    editor().state.align = align;
}

void EditBox::setBackground(std::string_view picture) {
    if (!background_) {
        background_ = add<Sprite>();
        background_->setZ(-1);
        background_->setAnchor(0, 0);
    }
    background_->setPicture(picture);
    background_->setSize(size());
}

void EditBox::setPassword(bool password) {
    editor().state.password = password;
    editor().layOut();
}

void EditBox::setLongest(int characters) {
    editor().state.longest =
        characters > 0 ? static_cast<std::size_t>(characters) : std::numeric_limits<std::size_t>::max();
}

void EditBox::setNumeric(bool numeric) {
    editor().state.numeric = numeric;
}

void EditBox::setSize(Size size) {
    Node::setSize(size);
    if (background_) background_->setSize(size);
}

void EditBox::setEnabled(bool enabled) {
    Node::setEnabled(enabled);
    if (!enabled) setFocus(false);
}

bool EditBox::focused() const {
    return typing().box == this;
}

void EditBox::setFocus(bool focus) {
    if (focus == focused() || (focus && !onStage())) return;
    Typing& all = typing();
    if (const Ref<EditBox> before = std::exchange(all.box, nullptr)) {
        all.endAll();
        before->editor().draft.clear();
        before->editor().layOut();
        before->editor().focused.call(false);
    }
    if (!focus || !onStage()) return SDL_StopTextInput();
    all.endAll();
    all.box = this;
    core::events().add(all, [](const SDL_Event& event) {
        if (event.type == SDL_TEXTINPUT) type(event.text.text);
        if (event.type == SDL_TEXTEDITING) compose(event.edit.text);
        if (event.type == SDL_TEXTEDITING_EXT) {
            compose(event.editExt.text);
            SDL_free(event.editExt.text);
        }
        if (event.type == SDL_KEYDOWN) hearKey(event.key);
    });
    // A touch outside the box takes the focus away, and goes on to the widget that it was meant for.
    touches::listen(all, {std::numeric_limits<int>::min(),
                          false,
                          [](const Touch& touch) {
                              const Ref<EditBox> box = typing().box;
                              if (box && !box->hit(touch.at)) box->setFocus(false);
                              return false;
                          },
                          {}});
    editor().place(editor().letters.size(), false);
    SDL_StartTextInput();
    editor().focused.call(true);
}

Handle EditBox::onFocus(Owner& owner, std::function<void(bool focused)> function) {
    return editor().focused.add(owner, std::move(function));
}

Handle EditBox::onChange(Owner& owner, std::function<void(const std::string& text)> function) {
    return editor().changed.add(owner, std::move(function));
}

Handle EditBox::onReturn(Owner& owner, std::function<void()> function) {
    return editor().returned.add(owner, std::move(function));
}

void EditBox::replaceMarked(std::string_view with) {
    Editor& own = editor();
    auto fits = [&own](char32_t letter) {
        if (own.state.numeric && (letter < '0' || letter > '9')) return false;
        return TextRun::drawn(letter) >= ' ' && (own.state.password || TextRun::canShow(letter, own.state.style));
    };
    std::u32string taken;
    const std::size_t room =
        own.state.longest - std::min(own.state.longest, own.letters.size() - (own.to() - own.from()));
    for (std::size_t at = 0; at < with.size() && taken.size() < room;) {
        const char32_t letter = nextCharacter(with, at);
        if (fits(letter)) taken += letter;
    }
    if (taken.empty() && (!with.empty() || own.from() == own.to())) return;
    const std::size_t from = own.from();
    own.letters.replace(from, own.to() - from, taken);
    own.place(from + taken.size(), false);
    text_ = own.text(0, own.letters.size());
    own.layOut();
    own.changed.call(text_);
}

void EditBox::type(std::string_view text) {
    const Ref<EditBox> box = typing().box;
    if (!box) return;
    box->editor().draft.clear();
    box->replaceMarked(text);
    if (box) box->editor().layOut();
}

void EditBox::compose(std::string_view draft) {
    const Ref<EditBox> box = typing().box;
    if (box && !draft.empty()) box->replaceMarked({});
    if (!box) return;
    box->editor().draft = draft;
    box->editor().layOut();
}

void EditBox::press(Key key, bool marking) {
    const Ref<EditBox> box = typing().box;
    if (!box || !box->editor().draft.empty()) return;  // keys belong to the input method while it composes
    Editor& own = box->editor();
    const bool marked = own.from() != own.to();
    switch (key) {
        case Key::Left:
            return own.place(marked && !marking ? own.from() : own.cursor - (own.cursor > 0), marking);
        case Key::Right:
            return own.place(marked && !marking ? own.to() : own.cursor + 1, marking);
        case Key::Home:
            return own.place(0, marking);
        case Key::End:
            return own.place(own.letters.size(), marking);
        case Key::SelectAll:
            own.mark = 0;
            return own.place(own.letters.size(), true);
        case Key::Backspace:
            if (!marked) own.place(own.cursor - (own.cursor > 0), true);
            return box->replaceMarked({});
        case Key::Delete:
            if (!marked) own.place(own.cursor + 1, true);
            return box->replaceMarked({});
        case Key::Copy:
        case Key::Cut:
            if (!marked || own.state.password) return;
            device::copy(own.text(own.from(), own.to()));
            if (key == Key::Cut) box->replaceMarked({});
            return;
        case Key::Paste:
            // Nothing is there when a picture was copied, or when the program that held the text is closed.
            if (const std::string copied = device::clipboard(); !copied.empty()) box->replaceMarked(copied);
            return;
        case Key::Tab:
            return focusNext(*box);
        case Key::Escape:
            return box->setFocus(false);
        case Key::Return:
            if (own.returned.empty()) return box->setFocus(false);
            return own.returned.call();
    }
}

void EditBox::onExit() {
    setFocus(false);
}

void EditBox::touched(const Touch& touch) {
    Editor& own = editor();
    const float x = fromWorld(touch.at).x - textLeft();
    if (touch.began()) own.touchedAgain = focused();
    if (!own.draft.empty()) return;  // the cursor stays while an input method composes
    if (own.touchedAgain && touch.began()) own.place(own.letterAt(x), false);
    if (own.touchedAgain && touch.moved() && (touch.at - touch.start).length() > kDragToMark)
        own.place(own.letterAt(x), true);
    if (touch.ended() && touch.inside && !own.touchedAgain) {
        setFocus(true);
        // A listener of `onFocus` may have marked the text, which then stays marked.
        if (own.from() == own.to()) own.place(own.letterAt(x), false);
    }
}

/// The place where the text begins. A text that is too long is moved so that the cursor can always be seen.
float EditBox::textLeft() {
    Editor& own = editor();
    const float room = size().width - 2 * kBorder, width = own.run.size().width;
    const TextRun& shown = own.run.letters().empty() ? own.hint : own.run;
    const float free = room - shown.size().width;
    if (free >= 0) {
        own.scrolled = 0;
        return kBorder + (own.state.align == AlignX::Left ? 0 : own.state.align == AlignX::Center ? free / 2 : free);
    }
    const float cursor = own.edge(own.cursor + own.draftLetters);
    if (focused()) own.scrolled = std::clamp(own.scrolled, cursor - room, cursor);
    own.scrolled = std::clamp(own.scrolled, 0.0f, std::max(0.0f, width - room));
    return kBorder - own.scrolled;
}

void EditBox::draw(Renderer& renderer, const Paint& paint) {
    Editor& own = editor();
    const bool empty = own.run.letters().empty();
    float left = textLeft(), high = TextRun::lineHeight(own.state.style), low = (size().height - high) / 2;
    auto bar = [&](float from, float to, float y, float tall, Color color) {
        Vertex corners[] = {
            {from, y, 0, 0, color}, {to, y, 0, 0, color}, {to, y + tall, 0, 0, color}, {from, y + tall, 0, 0, color}};
        renderer.quad(paint, nullptr, corners);
    };
    renderer.pushClip(paint, {kBorder / 2, 0, size().width - kBorder, size().height});
    if (focused() && own.from() != own.to())
        bar(left + own.edge(own.from()), left + own.edge(own.to()), low, high, kMarkColor);
    auto write = [&](TextRun& run, const TextStyle& style) {
        Paint text = paint;
        text.transform = paint.transform * Affine{1, 0, 0, 1, left, (size().height - run.size().height) / 2};
        run.draw(renderer, text, style);
    };
    TextStyle quiet = own.state.style;
    quiet.color = own.state.placeholderColor;
    if (!empty)
        write(own.run, own.runStyle());
    else if (!focused())
        write(own.hint, quiet);
    if (focused()) {
        const float cursor = left + own.edge(own.cursor + own.draftLetters);
        if (own.draftLetters > 0) bar(left + own.edge(own.cursor), cursor, low + 1, 1.5f, own.state.style.color);
        // Between two letters the cursor stands in the middle. Behind the last one there is more room.
        const bool last = !empty && own.cursor == own.letters.size();
        const float from = cursor + (last ? kCursor / 2 : -kCursor / 2);
        const bool lit = std::fmod(timing::now() - own.awake, 1.0) < 0.55;
        if (lit) bar(from, from + kCursor, low + high * 0.1f, high * 0.8f, own.state.style.color);
        tellInputMethod(renderer.toPixels()(paint.transform(Vec2{cursor, low})));
    }
    renderer.popClip();
}

/// Tells the input method where the cursor is, so that its list of characters opens there.
void EditBox::tellInputMethod(Vec2 pixel) {
    static SDL_Rect last;
    SDL_Window* window = SDL_GetKeyboardFocus();
    if (!window) return;
    int width = 0, height = 0, across = 0, down = 0;
    SDL_GetWindowSize(window, &width, &height);
    SDL_GL_GetDrawableSize(window, &across, &down);
    if (across <= 0 || down <= 0) return;
    const float scale = static_cast<float>(width) / static_cast<float>(across);
    const int line = static_cast<int>(editor().state.style.size * 2);
    const SDL_Rect now{static_cast<int>(pixel.x * scale), height - static_cast<int>(pixel.y * scale) - line, 1, line};
    if (SDL_RectEquals(&now, &last)) return;
    last = now;
    SDL_SetTextInputRect(&now);
}

void EditBox::copy(const Node& from) {
    Node::copy(from);
    auto& other = static_cast<const EditBox&>(from);
    background_ = twin(from, other.background_.pointer());
    editor().state = other.editor().state;
    setText(other.text_);
    editor().layOut();
}
