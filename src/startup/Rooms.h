#pragma once

/// The one place that knows all rooms: what stands below and asks upward is told here whom to ask.
namespace rooms {

/// Once, before the first scene.
void connect();

}  // namespace rooms
