#include "worldboss/BossCrowd.h"

#include "base/Chance.h"
#include "base/Text.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "effects/cae.h"
#include "framework/ObjectFactory.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/Screen.h"
#include "framework/ccs.h"
#include "player/PlayerM.h"

#include <algorithm>
#include <cmath>
#include <set>
#include <vector>

namespace {

constexpr float kWalkingSpeed = 500;  // points a second
constexpr float kScale = 0.8f, kShadow = 0.9f;
constexpr Rect kWalkingArea{50, 50, 756, 195}, kEntrance{665, 155, 175, 80};
constexpr Vec2 kOwnPlace{230, 100};
constexpr float kOverHead = 10;
constexpr Vec2 kMouth{25, 100};
constexpr Rect kHead{-30, 58, 60, 70}, kFace{-20, 60, 44, 34};
constexpr float kFromEdge = 8;  // of the screen
constexpr int kWordsBeforeAll = 2000;
constexpr Rect kTrader{61, 283, 148, 132};   // his face and his name
constexpr Rect kRevival{652, 305, 200, 74};  // the time that the player waits for his revival
constexpr int kPlacesToTry = 100;
constexpr float kBetweenWords = 6;
constexpr int kWalk = 1;                // the tag of the action
constexpr int kWalksEverySeconds = 10;  // on average
constexpr int kJumps = 4;
constexpr double kJump = 0.42, kLongestPause = 0.3;  // seconds
constexpr float kJumpHeight = 26;

/// Whether a point lies in the area. Its edges belong to it.
bool holds(const Rect& area, Vec2 point) {
    return point.x >= area.x && point.x <= area.x + area.width && point.y >= area.y && point.y <= area.y + area.height;
}

Vec2 randPosInWalkingArea() {
    const auto between = [](float from, float length) {
        return static_cast<float>(chance::between(static_cast<int>(from), static_cast<int>(from + length)));
    };
    return {between(kWalkingArea.x, kWalkingArea.width), between(kWalkingArea.y, kWalkingArea.height)};
}

Rect moved(const Rect& box, Vec2 by) {
    return {box.x + by.x, box.y + by.y, box.width, box.height};
}

/// How well two texts can be read beside each other. From 1 on they don't touch.
float apart(const Rect& one, const Rect& other) {
    const float x = std::abs(one.x + one.width / 2 - other.x - other.width / 2),
                y = std::abs(one.y + one.height / 2 - other.y - other.height / 2);
    return std::max(x / ((one.width + other.width) / 2 + kBetweenWords), y / ((one.height + other.height) / 2));
}

/// What a name must leave free of somebody else: who stands behind it may only lose his hat, but a head in front of it
/// would hide letters.
Rect keptFree(Vec2 other, Vec2 named) {
    return moved(other.y > named.y ? kFace : kHead, other);
}

}  // namespace

Vec2 BossCrowd::openPlace(const Figure& who) const {
    Vec2 best;
    float most = -1;
    for (int i = 0; i < kPlacesToTry && most < 1; ++i) {
        Vec2 place = randPosInWalkingArea();
        place.x = std::max(place.x, who.name.width / 2);  // the field begins at 0
        const Rect name = moved(who.name, place), face = moved(kFace, place);
        float room = std::min(apart(name, kTrader), apart(face, kTrader));
        for (const auto& [id, other] : playerList_) {
            if (!other.armature || &other == &who) continue;
            const Rect othersName = moved(other.name, other.goal);
            room = std::min({room, apart(name, othersName), apart(name, keptFree(other.goal, place)),
                             apart(othersName, keptFree(place, other.goal)), apart(face, moved(kFace, other.goal))});
        }
        if (room > most) most = room, best = place;
    }
    return best;
}

int bossFieldZ(float y, int fix) {
    return 640 - static_cast<int>(y) + fix;
}

void BossCrowd::fill() {
    const BossLobbyPlayer own{PlayerM::getPlayerId(), PlayerM::getName(), PlayerM::getCaptainID()};
    std::set<std::string> here{own.PlayerID};
    for (const BossLobbyPlayer& player : BossSceneM::data().otherPlayer) here.insert(player.PlayerID);
    std::vector<std::string> gone;
    for (const auto& [id, figure] : playerList_)
        if (!here.contains(id)) gone.push_back(id);
    for (const std::string& id : gone) delPlayer(id);
    if (!playerList_.contains(own.PlayerID)) createPlayer(own);
    for (const BossLobbyPlayer& player : BossSceneM::data().otherPlayer) addPlayer(player);
}

void BossCrowd::addPlayer(const BossLobbyPlayer& player) {
    if (!playerList_.contains(player.PlayerID)) createPlayer(player);
}

/// Adds a player to the crowd. His figure appears as soon as it is read.
void BossCrowd::createPlayer(const BossLobbyPlayer& player) {
    if (DB::getTable("heroprop")[player.CaptainID].isNothing()) return;
    Node& figure = root().add<Node>();
    figure.setName("Player" + player.PlayerID);
    playerList_[player.PlayerID].node = figure;
    const std::string path = res::animation(HeroM::getAnimationName(player.CaptainID));
    if (skeletons::known(path)) return dress(player);
    skeletons::load(path, *this, [this, player](bool loaded) {
        if (loaded) dress(player);
    });
}

void BossCrowd::dress(const BossLobbyPlayer& player) {
    const auto found = playerList_.find(player.PlayerID);
    if (found == playerList_.end() || found->second.armature) return;
    Node& figure = *found->second.node;
    figure.add<Sprite>(res::common("comm_shadow")).setScale(kShadow);
    Skeleton& armature = figure.attach(ObjectFactory::newArmature(HeroM::getAnimationName(player.CaptainID)));
    armature.setScale(kScale);
    animationOf(armature).play("stand", WrapMode::Loop);
    found->second.armature = armature;

    Label& name = figure.add<Label>(player.PlayerName, ccs::outlined(25, ccs::COLOR_G_BLUE));
    name.setName("Name");
    name.setOutline(2.4f, ccs::COLOR_G_BROWNNESS);
    name.setAnchor(0.5f, 0);
    name.setPosition(0, armature.size().height * kScale + kOverHead);
    found->second.label = name;
    found->second.name = name.box();
    found->second.goal = player.PlayerID == PlayerM::getPlayerId() ? kOwnPlace : openPlace(found->second);
    figure.setPosition(found->second.goal);
    figure.setZ(bossFieldZ(found->second.goal.y));
    chooseNames();
}

void BossCrowd::chooseNames() {
    std::vector<const Figure*> all;  // the player first, then who stands in front
    for (const auto& [id, figure] : playerList_)
        if (figure.label) all.push_back(&figure);
    const auto own = playerList_.find(PlayerM::getPlayerId());
    const Figure* player = own == playerList_.end() ? nullptr : &own->second;
    std::ranges::sort(all, {}, [player](const Figure* one) { return std::pair(one != player, one->goal.y); });

    std::vector<Rect> taken = said_;
    const auto isFree = [&](const Figure* figure, const Rect& name) {
        return apart(name, kTrader) >= 1 && std::ranges::all_of(all, [&](const Figure* other) {
                   return other == figure || apart(name, keptFree(other->goal, figure->goal)) >= 1;
               });
    };
    for (const Figure* figure : all) {
        const Rect name = moved(figure->name, figure->goal);
        const bool stands = (figure->node->position() - figure->goal).length() < 1;
        const bool shown = (figure == player || (stands && isFree(figure, name))) &&
                           std::ranges::all_of(taken, [&name](const Rect& other) { return apart(name, other) >= 1; });
        figure->label->setVisible(shown);
        if (shown) taken.push_back(name);
    }
}

void BossCrowd::delPlayer(const std::string& playerId) {
    const auto found = playerList_.find(playerId);
    if (found == playerList_.end()) return;
    for (const Ref<Node>& part : {found->second.node, found->second.bubble})
        if (part) part->remove();
    playerList_.erase(found);
    chooseNames();
    if (walker_ == playerId) walking_.end();
}

void BossCrowd::playerMove(const std::string& playerId, Vec2 to) {
    const auto found = playerList_.find(playerId);
    if (found == playerList_.end() || !found->second.armature || !holds(kWalkingArea, to)) return;
    Node& figure = *found->second.node;
    const Vec2 way{to.x - figure.position().x, to.y - figure.position().y};
    found->second.armature->setScale(way.x < 0 ? -kScale : kScale, kScale);
    animationOf(*found->second.armature).play("run", WrapMode::Loop);
    walking_.end();
    walking_ = playSound("walking", true);
    walker_ = playerId;
    found->second.goal = to;
    chooseNames();
    figure.stopAction(kWalk);
    figure.run(
        sequence({moveTo(std::hypot(way.x, way.y) / kWalkingSpeed, to), call([this, playerId] { arrive(playerId); })}),
        kWalk);
}

void BossCrowd::arrive(const std::string& playerId) {
    const Figure& figure = playerList_[playerId];
    const Vec2 at = figure.node->position();
    figure.node->setZ(bossFieldZ(at.y));
    chooseNames();
    animationOf(*figure.armature).play("stand", WrapMode::Loop);
    walking_.end();
    if (playerId == PlayerM::getPlayerId() && holds(kEntrance, at) && !SceneM::isCovered())
        NotificationCenter::postEvent(PrepareBossFighting{});
}

void BossCrowd::playerTalk(const std::string& playerId, const std::string& text) {
    const auto found = playerList_.find(playerId);
    if (found == playerList_.end() || !found->second.armature) return;
    if (found->second.bubble) found->second.bubble->remove();
    found->second.bubble = cae::BubbleTalk(root(), oneLine(text), {});
    found->second.bubble->setZ(kWordsBeforeAll);
    followWithBubbles();
}

/// What somebody says stands before everybody, and goes with him. It rises over what is said in front of him and over
/// the time of the revival, and stays on the screen as long as he does.
void BossCrowd::followWithBubbles() {
    const float left = root().fromWorld({kFromEdge, 0}).x, right = root().fromWorld({Screen.width - kFromEdge, 0}).x;
    std::vector<const Figure*> speakers;
    for (const auto& [id, figure] : playerList_)
        if (figure.bubble) speakers.push_back(&figure);
    std::ranges::sort(speakers, {}, [](const Figure* one) { return one->node->position().y; });
    std::vector<Rect> said;
    if (BossSceneM::data().playerRebornCD.running()) said.push_back(kRevival);
    for (const Figure* speaker : speakers) {
        const Rect words = speaker->bubble->contentBox();
        Vec2 at = speaker->node->position() + kMouth;
        if (at.x > left && at.x < right) at.x = std::min(at.x, right - words.right());
        for (const Rect& other : said)
            if (apart(moved(words, at), other) < 1) at.y = other.y + other.height - words.y;
        speaker->bubble->setPosition(at);
        said.push_back(moved(words, at));
    }
    if (said == said_) return;
    said_ = std::move(said);
    chooseNames();
}

void BossCrowd::cheer() {
    for (const auto& [id, figure] : playerList_) {
        if (!figure.armature) continue;
        const double pause = kLongestPause * chance::share();
        figure.armature->run(sequence({delay(pause), jumpTo(kJumps * kJump, {}, kJumpHeight, kJumps)}));
    }
}

void BossCrowd::randOtherPlayersWalking() {
    for (const auto& [id, figure] : playerList_)
        if (id != PlayerM::getPlayerId() && chance::between(1, kWalksEverySeconds) == 1)
            playerMove(id, openPlace(figure));
}
