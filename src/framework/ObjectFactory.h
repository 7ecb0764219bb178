#pragma once

#include "engine/Skeleton.h"
#include "framework/Animation.h"

#include <memory>
#include <string>
#include <string_view>

/// Makes figures and effects by their names, ready to play. Other nodes are made where they are needed, by `add`.
///
///     auto& hero = stand.attach(ObjectFactory::newArmature("ash_wolf"));
///     animationOf(hero).play("stand", WrapMode::Loop);
namespace ObjectFactory {

enum class Folder { Shared = 1, MainScene, ArenaScene, Common };

/// Makes a hero, a monster or a building by the name of its files. Without such files the figure is empty.
std::unique_ptr<Skeleton> newArmature(std::string_view name, Folder folder = Folder::Shared);
/// Makes an effect by its name or path. Those of a hero's skills ("NAME_effect") are twice as large.
std::unique_ptr<Skeleton> newEffect(std::string_view nameOrPath);

}  // namespace ObjectFactory
