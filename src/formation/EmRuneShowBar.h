#pragma once

#include "formation/EmbType.h"
#include "framework/Behavior.h"

/// Tells which runes the line-up carries, and which slots are closed or empty.
class EmRuneShowBar : public Behavior {
public:
    explicit EmRuneShowBar(EmbType type) : type_(type) {}
    void upDateRune();

private:
    void showSlot(Node& cell, int slot);

    const EmbType type_;
};
