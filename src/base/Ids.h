#pragma once

#include <string>

/// 1, 2, 3, ...: never the same twice in one run. Listener keys and owner ids come from here.
int getNextID();
/// 32 random lower-case hexadecimal digits.
std::string genUUID();
