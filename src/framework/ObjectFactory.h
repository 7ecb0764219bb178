#pragma once

#include "engine/Skeleton.h"
#include "framework/Animation.h"

#include <memory>
#include <string>
#include <string_view>

/// Makes figures and effects by their names, ready to play: `auto& hero =
/// stand.attach(ObjectFactory::newArmature(name)); animationOf(hero).play("stand");`. Other nodes are made where they
/// are needed, by `add`.
namespace ObjectFactory {

enum class Folder { Shared = 1, MainScene, ArenaScene, Common };

/// A hero, a monster, a building: by the name of its files. Without them it is an empty figure.
std::unique_ptr<Skeleton> newArmature(std::string_view name, Folder folder = Folder::Shared);
/// By name or path. The effects of a hero's skills ("NAME_effect") are made twice as large.
std::unique_ptr<Skeleton> newEffect(std::string_view nameOrPath);

}  // namespace ObjectFactory
