#include "localworld/Belongings.h"

#include <charconv>

namespace localworld {

namespace {

/// An object with a number for each key: `{"7": ...}`.
template <class T, class Write>
Value byNumber(const std::map<int, T>& items, Write write) {
    Value::Entries entries;
    for (auto& [number, item] : items) entries.emplace_back(std::to_string(number), write(item));
    return Value::object(std::move(entries));
}

template <class Read>
auto byNumber(const Value& object, Read read) {
    std::map<int, decltype(read(object))> items;
    for (auto& [key, value] : object.entries()) {
        int number = 0;
        std::from_chars(key.data(), key.data() + key.size(), number);
        items.emplace(number, read(value));
    }
    return items;
}

Value writeCounts(const std::map<int, int>& counts) {
    return byNumber(counts, [](int count) { return Value(count); });
}

std::map<int, int> readCounts(const Value& value) {
    return byNumber(value, [](const Value& count) { return count.integer(); });
}

Value writePiece(const Piece& piece) {
    return {{"id", piece.id}, {"number", piece.number}, {"level", piece.level}, {"gems", writeCounts(piece.gems)}};
}

Piece readPiece(const Value& value) {
    return {value["id"].integer(), value["number"].integer(), value["level"].integer(), readCounts(value["gems"])};
}

Value writeHero(const Hero& hero) {
    return {{"id", hero.id},
            {"level", hero.level},
            {"exp", hero.exp},
            {"color", hero.color},
            {"star", hero.star},
            {"skills", writeCounts(hero.skills)},
            {"gear", byNumber(hero.gear, writePiece)},
            {"hasNewFetters", hero.hasNewFetters}};
}

Hero readHero(const Value& value) {
    return {value["id"].integer(),
            value["level"].integer(1),
            value["exp"].integer(),
            value["color"].integer(1),
            value["star"].integer(1),
            readCounts(value["skills"]),
            byNumber(value["gear"], readPiece),
            value["hasNewFetters"].truth()};
}

Value writeLineup(const Lineup& lineup) {
    return {{"heroes", writeCounts(lineup.heroes)}, {"runes", writeCounts(lineup.runes)}};
}

Lineup readLineup(const Value& value) {
    return {readCounts(value["heroes"]), readCounts(value["runes"])};
}

}  // namespace

int countOf(const std::map<int, int>& counts, int id, int otherwise) {
    const auto found = counts.find(id);
    return found == counts.end() ? otherwise : found->second;
}

Value toValue(const Belongings& belongings) {
    return {{"heroes", byNumber(belongings.heroes, writeHero)},
            {"souls", writeCounts(belongings.souls)},
            {"bag", writeCounts(belongings.bag)},
            {"runes", writeCounts(belongings.runes)},
            {"lineups", byNumber(belongings.lineups, writeLineup)}};
}

Belongings toBelongings(const Value& value) {
    return {byNumber(value["heroes"], readHero), readCounts(value["souls"]), readCounts(value["bag"]),
            readCounts(value["runes"]), byNumber(value["lineups"], readLineup)};
}

}  // namespace localworld
