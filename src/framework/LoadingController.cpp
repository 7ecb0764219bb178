#include "framework/LoadingController.h"

#include "db/DB.h"
#include "engine/Label.h"
#include "engine/Skeleton.h"
#include "engine/Stage.h"
#include "engine/Timers.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "startup/GlobalConfig.h"

#include <random>

namespace {

constexpr const char* kKinds[] = {"sounds", "textures", "atlas", "animations", "effects"};
// Reading goes on while the main thread takes in what has come; more at once would only make the bar jump.
constexpr int kAhead = 6;
constexpr double kFirstPicture = 0.01;  // the loading screen is drawn before the work begins
constexpr float kBarWidth = 540, kRunnersBehind = 16;

}  // namespace

LoadingController::LoadingController(std::string scene) : scene_(std::move(scene)) {
    timers::setTimeScale(1);
    SceneM::setDispatchEvents(false);
}

void LoadingController::onEnter() {
    NotificationCenter::postEvent(leavingScene);
    Audio::pauseMusic();
    Audio::playSound("SFX_030");
    build();
    actions::stopAll();
    SceneM::forgetUILayers();
    timers::after(*this, kFirstPicture, [this] {
        purge();
        showWarmTip();
        startLoading();
    });
}

void LoadingController::onExit() {
    Audio::stopAllSounds();
    Audio::resumeMusic();
}

void LoadingController::build() {
    root().add<ColorLayer>(Color{0, 0, 0, 255});
    Sprite& planet = root().add<Sprite>(res::common("comm_loading_bg"));
    planet.setAnchor(0, 0);
    planet.setOpacity(40);

    Sprite& frame = root().add<Sprite>(res::common("loading_bg"));
    frame.setPosition(480, 230);
    frame.setZ(1000);
    Vec2 middle{frame.size().width / 2, frame.size().height / 2};
    bar_ = frame.add<Progress>(res::common("loading_value"));
    bar_->setPosition(middle);
    bar_->setPercent(0);
    runners_ = frame.add<Sprite>(res::common("loading_cur"));
    runners_->setAnchor(1, 0);
    constexpr float kDigitsAt[] = {-22, -4, 14};
    for (int i = 0; i < 3; ++i) {
        digits_[i] = frame.add<Sprite>(res::common("loading_0"));
        digits_[i]->setPosition(middle + Vec2{kDigitsAt[i], 0});
        digits_[i]->setZ(10);
        digits_[i]->setVisible(false);
    }
    Sprite& sign = frame.add<Sprite>(res::common("loading_sign"));
    sign.setPosition(middle + Vec2{32, -4});
    sign.setZ(10);
    showProgress();
}

void LoadingController::purge() {
    ResM::init();
    for (auto& [key, path] : res::group("effects").entries()) skeletons::forget(path.text());
    pictures::forgetAll();
    for (int digit = 0; digit < 10; ++digit)
        kept_.push_back(pictures::get(res::common("loading_" + std::to_string(digit))));
}

void LoadingController::showWarmTip() {
    if (!config::OPEN_VIP) return;
    const Table& tips = DB::getTable("warmtips");
    if (tips.count() == 0) return;
    std::random_device random;
    int chosen = 1 + static_cast<int>(random() % static_cast<unsigned>(tips.count()));
    std::string tip = tips[chosen]["tips_" + config::LANGUAGE].text();
    if (tip.empty()) return;
    Label& label = root().add<Label>("Tips:\u3000" + tip, 20, ccs::COLOR_G_WHITE);
    label.setWrap(500);
    label.setAnchor(0.5f, 1);
    label.setPosition(Screen.cx, Screen.cy - 140);
}

void LoadingController::startLoading() {
    const Value& group = res::group(scene_);
    for (const char* kind : kKinds)
        for (auto& [key, path] : group[kind].entries())
            if (path.isText()) waiting_.push_back({kind, path.text()});
    total_ = static_cast<int>(waiting_.size());
    if (total_ == 0) return handOver();
    loadMore();
}

void LoadingController::loadMore() {
    while (!waiting_.empty() && started_ - done_ < kAhead) {
        Entry entry = std::move(waiting_.front());
        waiting_.pop_front();
        ++started_;
        load(entry);
    }
}

void LoadingController::load(const Entry& entry) {
    // What fails counts as done: it is missed later, where it is wanted.
    auto done = [this](bool) { loaded(); };
    if (entry.kind == "textures") return pictures::load(entry.path, *this, done);
    if (entry.kind == "atlas") return pictures::loadSheet(entry.path, *this, done);
    if (entry.kind == "sounds") {
        Audio::preloadSound(entry.path);
        return loaded();
    }
    skeletons::load(entry.path, *this, done);
}

void LoadingController::loaded() {
    ++done_;
    showProgress();
    if (done_ == total_)
        handOver();
    else if (started_ > done_ || waiting_.empty())
        return;
    loadMore();
}

void LoadingController::showProgress() {
    int percent = total_ > 0 ? done_ * 100 / total_ : 0;
    bar_->setPercent(static_cast<float>(percent));
    runners_->setPosition(kBarWidth * static_cast<float>(percent) / 100 - kRunnersBehind, bar_->box().top());
    // Right-aligned against the percent sign; a digit once shown stays.
    constexpr int kWorth[] = {100, 10, 1};
    for (int i = 0; i < 3; ++i) {
        if (percent < kWorth[i]) continue;
        digits_[i]->setPicture(res::common("loading_" + std::to_string(percent / kWorth[i] % 10)));
        digits_[i]->setVisible(true);
    }
}

void LoadingController::handOver() {
    if (handedOver_) return;
    handedOver_ = true;
    auto scene = std::make_unique<Scene>();
    scene->setName(scene_);
    SceneM::handOver(std::move(scene), scene_);
}
