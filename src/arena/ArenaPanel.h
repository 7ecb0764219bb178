#pragma once

#include "engine/Layout.h"
#include "framework/Behavior.h"

/// Opens a panel over a screen: the layout `T::kLayout` with its controller T. A panel of that kind that is open
/// already makes way. `closePanel` closes it.
template <class T, class... Arguments>
T* openPanel(Node& screen, Arguments&&... arguments) {
    constexpr int kZ = 10;  // over everything that belongs to the screen itself
    if (Node* before = screen.find(T::kPanel)) before->remove();
    Node& panel = screen.attach(layout::read(T::kLayout));
    panel.setName(T::kPanel);
    panel.setZ(kZ);
    return addComponent<T>(panel, std::forward<Arguments>(arguments)...);
}

/// Lets a window fade out, and calls the function then. Nothing can be touched meanwhile.
void fadeAway(Behavior& window, std::function<void()> gone);
/// Fades a panel out and removes it.
void closePanel(Behavior& panel);
