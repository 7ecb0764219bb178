// Measures a change between two scenes that have nothing to load, so that only the loading screen remains.
#include "base/Clock.h"
#include "base/Files.h"
#include "bench/Bench.h"
#include "engine/Stage.h"
#include "framework/SceneM.h"

BENCH(scenes) {
    files::setSearchFolders({".", "build/painted"});
    stage::open({.title = "scenes"});
    timing::turn(0);
    for (const char* scene : {"one", "two"}) SceneM::setSceneParams(scene, [] { return std::make_unique<Behavior>(); });
    auto change = [](const char* scene) {
        double begun = workedTime();
        stage::later([scene] { SceneM::run(scene); });  // as a tap does, in the middle of a frame
        do stage::frame(1 / 60.0);
        while (!stage::current() || stage::current()->name() != scene);
        stage::frame(1 / 60.0);
        return (workedTime() - begun) * 1000;
    };
    figure("scenes: the first change, which reads the loading screen", change("one"));
    int next = 0;
    figure("scenes: a change with nothing to load", median(100, [&] { return change(++next % 2 ? "two" : "one"); }));
    stage::close();
}
