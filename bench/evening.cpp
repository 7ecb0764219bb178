// Measures how much memory the game takes while somebody taps his way through all screens and many fights.
#include "bench/Bench.h"
#include "tests/BlindPlayer.h"
#include "tests/Playground.h"

BENCH(evening) {
    constexpr int kRounds = 12, kTaps = 100;
    Playground play;
    BlindPlayer blind(play.enterAsVeteran(60));
    double most = 0;
    for (int round = 1; round <= kRounds; ++round) {
        if (const std::string wrong = blind.play(kTaps); !wrong.empty()) throw std::runtime_error(wrong);
        most = std::max(most, residentMemory());
    }
    figure("evening: the most memory", most);
}
