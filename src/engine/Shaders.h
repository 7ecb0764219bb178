#pragma once

/// The programs that run in the driver for each pixel.
namespace shaders {

/// What a shader must do besides drawing pictures as they are. A software driver pays for each of these.
enum Need {
    Tint = 1,     // something isn't white
    Effects = 2,  // several textures, greyness, or plain colour among pictures
    Threshold = 4,
    Shapes = 8,  // pictures that are filled with their colour
    AllNeeds = 16,
};

struct Program {
    unsigned id = 0;  // 0 when the driver has refused it
    int world = -1, threshold = -1;
};

/// Makes a program for draw calls with so many textures, at least one, that does what is needed.
Program make(int textures, int needs);

}  // namespace shaders
