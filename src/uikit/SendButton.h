#pragma once

class Behavior;
class Button;
class EditBox;

/// Keeps a button grey while there is nothing in the box whose text it sends. A tap still reaches it.
void greyWithoutText(Behavior& screen, Button& button, const EditBox& box);
