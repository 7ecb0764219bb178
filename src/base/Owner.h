#pragma once

#include <algorithm>
#include <functional>
#include <memory>
#include <type_traits>
#include <vector>

/// Stands for something that was started and can be ended, such as a timer, a listener or a sound. Copies of a handle
/// stand for the same thing. A handle that is destroyed ends nothing: the owner does that.
class Handle {
public:
    struct Running {
        std::function<void()> end;
        bool running = true;
    };

    Handle() = default;
    explicit Handle(std::function<void()> end) : running_(std::make_shared<Running>(Running{std::move(end)})) {}

    void end() const;
    bool running() const { return running_ && running_->running; }

private:
    std::shared_ptr<Running> running_;
};

/// Owns timers, listeners and other things that were started for it, as by `timers::every(*this, ...)`, and ends them
/// all when it is destroyed. A Ref can keep hold of an owner.
class Owner {
public:
    Owner() = default;
    virtual ~Owner();
    Owner(const Owner&) = delete;
    Owner& operator=(const Owner&) = delete;

    /// Gives a handle that ends with this owner at the latest. `end` runs once, when the handle ends.
    Handle own(std::function<void()> end);
    void endAll();

protected:
    /// Empties every Ref to this object. Derived classes call it first in their destructors, so that nobody reaches a
    /// half destroyed object.
    void die() {
        if (life_) *life_ = nullptr;
    }

private:
    template <class>
    friend class Ref;
    const std::shared_ptr<Owner*>& life() const;

    std::vector<Handle> started_;
    std::size_t sweepAt_ = 16;
    mutable std::shared_ptr<Owner*> life_;
};

/// A stand-in for a T that wasn't found or doesn't exist any more. It is a real object, but never shown.
template <class T>
T& inert() {
    static T* one = new T();
    return *one;
}

/// Points to an owner, such as a node or a component, without keeping it alive. When the target is destroyed, the Ref
/// turns empty: `if (ref)` tells, and calls through an empty Ref reach a harmless stand-in.
template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T& target) : life_(target.life()), target_(&target) {}
    Ref(T* target) {
        if (target) *this = Ref(*target);
    }
    template <class Derived, std::enable_if_t<std::is_base_of_v<T, Derived> && !std::is_same_v<T, Derived>, int> = 0>
    Ref(const Ref<Derived>& other) : Ref(other.pointer()) {}

    T* pointer() const { return life_ && *life_ ? target_ : nullptr; }
    explicit operator bool() const { return pointer() != nullptr; }
    T& operator*() const { return pointer() ? *target_ : inert<T>(); }
    T* operator->() const { return &**this; }
    bool operator==(const Ref& other) const { return pointer() == other.pointer(); }
    bool operator==(const T* other) const { return pointer() == other; }

private:
    std::shared_ptr<Owner*> life_;
    T* target_ = nullptr;
};

/// A list of functions that are called when something happens. Functions may be added and removed during a call: a new
/// one is called from the next time on, a removed one not any more.
template <class... Arguments>
class Listeners {
public:
    using Function = std::function<void(Arguments...)>;

    Handle add(Owner& owner, Function function) {
        auto listener = std::make_shared<Function>(std::move(function));
        all_->list.push_back(listener);
        const std::weak_ptr<All> all = all_;
        return owner.own([all, listener] {
            if (auto known = all.lock()) known->forget(listener);
        });
    }

    void call(const Arguments&... arguments) {
        const std::shared_ptr<All> all = all_;  // a listener may do away with the object that holds this list
        const typename All::Pass pass(*all);
        for (std::size_t i = 0, count = all->list.size(); i < count; ++i) {
            if (const std::shared_ptr<Function> listener = all->list[i]) (*listener)(arguments...);
        }
    }

    bool empty() const {
        return std::ranges::all_of(all_->list, [](auto& one) { return one == nullptr; });
    }

private:
    struct All {
        struct Pass {
            explicit Pass(All& list) : all(list) { ++all.passes; }
            ~Pass() {
                if (--all.passes == 0) all.sweep();
            }
            All& all;
        };

        void forget(const std::shared_ptr<Function>& listener) {
            for (auto& one : list)
                if (one == listener) one = nullptr;
            if (passes == 0) sweep();
        }
        void sweep() { std::erase(list, nullptr); }

        std::vector<std::shared_ptr<Function>> list;
        int passes = 0;
    };

    std::shared_ptr<All> all_ = std::make_shared<All>();
};
