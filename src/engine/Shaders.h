#pragma once

/// The programs that run in the driver for each pixel.
namespace shaders {

/// There are only a few programs, because a software driver takes so long to build one that the frame which needs it
/// first is late. For the same reason all textures are alike to the driver: their sides aren't powers of two, none has
/// smaller copies, and letters have a place of their own.
enum Kind {
    Plain,   // one picture as it is
    Tinted,  // one picture in the colours of its corners
    Few,     // up to three pictures and letters, colours without a picture, greyness and filled shapes
    Many,    // the same with up to seven pictures
    Kinds
};
constexpr int kMostPictures = 7;
constexpr int kLetters = kMostPictures;  // the place of the letters behind the pictures

/// The pictures that a program of this kind knows. All of them must be bound.
constexpr int pictures(Kind kind) {
    return kind == Many ? kMostPictures : kind == Few ? 3 : 1;
}

struct Program {
    unsigned id = 0;  // 0 when the driver has refused it
    int world = -1, threshold = -1;
};

/// Makes a program. One that `marks` leaves out each pixel whose opacity isn't above the threshold.
Program make(Kind kind, bool marks);

}  // namespace shaders
