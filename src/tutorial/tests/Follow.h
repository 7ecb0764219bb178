#pragma once

#include <string_view>

/// Does what the running guide asks for until it shows the hint of that name. Says whether it does. The empty name
/// means the next line that has none.
bool followTo(std::string_view hint);
