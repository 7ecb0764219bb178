#pragma once

#include "db/Cells.h"
#include "db/Table.h"

#include <functional>
#include <string>
#include <string_view>
#include <vector>

/// The static tables that ship with the game. A table is read from res/db/ when it is first asked for and stays until
/// the game ends, so the addresses of its rows stay valid.
namespace DB {

/// Opens a table for the functions below. Throws a TableError when there is no such table or its text is broken.
const Table& getTable(const std::string& name);

/// Without a table's name, these functions look into the table that was opened last.
const Value& getRow(const std::function<bool(const Value& row)>& wanted, const Table* table = nullptr);
/// The values of a column, from the first row on. Rows without the column are left out.
std::vector<Value> getColumn(std::string_view column, const Table* table = nullptr);
int getColumnNum(const Table* table = nullptr);

/// Gives all results of a formula cell. A broken formula gives none, and an error line that names the cell.
std::vector<double> results(const Value& row, std::string_view column, const Inputs& inputs);
/// Gives the first result of a formula cell, or 0 when it has none.
double result(const Value& row, std::string_view column, const Inputs& inputs);

}  // namespace DB
