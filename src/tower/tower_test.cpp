#include <gtest/gtest.h>
TEST(Tower, Builds) {}
