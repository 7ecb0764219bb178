#pragma once

#include "base/Value.h"

#include <string_view>
#include <utility>
#include <vector>

// Readers for table cells that hold more than one number or text.

/// A cell that holds a list, such as "50,120,360". Its items are texts, and read as numbers where they are numbers.
class ListCell {
public:
    explicit ListCell(const Value& cell);

    int size() const { return static_cast<int>(items_.size()); }
    /// The item for a level, star or step, counted from 1. There is nothing past the end.
    const Value& atStep(int step) const;
    /// The item after so many purchases, refreshes or openings. The last item holds for all later ones.
    const Value& afterCount(int count) const;
    auto begin() const { return items_.begin(); }
    auto end() const { return items_.end(); }

private:
    std::vector<Value> items_;
};

/// A cell that holds pairs of numbers, such as "1,100;1.5,10".
std::vector<std::pair<double, double>> pairs(const Value& cell);

/// Works out a formula such as "return Level/10+1,10+Level*2", or a plain number, and gives all its results. Cells are
/// never run as code: only numbers, names, + - * /, brackets and math.pow are read. Throws std::runtime_error with the
/// reason when the formula is broken.
using Inputs = std::vector<std::pair<std::string_view, double>>;
std::vector<double> evaluate(std::string_view formula, const Inputs& inputs);
