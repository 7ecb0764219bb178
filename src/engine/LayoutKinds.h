#pragma once

#include "engine/LayoutEntry.h"

#include <memory>
#include <string_view>

/// A kind of widget that layouts are put together from, and the function that makes it.
struct LayoutKind {
    const char* name;
    std::unique_ptr<Node> (*make)(const LayoutEntry&);
    bool byPicture = false;  // what it names may be its picture or file instead of a style

    /// The kind that an entry names by one of its keys. Without one it is a plain node.
    static const LayoutKind& of(const Value& entry);
    /// True for a key that an entry of this kind may have.
    bool isKey(std::string_view key) const;
};

/// Makes the widget of an entry with everything that stands in it. Widgets that hold others in a place of their own,
/// such as the mask of a clip, make these by it.
std::unique_ptr<Node> buildLayout(LayoutReading& reading, const Value& entry, Size parent);
