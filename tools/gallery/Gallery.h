#pragma once

#include "engine/Layers.h"

#include <memory>

/// Screens that show what the engine can do: widgets, texts, drawing and figures.
namespace gallery {

constexpr int kPages = 4;
std::unique_ptr<Scene> page(int index);

}  // namespace gallery
