#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/InfoPanel.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"

namespace {

class ItemInfoPanel : public InfoPanel {
public:
    static constexpr UIScreen kScreen{"uiItemPanel", "res/asset/common/atlas/uiComm/uiItemPanel.json", {.touch = true}};

    ItemInfoPanel(int id, int owned, bool sources) : id_(id), owned_(owned), sources_(sources) {}

    void onEnter() override {
        wireBox();
        sources_ ? askForWays(id_, ItemM::Item) : hideWays();
        setDeed("comm_ok_cn");
        onTap("Btn_Go", [this] { close(); });

        UICommModule::put(get("Icon"), UICommModule::createItemImg(id_));
        get<Label>("Name").setText(ItemM::getChinaName(id_));
        get<Label>("Name").setColor(ccs::legible(ItemM::getColorById(id_)));
        get<RichText>("Owned")
            .text(getTips("str_have") + " ", ccs::outlined(17))
            .text(std::to_string(owned_), ccs::outlined(17, ccs::kGain))
            .text(" " + getTips("str_piece"), ccs::outlined(17));
        addFact(getTips("str_prop_des"), ItemM::getChinaDesc(id_));
        const int worth = ItemM::getMoneyById(id_);
        if (worth == 0) return addFact(getTips("str_sell_price"), getTips("cannot_sell"));
        auto price = std::make_unique<RichText>();
        price->text(fmt::format("{} ", worth), ccs::plain(17, ccs::kInk)).picture(res::common("comm_gold"), 0.75f);
        addFact(getTips("str_sell_price"), std::move(price));
    }

private:
    int id_, owned_;
    bool sources_;
};

}  // namespace

void UICommModule::createItemInfoPanel(int goodsId, int owned, bool sources) {
    SceneM::open<ItemInfoPanel>(goodsId, owned, sources);
}
