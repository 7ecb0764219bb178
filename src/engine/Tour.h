#pragma once

#include "engine/Hand.h"
#include "engine/Textures.h"

#include <string>
#include <string_view>
#include <vector>

/// A walk through a room that leaves pictures of what it saw. Each room brings its own in ROOM_tour.cpp:
///
///     WALK(login) {
///         hand::tap("ServerBtn");
///         picture("servers");
///     }
///
/// It runs once for each language that the tour was asked for, on a fresh stage.
class Walk {
public:
    virtual ~Walk() = default;
    virtual void go() = 0;

    /// Saves the screen as ROOM-NN-what-LANGUAGE.png.
    void picture(std::string_view what);
    /// Lets so many seconds pass, and remembers what the screen then shows.
    void moment(double seconds);
    /// Saves the remembered moments side by side in one picture.
    void strip(std::string_view what);
    std::string language;

    static int add(const char* room, std::unique_ptr<Walk> (*make)());
    /// Runs the walks of the wanted rooms, or of all when none is named, in each language. What an earlier tour saved
    /// of these rooms is removed. Gives false when a room is unknown or an error line was written.
    static bool goAll(const std::string& folder, const std::vector<std::string>& rooms,
                      const std::vector<std::string>& languages);
    static std::vector<std::string> rooms();

private:
    std::string folder_, room_;
    int pictures_ = 0;
    std::vector<Picture> moments_;
};

#define WALK(room)                                                                                           \
    struct room##Walk : Walk {                                                                               \
        void go() override;                                                                                  \
    };                                                                                                       \
    static const int room##Added = Walk::add(#room, [] { return std::unique_ptr<Walk>(new room##Walk()); }); \
    void room##Walk::go()
