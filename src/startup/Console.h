#pragma once

#include "engine/EditBox.h"
#include "engine/Layers.h"
#include "engine/ScrollView.h"

#include <functional>
#include <string>

/// The developers' console, above everything else. When it is closed, a finger that draws the secret track opens it
/// again.
class Console : public TouchLayer {
public:
    explicit Console(std::function<void(const std::string&)> execute = {});

    void setOpen(bool open);
    bool isOpen() const { return visible(); }
    void print(const std::string& line);
    void clear();

private:
    void build();
    void follow(const Touch& touch);

    std::function<void(const std::string&)> execute_;
    EditBox* input_;
    ScrollView* lines_;
    float height_ = 0;         // of all lines together
    std::size_t reached_ = 0;  // how many points of the track the finger has touched
    bool onTrack_ = false;
};
