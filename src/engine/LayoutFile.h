#pragma once

#include "base/Value.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

/// A layout or a style sheet that was read from a file. It is kept until the file changes. A style sheet gives each
/// style together with everything that the style extends.
class LayoutFile {
public:
    /// Reads a file, or gives the one that is kept. When it can't be read, it writes an error line and gives nothing.
    static std::shared_ptr<LayoutFile> open(std::string_view path);

    const std::string& path() const { return path_; }
    const Value& root() const { return root_; }
    /// The style of that name, or nothing.
    const Value& style(const std::string& kind, const std::string& name);

private:
    LayoutFile(std::string path, Value root) : path_(std::move(path)), root_(std::move(root)) {}

    std::string path_;
    Value root_;
    std::map<std::pair<std::string, std::string>, Value> styles_;
};
