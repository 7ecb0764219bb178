#include "db/Table.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

namespace {

/// Reads the table text: `do local NAME= { RECORDS={ [1]={ID=1,Name="x",}, }, } return NAME end`.
class Reader {
public:
    Reader(const std::string& name, std::string_view text) : name_(name), text_(text) {}

    std::vector<std::pair<int, Value>> rows() {
        for (const std::string_view word : {std::string_view("do"), std::string_view("local"), std::string_view(name_)})
            expectWord(word);
        expect('=');
        expect('{');
        expectWord("RECORDS");
        expect('=');
        std::vector<std::pair<int, Value>> all;
        record([&] { all.push_back(row()); });
        row_ = 0;
        if (!accept(',')) skipBlanks();
        expect('}');
        for (const std::string_view word :
             {std::string_view("return"), std::string_view(name_), std::string_view("end")})
            expectWord(word);
        accept(';');
        if (at_ != text_.size()) fail("something stands behind its end");
        return all;
    }

private:
    [[noreturn]] void fail(std::string_view why) const {
        std::string where = "table " + name_;
        if (row_) where += fmt::format(", row {}", row_);
        if (!column_.empty()) where += fmt::format(", column {}", column_);
        throw TableError(fmt::format("{}: {}", where, why));
    }

    void skipBlanks() {
        while (at_ < text_.size() && (text_[at_] == ' ' || (text_[at_] >= '\t' && text_[at_] <= '\r'))) ++at_;
    }
    bool accept(char wanted) {
        skipBlanks();
        if (at_ >= text_.size() || text_[at_] != wanted) return false;
        ++at_;
        skipBlanks();
        return true;
    }
    void expect(char wanted) {
        if (accept(wanted)) return;
        fail(at_ < text_.size() ? fmt::format("'{}' expected before \"{}\"", wanted, text_.substr(at_, 12))
                                : std::string("it ends too early"));
    }

    /// Column names may begin with a digit, as `1stRankMin` does.
    std::string_view word() {
        skipBlanks();
        const std::size_t from = at_;
        auto belongs = [](unsigned char c) { return std::isalnum(c) || c == '_'; };
        while (at_ < text_.size() && belongs(static_cast<unsigned char>(text_[at_]))) ++at_;
        if (at_ == from) fail(at_ < text_.size() ? "a name is missing" : "it ends too early");
        return text_.substr(from, at_ - from);
    }
    void expectWord(std::string_view wanted) {
        if (std::string_view found = word(); found != wanted) fail(fmt::format("{} expected, not {}", wanted, found));
    }

    template <class Field>
    void record(Field field) {
        expect('{');
        while (!accept('}')) {
            field();
            if (!accept(',')) {
                expect('}');
                return;
            }
        }
    }

    std::pair<int, Value> row() {
        column_ = {};
        expect('[');
        row_ = 0;
        const std::int64_t position = number();
        if (position > INT32_MAX) fail("a row position is too large");
        row_ = position;
        expect(']');
        expect('=');
        names_.clear();
        cells_.clear();
        record([&] {
            column_ = word();
            names_.push_back(column_);
            expect('=');
            cells_.push_back(cell());
        });
        column_ = {};
        return {static_cast<int>(position), Value::object(sorted())};
    }

    Value cell() {
        if (at_ < text_.size() && text_[at_] == '"') return text();
        if (at_ < text_.size() && text_[at_] == '{') fail("a cell is a number or a text, not a record");
        return number();
    }

    std::int64_t number() {
        const std::size_t from = at_;
        std::int64_t number = 0;
        for (; at_ < text_.size() && text_[at_] >= '0' && text_[at_] <= '9'; ++at_) {
            number = number * 10 + (text_[at_] - '0');
            if (number > static_cast<std::int64_t>(kLargestWhole)) fail("a number is too large");
        }
        if (at_ == from) fail(at_ < text_.size() ? "a whole number or a text is missing" : "it ends too early");
        return number;
    }

    Value text() {
        std::string content;
        for (++at_;;) {
            const std::size_t next = text_.find_first_of("\"\\", at_);
            if (next == std::string_view::npos) fail("a text has no end");
            content += text_.substr(at_, next - at_);
            at_ = next + 1;
            if (text_[next] == '"') return content;
            content += escaped();
        }
    }
    /// Reads what follows a backslash: up to three digits of a byte's value, or the character itself.
    char escaped() {
        if (at_ >= text_.size()) fail("a text has no end");
        if (text_[at_] < '0' || text_[at_] > '9') return text_[at_++];
        int byte = 0;
        for (int i = 0; i < 3 && at_ < text_.size() && text_[at_] >= '0' && text_[at_] <= '9'; ++i)
            byte = byte * 10 + (text_[at_++] - '0');
        if (byte > 255) fail("an escape names no byte");
        return static_cast<char>(byte);
    }

    /// The columns of one row in sorted order. Other rows mostly have the same columns, so they needn't be sorted
    /// again.
    Value::Entries sorted() {
        if (names_ != lastNames_) {
            lastNames_ = names_;
            order_.resize(names_.size());
            std::iota(order_.begin(), order_.end(), 0);
            std::ranges::stable_sort(order_, {}, [&](auto i) { return names_[i]; });
        }
        Value::Entries entries;
        entries.reserve(order_.size());
        for (const std::size_t i : order_) entries.emplace_back(names_[i], std::move(cells_[i]));
        return entries;
    }

    const std::string& name_;
    std::string_view text_;
    std::size_t at_ = 0;
    std::int64_t row_ = 0;
    std::string_view column_;
    std::vector<std::string_view> names_, lastNames_;
    std::vector<Value> cells_;
    std::vector<std::size_t> order_;
};

}  // namespace

Table Table::read(const std::string& name, std::string_view text) {
    auto rows = Reader(name, text).rows();
    std::ranges::stable_sort(rows, {}, [](auto& row) { return row.first; });
    Table table;
    table.name_ = name;
    table.rows_.reserve(rows.size());
    table.places_.reserve(rows.size());
    for (auto& [position, row] : rows) {
        if (!table.places_.emplace(position, table.rows_.size()).second)
            throw TableError(fmt::format("table {}, row {}: it stands there twice", name, position));
        table.rows_.push_back(std::move(row));
    }
    return table;
}

const Value& Table::operator[](int position) const {
    auto place = places_.find(position);
    return place == places_.end() ? kNothing : rows_[place->second];
}

const Value& Table::find(std::string_view column, const Value& equal) const {
    return find([&](const Value& row) { return row[column] == equal; });
}

const Value& Table::find(const std::function<bool(const Value&)>& wanted) const {
    auto row = std::ranges::find_if(rows_, wanted);
    return row == rows_.end() ? kNothing : *row;
}
