#pragma once

#include "engine/Node.h"
#include "engine/Textures.h"

/// Many small pictures that fly, such as sparks, leaves or snow. A file describes them.
class Particles : public Node {
public:
    Particles() = default;
    explicit Particles(std::string_view path);
    bool loaded() const { return state_.data != nullptr; }

    /// The seconds in which new ones come, or -1 when they never end.
    double duration() const { return state_.duration; }
    void setDuration(double seconds);
    /// Lets no new ones come. Those that are flying finish their way.
    void stop();
    void restart();
    bool finished() const;
    /// Makes the node remove itself when the last one is gone.
    void setRemoveWhenDone(bool remove);

    struct Data;

protected:
    void onEnter() override;
    void onExit() override;
    void draw(Renderer& renderer, const Paint& paint) override;
    std::unique_ptr<Node> blank() const override { return std::make_unique<Particles>(); }
    void copy(const Node& from) override;

private:
    void advance(double seconds);
    void emit(double seconds);

    /// All that a copy takes along.
    struct State {
        std::shared_ptr<const Data> data;
        double duration = -1;
        bool removeWhenDone = false;
    } state_;
    struct Swarm;
    std::shared_ptr<Swarm> swarm_;
    Handle clock_;
};
