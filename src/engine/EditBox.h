#pragma once

#include "engine/Label.h"
#include "engine/Sprite.h"

/// A line that a person types into, with the machine's input method, clipboard and marking. One has the focus
/// at a time.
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
    /// Shows dots, and gives nothing to the clipboard.
    void setPassword(bool password);
    /// In characters; 0 for no limit. What is too much isn't taken.
    void setLongest(int characters);
    /// Only digits are taken.
    void setNumeric(bool numeric);

    bool focused() const;
    void setFocus(bool focus);
    void setEnabled(bool enabled) override;
    Handle onFocus(Owner& owner, std::function<void(bool focused)> function);
    Handle onChange(Owner& owner, std::function<void(const std::string& text)> function);
    Handle onReturn(Owner& owner, std::function<void()> function);

    void setSize(Size size) override;
    using Node::setSize;

    // For input, tests and the tour: as if typed into the box that has the focus.
    static void type(std::string_view text);
    enum class Key { Backspace, Delete, Left, Right, Home, End, Return, Escape, Tab, SelectAll, Copy, Cut, Paste };
    static void press(Key key, bool marking = false);
    /// What an input method is still composing; it shows underlined, and `type` brings what became of it.
    static void compose(std::string_view draft);

protected:
    void onExit() override;
    void touched(const Touch& touch) override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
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
