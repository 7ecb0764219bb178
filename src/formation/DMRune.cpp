#include "formation/DMRune.h"

#include "catalogue/RuneM.h"
#include "network/NetController.h"

namespace {

struct State {
    EmbType type = EmbType::Normal;
    std::vector<RuneRecord> runes{};
    std::vector<int> chosen{};  // ids in the order of their slots
    std::vector<int> sent{};
    bool wasRefused = false;  // what was sent
};
State state;

const RuneRecord* find(int runeId) {
    const auto found = std::ranges::find(state.runes, runeId, &RuneRecord::id);
    return found == state.runes.end() ? nullptr : &*found;
}

}  // namespace

void DMRune::InitData(EmbType type, const Value& reply) {
    state = {.type = type};
    for (const Value& entry : reply["RuneEditQueue"].items()) state.runes.push_back(RuneRecord::read(entry));
    std::vector<RuneRecord> loaded;
    for (const RuneRecord& rune : state.runes)
        if (rune.slot != 0) loaded.push_back(rune);
    std::ranges::stable_sort(loaded, {}, &RuneRecord::slot);
    for (const RuneRecord& rune : loaded) state.chosen.push_back(rune.id);
}

EmbType DMRune::getType() {
    return state.type;
}

const std::vector<RuneRecord>& DMRune::getRunes() {
    return state.runes;
}

std::vector<RuneRecord> DMRune::getPlayerLst() {
    std::vector<RuneRecord> chosen;
    for (const int id : state.chosen) {
        chosen.push_back(*find(id));
        chosen.back().slot = static_cast<int>(chosen.size());
    }
    return chosen;
}

bool DMRune::addPlayerEquRune(int runeId) {
    const RuneRecord* rune = find(runeId);
    const auto next = static_cast<int>(state.chosen.size()) + 1;
    const bool isChosen = std::ranges::count(state.chosen, runeId) > 0;
    if (!rune || rune->level == 0 || isChosen || next > DMEmbattle::kRuneSlots || !RuneM::JudgeUnlock(next).open)
        return false;
    state.chosen.push_back(runeId);
    return true;
}

void DMRune::takeOutPlayerEquRune(int runeId) {
    std::erase(state.chosen, runeId);
}

bool DMRune::reqPlayerRunesSet() {
    if (state.wasRefused && state.sent == state.chosen) return false;
    state.sent = state.chosen;
    state.wasRefused = false;
    const std::vector<RuneRecord> runes = getPlayerLst();
    Value slots = Value::list();
    for (int slot = 1; slot <= DMEmbattle::kRuneSlots; ++slot) {
        const auto index = static_cast<std::size_t>(slot) - 1;
        const RuneRecord rune = index < runes.size() ? runes[index] : RuneRecord{};
        slots.push({{"RuneID", rune.id}, {"RuneFomtID", slot}, {"RuneLevel", rune.level}});
    }
    NetController::sendMsg(requestsOf(state.type).runeLoad, {{"RuneLodingQueue", slots}});
    return true;
}

void DMRune::refused() {
    state.wasRefused = true;
}
