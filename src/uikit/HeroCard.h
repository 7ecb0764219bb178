#pragma once

#include "uikit/UICommModule.h"

#include <string_view>

/// Shows a hero or a monster on a card. The card stands in a layout, which says what it has of these widgets:
///
///     Ground            the card itself, in the colour of his quality
///     Head              a picture of 160 x 128 points. Hats and horns end inside it, so nothing has to cut it off
///     Name, Level
///     Round             the badge that holds the level. It is hidden with level 0
///     Career            his badge
///     Star1 to Star5
///     Team, Placed      the badge that tells of the line-up, and the flag in it for who stands there
///
/// The templates "hero card" and "own seat" in styles.json are such cards. `ground` is the key of the card's five
/// pictures, without the number of the grade.
void fillHeroCard(Node& card, const HeroLook& hero, std::string_view ground = "comm_heroSimpleBack_");

/// Writes a hero's name in the colour of a quality step.
void writeHeroName(Label& label, const std::string& name, int step);
