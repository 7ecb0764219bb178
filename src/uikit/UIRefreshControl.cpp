#include "uikit/UIRefreshControl.h"

#include "uikit/Confirmation.h"

void UIRefreshControl::onEnter() {
    close();
}
