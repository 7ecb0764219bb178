#pragma once

/// Posted when `SceneM::returnMainCCSUI` has closed the screens. Whoever shows more over the city opens it again.
struct BackInCity {};
