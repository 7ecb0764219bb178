#pragma once

#include <cstdint>

/// The one source of everything that is left to chance in the game. Each run of the program draws other numbers. Tests
/// and the tour seed it, so that they always see the same. Keys and ids that nobody may guess come from the system.
namespace chance {

/// From now on the numbers follow from this seed alone: `chance::seed(7)`.
void seed(std::uint32_t number);

/// From 0 up to 1, which never comes.
double share();
/// A whole number, both ends included: `chance::between(1, 6)`.
int between(int first, int last);

}  // namespace chance
