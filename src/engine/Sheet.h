#pragma once

#include "base/Value.h"
#include "engine/Png.h"
#include "engine/Textures.h"

#include <map>
#include <string>
#include <vector>

/// Many small pictures in one, as their file tells. It is read in two steps: the first may run on any thread.
class Sheet {
public:
    /// Takes the path as the machine knows it.
    static Sheet read(const std::string& path);
    /// Why it can't be used; empty when it can. Single frames that make no sense are left out.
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

/// The whole of a picture file as something to draw.
Picture pictureOf(Png png);
/// "[left, top, right, bottom]" in pixels; false when it is something else.
bool readSlice(const Value& pixels, float pixelsPerPoint, Picture& into);
