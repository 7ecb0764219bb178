#include "base/Owner.h"

#include "base/Log.h"

void Handle::end() const {
    if (!running()) return;
    running_->running = false;
    const std::function<void()> end = std::move(running_->end);
    running_->end = nullptr;
    if (end) end();
}

Owner::~Owner() {
    die();
    endAll();
}

Handle Owner::own(std::function<void()> end) {
    if (started_.size() >= sweepAt_) {
        std::erase_if(started_, [](const Handle& one) { return !one.running(); });
        sweepAt_ = std::max<std::size_t>(16, started_.size() * 2);
    }
    return started_.emplace_back(std::move(end));
}

void Owner::endAll() {
    std::vector<Handle> started = std::move(started_);
    started_.clear();
    for (auto one = started.rbegin(); one != started.rend(); ++one) {
        try {
            one->end();
        } catch (const std::exception& error) {  // the rest must end as well
            echoError("failed to end: {}", error.what());
        }
    }
}

const std::shared_ptr<Owner*>& Owner::life() const {
    if (!life_) life_ = std::make_shared<Owner*>(const_cast<Owner*>(this));
    return life_;
}
