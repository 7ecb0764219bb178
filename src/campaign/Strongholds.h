#pragma once

#include <algorithm>

/// The types of the campaign, in the order of their tabs.
enum class JourneyType { Ordinary, Elite, Epic };

// The number of a stronghold has three forms. Each is a type of its own, so that none can be taken for another.

/// Where a stronghold stands on the map: the chapter, and the place in it. Both count from 1.
struct Site {
    int chapter = 0, place = 0;
    bool operator==(const Site&) const = default;
};
/// The number within its type, by which the server's replies name it.
struct InTypeId {
    int value = 0;
    bool operator==(const InTypeId&) const = default;
};
/// The number in the tables and in requests. It tells the type as well.
struct Idx {
    int value = 0;
    bool operator==(const Idx&) const = default;
};

inline constexpr int kPlaces = 10;        // of each chapter
inline constexpr int kTypeApart = 10000;  // from one type's Idx to the next one's

constexpr int offsetOf(JourneyType type) {
    return static_cast<int>(type) * kTypeApart;
}
constexpr JourneyType typeOf(Idx idx) {
    return static_cast<JourneyType>(std::clamp(idx.value / kTypeApart, 0, 2));
}
constexpr InTypeId inTypeId(Site site) {
    return {(site.chapter - 1) * kPlaces + site.place};
}
constexpr InTypeId inTypeId(Idx idx) {
    return {idx.value % kTypeApart};
}
constexpr Idx idxOf(JourneyType type, Site site) {
    return {offsetOf(type) + inTypeId(site).value};
}
constexpr Site siteOf(InTypeId id) {
    return {(id.value - 1) / kPlaces + 1, (id.value - 1) % kPlaces + 1};
}
constexpr Site siteOf(Idx idx) {
    return siteOf(inTypeId(idx));
}
