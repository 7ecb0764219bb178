#include "base/Files.h"
#include "engine/Stage.h"
#include "tools/gallery/Gallery.h"

/// Shows the gallery in a window. A tap on the lower right corner turns the page.
int main() {
    files::setSearchFolders({".", "build/painted"});
    stage::Options options;
    options.title = "Gallery";
    if (!stage::open(options)) return 1;
    Owner owner;
    int shown = 0;
    Node& corner = stage::overlay().add<Node>();
    corner.setSize(60, 60);
    corner.setPosition(930, 30);
    corner.onTap(owner, [&] { stage::replace(gallery::page(++shown % gallery::kPages)); });
    stage::replace(gallery::page(0));
    stage::run();
    stage::close();
    return 0;
}
