#pragma once

#include "engine/Layers.h"

#include <memory>

/// Pages that show what the engine can do: widgets, texts, drawing, figures and transitions.
namespace gallery {

constexpr int kPages = 5;
std::unique_ptr<Scene> page(int index);

}  // namespace gallery
