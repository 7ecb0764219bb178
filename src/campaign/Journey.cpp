#include "campaign/Journey.h"

#include "base/Log.h"

#include <fmt/format.h>

namespace {

constexpr int kStars = 3;

Chests readChests(const Value& chapter) {
    Chests chests{};
    for (std::size_t i = 0; i < chests.size(); ++i)
        chests[i] = static_cast<ChestState>(chapter[fmt::format("BoxId{}", i + 1)].within(0, 2));
    return chests;
}

}  // namespace

WonStronghold WonStronghold::read(const Value& entry) {
    return {{entry["ID"].integer() % kTypeApart}, entry["Score"].within(0, kStars), entry["CanChalNum"].amount()};
}

void Journey::read(const Value& reply) {
    won_.clear();
    for (const Value& entry : reply["InsInfo"].items()) won_.push_back(WonStronghold::read(entry));
    if (!reply.has("BoxInfo")) return;
    chests_.clear();
    for (const Value& chapter : reply["BoxInfo"].items()) chests_.push_back(readChests(chapter));
}

void Journey::upDateInstanceList(const WonStronghold& now) {
    const auto known = std::ranges::find(won_, now.id, &WonStronghold::id);
    if (known != won_.end()) {
        *known = now;
        return;
    }
    echoInfo("stronghold {} was won since the map was loaded", now.id.value);
    won_.push_back(now);
}

const Value& Journey::row(Site site) const {
    const int id = inTypeId(site).value;
    const bool exists = site.place >= 1 && site.place <= kPlaces && id >= 1 && id <= static_cast<int>(rows_.size());
    return exists ? rows_[static_cast<std::size_t>(id - 1)] : kNothing;
}

const WonStronghold* Journey::won(Site site) const {
    for (const WonStronghold& won : won_)
        if (won.id == inTypeId(site)) return &won;
    return nullptr;
}

int Journey::next() const {
    for (int id = last() + 1; id <= static_cast<int>(rows_.size()); ++id)
        if (!isClosed(siteOf(InTypeId{id}))) return id;
    return 0;
}

Journey::Unlocked Journey::getUnlockChapterNum(int teamLevel) const {
    const int behind = last() ? siteOf(InTypeId{last()}).chapter : 0;
    int chapter = siteOf(InTypeId{next() ? next() : last() + 1}).chapter;
    bool held = false;
    // Between the player and his next stronghold there may be chapters without any. They wait for their levels, too.
    while (row({chapter, 1})["EnterLevel"].integer() > teamLevel) {
        held = true;
        if (--chapter <= behind) break;
    }
    return {std::min(chapter, chapters()), held};
}

int Journey::getLocalChLevelId(int chapter, int teamLevel) const {
    const Unlocked unlocked = getUnlockChapterNum(teamLevel);
    if (chapter < unlocked.chapters || unlocked.held) return kPlaces;
    return next() ? siteOf(InTypeId{next()}).place : getPassLevel(chapter);
}

int Journey::getPassLevel(int chapter) const {
    // A chapter that has nothing left to be won is done, also when its last slots are closed.
    const int frontier = siteOf(InTypeId{next() ? next() : last() + 1}).chapter;
    if (chapter < frontier) return kPlaces;
    return chapter == siteOf(InTypeId{last() + 1}).chapter ? last() % kPlaces : 0;
}

int Journey::calculateMapStarNum(int chapter) const {
    int stars = 0;
    for (const WonStronghold& won : won_)
        if (siteOf(won.id).chapter == chapter) stars += won.score;
    return stars;
}

int Journey::calculateMapStarMax(int chapter) const {
    int stars = 0;
    for (int place = 1; place <= kPlaces; ++place)
        if (const Site site{chapter, place}; !row(site).isNothing() && !isClosed(site)) stars += kStars;
    return stars;
}

Chests Journey::getMapBoxOpenInfo(int chapter) const {
    const bool known = chapter >= 1 && chapter <= static_cast<int>(chests_.size());
    return known ? chests_[static_cast<std::size_t>(chapter - 1)] : Chests{};
}

void Journey::setMapBoxOpenInfo(int chapter, int chest, ChestState state) {
    if (chapter < 1 || chapter > static_cast<int>(chests_.size()) || chest < 1 || chest > 3) return;
    chests_[static_cast<std::size_t>(chapter - 1)][static_cast<std::size_t>(chest - 1)] = state;
}
