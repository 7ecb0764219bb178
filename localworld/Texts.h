#pragma once

#include <string>

namespace localworld {

// What people type goes through these functions before anything is kept of it. Each gives an error code that says what
// is wrong with the text, or 0.

/// Judges the name of a player or a party.
int faultOfName(const std::string& name);
/// Judges what a player says to others.
int faultOfLine(const std::string& line);

/// True for a text that can name a device, an account or a customer of the store.
bool isId(const std::string& text);

}  // namespace localworld
