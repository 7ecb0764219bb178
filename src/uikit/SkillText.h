#pragma once

#include "engine/RichText.h"

#include <memory>
#include <string>

/// Writes what a skill does. A marker such as "$u05$" or "$d05$" in the text becomes the picture of an attribute that
/// rises or falls; any other marker leaves a gap.
std::unique_ptr<RichText> skillText(const std::string& text, float width, float size, Color color);
