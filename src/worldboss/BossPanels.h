#pragma once

#include <cstddef>
#include <string>

class Label;
class ListView;
class Sprite;

// What the panels of the boss's lobby share.

/// Puts the number of a rule before its text.
std::string numbered(int number, const std::string& rule);
/// Adds a rule to a list as a row of its own, which is as high as its text.
void addRule(ListView& list, const std::string& text);
/// Shows a medal for the first three places, and the place itself for all others.
void showMedal(Sprite& medal, Label& number, std::size_t place);
