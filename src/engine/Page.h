#pragma once

#include "engine/Texture.h"
#include "engine/Textures.h"

#include <functional>
#include <memory>
#include <vector>

/// A large texture that is filled with small pictures, row by row. Those of about the same height share a row.
class Page {
public:
    Page(int side, int channels);

    const std::shared_ptr<Texture>& texture() const { return texture_; }
    /// Finds a place for so many pixels. Gives false when there is none left.
    bool place(int width, int height, int& x, int& y);
    /// Gives all places anew.
    void empty();

private:
    struct Row {
        int y, height, used;
    };
    int side_;
    std::shared_ptr<Texture> texture_;
    std::vector<Row> rows_;
    int top_ = 0;
};

using Pages = std::vector<std::unique_ptr<Page>>;  // the newest last

/// A small picture has at most so many pixels to each side.
constexpr int kSmallSide = 330;
/// Makes a page for small pictures.
std::unique_ptr<Page> smallPicturesPage();
/// Puts a small picture on the newest page that has room, or on the one that the function gives. Its clear border takes
/// no room unless it is wanted.
Picture placedOn(Pages& pages, Png png, bool withBorder, const std::function<Page&()>& emptyPage);
