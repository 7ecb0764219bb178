#include "base/Files.h"
#include "base/Log.h"
#include "engine/Stage.h"
#include "startup/DesktopSide.h"
#include "startup/game.h"

#include <cstdlib>

namespace {

std::string dataFolder() {
    const char *data = std::getenv("XDG_DATA_HOME"), *home = std::getenv("HOME");
    if (data && *data == '/') return std::string(data) + "/herogame";
    return std::string(home ? home : ".") + "/.local/share/herogame";
}

}  // namespace

/// game SETTINGS_FILE. It runs in the folder that holds `res/`.
int main(int count, char** arguments) {
    files::setSearchFolders({".", "build/painted"});
    files::setWritableFolder(dataFolder());
    const auto settings = Value::parse(files::read(count > 1 ? arguments[1] : "").value_or(""));
    if (!settings) {
        fmt::print(stderr, "No settings: ./play writes them and starts the game.\n");
        return 2;
    }
    native::use(std::make_unique<DesktopSide>(*settings));
    if (!stage::open({.title = "Hero Game"})) return 1;
    stage::guard([&] { game::startup(*settings); });
    stage::run();
    stage::close();
}
