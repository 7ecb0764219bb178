#pragma once

class Button;

/// Makes a button golden, as the one that the player should press now, or blue like the others. The texts on it get the
/// outline that belongs to the colour.
void makeGolden(Button& button, bool golden);
