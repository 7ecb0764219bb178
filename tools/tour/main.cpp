#include "base/Files.h"
#include "base/Log.h"
#include "base/Text.h"
#include "engine/Tour.h"
#include "tests/Playground.h"

#include <cstdlib>

namespace {

/// Gives the languages that the environment names, as in `LANGUAGES=TW ./tour out login`.
std::vector<std::string> languages() {
    const char* wanted = std::getenv("LANGUAGES");
    return split(wanted ? wanted : "CN EN", " ");
}

}  // namespace

/// tour_program DIR [ROOM...]: leaves a picture of every screen in DIR.
int main(int count, char** arguments) {
    if (count < 2) {
        fmt::print(stderr, "Say where the pictures go: tour DIR [ROOM...]\nRooms: {}\n", fmt::join(Walk::rooms(), " "));
        return 2;
    }
    files::setSearchFolders({".", "build/painted"});
    Playground::readsAllPictures = true;
    if (Walk::goAll(arguments[1], {arguments + 2, arguments + count}, languages())) return 0;
    fmt::print(stderr, "The tour met {} error lines.\n", logs::errorCount());
    return 1;
}
