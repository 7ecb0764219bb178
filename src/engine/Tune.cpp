/*
 * Decodes an OGG file in small pieces and mixes it into a buffer of stereo floats. Data goes from
 * the Vorbis decoder through an SDL audio stream, which converts rate, channels and format, and
 * from there to addTo, which applies the loudness. The mixing call drives everything: reading and
 * fading move on only while samples are asked for.
 */
#include "engine/Tune.h"

#include <SDL.h>
#include <vorbis/vorbisfile.h>

#include <algorithm>
#include <array>
#include <cstdlib>
#include <vector>

namespace {

// 0.15 seconds are 6615 samples, so each one moves the loudness by 1/6615.
constexpr float kFade = 1 / (0.15f * Tune::kRate);  // of its loudness, a sample

}  // namespace

struct Tune::File {
    // The zeroes let ov_clear run even when ov_fopen has opened nothing.
    OggVorbis_File ogg{};
    SDL_AudioStream* samples = nullptr;  // as the file has them on one side, as the mix wants them on the other
    ogg_int64_t loopStart = 0;

    ~File() {
        SDL_FreeAudioStream(samples);
        ov_clear(&ogg);
    }
};

std::unique_ptr<Tune> Tune::open(const std::string& file) {
    auto opened = std::make_unique<File>();
    if (ov_fopen(file.c_str(), &opened->ogg) != 0) return nullptr;
    const vorbis_info& info = *ov_info(&opened->ogg, -1);
    opened->samples = SDL_NewAudioStream(AUDIO_S16SYS, static_cast<Uint8>(info.channels), static_cast<int>(info.rate),
                                         AUDIO_F32SYS, 2, kRate);
    if (!opened->samples) return nullptr;
    // A text that isn't a number counts as 0, so the whole tune goes round. A start beyond the end
    // is moved back to the end.
    if (const char* start = vorbis_comment_query(ov_comment(&opened->ogg, -1), "LOOPSTART", 0))
        opened->loopStart = std::clamp<ogg_int64_t>(std::atoll(start), 0, ov_pcm_total(&opened->ogg, -1));
    return std::unique_ptr<Tune>(new Tune(std::move(opened)));
}

Tune::Tune(std::unique_ptr<File> file) : file_(std::move(file)) {}
// Stands here because File must be complete where the unique_ptr deletes it.
Tune::~Tune() = default;

void Tune::begin(bool loop, double second) {
    // Drops what was converted from the former place, which would otherwise be heard first.
    SDL_AudioStreamClear(file_->samples);
    ov_time_seek(&file_->ogg, std::min(second, ov_time_total(&file_->ogg, -1)));
    loops_ = loop;
    heard_ = true;
    over_ = false;
    loudness_ = second == 0 ? 1 : 0.0f;  // a beginning has its own weight
}

double Tune::second() const {
    return ov_time_tell(&file_->ogg);
}

void Tune::readMore() {
    std::array<char, 8192> piece;
    int section = 0;
    auto read = [&] { return ov_read(&file_->ogg, piece.data(), piece.size(), 0, 2, 1, &section); };
    long size = read();
    // At the end a looping tune seeks back and reads once more. If that gives 0 too, as with a
    // loop start at the very end, the tune is over instead of going round forever.
    if (size == 0 && loops_ && ov_pcm_seek(&file_->ogg, file_->loopStart) == 0) size = read();
    if (size > 0) SDL_AudioStreamPut(file_->samples, piece.data(), static_cast<int>(size));
    if (size == 0) over_ = true;  // a damaged piece is less than 0, and what follows it is read the next time
}

void Tune::addTo(float* samples, int count, float volume) {
    if (silent()) return;
    // Starts as silence, so a tune that ends inside this buffer leaves the rest of the mix as it
    // was.
    std::vector<float> next(static_cast<std::size_t>(count) * 2);
    const int bytes = static_cast<int>(next.size() * sizeof(float));
    while (!over_ && SDL_AudioStreamAvailable(file_->samples) < bytes) readMore();
    // The converter holds back a few samples until more input comes. At the end none will, so they
    // are let out here.
    if (over_) SDL_AudioStreamFlush(file_->samples);
    SDL_AudioStreamGet(file_->samples, next.data(), bytes);
    for (std::size_t i = 0; i < next.size(); i += 2) {
        // Changes once for each pair, so both ears have the same loudness.
        loudness_ = std::clamp(loudness_ + (heard_ ? kFade : -kFade), 0.0f, 1.0f);
        samples[i] += next[i] * loudness_ * volume;
        samples[i + 1] += next[i + 1] * loudness_ * volume;
    }
}
