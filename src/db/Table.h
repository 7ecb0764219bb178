#pragma once

#include "base/Value.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// Says which table, row and column can't be read, and why.
class TableError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The rows of a static table. They sit at whole-number positions: 1, 2, 3, ... or each at its own id.
/// Every reader gets the same rows, and nobody changes them.
class Table {
public:
    /// Throws a TableError when the text isn't a table of that name.
    static Table read(const std::string& name, std::string_view text);

    /// The row at a position, in one step; nothing when there is none.
    const Value& operator[](int position) const;
    /// The first row whose column equals the number or text.
    const Value& find(std::string_view column, const Value& equal) const;
    const Value& find(const std::function<bool(const Value& row)>& wanted) const;

    /// In ascending order of their positions.
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }
    int count() const { return static_cast<int>(rows_.size()); }
    const std::string& name() const { return name_; }

private:
    std::string name_;
    std::vector<Value> rows_;
    std::unordered_map<int, std::size_t> places_;
};
