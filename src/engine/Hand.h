#pragma once

#include "engine/Node.h"

#include <string>
#include <string_view>

/// Plays as a person does, for tests and the tour: taps widgets by name, types, lets time pass. Nothing
/// waits; the clock is turned. What can't be done (no such widget, hidden, covered by another) gives an error
/// line and false.
namespace hand {

/// Opens a hidden stage if there is none, and puts the clock into our hands.
void begin();
/// Frames of 1/60 s until so much time has passed; 0 is one frame.
void wait(double seconds = 0);
/// Frames until the condition holds, for at most so many seconds of the game; false when it never did. Work on
/// other threads, such as background loading, gets real time to finish.
bool waitFor(const std::function<bool()>& condition, double seconds = 10);

/// "Window/OkBtn" looks for OkBtn inside Window. The scene and the node above it are searched, the front first,
/// and what is hidden only when nothing shown has the name. "MailList/Row#2" is the second of that name in its parent.
/// Nothing, silently, when there is no such node.
Node* see(std::string_view name);
/// The text that a label, button, edit box or rich text of that name shows.
std::string read(std::string_view name);
/// True when this text can be read somewhere.
bool reads(std::string_view text);

/// True when a player can see something of the widget: it is neither hidden, faded out, cut off nor outside the screen.
bool shows(std::string_view name);

/// Taps on a part of the widget that nothing covers.
bool tap(std::string_view name);
void tap(Vec2 at);
/// Keeps the finger on the widget for so long, then lifts it.
bool hold(std::string_view name, double seconds);
void drag(Vec2 from, Vec2 to, double seconds = 0.2);
bool type(std::string_view editBox, std::string_view text);

}  // namespace hand
