#pragma once

#include "base/Owner.h"
#include "battle/Timing.h"
#include "engine/Skeleton.h"

#include <string>

/// An effect by its file and its movement. Part of it may lie behind the figure that wears it.
class WornLight {
public:
    enum class Way { Once, Forever, HoldLastFrame };

    WornLight() = default;
    /// Plays the effect on a node whose 0, 0 is the place where somebody stands. Played once, it removes itself: after
    /// so many repeats, and when its last picture has stayed for so many seconds.
    WornLight(Node& wearer, const std::string& file, const std::string& movement, Way way, int z = 100, int repeats = 0,
              double stays = 0);

    void remove() const;
    void setPosition(Vec2 position) const;
    void setScale(Vec2 scale) const;
    void setVisible(bool visible) const;
    /// Stops it where it is, or lets it go on.
    void hold(bool held) const;
    /// Plays the movement again from its beginning.
    void restart() const;
    explicit operator bool() const { return static_cast<bool>(front_); }

private:
    Ref<Skeleton> front_, behind_;
    std::string movement_;
    Way way_ = Way::Once;
};

/// A figure on the battlefield. Its node stands on the ground at its feet, and holds its body.
class BattleFigure : public Owner {
public:
    /// Figures are painted for pages on which they stand alone. `drawn` makes one smaller or larger than that.
    BattleFigure(Node& ground, const std::string& figure, float drawn = 1);
    ~BattleFigure() override;

    Node& node() const { return *stand_; }
    /// Holds the painted figure and what it wears. Its 0, 0 lies at the feet, and its measures are those of the
    /// painting.
    Node& body() const { return *body_; }
    Skeleton& skeleton() const { return *figure_; }
    const std::string& name() const { return name_; }
    Vec2 position() const { return stand_->position(); }
    /// The middle of the body and the point over the head, as points of the ground.
    Vec2 middle() const;
    Vec2 top() const;
    float width() const;
    /// The size of the figure on its node.
    Size size() const { return {figure_->size().width * drawn(), figure_->size().height * drawn()}; }
    float drawn() const { return body_->scale().x; }

    /// Lays a shadow at its feet. The spirits of runes float and have none.
    void castShadow();
    void setScale(float scale);
    float scale() const { return scale_; }
    /// Lets a figure look to the right or to the left.
    void look(bool right);
    bool looksRight() const { return right_; }
    /// A figure that is turned away looks to the other side until it is turned back.
    void face(bool away);

    virtual void play(const std::string& movement, bool loops);
    /// Stops the movement where it is, or lets it go on. A new movement always runs.
    void hold(bool held);
    /// Throws, presses or turns the figure, without anything that it wears. After the last pose it stands as before.
    void toss(std::vector<TossPose> poses);
    /// Stands still like ice while it has nothing to do.
    void freeze(bool frozen);

protected:
    /// Called when the figure has turned.
    virtual void turned() {}

private:
    void apply();
    void pauseOrResume();

    const std::string name_;
    Ref<Node> stand_, body_;
    Ref<Skeleton> figure_;
    float scale_ = 1;
    bool right_ = true, away_ = false, held_ = false, frozen_ = false;
};
