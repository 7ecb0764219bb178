#include "soultree/YGodM.h"
#include "tests/Playground.h"

#include <gtest/gtest.h>
