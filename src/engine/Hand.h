#pragma once

#include "engine/Node.h"

#include <string>
#include <string_view>

/// Plays the game as a person does, for tests and the tour: it taps widgets by name, types, and lets time pass. Real
/// time isn't needed, because the game's clock is turned. What a player couldn't do, such as a tap on a hidden or
/// covered widget, gives an error line and false. A test fails at that only when it expects true.
namespace hand {

/// Opens a hidden stage if none is open, takes over the clock, and seeds chance, so that each test plays the same game.
/// The environment's `SEED` chooses another game.
void begin();
/// Runs frames of 1/60 s until so many seconds have passed. With 0 it runs one frame.
void wait(double seconds = 0);
/// Runs frames until the condition holds, and gives false when it doesn't within so many seconds of the game.
bool waitFor(const std::function<bool()>& condition, double seconds = 10);

/// Finds a widget by name. "Window/OkBtn" is OkBtn inside Window, and "MailList/Row#2" is the second Row of its parent.
/// The foremost widget is found first; hidden ones are found only when no visible one has the name. Gives nothing,
/// without an error line, when there is no such widget.
Node* see(std::string_view name);
/// The text that a label, button, edit box or rich text shows.
std::string read(std::string_view name);
/// True when the text stands anywhere on the screen.
bool reads(std::string_view text);

/// True when a player can see something of the widget: it is neither hidden, faded out, cut off nor outside the screen.
bool shows(std::string_view name);

/// Taps on a part of the widget that nothing covers, and runs the frames in which the game hears it.
bool tap(std::string_view name);
void tap(Vec2 at);
/// Keeps the finger on the widget for so long, then lifts it.
bool hold(std::string_view name, double seconds);
void drag(Vec2 from, Vec2 to, double seconds = 0.2);
bool type(std::string_view editBox, std::string_view text);

}  // namespace hand
