#include "startup/Statistics.h"

#include "base/Clock.h"
#include "base/Log.h"
#include "config/GlobalConfig.h"
#include "engine/Label.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/SceneM.h"

#include <unistd.h>

#include <fstream>

namespace {

double memoryInUse() {
    double all = 0, resident = 0;
    std::ifstream("/proc/self/statm") >> all >> resident;
    return resident * static_cast<double>(sysconf(_SC_PAGESIZE)) / 1024;
}

void showFrames() {
    Label& label = SceneM::globalNode().add<Label>("", 16);
    label.setAnchor(0, 0);
    label.setPosition(4, 4);
    timers::every(label, 0.5, [&label] {
        label.setText(fmt::format("{}\n{:.3f}\n{:.1f}", stage::drawCalls(), stage::drawTime(), 1 / stage::frameTime()));
    });
}

}  // namespace

void Statistics::show() {
    static Owner counting;
    counting.endAll();
    if (config::DEBUG_FPS) showFrames();
    if (!config::DEBUG_MEM) return;
    timers::every(counting, 10, [since = timing::now()] {
        echoInfo("MEMORY USED: {:.2f} KB, UPTIME: {:04.2f}s", memoryInUse(), timing::now() - since);
    });
}
