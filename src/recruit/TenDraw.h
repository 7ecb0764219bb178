#pragma once

#include "recruit/DrawShow.h"

/// Plays a draw of ten. Each hero steps out alone, then all other cards turn together, and what is rare comes forward
/// with its description.
class TenDraw : public DrawShow {
public:
    explicit TenDraw(const DrawChest& chest) : DrawShow(chest, true) {}
    void onEnter() override;

private:
    void dealt() override;
    void showHeroFrom(std::size_t index);
    void turnOthers();
    void showRare();
    void putRareBack();
    void end();

    std::vector<TenDrawItem> drawn_;
    std::vector<Ref<Node>> boxes_;
};
