#pragma once

#include "framework/Behavior.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

/// Shows what somebody says, line by line, over the running scene. Each tap goes on; after the last line the window
/// closes and the caller hears of it. It is a component of the scene, which has one at most:
///
///     UIGGdialogue::onScene().createDialog({.dialog = {{UIGGdialogue::kSprite, UIGGdialogue::Right, text}},
///                                           .callback = [] { goOn(); }});
class UIGGdialogue : public Behavior {
public:
    // Who speaks. Every other number is a kind of hero.
    static constexpr int kSprite = 0, kBoss = 100;
    enum Side { Left, Right };

    struct Line {
        int id = kSprite;
        Side pos = Right;
        std::string text;
    };
    /// A place that stays bright while the line is read.
    struct Hole {
        std::string mask;  // the picture that gives it its shape
        Vec2 pos, scale{1, 1};
    };
    struct Dialog {
        std::vector<Line> dialog;
        bool raised = false;  // leaves the lower part of the screen free
        std::optional<Hole> hole{};
        std::function<void()> callback{};  // called once, when the last line was read and the window is gone
        bool showCloseBtn = false;         // then only buttons lead on
        std::function<void()> jumpFunc{};  // with it there is a button that does this, and then goes on
    };

    /// Gives the component of the running scene, and adds it if the scene has none.
    static UIGGdialogue& onScene();

    /// Takes the place of a window that is open, whose caller hears nothing any more.
    void createDialog(Dialog dialog);
    void deleteDialog();
    bool isOpen() const { return static_cast<bool>(panel_); }

private:
    void nextDialog();
    void setRole(int id, Side side);
    void press(Node& button, std::function<void()> deed);
    float raisedPlace() const;

    Dialog dialog_;
    std::size_t line_ = 0;  // the one to show next
    std::optional<int> speaker_;
    Ref<Node> panel_;
};
