#pragma once

#include "base/Value.h"

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// The error when a table can't be read. Its text names the table, the row, the column and the reason.
class TableError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// The rows of a static table. They stand at whole-number positions: 1, 2, 3 and so on, or each row at its own id. All
/// readers share the rows, and nothing changes them.
class Table {
public:
    /// Reads the text of the table with that name. Throws a TableError when it isn't one.
    static Table read(const std::string& name, std::string_view text);

    /// The row at a position, or nothing. This takes the same time for tables of any size.
    const Value& operator[](int position) const;
    /// The first row whose column equals the number or the text.
    const Value& find(std::string_view column, const Value& equal) const;
    const Value& find(const std::function<bool(const Value& row)>& wanted) const;

    /// All positions, in ascending order.
    auto begin() const { return rows_.begin(); }
    auto end() const { return rows_.end(); }
    int count() const { return static_cast<int>(rows_.size()); }
    const std::string& name() const { return name_; }

private:
    std::string name_;
    std::vector<Value> rows_;
    std::unordered_map<int, std::size_t> places_;
};
