#pragma once

/// A value before and after it has grown.
struct Rise {
    double before = 0, after = 0;
};
