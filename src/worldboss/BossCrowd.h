#pragma once

#include "framework/Behavior.h"
#include "worldboss/BossSceneM.h"

#include <map>
#include <string>
#include <vector>

class Skeleton;

/// Orders what stands on the field: who stands lower is drawn over the others. `fix` moves something to the front.
int bossFieldZ(float y, int fix = 0);

/// The players who stand before the boss's lair. The player's own figure goes where he taps; the others stroll about.
/// It is a component of the field, whose points all positions are.
class BossCrowd : public Behavior {
public:
    void onUpdate(double) override { followWithBubbles(); }

    /// Puts up the player and everybody whom the server has told. Who stands there already keeps his place, and who is
    /// gone leaves it.
    void fill();
    void addPlayer(const BossLobbyPlayer& player);
    void delPlayer(const std::string& playerId);
    /// Lets somebody walk to a point. Nobody leaves the walking area.
    void playerMove(const std::string& playerId, Vec2 to);
    void playerTalk(const std::string& playerId, const std::string& text);
    /// Everybody jumps for joy.
    void cheer();
    /// Lets some of the others walk somewhere else. Call it once a second.
    void randOtherPlayersWalking();

private:
    struct Figure {
        Ref<Node> node;  // its position is that of his feet
        Ref<Skeleton> armature;
        Ref<Node> bubble;
        Ref<Node> label;  // shows his name
        Rect name;        // where it stands, as seen from his feet
        Vec2 goal;        // where he stands, or walks
    };

    /// A random place of the walking area where his name and those of the others can be read, if there is one.
    Vec2 openPlace(const Figure& who) const;
    void createPlayer(const BossLobbyPlayer& player);
    void dress(const BossLobbyPlayer& player);
    /// Shows the names that no speech covers: the player's own, and of those who stand still the ones that find room
    /// between other names and the others' faces. Whoever stands in front comes first.
    void chooseNames();
    void followWithBubbles();
    void arrive(const std::string& playerId);

    std::map<std::string, Figure> playerList_;
    std::vector<Rect> said_;  // where speech stands now, and the time of the revival
    Handle walking_;          // the one sound for all steps
    std::string walker_;      // who has begun it last
};
