#pragma once

#include "framework/Behavior.h"
#include "framework/LoadingBar.h"

#include <vector>

/// The scene between two others. It frees what the last scene had loaded, loads what the next one needs while a bar
/// fills, and then puts the next one on stage.
class LoadingController : public Behavior {
public:
    explicit LoadingController(std::string scene);

    void onEnter() override;
    void onExit() override;

private:
    struct Entry {
        std::string kind, path;
    };

    void build();
    void purge();
    void showWarmTip();
    void startLoading();
    void loadMore();
    void load(const Entry& entry);
    void loaded();
    void showProgress();
    void handOver();

    std::string scene_;
    std::vector<Entry> entries_;
    std::size_t started_ = 0, done_ = 0;

    Ref<LoadingBar> bar_;
    Ref<Node> runners_;
};
