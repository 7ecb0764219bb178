#pragma once

#include <string>

/// Has the receipts of paid purchases checked by the user centre, one after another. The game server credits what was
/// paid. A check that fails is repeated after a growing pause, while those of other receipts go on. After several
/// failures the player is asked to log in again: the store keeps the receipt, and hands it over once more then.
namespace Receipts {

void init();
void cleanup();

/// Takes a receipt of the store into the line. False when it waits there already, or when another player has paid, on
/// the same device: it waits for his next log-in. What was bought, and by whom, is remembered from the first time on.
bool add(const std::string& receipt, const std::string& productId, const std::string& buyer);
/// Whether the store has closed a purchase because its receipt was accepted. To be asked once for each purchase that
/// the store tells to be over.
bool wasClosed();

}  // namespace Receipts
