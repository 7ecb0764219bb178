#include "framework/ObjectFactory.h"

#include "base/Text.h"
#include "framework/ResM.h"
#include "framework/functions.h"

namespace {

std::unique_ptr<Skeleton> figure(const std::string& path) {
    auto made = std::make_unique<Skeleton>(path);
    addComponent<Animation>(*made);
    return made;
}

}  // namespace

std::unique_ptr<Skeleton> ObjectFactory::newArmature(std::string_view name, Folder folder) {
    constexpr const char* kFolders[] = {"", "", "mainScene/", "arenaScene/", "common/"};
    return figure(fmt::format("res/asset/{}animations/{}.xml", kFolders[static_cast<int>(folder)], name));
}

std::unique_ptr<Skeleton> ObjectFactory::newEffect(std::string_view nameOrPath) {
    const std::string name = stripExtension(split(nameOrPath, "/").back());
    auto made = figure(res::has("effects", name) ? res::effect(name) : std::string(nameOrPath));
    if (name.ends_with("effect")) made->setScale(2);
    return made;
}
