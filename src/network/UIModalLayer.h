#pragma once

/// The cover that hides the game while a request waits for its reply, and what the player is told when the connection
/// fails. It stands above every scene.
namespace UIModalLayer {

/// Builds the layer. The tips and the dialog, which lie above it, are built after it.
void init();

/// Opens the layer for a request, or closes it for a message that has come. An open layer keeps the number of the
/// request for which it opened, and closes for the reply to that request only. A time-out (2) and -1 always close it.
/// When it opens, fingers that are down are cancelled.
void ChangeState(bool open, int messageId);

/// Keeps the player from touching anything, without showing him that.
void Lock();
void Unlock();

/// Asks the player whether to connect again, or to leave the game.
void ShowReconnectDlg();
/// Called when an attempt to connect again has failed. Asks the player, unless the question still stands or another
/// attempt is under way.
void ReconnectFailed();
/// Closes the dialog if it was this layer that opened it. Called when the connection stands again.
void CloseDlg();

}  // namespace UIModalLayer
