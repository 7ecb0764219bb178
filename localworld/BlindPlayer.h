// For tests that still look for the player here, and for what they need beside him.
#include "base/Chance.h"
#include "engine/Stage.h"
#include "engine/Touch.h"
#include "framework/SceneM.h"
#include "localworld/Lineups.h"
#include "menu/GameM.h"
#include "player/PlayerM.h"
#include "tests/BlindPlayer.h"
