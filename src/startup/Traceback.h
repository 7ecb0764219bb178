#pragma once

#include <string>

/// Where the last exception of this thread was thrown, a function a line, the innermost first.
std::string lastTraceback();
