#include "uikit/Confirmation.h"

#include "dialogs/UISystemTips.h"

void Confirmation(Owner& asks, const std::string& text, std::function<void()> ok, std::function<void()> cancel) {
    UISystemTips::SystemDlg(text,
                            [asks = Ref<Owner>(asks), ok = std::move(ok), cancel = std::move(cancel)](bool yes) {
                                const std::function<void()>& answer = yes ? ok : cancel;
                                if (asks && answer) answer();
                            },
                            {.buttons = UISystemTips::OkCancel});
}

void SystemPrompt(const std::string& text) {
    UISystemTips::SystemDlg(text);
}

void SystemPrompt(Owner& asks, const std::string& text, std::function<void()> read) {
    UISystemTips::SystemDlg(text, [asks = Ref<Owner>(asks), read = std::move(read)](bool) {
        if (asks) read();
    });
}
