#include "base/Files.h"
#include "base/Value.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "startup/DesktopSide.h"
#include "startup/game.h"

/// game SETTINGS_FILE DATA_FOLDER, from the folder that holds `res/`. What the player leaves behind lies in the other.
int main(int count, char** arguments) {
    files::setSearchFolders({".", "build/painted"});
    const auto settings = count == 3 ? Value::parse(files::read(arguments[1]).value_or("")) : std::nullopt;
    if (!settings) {
        fmt::print(stderr, "./play starts the game: it knows the settings.\n");
        return 2;
    }
    files::setWritableFolder(arguments[2]);
    native::use(std::make_unique<DesktopSide>(*settings));
    if (!stage::open({.title = "Hero Game"})) return 1;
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
