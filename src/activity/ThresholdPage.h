#pragma once

#include "framework/Behavior.h"
#include "player/RewardEntry.h"

#include <string>
#include <vector>

/// A page that lists amounts, what the player gets for each, and how far he has come.
class ThresholdPage : public Behavior {
public:
    void onEnter() override;

protected:
    /// In what the pages differ: the request, the list in its reply, and the names of the widgets.
    struct Look {
        int request;
        const char* list;
        const char *time, *rows;
        const char *title, *progress, *mask, *rewards;
    };
    struct Threshold {
        static Threshold read(const Value& entry);
        bool isReached() const { return HasNum >= MaxNum; }
        bool isClaimed() const { return isReached() && IsReward; }

        int ID = 0;
        std::string Title;
        int HasNum = 0, MaxNum = 0;
        bool IsReward = false;
        std::vector<RewardEntry> rewards = {};
    };

    explicit ThresholdPage(const Look& look) : look_(look) {}
    /// Shows what the player can do with a row.
    virtual void showAction(Node& row, const Threshold& threshold) = 0;

    void requestList();
    /// Marks a reward as claimed.
    void setClaimed(int id);

private:
    void build();
    void onList(const Reply& reply);
    void fillRow(Node& row, const Threshold& threshold);
    void showFirstOpen();

    const Look& look_;
    std::vector<Threshold> thresholds_;
    Value told_;  // the server's last answer
};
