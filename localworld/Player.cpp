#include "localworld/Player.h"

#include "base/Clock.h"
#include "db/DB.h"

namespace localworld {

void Player::set(std::string_view entry, Value value) {
    if (data_[entry] == value) return;
    data_.set(entry, std::move(value));
    changed_ = true;
}

double Player::add(std::string_view entry, double amount) {
    if (amount < 0) spent_[std::string(entry)] -= amount;
    const double total = data_[entry].number() + amount;
    set(entry, total);
    return total;
}

double Player::spent(std::string_view entry) const {
    const auto found = spent_.find(entry);
    return found == spent_.end() ? 0 : found->second;
}

/// Adds the points that have grown since the entry `StaminaSince`, the moment when the last one grew.
void Player::growStamina() {
    const double period = DB::getTable("commonprop")[1]["PhyStrengthRefreshCD"].number(360);
    const int most = DB::getTable("heroupgradeprop")[data_["Level"].integer()]["MaxPhyStrength"].integer();
    const double now = timing::calendar();
    const int points = data_["Stamina"].integer();
    const double since = data_["StaminaSince"].number(now);
    const double periods = std::floor(std::max(0.0, now - since) / period);
    set("Stamina", std::max(points, static_cast<int>(std::min<double>(most, points + periods))));
    set("StaminaSince", since + periods * period);
}

int Player::stamina() {
    growStamina();
    return data_["Stamina"].integer();
}

void Player::addStamina(int points) {
    set("Stamina", std::max(0, stamina() + points));
}

Value Player::staminaInfo() {
    const double period = DB::getTable("commonprop")[1]["PhyStrengthRefreshCD"].number(360);
    const int points = stamina();
    const double wait = data_["StaminaSince"].number() + period - timing::calendar();
    return {{"CurPS", points}, {"PRCD", std::clamp(std::ceil(wait), 1.0, period)}};
}

}  // namespace localworld
