/*
 * Runs jobs on worker threads and brings what follows them back to the main thread. `inBackground`
 * queues a job, a worker does it and stores its follow-up, and the next `runLater` calls that
 * after the functions given to `later`. One mutex guards the queues, and no queued function is
 * called while it is held. `closeBackground` leaves jobs that no worker has begun in the queue,
 * and `openBackground` starts workers for them again.
 */
#include "base/Ids.h"
#include "engine/Core.h"
#include "engine/Stage.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>

namespace {

constexpr std::size_t kWorkers = 2;

/// The functions that wait for the main thread, and the work that waits for other threads.
struct Queues {
    std::mutex mutex;
    std::condition_variable wake, rest;
    std::vector<std::function<void()>> later;
    std::deque<std::function<void()>> work;
    std::map<int, std::function<void()>> done;  // what follows finished work, by the order in which it was asked for
    // Counts jobs that wait or run. It goes down only after the follow-up is stored, so at 0 none
    // is still to come.
    int unfinished = 0;
    bool closing = false;
    std::vector<std::thread> workers;  // used by the main thread alone
};

Queues& queues() {
    static Queues* one = new Queues();
    return *one;
}

void workOn(Queues& all) {
    for (;;) {
        std::function<void()> work;
        {
            std::unique_lock lock(all.mutex);
            all.wake.wait(lock, [&] { return all.closing || !all.work.empty(); });
            if (all.closing) return;
            work = std::move(all.work.front());
            all.work.pop_front();
        }
        work();
        std::lock_guard lock(all.mutex);
        if (--all.unfinished == 0) all.rest.notify_all();
    }
}

void startWorkers(std::size_t count) {
    Queues& all = queues();
    while (all.workers.size() < count) all.workers.emplace_back([&all] { workOn(all); });
}

}  // namespace

void stage::later(std::function<void()> function) {
    std::lock_guard lock(queues().mutex);
    queues().later.push_back(std::move(function));
}

void core::runLater() {
    std::vector<std::function<void()>> all;
    std::map<int, std::function<void()>> done;
    {
        std::lock_guard lock(queues().mutex);
        all.swap(queues().later);
        done.swap(queues().done);
    }
    // Called without the lock, so a function may itself call `later`. What it adds waits for the
    // next time.
    for (auto& function : all) stage::guard(function);
    for (auto& [number, function] : done) stage::guard(function);
}

bool core::working() {
    std::lock_guard lock(queues().mutex);
    return queues().unfinished > 0;
}

void core::finishWork() {
    Queues& all = queues();
    // Without workers nobody would bring the count down, and the wait would not end.
    if (all.workers.empty()) return;
    std::unique_lock lock(all.mutex);
    all.rest.wait(lock, [&] { return all.unfinished == 0; });
}

void core::openBackground() {
    if (working()) startWorkers(kWorkers);
}

void core::closeBackground() {
    Queues& all = queues();
    {
        std::lock_guard lock(all.mutex);
        all.closing = true;
    }
    all.wake.notify_all();
    for (std::thread& worker : all.workers) worker.join();
    all.workers.clear();
    // This needs no lock, because the workers that read it have ended.
    all.closing = false;
}

void stage::inBackground(std::function<void()> work, Owner& owner, std::function<void()> done) {
    // Only the main thread may destroy what `done` holds, so the job goes back there in any case.
    struct Job {
        std::function<void()> work, done;
        Handle wanted;
        std::exception_ptr failure;
    };
    auto job = std::make_shared<Job>(Job{std::move(work), std::move(done), owner.own([] {}), nullptr});
    auto run = [job, number = getNextID()]() mutable {
        try {
            job->work();
        } catch (...) {
            job->failure = std::current_exception();
        }
        std::lock_guard lock(queues().mutex);
        // Moving the pointer leaves the worker with none, so the job now belongs to this function,
        // which the main thread destroys.
        queues().done[number] = [job = std::move(job)] {
            if (!job->wanted.running()) return;
            // Ended first, because the next lines may throw.
            job->wanted.end();
            if (job->failure) std::rethrow_exception(job->failure);
            job->done();
        };
    };
    Queues& all = queues();
    {
        std::lock_guard lock(all.mutex);
        all.work.push_back(std::move(run));
        ++all.unfinished;
    }
    // Each call adds one worker until there are two, even when the first has nothing to do.
    startWorkers(std::min(all.workers.size() + 1, kWorkers));
    all.wake.notify_one();
}
