#pragma once

/// Posted when the server has taken the player back after the connection was lost. Replies may have got lost with it, so
/// a screen whose content they would have changed asks for it anew.
struct ResumedEvent {};
