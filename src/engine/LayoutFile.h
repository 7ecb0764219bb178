#pragma once

#include "base/Value.h"

#include <map>
#include <memory>
#include <string>
#include <string_view>

/// A layout or a style sheet as it was read, kept until the file changes. As a style sheet it gives styles
/// together with all that they extend.
class LayoutFile {
public:
    /// Nothing, after an error line, when there is no such file or it is no JSON object.
    static std::shared_ptr<LayoutFile> open(std::string_view path);

    const std::string& path() const { return path_; }
    const Value& root() const { return root_; }
    /// Nothing when there is none of that name.
    const Value& style(const std::string& kind, const std::string& name);

private:
    LayoutFile(std::string path, Value root) : path_(std::move(path)), root_(std::move(root)) {}

    std::string path_;
    Value root_;
    std::map<std::pair<std::string, std::string>, Value> styles_;
};
