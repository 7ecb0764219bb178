#pragma once

#include "db/DB.h"

#include <string>
#include <unordered_map>
#include <vector>

// How this room finds rows. Tables stay in memory once they are read, so each is looked up by name only once.

/// The row that stands at its own id. A missing one leaves an error line, unless the id is 0, which means none.
const Value& rowAt(const Table& table, int id);

/// The rows of a table by the ids in one of their columns.
class RowsByColumn {
public:
    /// With a function, only the rows for which it says yes.
    RowsByColumn(const char* table, const char* column, bool (*belongs)(const Value& row) = nullptr);

    /// In the order of the table. An id that no row has gives none, and leaves no line.
    const std::vector<Value>& all(int id) const;
    /// The first one. A missing one leaves an error line, unless the id is 0, which means none.
    const Value& operator[](int id) const;

private:
    const char* table_;
    const char* column_;
    std::unordered_map<int, std::vector<Value>> rows_;
};

/// What a skill or rune does, in the player's language: its text with the results of its formula, in whole numbers.
std::string effectText(const Value& row, const Inputs& inputs);
