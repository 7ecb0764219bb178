#pragma once

#include "engine/Progress.h"
#include "framework/Behavior.h"
#include "settlement/Gains.h"

/// Fills the cell of a hero who has fought: who he is, and the experience that he has now. `entry` is his entry in the
/// fight's reply. A tap on the cell tells more of him.
void fillHeroCell(Behavior& screen, Node& cell, const Value& entry);

/// Shows experience on a bar and in the text "NumValue" on it. Without a level the bar stays as it is.
void showExperience(Progress& bar, gains::Whose whose, gains::Standing standing);

/// What a bar says at the highest level.
inline constexpr const char* kHighestLevel = "MAX LV";
