#include "framework/LoadingController.h"

#include "base/Chance.h"
#include "base/Text.h"
#include "config/GlobalConfig.h"
#include "db/DB.h"
#include "engine/Label.h"
#include "engine/Skeleton.h"
#include "engine/Sound.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "framework/functions.h"

namespace {

constexpr const char* kKinds[] = {"sounds", "textures", "atlas", "animations", "effects"};
// So many files are read at a time. With more of them the bar would jump.
constexpr std::size_t kAhead = 8;
constexpr double kFirstPicture = 0.01;  // seconds; the loading screen is drawn before the work begins
constexpr float kRunnersBehind = 16, kRunnersDip = 5;

/// These pictures are kept for good, because the loading screen stands before anything else is loaded.
struct Art {
    Picture planet = pictures::get(res::common("comm_loading_bg"));
    Picture runners = pictures::get(res::common("loading_cur"));
};

const Art& art() {
    static const Art* one = new Art();
    return *one;
}

/// True for a picture with words in a language that the player doesn't read.
bool isForOthers(std::string_view path) {
    for (const char* language : {"CN", "TW", "EN"})
        if (config::LANGUAGE != language && path.ends_with("_" + lower(language) + ".png")) return true;
    return false;
}

}  // namespace

LoadingController::LoadingController(std::string scene) : scene_(std::move(scene)) {
    timers::setTimeScale(1);
    SceneM::setDispatchEvents(false);
}

void LoadingController::onEnter() {
    NotificationCenter::postEvent(LeavingScene{});
    Audio::pauseMusic();
    Audio::playSound("SFX_030");
    actions::stopAll();
    build();
    SceneM::forgetUILayers();
    timers::after(*this, kFirstPicture, [this] {
        purge();
        stage::guard([this] { showWarmTip(); });
        startLoading();
    });
}

void LoadingController::onExit() {
    Audio::stopAllSounds();
    Audio::resumeMusic();
}

void LoadingController::build() {
    root().add<ColorLayer>(Color{0, 0, 0, 255});
    Sprite& planet = root().add<Sprite>(art().planet);
    planet.setAnchor(0, 0);
    planet.setOpacity(40);

    bar_ = root().add<LoadingBar>();
    bar_->setPosition(480, 230);
    bar_->setZ(1000);
    runners_ = bar_->add<Node>();
    Sprite& four = runners_->add<Sprite>(art().runners);
    four.setAnchor(1, 0);
    four.run(jumpBy(0.3, {}, 4, 1).forever());
    showProgress();
}

void LoadingController::purge() {
    ResM::init();
    skeletons::forgetAll();
    pictures::forgetUnused();
    sound::forgetUnused();
}

void LoadingController::showWarmTip() {
    if (!config::OPEN_VIP) return;
    const Table& tips = DB::getTable("warmtips");
    if (tips.count() == 0) return;
    const std::string tip = getDispText(tips[chance::between(1, static_cast<int>(tips.count()))], "tips");
    if (tip.empty()) return;
    Label& label = root().add<Label>("Tips:\u3000" + tip, 20, ccs::COLOR_G_WHITE);
    label.setAlign(AlignX::Center);
    label.setWrap(500);
    label.setAnchor(0.5f, 1);
    label.setPosition(Screen.cx, Screen.cy - 140);
}

void LoadingController::startLoading() {
    const Value& group = res::group(scene_);
    for (const char* kind : kKinds)
        for (auto& [key, path] : group[kind].entries())
            if (path.isText() && !isForOthers(path.text())) entries_.push_back({kind, path.text()});
    if (entries_.empty()) return handOver();
    loadMore();
}

void LoadingController::loadMore() {
    while (started_ < entries_.size() && started_ - done_ < kAhead) load(entries_[started_++]);
}

void LoadingController::load(const Entry& entry) {
    // A file that fails counts as done. The log tells of it, and again where it is wanted.
    auto done = [this](bool) { loaded(); };
    if (entry.kind == "textures") return pictures::load(entry.path, *this, done);
    if (entry.kind == "atlas") return pictures::loadSheet(entry.path, *this, done);
    if (entry.kind != "sounds") return skeletons::load(entry.path, *this, done);
    Audio::preloadSound(entry.path, *this, [this] { loaded(); });
}

void LoadingController::loaded() {
    ++done_;
    showProgress();
    if (done_ == entries_.size()) return handOver();
    loadMore();
}

void LoadingController::showProgress() {
    const int percent = entries_.empty() ? 0 : static_cast<int>(done_ * 100 / entries_.size());
    bar_->setPercent(percent);
    runners_->setPosition(bar_->reached() - Vec2{kRunnersBehind, kRunnersDip});
}

void LoadingController::handOver() {
    auto scene = std::make_unique<Scene>();
    scene->setName(scene_);
    SceneM::handOver(std::move(scene), scene_);
}
