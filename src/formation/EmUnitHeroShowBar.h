#pragma once

#include "framework/Behavior.h"

/// Tells who stands on a place: his attributes and his skills.
class EmUnitHeroShowBar : public Behavior {
public:
    /// An empty place changes nothing.
    void upDateAttribute(int place);
};
