#pragma once

#include "db/Cells.h"
#include "db/Table.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The static data that ships with the game. A table is read from res/db/ when it is first asked for and stays
/// until the game ends, so its rows can be kept by address.
namespace DB {

/// Throws a TableError when there is no such table or its text is broken.
const Table& getTable(const std::string& name);

/// These look into the table that was asked for last when none is given.
const Value& getRow(const std::function<bool(const Value& row)>& wanted, const Table* table = nullptr);
/// A row without the column adds nothing.
std::vector<Value> getColumn(std::string_view column, const Table* table = nullptr);
/// How many rows there are.
int getColumnNum(const Table* table = nullptr);

/// All results of a formula cell; none, and an error line that names the cell, when it doesn't work out.
std::vector<double> results(const Value& row, std::string_view column, const Inputs& inputs);
/// The first result, or 0.
double result(const Value& row, std::string_view column, const Inputs& inputs);

}  // namespace DB
