#include "tests/Playground.h"  // for tests that still look for it here
