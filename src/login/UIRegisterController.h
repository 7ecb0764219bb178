#pragma once

#include "framework/Behavior.h"

/// The two forms for accounts of our own: one signs up, one logs in. It sees to it that something was typed; the rest
/// is the user centre's to refuse.
class UIRegisterController : public Behavior {
public:
    void onAwake() override;

private:
    /// Enter leads from box to box; in the last one it confirms.
    void prepare(Node& form, const std::vector<std::string>& boxes);
    void showRegistration();
    void showLogin();
    void confirm(Node& form);

    Ref<Node> registration_, login_;
};
