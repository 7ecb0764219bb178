#include "catalogue/Rows.h"

#include "base/Log.h"
#include "base/Text.h"
#include "framework/functions.h"

const Value& rowAt(const Table& table, int id) {
    const Value& row = table[id];
    if (row.isNothing() && id != 0) echoError("table {} has no row {}", table.name(), id);
    return row;
}

RowsByColumn::RowsByColumn(const char* table, const char* column, bool (*belongs)(const Value&))
    : table_(table), column_(column) {
    for (const Value& row : DB::getTable(table))
        if (!belongs || belongs(row)) rows_[row[column].integer()].push_back(row);
}

const std::vector<Value>& RowsByColumn::all(int id) const {
    static const std::vector<Value> kNone;
    const auto found = rows_.find(id);
    return found == rows_.end() ? kNone : found->second;
}

const Value& RowsByColumn::operator[](int id) const {
    const std::vector<Value>& rows = all(id);
    if (!rows.empty()) return rows.front();
    if (id != 0) echoError("table {} has no row with {} {}", table_, column_, id);
    return kNothing;
}

std::string effectText(const Value& row, const Inputs& inputs) {
    if (row.isNothing()) return {};
    std::vector<Value> numbers;
    for (const double result : DB::results(row, "HurtValueCli", inputs)) numbers.emplace_back(std::floor(result));
    return formatText(getDispText(row, "HurtValueDsc"), numbers);
}
