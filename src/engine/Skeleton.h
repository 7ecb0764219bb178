#pragma once

#include "engine/Node.h"

/// A figure of moving parts. Its position is where it stands: the 0, 0 of its file is the middle of its box's lower
/// edge, and the anchor is there unless told otherwise.
class Skeleton : public Node {
public:
    enum class Loop { AsMade, Once, Forever };
    enum class Moment { Start, Complete, LoopComplete };
    struct FrameEvent {
        std::string name;
        int placed = 0;   // the frame it belongs to
        int current = 0;  // the frame at which it was noticed
    };

    Skeleton() { setAnchor(0.5f, 0); }
    /// The file it was registered from; a file that isn't registered is read at once.
    explicit Skeleton(std::string_view path);
    bool loaded() const { return state_.data != nullptr; }

    /// A movement that doesn't exist completes at once, with an error line. A movement that is replaced
    /// doesn't report its completion.
    void play(std::string_view movement, Loop loop = Loop::AsMade);
    /// Rests on the movement's first frame.
    void stop();
    void pause();
    void resume();
    /// At 0.4, where it begins, movements run as they were made, 24 frames a second; at 1 they run 60.
    void setSpeed(float speed);
    float speed() const { return state_.speed; }

    const std::string& movement() const { return state_.movement; }
    std::vector<std::string> movements() const;
    /// Seconds, as it was made.
    double duration(std::string_view movement) const;
    bool has(std::string_view movement) const;

    Handle onMoment(Owner& owner, std::function<void(Moment, const std::string& movement)> function);
    Handle onFrame(Owner& owner, std::function<void(const FrameEvent&)> function);
    /// For all figures of this file, as long as it stays registered; adding it again changes nothing. What lies beyond
    /// the movement's end comes with its last frame.
    void addFrameEvent(std::string_view movement, int frame, std::string_view name);

    /// The place of a bone's joint in the figure's own space.
    Vec2 bonePosition(std::string_view bone) const;
    /// Shows another frame of the figure's sheet in a slot; empty hides it.
    void setSlotPicture(std::string_view slot, std::string_view frame);

    struct Data;

protected:
    void onEnter() override;
    void onExit() override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override;
    void copy(const Node& from) override;

private:
    struct Player;
    Player& player();
    void completeAtOnce(const std::string& movement);
    void advance(double seconds);
    bool tellFrames(double until);

    /// All that a copy takes along.
    struct State {
        std::shared_ptr<Data> data;
        std::string movement;
        float speed = 0.4f;
    } state_;
    std::shared_ptr<Player> player_;
};

namespace skeletons {
/// Registering again changes nothing. False, after an error line, when the file is missing or broken.
bool load(std::string_view path);
void load(std::string_view path, Owner& owner, std::function<void(bool loaded)> done);
/// Figures that stand somewhere keep what they show.
void forgetAll();
bool known(std::string_view path);
}  // namespace skeletons
