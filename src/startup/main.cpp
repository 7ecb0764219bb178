#include "base/Files.h"
#include "base/Value.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "startup/Startup.h"
#include "store/DesktopSide.h"

/// game SETTINGS_FILE DATA_FOLDER runs the game. It must be started in the folder that holds `res/`, and writes only
/// into DATA_FOLDER.
int main(int count, char** arguments) {
    files::setSearchFolders({".", "build/painted"});
    const auto settings = count == 3 ? Value::parse(files::read(arguments[1]).value_or("")) : std::nullopt;
    if (!settings) {
        fmt::print(stderr, "./play starts the game: it knows the settings.\n");
        return 2;
    }
    files::setWritableFolder(arguments[2]);
    native::use(std::make_unique<DesktopSide>(*settings));
    if (!stage::open({.title = "Hero Game", .icon = "res/asset/app/window_icon.png"})) return 1;
    bool started = false;
    stage::guard([&] {
        game::startup(*settings);
        started = true;
    });
    if (started) stage::run();
    preferences::flush();
    stage::close();
    return started ? 0 : 1;
}
