#include "uikit/SendButton.h"

#include "engine/Button.h"
#include "engine/EditBox.h"
#include "engine/Timers.h"
#include "framework/Behavior.h"

/// It looks in every frame, because screens empty their boxes themselves.
void greyWithoutText(Behavior& screen, Button& button, const EditBox& box) {
    const auto look = [button = Ref<Button>(button), box = Ref<const EditBox>(box)] {
        if (button && box && button->bright() == box->text().empty()) button->setBright(!box->text().empty());
    };
    look();
    timers::everyFrame(screen, [look](double) { look(); });
}
