#include "db/DB.h"

#include "base/Files.h"
#include "base/Log.h"

#include <map>
#include <memory>

namespace {

std::map<std::string, std::unique_ptr<const Table>, std::less<>> tables;
const Table* current = nullptr;

const Table* chosen(const Table* table) {
    if (!table) table = current;
    if (!table) echoError("params is not table!");
    return table;
}

/// Reads a table from the first search folder whose file holds it. So a damaged download stays unused.
Table readTable(const std::string& name) {
    std::string fault = "table " + name + ": there is no such table";
    for (const std::string& file : files::findAll("res/db/" + name)) {
        try {
            return Table::read(name, files::read(file).value_or(""));
        } catch (const TableError& error) {
            fault = error.what();
            echoError("{} can't be used: {}", file, fault);
        }
    }
    throw TableError(fault);
}

/// Finds the position of a row for an error line.
std::string place(const Value& row) {
    for (const auto& [name, table] : tables)
        for (const Value& one : *table)
            if (&one.entries() == &row.entries())
                return "table " + name + ", row " + (row.has("ID") ? row["ID"].text() : "?");
    return "a row of no table";
}

}  // namespace

const Table& DB::getTable(const std::string& name) {
    auto known = tables.find(name);
    if (known == tables.end()) {
        known = tables.emplace(name, std::make_unique<const Table>(readTable(name))).first;
    }
    current = known->second.get();
    return *current;
}

const Value& DB::getRow(const std::function<bool(const Value&)>& wanted, const Table* table) {
    table = chosen(table);
    return table ? table->find(wanted) : kNothing;
}

std::vector<Value> DB::getColumn(std::string_view column, const Table* table) {
    std::vector<Value> values;
    table = chosen(table);
    if (!table) return values;
    for (const Value& row : *table)
        if (row.has(column)) values.push_back(row[column]);
    return values;
}

int DB::getColumnNum(const Table* table) {
    table = chosen(table);
    return table ? table->count() : 0;
}

std::vector<double> DB::results(const Value& row, std::string_view column, const Inputs& inputs) {
    try {
        return evaluate(row[column].text(), inputs);
    } catch (const std::runtime_error& error) {
        echoError("{}, column {}: {}", place(row), column, error.what());
        return {};
    }
}

double DB::result(const Value& row, std::string_view column, const Inputs& inputs) {
    std::vector<double> all = results(row, column, inputs);
    return all.empty() ? 0 : all.front();
}
