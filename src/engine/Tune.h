#pragma once

#include <memory>
#include <string>

/// Plays an OGG file piece by piece, so that a long tune needs little memory. It comes and goes softly, without a
/// click.
///
/// A file's comment LOOPSTART=SAMPLE tells where the tune goes round from. What comes before is its introduction.
class Tune {
public:
    static constexpr int kRate = 44100;  // samples a second, each for the left and the right ear

    /// Gives nothing for a file that isn't OGG.
    static std::unique_ptr<Tune> open(const std::string& file);
    ~Tune();

    void begin(bool loop, double second = 0);
    void rewind() { begin(loops_); }
    /// Goes on, or fades out and waits.
    void setHeard(bool heard) { heard_ = heard; }
    /// Tells whether it is heard: it hasn't ended, and nobody lets it wait.
    bool heard() const { return heard_ && !over_; }
    /// Tells whether it has faded out or ended.
    bool silent() const { return over_ || (!heard_ && loudness_ == 0); }
    double second() const;

    /// Adds what comes next to so many samples.
    void addTo(float* samples, int count, float volume);

private:
    struct File;
    explicit Tune(std::unique_ptr<File> file);
    void readMore();

    std::unique_ptr<File> file_;
    bool loops_ = true, heard_ = false, over_ = false;
    float loudness_ = 0;  // from 0 to 1, on its way to what is wanted
};
