#pragma once

#include "engine/Node.h"

/// A figure of moving parts. Its position is the place where it stands: the point 0, 0 of its file lies at the middle
/// of the lower edge of its box, and so does the anchor.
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
    /// Makes the figure of a file. One that wasn't loaded before is read at once.
    explicit Skeleton(std::string_view path);
    bool loaded() const { return state_.data != nullptr; }

    /// Plays a movement from its beginning. One that doesn't exist writes an error line and reports `Complete` at once,
    /// so that nothing waits for it in vain. A movement that is replaced doesn't report `Complete`.
    void play(std::string_view movement, Loop loop = Loop::AsMade);
    /// Stops on the first frame of the movement.
    void stop();
    void pause();
    void resume();
    /// Sets the speed. At 0.4, the usual speed, movements run 24 frames a second, as they were made. At 1 they run 60.
    void setSpeed(float speed);
    float speed() const { return state_.speed; }

    const std::string& movement() const { return state_.movement; }
    std::vector<std::string> movements() const;
    /// The seconds that the movement takes at the usual speed.
    double duration(std::string_view movement) const;
    bool has(std::string_view movement) const;
    /// The events of the movement, as its file places them.
    std::vector<FrameEvent> events(std::string_view movement) const;

    Handle onMoment(Owner& owner, std::function<void(Moment, const std::string& movement)> function);
    Handle onFrame(Owner& owner, std::function<void(const FrameEvent&)> function);
    /// Adds an event to a movement, for all figures of this file while it stays loaded. Adding it again changes
    /// nothing. An event beyond the end of the movement comes with the last frame.
    void addFrameEvent(std::string_view movement, int frame, std::string_view name);

    /// The place of a bone's joint, in the figure's own space.
    Vec2 bonePosition(std::string_view bone) const;
    /// Shows only what hangs on these bones, or everything for an empty list. With two copies of a figure, a thing can
    /// lie between its parts.
    void showOnly(std::initializer_list<std::string_view> bones);

    struct Data;

protected:
    void onEnter() override;
    void onExit() override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Skeleton>(); }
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
/// Loads the file of a figure, once. When it is missing or broken, it writes an error line and gives false.
bool load(std::string_view path);
void load(std::string_view path, Owner& owner, std::function<void(bool loaded)> done);
/// Forgets all loaded files. Figures that exist keep what they show.
void forgetAll();
bool known(std::string_view path);
}  // namespace skeletons
