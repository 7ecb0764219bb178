#pragma once

// The server refused a campaign fight: the player has no attempts left, or not enough stamina. Who hears it sells them.
struct OnBuyTimesTouch {};
struct OnBuyPhy {};
