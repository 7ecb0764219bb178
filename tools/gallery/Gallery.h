#pragma once

#include "engine/Layers.h"

#include <memory>

/// Screens that show what the engine can do: widgets, texts, drawing, figures and the ways between scenes.
namespace gallery {

constexpr int kPages = 5;
std::unique_ptr<Scene> page(int index);

}  // namespace gallery
