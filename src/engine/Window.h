#pragma once

#include "engine/Node.h"
#include "engine/Stage.h"

/// The system's window, what of the world it shows, and the pictures that go there. Only the stage and its input use
/// it.
namespace window {

/// Opens the window, or shows the one from before again. When that fails, an error line says why.
bool open(const stage::Options& options);
/// The window is kept until the program ends: opening it again takes no time, and textures that somebody still holds
/// stay whole.
void hide();

/// The world's point that is seen at a point of the window. The window's points go from 0 to 1, right and down.
Vec2 worldPoint(float x, float y);
/// The world's point under the mouse, from the mouse's own units.
Vec2 mousePoint(int x, int y);

/// Collects what the tree shows. Nothing is seen before `showCollected`.
void collect(Node& root);
/// Hands the collected picture to the driver and shows it. Does nothing when that has been done.
void showCollected();
/// Ends a frame that shows no new picture, so that what textures have asked of the driver doesn't pile up.
void flush();
/// Nobody looks at a hidden window, so its pictures are only drawn when they are asked for.
bool hidden();
/// The least time from one picture to the next, in seconds.
double shortestFrame();

}  // namespace window
