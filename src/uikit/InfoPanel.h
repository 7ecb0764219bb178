#pragma once

#include "catalogue/ItemM.h"
#include "engine/RichText.h"
#include "framework/Behavior.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

/// What the information windows share: the page that tells what something is, and a second one that slides out from
/// behind it and tells where to find it.
class InfoPanel : public Behavior {
protected:
    /// Wires the buttons that all these windows have. `closed` is called when the player closes the window himself.
    void wireBox(std::function<void()> closed = {});
    /// Asks the server where the thing, or the hero's souls, can be found.
    void askForWays(int id, ItemM::Wanted wanted);
    void showWays(const std::vector<ItemM::ItemSource>& ways, std::string formType);
    void hideWays();
    /// Puts the caption of that picture on the golden button.
    void setDeed(const std::string& caption);

    /// Adds a row to the page's parchment: a caption, and a text beside it.
    void addFact(const std::string& caption, std::unique_ptr<RichText> text);
    void addFact(const std::string& caption, const std::string& text);
    /// Slides the second page out, or back.
    void slide();

private:
    bool slidOut_ = false;
    std::vector<Ref<Node>> facts_;
};
