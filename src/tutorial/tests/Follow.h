#pragma once

/// Does what the running guide asks for until it shows its hint of that number. Says whether it does.
bool followTo(int hint);
