#include "base/Value.h"

#include "base/Log.h"
#include "base/Text.h"

#include <nlohmann/json.hpp>

#include <algorithm>
#include <cmath>

namespace {

constexpr int kDeepest = 200;  // levels of lists and objects

/// Sorts the entries. Of several with one key, the last stays.
void sortEntries(Value::Entries& entries) {
    std::ranges::stable_sort(entries, {}, &Value::Entry::first);
    auto last = std::unique(entries.rbegin(), entries.rend(), [](auto& a, auto& b) { return a.first == b.first; });
    entries.erase(entries.begin(), last.base());
}

/// Builds values while the text is read, so that no second tree is made.
class Builder : public nlohmann::json_sax<nlohmann::json> {
public:
    bool null() override { return put(Value()); }
    bool boolean(bool truth) override { return put(Value(truth)); }
    bool number_integer(number_integer_t number) override { return put(Value(number)); }
    bool number_unsigned(number_unsigned_t number) override { return put(Value(number)); }
    bool number_float(number_float_t number, const string_t&) override { return put(Value(number)); }
    bool string(string_t& text) override { return put(Value(std::move(text))); }
    bool binary(binary_t&) override { return false; }
    bool start_object(std::size_t) override { return open(true); }
    bool start_array(std::size_t) override { return open(false); }
    bool key(string_t& key) override {
        open_.back().key = std::move(key);
        return true;
    }
    bool end_object() override {
        Open done = std::move(open_.back());
        open_.pop_back();
        return put(Value::object(std::move(done.entries)));
    }
    bool end_array() override {
        Open done = std::move(open_.back());
        open_.pop_back();
        return put(Value(std::move(done.items)));
    }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception& error) override {
        const std::string_view whole = error.what();  // behind the library's own number for it
        fault = whole.substr(whole.find(' ') + 1);
        return false;
    }

    Value result;
    std::string fault = "nests too deep";

private:
    struct Open {
        bool isObject;
        std::string key;
        Value::Entries entries;
        Value::List items;
    };

    bool open(bool isObject) {
        open_.push_back({isObject, {}, {}, {}});
        return open_.size() <= static_cast<std::size_t>(kDeepest);
    }
    bool put(Value value) {
        if (open_.empty())
            result = std::move(value);
        else if (open_.back().isObject)
            open_.back().entries.emplace_back(std::move(open_.back().key), std::move(value));
        else
            open_.back().items.push_back(std::move(value));
        return true;
    }

    std::vector<Open> open_;
};

void writeText(std::string& out, const std::string& text) {
    out += '"';
    for (std::size_t at = 0; at < text.size();) {
        const auto c = static_cast<unsigned char>(text[at]);
        if (c >= 0x80) {
            const std::size_t begin = at;
            const char32_t character = nextCharacter(text, at);
            character == kNoCharacter ? out.append(toUtf8(character)) : out.append(text, begin, at - begin);
            continue;
        }
        ++at;
        if (c == '"' || c == '\\') {
            out += '\\';
            out += static_cast<char>(c);
        } else if (c == '\n') {
            out += "\\n";
        } else if (c < 0x20) {
            constexpr char kDigits[] = "0123456789abcdef";
            out += "\\u00";
            out += kDigits[c >> 4];
            out += kDigits[c & 15];
        } else {
            out += static_cast<char>(c);
        }
    }
    out += '"';
}

void write(std::string& out, const Value& value, int indent, int depth) {
    auto newLine = [&](int level) {
        if (indent > 0) out.append("\n").append(static_cast<std::size_t>(indent * level), ' ');
    };
    auto writeAll = [&](char open, char close, const auto& all, auto writeOne) {
        out += open;
        bool first = true;
        for (const auto& one : all) {
            if (!first) out += ',';
            first = false;
            newLine(depth + 1);
            writeOne(one);
        }
        if (!first) newLine(depth);
        out += close;
    };
    if (depth == kDeepest && (value.isObject() || value.isList())) {
        echoError("a value nests deeper than {} levels, and isn't written", kDeepest);
        out += "null";
    } else if (value.isObject()) {
        writeAll('{', '}', value.entries(), [&](const Value::Entry& entry) {
            writeText(out, entry.first);
            out += indent > 0 ? ": " : ":";
            write(out, entry.second, indent, depth + 1);
        });
    } else if (value.isList()) {
        writeAll('[', ']', value.items(), [&](const Value& item) { write(out, item, indent, depth + 1); });
    } else if (value.isText()) {
        writeText(out, value.text());
    } else if (value.isBool()) {
        out += value.truth() ? "true" : "false";
    } else if (value.isNumber() && std::isfinite(value.number())) {
        out += numberText(value.number());
    } else {
        out += "null";
    }
}

}  // namespace

template class std::vector<Value>;

Value::Value(const Value& other) = default;
Value::Value(Value&& other) noexcept = default;
Value& Value::operator=(const Value& other) = default;
Value& Value::operator=(Value&& other) noexcept = default;
Value::~Value() = default;

Value::Value(const char* text) : data_(std::string(text)) {}
Value::Value(List items) : data_(std::make_shared<List>(std::move(items))) {}

Value Value::object(std::initializer_list<Entry> entries) {
    return object(Entries(entries));
}

Value Value::object(Entries entries) {
    sortEntries(entries);
    Value value;
    value.data_ = std::make_shared<Entries>(std::move(entries));
    return value;
}

std::optional<Value> Value::parse(std::string_view json, std::string* fault) {
    Builder builder;
    if (nlohmann::json::sax_parse(json.begin(), json.end(), &builder)) return std::move(builder.result);
    if (fault) *fault = builder.fault;
    return {};
}

std::string Value::json(int indent) const {
    std::string out;
    write(out, *this, indent, 0);
    return out;
}

double Value::number(double otherwise) const {
    if (auto* number = std::get_if<double>(&data_)) return *number;
    if (auto* text = std::get_if<std::string>(&data_)) return readNumber(*text).value_or(otherwise);
    return otherwise;
}

std::int64_t Value::whole(std::int64_t otherwise) const {
    const double value = number(static_cast<double>(otherwise));
    if (std::isnan(value)) return otherwise;
    return static_cast<std::int64_t>(std::clamp(value, -kLargestWhole, kLargestWhole));
}

int Value::integer(int otherwise) const {
    return static_cast<int>(std::clamp<std::int64_t>(whole(otherwise), INT32_MIN, INT32_MAX));
}

int Value::within(int least, int most, int otherwise) const {
    return std::clamp(integer(otherwise), least, most);
}

std::string Value::text(std::string_view otherwise) const {
    if (auto* text = std::get_if<std::string>(&data_)) return *text;
    if (auto* number = std::get_if<double>(&data_)) return numberText(*number);
    return std::string(otherwise);
}

bool Value::truth(bool otherwise) const {
    if (auto* truth = std::get_if<bool>(&data_)) return *truth;
    if (auto* number = std::get_if<double>(&data_)) return *number != 0;
    return otherwise;
}

const Value& Value::operator[](std::string_view key) const& {
    const Entries& all = entries();
    auto found = std::ranges::lower_bound(all, key, {}, &Entry::first);
    return found != all.end() && found->first == key ? found->second : kNothing;
}

const Value& Value::at(std::size_t index) const {
    const List& all = items();
    return index < all.size() ? all[index] : kNothing;
}

std::size_t Value::size() const {
    return isList() ? items().size() : entries().size();
}

const Value::List& Value::items() const& {
    static const List kNone;
    auto* list = std::get_if<std::shared_ptr<List>>(&data_);
    return list ? **list : kNone;
}

const Value::Entries& Value::entries() const& {
    static const Entries kNone;
    auto* entries = std::get_if<std::shared_ptr<Entries>>(&data_);
    return entries ? **entries : kNone;
}

Value& Value::set(std::string_view key, Value value) {
    if (!isObject()) data_ = std::make_shared<Entries>();
    auto& shared = std::get<std::shared_ptr<Entries>>(data_);
    if (shared.use_count() > 1) shared = std::make_shared<Entries>(*shared);
    auto place = std::ranges::lower_bound(*shared, key, {}, &Entry::first);
    const bool known = place != shared->end() && place->first == key;
    if (value.isNothing()) {
        if (known) shared->erase(place);
    } else if (known) {
        place->second = std::move(value);
    } else {
        shared->emplace(place, std::string(key), std::move(value));
    }
    return *this;
}

Value& Value::push(Value value) {
    if (!isList()) data_ = std::make_shared<List>();
    auto& shared = std::get<std::shared_ptr<List>>(data_);
    if (shared.use_count() > 1) shared = std::make_shared<List>(*shared);
    shared->push_back(std::move(value));
    return *this;
}

bool Value::operator==(const Value& other) const {
    if (data_.index() != other.data_.index()) return false;
    if (isList()) return items() == other.items();
    if (isObject()) return entries() == other.entries();
    return data_ == other.data_;
}
