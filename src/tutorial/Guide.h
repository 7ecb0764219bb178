#pragma once

#include <map>
#include <string>
#include <vector>

/// One hint of a guide: a row of its table.
struct GuideHint {
    enum Kind { Line, Arrow, TextArrow, Hand, Finish = 9, Other = 10 };
    enum Operation { AskName, Wait = 2, EndPanel = 10 };  // what a hint of the kind `Other` does

    bool InOutFlag = false;  // true in the feature's own window, false on the way there
    int ContextType = Finish;
    int NpcMenuPos = 0;  // who speaks, on which side an arrow stands, or an operation
    int Shape = 0;       // of the bright place in the dark
    /// Screens report the hint by this word, and its place is found by it. Most lines need none.
    std::string Name = {};
    std::string Context = {};
    std::string ModuleForward = {};  // the menu id that the dialogue's button opens

    /// Whether only a screen's report leads on from here. Everything else goes on by a tap, or by itself.
    bool waits() const;
};

/// A guide: its hints, and how far the player has come.
struct Guide {
    enum State { Pending, Done, Triggered };

    int Step = 0;  // its number
    int FuncID = 0, StepLevel = 0;
    int Completeness = Pending;
    std::vector<GuideHint> FlagLst;

    int Idx = 1;      // the hint to show next, from 1
    int leftOut = 0;  // hints on the way there that this start doesn't need

    const GuideHint& next() const { return FlagLst[static_cast<std::size_t>(Idx - 1)]; }
    /// The hint that the player sees. There is one from the first `next` on.
    const GuideHint& shown() const { return FlagLst[static_cast<std::size_t>(Idx - 2)]; }
    bool isAtEnd() const { return Idx == static_cast<int>(FlagLst.size()); }
};

using Guides = std::map<int, Guide>;

/// Reads a table of guides. A row that would leave the player no way on is mended.
Guides readGuides(const char* table);
/// The text of a row in the player's language. The column without a language is Chinese.
std::string guideText(const class Value& row);
