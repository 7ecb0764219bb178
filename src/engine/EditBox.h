#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// A line of text that the player can edit, with input methods, the clipboard and marked parts. Only one box has the
/// focus at a time.
class EditBox : public Node {
public:
    EditBox();
    EditBox(Size size, std::string_view background = {});

    const std::string& text() const { return text_; }
    void setText(std::string text);
    void setPlaceholder(std::string text, Color color = {180, 180, 180, 255});
    void setStyle(TextStyle style);
    void setAlign(AlignX align);
    void setBackground(std::string_view picture);
    /// Shows dots instead of the text, and doesn't let it be copied.
    void setPassword(bool password);
    /// Sets how many characters fit in; 0 means no limit. Typing ends there.
    void setLongest(int characters);
    /// Lets only digits be typed.
    void setNumeric(bool numeric);

    bool focused() const;
    void setFocus(bool focus);
    void setEnabled(bool enabled) override;
    Handle onFocus(Owner& owner, std::function<void(bool focused)> function);
    Handle onChange(Owner& owner, std::function<void(const std::string& text)> function);
    Handle onReturn(Owner& owner, std::function<void()> function);

    void setSize(Size size) override;
    using Node::setSize;

    // These act on the box that has the focus, as the keyboard does. Tests and the tour use them too.
    static void type(std::string_view text);
    enum class Key { Backspace, Delete, Left, Right, Home, End, Return, Escape, Tab, SelectAll, Copy, Cut, Paste };
    static void press(Key key, bool marking = false);
    /// Shows what an input method is still composing, underlined. `type` then brings the final text.
    static void compose(std::string_view draft);

protected:
    void onExit() override;
    void touched(const Touch& touch) override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<EditBox>(); }
    void copy(const Node& from) override;

private:
    struct Editor;
    Editor& editor() const { return *editor_; }
    void replaceMarked(std::string_view with);
    float textLeft();
    void tellInputMethod(Vec2 pixel);

    std::string text_;
    Ref<Sprite> background_;
    std::shared_ptr<Editor> editor_;
};
