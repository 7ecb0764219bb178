#pragma once

#include "engine/Label.h"
#include "engine/LayoutFile.h"

#include <initializer_list>
#include <optional>

/// Keeps account while one layout is read: of the place that is being read, of faults, and of the nodes made so far.
class LayoutReading {
public:
    LayoutReading(std::string file, const Value& root);
    /// Writes one error line with the first faults and their places.
    ~LayoutReading();

    /// `what` goes on after the place: `fault("size", "is no pair of numbers")`.
    void fault(std::string_view key, const std::string& what);
    /// Gives false when the layout has more nodes than any real one needs.
    bool countNode();

    /// While a Step lives, faults are told to be inside the key that it names.
    class Step {
    public:
        Step(LayoutReading& reading, std::string_view key, int index = -1) : reading_(reading) {
            reading_.way_.push_back({key, index});
        }
        ~Step() { reading_.way_.pop_back(); }

    private:
        LayoutReading& reading_;
    };

    const std::string file;
    const Value root;
    const std::shared_ptr<LayoutFile> sheet;
    std::vector<std::string> parts;  // templates being made, the innermost last
    std::string number;              // of the repeated cell being made

private:
    struct Place {
        std::string_view key;
        int index;
    };
    std::vector<Place> way_;
    std::vector<std::string> faults_;
    int nodes_ = 0;
};

/// An entry of a layout together with its style. What the entry says itself comes first. A value of the wrong type is a
/// fault, and counts as left out.
class LayoutEntry {
public:
    LayoutEntry(LayoutReading& of, Value own, Value style)
        : reading(of), own_(std::move(own)), style_(std::move(style)) {}

    bool has(std::string_view key) const { return !(*this)[key].isNothing(); }
    const Value& operator[](std::string_view key) const;

    float number(std::string_view key, float otherwise = 0) const;
    bool truth(std::string_view key, bool otherwise = false) const;
    /// Reads two numbers. A single number stands for both.
    std::optional<Vec2> pair(std::string_view key) const;
    std::optional<Size> size(std::string_view key) const;
    /// Reads one number for all four sides, or left, top, right and bottom.
    Insets insets(std::string_view key) const;
    std::optional<Color> color(std::string_view key) const;
    std::string word(std::string_view key, std::string_view otherwise = {}) const;
    /// Reads a text in the language that is set.
    std::string text(std::string_view key) const;
    /// The path of a picture that exists. Entries may name it by the key of a resource. A missing one is a fault, and
    /// gives an empty path, which shows nothing.
    std::string picture(std::string_view key) const;
    /// Like `picture`, for any other file.
    std::string file(std::string_view key) const;
    /// The path that the key names, whether something is there or not.
    std::string path(std::string_view key) const;
    /// Reads one of the allowed words and gives its index. When the key is left out, it gives 0.
    int choice(std::string_view key, std::initializer_list<std::string_view> words) const;
    TextStyle textStyle() const;
    LayoutEntry inside(std::string_view key) const;

    LayoutReading& reading;

private:
    std::string existing(std::string_view key, bool (*exists)(std::string_view)) const;

    const Value own_;
    const Value style_;
};
