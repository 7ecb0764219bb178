#pragma once

#include "effects/cae.h"

#include <string_view>

// What the named effects are made of. Screens play those.
namespace cae {

/// Plays a movement of a figure out of the common animations, as the effect says. `func` is called when a movement that
/// plays once is over.
Skeleton& PlayJsonAnim(std::string_view armname, std::string_view aniname, const Effect& effect,
                       WrapMode loopmode = WrapMode::Once);
/// Reads a figure of the common animations in the background. It is kept until the scene changes.
void readAhead(std::string_view armname, Owner& owner);
/// Gives the name of the figure that carries its words in the player's language.
std::string inLanguage(std::string_view armname);
/// Shows particles by the name of their file.
void PlayParticles(std::string_view parsname, const Sparks& sparks);
/// Adds a node for the parts of an effect, ten above `z`.
Node& CreateTopNode(Node& parent, Vec2 pos = {}, int z = 0);

}  // namespace cae
