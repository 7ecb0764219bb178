#pragma once

#include "engine/ListView.h"

/// Adds a line that says what the cells below it are.
void addHeading(ListView& list, const std::string& text);
/// Adds the heroes who wear a piece of equipment, each with the quality step at which he first does. Adds nothing when
/// there are none.
void addWearers(ListView& list, int equipId);
