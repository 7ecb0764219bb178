#pragma once

/// The cover that hides the game while a request waits for its reply, and what the player is told when the connection
/// fails. It stands above every scene.
namespace UIModalLayer {

/// Builds it, before the tips and the dialog, which lie above it.
void init();

/// Opens for a request, and closes only for that one's reply: an open layer keeps its first number. The time-out (2)
/// and -1 close it whatever it waits for.
void ChangeState(bool open, int messageId);

/// Nothing can be touched, and nothing is seen of it.
void Lock();
void Unlock();

void ShowReconnectDlg();
/// An attempt to reconnect came to nothing: the player is asked, unless he is being asked already.
void ReconnectFailed();
/// Closes the dialog if it is this layer's own: the connection stands again.
void CloseDlg();

}  // namespace UIModalLayer
