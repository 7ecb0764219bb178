#include "uikit/Confirmation.h"

#include "engine/Label.h"
#include "engine/Layers.h"
#include "engine/Layout.h"
#include "engine/Sprite.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "uikit/UnlessGone.h"

namespace {

constexpr int kPriority = -199, kZ = -1;  // dialogs and tips lie over it

/// Stands above every scene until it is answered.
class Question : public TouchLayer {
public:
    Question(const char* layout, const std::string& text) : TouchLayer(kPriority, true) {
        if (std::unique_ptr<Node> window = layout::read(res::of("common", "json", layout))) attach(std::move(window));
        setName(layout);
        setZ(kZ);
        get<Label>("Label_Prompt").setText(text);
        get<Sprite>("Title").setPicture(getLanguagePath(res::common("smi_buyGemTitle_cn")));
    }

    void answer(const char* button, std::function<void()> function) {
        get(button).onTap(*this, [this, function = std::move(function)] {
            Audio::playSound("SFX_002");
            const Ref<Node> asked = *this;
            if (function) function();
            asked->remove();
        });
    }
};

Question& ask(const char* layout, const std::string& text) {
    return SceneM::globalNode().attach(std::make_unique<Question>(layout, text));
}

}  // namespace

void Confirmation(Owner& asks, const std::string& text, std::function<void()> ok, std::function<void()> cancel) {
    Question& question = ask("Confirmation", text);
    question.answer("Button_Confirm", unlessGone(asks, std::move(ok)));
    question.answer("Button_Cancel", unlessGone(asks, std::move(cancel)));
}

void SystemPrompt(const std::string& text) {
    ask("SystemPrompt", text).answer("Button_Confirm", {});
}

void SystemPrompt(Owner& asks, const std::string& text, std::function<void()> read) {
    ask("SystemPrompt", text).answer("Button_Confirm", unlessGone(asks, std::move(read)));
}
