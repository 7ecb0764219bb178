#pragma once

#include "framework/Behavior.h"
#include "heroes/DMRole.h"

/// Who the chosen hero is: the chart of his gifts, his story, and all his attributes.
class HeroAttributes : public Behavior {
public:
    void onEnter() override;

private:
    void showHero();
    void showStory();
    void showValues();
};

/// One line that names an attribute, with its value and what is added to it.
std::unique_ptr<Node> attributeRow(const DMRole::OwnHero& hero, int attributeId, int bonus, float size);
