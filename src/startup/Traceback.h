#pragma once

#include <string>

/// Names the functions from which this thread's last exception was thrown, one in each line, the innermost first.
std::string lastTraceback();
