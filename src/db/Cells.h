#pragma once

#include "base/Value.h"

#include <string_view>
#include <utility>
#include <vector>

// How cells are read that hold more than one number or text.

/// "50,120,360": a list in a cell. Items are texts that read as numbers where they are ones.
class ListCell {
public:
    explicit ListCell(const Value& cell);

    int size() const { return static_cast<int>(items_.size()); }
    /// For a level, star or step, counted from 1: nothing past the end.
    const Value& atStep(int step) const;
    /// For what comes after so many purchases, refreshes, openings: the last item goes on for ever.
    const Value& afterCount(int count) const;
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

private:
    std::vector<Value> items_;
};

/// "1,100;1.5,10": pairs of numbers in a cell.
std::vector<std::pair<double, double>> pairs(const Value& cell);

/// The results of "return Level/10+1,10+Level*2", or of a plain number. Nothing in a cell is ever run: this
/// reads numbers, names, + - * /, brackets and math.pow. Throws std::runtime_error with the reason.
using Inputs = std::vector<std::pair<std::string_view, double>>;
std::vector<double> evaluate(std::string_view formula, const Inputs& inputs);
