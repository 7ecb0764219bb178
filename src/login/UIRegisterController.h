#pragma once

#include "framework/Behavior.h"

/// The forms in which the player signs up or logs in with an account of our own. The user centre decides which names
/// and passwords are good.
class UIRegisterController : public Behavior {
public:
    void onAwake() override;

private:
    /// Labels and wires a form. The Enter key leads from box to box, and confirms in the last one.
    void prepare(Node& form, const std::vector<std::string>& boxes);
    void showRegistration();
    void showLogin();
    void confirm(Node& form);

    Ref<Node> registration_, login_;
};
