#include "uikit/SystemOpenAni.h"

#include "base/Text.h"
#include "dialogs/UISystemTips.h"
#include "menu/MenuM.h"

void UICommModule::createSystemOpenAni(SystemOpen opened) {
    UISystemTips::addTips(replaced(opened.str, ",", ""));
    opened.func ? opened.func() : MenuM::clickMenu(opened.key, opened.value);
}
