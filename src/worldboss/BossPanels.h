#pragma once

#include <cstddef>
#include <string>

class Label;
class ListView;
class Sprite;

// What the panels of the boss's lobby share.

/// Adds a rule to a list as a row of its own, which is as high as its text.
void addRule(ListView& list, const std::string& text);
/// Puts a rule's number before it and a mark behind it: "1. The dragon comes every day." English rules are sentences,
/// so a full stop stands there for ";".
std::string numbered(int number, const std::string& rule, char mark);
/// Shows a medal for the first three places, and the place itself for all others.
void showMedal(Sprite& medal, Label& number, std::size_t place);
