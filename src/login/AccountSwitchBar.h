#pragma once

#include "framework/Behavior.h"

/// The list of accounts that this machine remembers. It opens over the log-in panel.
class AccountSwitchBar : public Behavior {
public:
    void onEnter() override;

private:
    void open();
    void close();
    Node& list() const { return get("AccountSelPanel"); }
    Node& row(int number) const;
};
