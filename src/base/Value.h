#pragma once

#include <cstdint>
#include <initializer_list>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <variant>
#include <vector>

/// This is 2^53. Above it a double can't hold every whole number.
inline constexpr double kLargestWhole = 9007199254740992.0;

/// A value of JSON data or of a table row. Reading never throws: a missing number reads as 0, a missing text as empty,
/// and everything inside a missing value is missing too. `has` tells a missing value from 0. Copies are cheap, because
/// lists and objects are shared until one copy is changed.
class Value {
public:
    using List = std::vector<Value>;
    using Entry = std::pair<std::string, Value>;
    using Entries = std::vector<Entry>;  // sorted by key

    // Nearly every file uses values, so what a compiler would write into each of them stands in one place.
    Value() = default;
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();
    Value(std::nullptr_t) {}
    Value(bool truth) : data_(truth) {}
    template <class N, std::enable_if_t<std::is_arithmetic_v<N> || std::is_enum_v<N>, int> = 0>
    Value(N number) : data_(static_cast<double>(number)) {}
    Value(std::string text) : data_(std::move(text)) {}
    Value(std::string_view text) : data_(std::string(text)) {}
    Value(const char* text);
    Value(List items);
    /// Makes an object, as in `sendMsg(msgid_P_SELLITEM_REQ, {{"ItemID", item}, {"SellNum", 2}})`.
    Value(std::initializer_list<Entry> entries) : Value(object(entries)) {}

    static Value list(std::initializer_list<Value> items = {}) { return Value(List(items)); }
    static Value object(std::initializer_list<Entry> entries = {});
    static Value object(Entries entries);

    /// Reads JSON text. Gives nothing when it is no JSON or nests too deeply; `fault` then says where and why.
    static std::optional<Value> parse(std::string_view json, std::string* fault = nullptr);
    /// Writes JSON text, which `parse` can always read: bytes that are no UTF-8 become U+FFFD, and whatever nests
    /// deeper than `parse` goes becomes null. With an indent above 0, each entry gets a line of its own.
    std::string json(int indent = 0) const;

    bool isNothing() const { return data_.index() == 0; }
    bool isBool() const { return data_.index() == 1; }
    bool isNumber() const { return data_.index() == 2; }
    bool isText() const { return data_.index() == 3; }
    bool isList() const { return data_.index() == 4; }
    bool isObject() const { return data_.index() == 5; }

    /// Gives the number, also of a text that holds one, as the cells of tables do.
    double number(double otherwise = 0) const;
    int integer(int otherwise = 0) const;
    std::int64_t whole(std::int64_t otherwise = 0) const;
    /// Gives the number, or the nearest one within these limits. Read so whatever becomes a count, an index or a size,
    /// as messages can hold any number: `hero["Star"].within(0, kMostStars)`.
    int within(int least, int most, int otherwise = 0) const;
    /// Gives how many there are of something. Nobody has more than this of anything but money, and the sum of twenty
    /// such amounts is still an int.
    static constexpr int kMost = 100'000'000;
    int amount(int otherwise = 0) const { return within(0, kMost, otherwise); }
    /// Gives the text, or a number written as one.
    std::string text(std::string_view otherwise = {}) const;
    /// Gives true for `true` and for every number but 0.
    bool truth(bool otherwise = false) const;

    const Value& operator[](std::string_view key) const&;
    const Value& operator[](const char* key) const& { return (*this)[std::string_view(key)]; }
    template <class N, std::enable_if_t<std::is_integral_v<N>, int> = 0>
    const Value& operator[](N index) const& {
        return at(static_cast<std::size_t>(index));
    }
    // A temporary value gives copies, which outlive it.
    template <class K>
    Value operator[](const K& key) && {
        return std::as_const(*this)[key];
    }
    bool has(std::string_view key) const { return !(*this)[key].isNothing(); }
    std::size_t size() const;
    bool empty() const { return size() == 0; }

    /// The items of a list. Every other value has none.
    const List& items() const&;
    List items() && { return std::as_const(*this).items(); }
    /// The entries of an object, sorted by key. Every other value has none.
    const Entries& entries() const&;
    Entries entries() && { return std::as_const(*this).entries(); }

    /// Sets an entry. A value that is no object becomes an empty one first. An entry that is set to nothing is removed.
    Value& set(std::string_view key, Value value);
    /// Adds an item. A value that is no list becomes an empty one first.
    Value& push(Value value);

    bool operator==(const Value& other) const;
    bool operator!=(const Value& other) const { return !(*this == other); }

private:
    const Value& at(std::size_t index) const;

    std::variant<std::monostate, bool, double, std::string, std::shared_ptr<List>, std::shared_ptr<Entries>> data_;
};

extern template class std::vector<Value>;

/// References to something missing refer to this.
inline const Value kNothing;
