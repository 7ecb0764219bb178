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

/// 2^53: above it a double skips whole numbers.
inline constexpr double kLargestWhole = 9007199254740992.0;

/// JSON data and table rows. Reading never throws: a missing number reads 0, a missing text is empty,
/// and what lies inside something missing is missing as well; `has` tells absent from 0.
/// Copies are cheap: lists and objects are shared until one copy is changed.
class Value {
public:
    using List = std::vector<Value>;
    using Entry = std::pair<std::string, Value>;
    using Entries = std::vector<Entry>;  // sorted by key

    Value() = default;
    Value(std::nullptr_t) {}
    Value(bool truth) : data_(truth) {}
    template <class N, std::enable_if_t<std::is_arithmetic_v<N> || std::is_enum_v<N>, int> = 0>
    Value(N number) : data_(static_cast<double>(number)) {}
    Value(std::string text) : data_(std::move(text)) {}
    Value(std::string_view text) : data_(std::string(text)) {}
    Value(const char* text) : data_(std::string(text)) {}
    Value(List items);
    /// An object: `sendMsg(msgid_P_SELLITEM_REQ, {{"ItemID", item}, {"SellNum", 2}})`.
    Value(std::initializer_list<Entry> entries) : Value(object(entries)) {}

    static Value list(std::initializer_list<Value> items = {}) { return Value(List(items)); }
    static Value object(std::initializer_list<Entry> entries = {});
    static Value object(Entries entries);

    /// Nothing when the text is no JSON, or nests deeper than anything honest does. `fault` hears where and why.
    static std::optional<Value> parse(std::string_view json, std::string* fault = nullptr);
    /// Whole numbers are written without a fraction. An indent above 0 makes it readable.
    std::string json(int indent = 0) const;

    bool isNothing() const { return data_.index() == 0; }
    bool isBool() const { return data_.index() == 1; }
    bool isNumber() const { return data_.index() == 2; }
    bool isText() const { return data_.index() == 3; }
    bool isList() const { return data_.index() == 4; }
    bool isObject() const { return data_.index() == 5; }

    /// A text that holds a number reads as that number, as cells of the tables do.
    double number(double otherwise = 0) const;
    int integer(int otherwise = 0) const;
    std::int64_t whole(std::int64_t otherwise = 0) const;
    /// A number reads as its decimal text.
    std::string text(std::string_view otherwise = {}) const;
    /// Numbers other than 0 count as true.
    bool truth(bool otherwise = false) const;

    const Value& operator[](std::string_view key) const&;
    const Value& operator[](const char* key) const& { return (*this)[std::string_view(key)]; }
    template <class N, std::enable_if_t<std::is_integral_v<N>, int> = 0>
    const Value& operator[](N index) const& {
        return at(static_cast<std::size_t>(index));
    }
    // What is read out of a passing value outlives it.
    template <class K>
    Value operator[](const K& key) && {
        return std::as_const(*this)[key];
    }
    bool has(std::string_view key) const { return !(*this)[key].isNothing(); }
    std::size_t size() const;
    bool empty() const { return size() == 0; }

    /// The items of a list; empty for anything else.
    const List& items() const&;
    List items() && { return std::as_const(*this).items(); }
    /// The entries of an object, sorted by key; empty for anything else.
    const Entries& entries() const&;
    Entries entries() && { return std::as_const(*this).entries(); }

    /// Turns anything but an object into an empty one first. A value of nothing removes the key.
    Value& set(std::string_view key, Value value);
    /// Turns anything but a list into an empty one first.
    Value& push(Value value);

    bool operator==(const Value& other) const;
    bool operator!=(const Value& other) const { return !(*this == other); }

private:
    const Value& at(std::size_t index) const;

    std::variant<std::monostate, bool, double, std::string, std::shared_ptr<List>, std::shared_ptr<Entries>> data_;
};

/// What a reference stands for when there is nothing to refer to.
inline const Value kNothing;
