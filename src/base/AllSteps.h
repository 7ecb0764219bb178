#pragma once

#include <exception>
#include <utility>

/// Runs every step, even when an earlier one throws. `finish` then throws the first exception.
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
