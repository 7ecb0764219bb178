#pragma once

#include <exception>
#include <utility>

/// Runs steps that must all happen; the first exception goes on its way when they are done.
class AllSteps {
public:
    template <class Function>
    void run(Function&& function) {
        try {
            function();
        } catch (...) {
            if (!first_) first_ = std::current_exception();
        }
    }
    void finish() {
        if (first_) std::rethrow_exception(std::exchange(first_, nullptr));
    }

private:
    std::exception_ptr first_;
};
