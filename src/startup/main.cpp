#include "base/Files.h"
#include "base/Value.h"
#include "engine/Preferences.h"
#include "engine/Stage.h"
#include "startup/Startup.h"
#include "store/DesktopSide.h"

#include <malloc.h>

/// game SETTINGS_FILE DATA_FOLDER, from the folder that holds `res/`. What the player leaves behind lies in the other.
int main(int count, char** arguments) {
    // Pictures get memory of their own, which goes back to the machine with them. Left alone, the limit grows with the
    // first pictures, and what follows leaves holes behind.
    mallopt(M_MMAP_THRESHOLD, 256 * 1024);
    mallopt(M_TRIM_THRESHOLD, 4 * 1024 * 1024);  // what each frame takes and gives back stays ours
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
