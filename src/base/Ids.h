#pragma once

#include <string>

/// Gives 1, 2, 3 and so on, never the same number twice in one run of the program.
int getNextID();
/// Gives 32 random hexadecimal digits in small letters. Nobody can guess them.
std::string genUUID();
