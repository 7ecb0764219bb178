#pragma once

#include <vector>

class Node;
class Sprite;

/// The painted background of the opening story. It grows with the texts.
class StoryPicture {
public:
    /// Puts the picture on a node that is as large as the screen, at first without anything to be seen.
    explicit StoryPicture(Node& parent);
    /// Shows what belongs to a text of the story, from 1 to 6.
    void tell(int text);

private:
    Sprite& add(const char* picture, float x, float y);
    void scatterLights();
    void askForTouch();

    Node& layer_;
    Sprite &dragon_, &flame_, &city_, &heart_, &lamp_;
};
