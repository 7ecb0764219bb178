#include "catalogue/HeroM.h"
#include "effects/Players.h"
#include "engine/RichText.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/Constants.h"
#include "uikit/InfoPanels.h"
#include "uikit/UICommModule.h"
#include "uikit/UnlessGone.h"

namespace {

class HeroPopPanel : public Behavior {
public:
    static constexpr UIScreen kScreen{"uiGainHeroPanel", "res/asset/common/json/uiGainHeroPanel.json", {.touch = true}};

    HeroPopPanel(Value gained, std::function<void()> closed) : gained_(std::move(gained)), closed_(std::move(closed)) {}

    void onEnter() override {
        onTap("Btn_OK", [this] { leave(); });
        get("Dim").onTouch(*this, [this](const Touch& touch) {
            if (touch.ended()) leave();
        });
        const int hero = gained_["SrcHeroID"].integer();
        switch (HeroGain(gained_["PopType"].integer())) {
            case HeroGain::Recruited:
                return showHero(hero);
            case HeroGain::Souls:
                showSouls(hero);
                say(punctuated(getTips("get_soul"), ':') + " " + HeroM::getDispName(hero) + getTips("onlysould"));
                get<RichText>("Words").newLine();
                return say(punctuated(getTips("numbers"), ':') + " " + gained_["HeroSoulNum"].text());
            case HeroGain::Completed:
                showHero(hero);
                get<RichText>("Words").newLine();
                return say(getTips("max_soul_hero"));
            case HeroGain::AlreadyOwned:
                return say(getTips("exist_hero_soul"));
            case HeroGain::ToAnother:
                return say(getTips("max_soul_other"));
        }
    }

private:
    void showHero(int hero) {
        const std::string path = ResM::getHeroImgPath(HeroM::getEnName(hero) + "_img");
        UICommModule::put(get("Picture"), std::make_unique<Sprite>(path));
        get<RichText>("Words").text(HeroM::getDispName(hero), ccs::outlined(26));
        cae::PlayJsonAnim("confetti", "burst", {.node = get("Confetti")});
    }
    void showSouls(int hero) {
        constexpr float kSize = 130;
        Node& place = get("Picture").add<Node>();
        place.setSize(Size{kSize, kSize});
        place.setPosition(get("Picture").size().center());
        UICommModule::put(place, UICommModule::createItemImg(hero));
    }
    void say(const std::string& text) { get<RichText>("Words").text(text, ccs::outlined(18)); }
    void leave() {
        const std::function<void()> closed = closed_;
        close();
        closed();
    }

    Value gained_;
    std::function<void()> closed_;
};

}  // namespace

void UICommModule::createHeroPopPanel(Owner& asks, const Value& gained, std::function<void()> closed) {
    SceneM::open<HeroPopPanel>(gained, unlessGone(asks, std::move(closed)));
}
