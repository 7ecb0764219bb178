#pragma once

/// Connects the rooms: lower rooms get the functions of higher rooms that they need, and scenes and managers are
/// registered.
namespace rooms {

/// To be called once, before the first scene.
void connect();

}  // namespace rooms
