#include "catalogue/EquipM.h"
#include "effects/cae.h"
#include "engine/Button.h"
#include "engine/Progress.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "menu/MainCityM.h"
#include "messages/Constants.h"
#include "network/ResumedEvent.h"
#include "uikit/InfoPanel.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"

using enum UICommModule::EquipSlotState;
using UICommModule::EquipAnswer;
using UICommModule::EquipInfo;

namespace {

class EquipInfoPanel : public InfoPanel {
public:
    static constexpr UIScreen kScreen{
        "uiEquipInfoPanel", "res/asset/common/atlas/uiComm/uiEquipInfoPanel.json", {.touch = true}};

    EquipInfoPanel(EquipInfo equipment, std::function<void(EquipAnswer)> answer)
        : equipment_(std::move(equipment)), answer_(std::move(answer)) {}

    void onEnter() override {
        const int id = equipment_.piece.id;
        wireBox([answer = answer_] { answer(EquipAnswer::Closed); });
        askForWays(id, ItemM::Item);
        UICommModule::put(get("Icon"), UICommModule::createEquipImg(id, equipment_.piece.level));
        get<Label>("Name").setText(EquipM::getDispName(id));
        get<Label>("Name").setColor(ccs::legible(ItemM::getColorById(id)));
        get<Label>("OwnedText").setText(getTips("str_have_number"));
        get<Label>("Owned").setText(equipment_.owned);
        showFragments();
        showState();
        showAttributes();
        addFact(getTips("str_equip_des"), EquipM::getEquipDesc(id));
    }

private:
    void showFragments() {
        const int needed = EquipM::getEquipComposeDB(equipment_.piece.id)["Chip1Num"].integer();
        get("LB_Num").setVisible(needed > 0);
        get("ChipText").setVisible(needed > 0);
        if (needed <= 0) return;
        get<Label>("ChipText").setText(punctuated(getTips("str_get_process"), ':'));
        get<Progress>("LB_Num").setPercent(
            std::min(100.0f, 100.0f * static_cast<float>(equipment_.chips) / static_cast<float>(needed)));
        get<Label>("Label_Num").setText(fmt::format("{}/{}", equipment_.chips, needed));
    }

    /// The golden button offers what can be done with the piece.
    void showState() {
        const int most = EquipM::getEquipStrengMax(equipment_.piece.id);
        switch (equipment_.state) {
            case Worn:
                if (!MainCityM::buildingIsOpen(buildId::SMITHY)) return offer("comm_ok_cn", EquipAnswer::Closed);
                if (equipment_.piece.level >= most) {
                    showLevel("str_streng_level", "MAX");
                    return offer("comm_ok_cn", EquipAnswer::Closed);
                }
                showLevel("str_streng_level", fmt::format("{}/{}", equipment_.piece.level, most));
                return offer("smi_intensifyBtnTop_cn", EquipAnswer::Act);
            case InBag:
            case LevelTooLow:
                showNeededLevel();
                return offer("role_dress_equip_cn", EquipAnswer::Act);
            case CanCompose:
                showNeededLevel();
                return offerToCompose();
            case Missing:
                showNeededLevel();
                return offer("comm_draw_cn", EquipAnswer::Act);
        }
    }

    void showLevel(const char* caption, const std::string& level) {
        get<Label>("LevelText").setText(getTips(caption));
        get<Label>("Level").setText(level);
    }

    void showNeededLevel() {
        showLevel("str_need_level", std::to_string(ItemM::getUseLvById(equipment_.piece.id)));
        if (equipment_.state == LevelTooLow) get<Label>("Level").setColor(ccs::kLack);
    }

    void offer(const char* caption, EquipAnswer answer) {
        setDeed(caption);
        onTap("Btn_Go", [this, answer] {
            const std::function<void(EquipAnswer)> tell = answer_;
            if (equipment_.state != LevelTooLow) close();
            tell(answer);
        });
    }

    void offerToCompose() {
        setDeed("smi_fuseBtnTop1_cn");
        onTap("Btn_Go", [this] {
            listen<OnComposeEquipResult>([this](const OnComposeEquipResult& result) { celebrate(result.cfunc); });
            // When the answer gets lost with the connection, the piece may be made all the same.
            listen<ResumedEvent>([this] {
                answer_(EquipAnswer::Closed);
                close();
            });
            answer_(EquipAnswer::Compose);
        });
    }

    void celebrate(std::function<void()> after) {
        if (celebrating_) return;
        celebrating_ = true;
        lockTouches();
        Node& light = get("Icon").add<Node>();
        light.setPosition(get("Icon").size().center());
        cae::GemSynthetic_SlotLight_Squad({.node = light, .scale = 2, .func = [this, after = std::move(after)] {
                                               close();
                                               if (after) after();
                                           }});
    }

    void showAttributes() {
        auto text = std::make_unique<RichText>();
        bool first = true;
        for (const auto& [attribute, value] : EquipM::getEquipTotalAttr(equipment_.piece)) {
            if (!std::exchange(first, false)) text->newLine();
            text->text(AttribM::getAttribDispName(attribute), ccs::plain(16, ccs::kInk))
                .text(fmt::format(" +{}", value), ccs::plain(16, ccs::kGainInk));
        }
        addFact(getTips("str_equip_arrrib"), std::move(text));
    }

    EquipInfo equipment_;
    std::function<void(EquipAnswer)> answer_;
    bool celebrating_ = false;
};

}  // namespace

void UICommModule::createOwnEquipInfoPanel(Owner& asks, const EquipInfo& equipment,
                                           std::function<void(EquipAnswer)> answer) {
    SceneM::open<EquipInfoPanel>(equipment, [asks = Ref<Owner>(asks), answer = std::move(answer)](EquipAnswer said) {
        if (asks) answer(said);
    });
}
