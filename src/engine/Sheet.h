#pragma once

#include "base/Value.h"
#include "engine/Png.h"
#include "engine/Textures.h"

#include <map>
#include <string>
#include <vector>

/// Many small pictures in one large one, with a file that tells where each lies. `read` may run on any thread.
/// `makeTexture` must follow on the main thread.
class Sheet {
public:
    /// Reads a sheet by its path on the machine.
    static Sheet read(const std::string& path);
    /// The reason why the sheet can't be used, or an empty text. Single frames that make no sense are left out.
    const std::string& error() const { return error_; }
    const std::vector<std::string>& leftOut() const { return leftOut_; }

    void makeTexture();
    const std::map<std::string, Picture, std::less<>>& frames() const { return frames_; }
    const std::shared_ptr<Texture>& texture() const { return texture_; }

private:
    std::string error_;
    std::vector<std::string> leftOut_;
    Png png_;
    std::shared_ptr<Texture> texture_;
    std::map<std::string, Picture, std::less<>> frames_;
};

/// Makes a whole picture file ready to be drawn.
Picture pictureOf(Png png);
/// Reads the unstretched borders, [left, top, right, bottom] in pixels. Gives false for anything else.
bool readSlice(const Value& pixels, float pixelsPerPoint, Picture& into);
