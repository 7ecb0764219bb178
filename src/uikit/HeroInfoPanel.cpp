#include "catalogue/HeroM.h"
#include "engine/Progress.h"
#include "engine/ScrollView.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/InfoPanel.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"
#include "uikit/UnlessGone.h"

namespace {

class HeroInfoPanel : public InfoPanel {
public:
    static constexpr UIScreen kScreen{
        "uiHeroInfoPanel", "res/asset/common/atlas/uiComm/uiHeroInfoPanel.json", {.touch = true}};

    /// Takes the souls that it needs in all, and where to find them. Without places the server is asked.
    HeroInfoPanel(HeroRecord hero, int needed, std::optional<std::vector<ItemM::ItemSource>> ways,
                  std::function<void()> draw)
        : hero_(std::move(hero)), needed_(needed), ways_(std::move(ways)), draw_(std::move(draw)) {}

    void onEnter() override {
        wireBox();
        if (ways_)
            showWays(*ways_, "normal");
        else
            askForWays(hero_.id, ItemM::HeroSoul);
        setDeed("comm_draw_cn");
        onTap("Btn_Go", [this] {
            const std::function<void()> draw = draw_;
            close();
            draw();
        });
        get<Label>("Title").setText(getTips("str_intro_hero"));
        UICommModule::put(get("Head"),
                          UICommModule::createHeroHeadImg(
                              {.id = hero_.id, .color = hero_.color, .star = hero_.star, .level = hero_.level}));
        showDescription();
        get<Label>("SoulText").setText(punctuated(getTips("str_get_process"), ':'));
        get<Label>("SoulNum").setText(fmt::format("{}/{}", hero_.soulNum, needed_));
        get<Progress>("SoulBar").setPercent(
            needed_ > 0 ? std::min(100.0f, 100.0f * static_cast<float>(hero_.soulNum) / static_cast<float>(needed_))
                        : 100);
        UICommModule::put(get("Attributes"), UICommModule::createHeroAttrImg(hero_));
    }

private:
    void showDescription() {
        auto& view = get<ScrollView>("Words");
        Label& words = view.inner().add<Label>(HeroM::getDispDsc(hero_.id), ccs::plain(16, ccs::kInk));
        words.setLineSpacing(3);
        words.setWrap(view.size().width - 8);
        view.setInnerSize(words.size());
        words.setAnchor(0, 1);
        words.setPosition(0, view.inner().size().height);
    }

    HeroRecord hero_;
    int needed_;
    std::optional<std::vector<ItemM::ItemSource>> ways_;
    std::function<void()> draw_;
};

}  // namespace

void UICommModule::createHeroInfoPanel(Owner& asks, const HeroRecord& hero,
                                       const std::vector<ItemM::ItemSource>& sources, std::function<void()> draw) {
    SceneM::open<HeroInfoPanel>(hero, HeroM::getRecuritHeroNeedSoul(hero.id), sources,
                                unlessGone(asks, std::move(draw)));
}

void UICommModule::createHeroUpStarInfoPanel(Owner& asks, const HeroRecord& hero, std::function<void()> draw) {
    SceneM::open<HeroInfoPanel>(hero, HeroM::getHeroNextStarSoul(hero.id, hero.star), std::nullopt,
                                unlessGone(asks, std::move(draw)));
}
