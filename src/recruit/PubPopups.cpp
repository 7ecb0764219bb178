#include "recruit/PubPopups.h"

#include "catalogue/AttribM.h"
#include "catalogue/HeroM.h"
#include "db/DB.h"
#include "engine/Progress.h"
#include "engine/RichText.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kPerChapter = 10, kChapters = 10;

struct Growth {
    int attribute;
    const char* column;
};
constexpr Growth kGrowth[] = {{AttribM::Attack, "AttackGrowRate"},
                              {AttribM::HP, "HPGrowRate"},
                              {AttribM::Pdefense, "PDefenseGrowRate"},
                              {AttribM::Mdefense, "MDefenseGrowRate"},
                              {AttribM::Speed, "SpeedGrowRate"}};

void writeName(Node& place, const PubHero& hero) {
    auto line = std::make_unique<RichText>();
    line->text(HeroM::getDispName(hero.HeroID) + " ", ccs::outlined(22, ccs::COLOR_G_CREAM_COLOURED))
        .picture(ResM::getHeadIconPath(fmt::format("careerid_0{}", HeroM::getCareerID(hero.HeroID))), 0.8f);
    UICommModule::put(place, std::move(line));
}

/// How a hero comes to the pub who hasn't come yet.
void tellWay(RichText& words, const PubHero& hero) {
    const auto plain = [](const char* key) { return getTips(key); };
    const int stronghold = hero.dbPos()["UnlockInstanceID"].integer();
    const int chapter = (stronghold + kPerChapter - 1) / kPerChapter;
    const Value& row = DB::getTable("instanceprop").find("Idx", stronghold);
    if (chapter < 1 || chapter > kChapters || row.isNothing()) {
        words.text(plain("英雄尚未开放，敬请期待"), ccs::plain(17, ccs::kInk));
        return;
    }
    words.text(plain("三星通关"), ccs::plain(17, ccs::kInk))
        .text(getTips("普通副本第%s章%s", {getTips(fmt::format("chapter{}", chapter)), getDispText(row, "Name")}),
              ccs::plain(17, ccs::kNumberInk))
        .newLine()
        .text(plain("或者通过"), ccs::plain(17, ccs::kInk))
        .text(plain("打听"), ccs::plain(17, ccs::kNumberInk));
}

void tellState(RichText& words, const PubHero& hero) {
    if (!hero.Pos) {
        const bool enough = hero.SoulNum >= hero.soulsNeeded();
        if (hero.Lock && !enough) return tellWay(words, hero);
        words.text(getTips(enough ? "魂魄已经够了" : "好感度不足"), ccs::plain(17, ccs::kInk))
            .newLine()
            .text(getTips(enough ? "请到英雄列表招募" : "无法为您效力"), ccs::plain(17, ccs::kInk));
        return;
    }
    const int bonus = DB::getTable("heropubbaseprop")[1][fmt::format("IntimateIncRate{}", hero.Star)].integer();
    words.text(captioned(getTips("亲密度"), ""), ccs::plain(17, ccs::kInk))
        .text(std::to_string(hero.Star) + " ", ccs::plain(17, ccs::kNumberInk))
        .picture(res::common("pub_star"), 0.8f)
        .newLine()
        .text(getTips("全属性加成") + " ", ccs::plain(17, ccs::kInk))
        .text(fmt::format("+{}%", bonus), ccs::plain(17, ccs::kNumberInk));
}

}  // namespace

void fillHeroInfo(Node& window, const PubHero& hero) {
    writeName(window.get("Img_Name"), hero);
    int number = 0;
    for (const auto& [attribute, column] : kGrowth) {
        Node& row = window.get(fmt::format("Growth{}", ++number));
        const int rate = hero.dbPos()[column].integer();
        row.get<Sprite>("Sign").setPicture(ResM::getAttrIconPath(attribute));
        row.get<Label>("Name").setText(AttribM::getAttribDispName(attribute));
        row.get<Progress>("Bar").setPercent(static_cast<float>(rate));
        row.get<Label>("Rate").setText(fmt::format("{}%", rate));
    }
    Node& skills = window.get("SV_Skill");
    skills.removeChildren();
    const std::vector<int> known = HeroM::getHeroSkillList(hero.HeroID);
    const float apart = skills.size().width / static_cast<float>(std::max<std::size_t>(known.size(), 1));
    for (std::size_t i = 0; i < known.size(); ++i) {
        Sprite& icon = skills.add<Sprite>(ResM::getSkillIconPath(known[i]));
        icon.setPosition(apart * (static_cast<float>(i) + 0.5f), skills.size().height / 2);
        icon.setSize(Size{56, 56});
    }
    RichText& words = window.get<RichText>("State");
    words.clear();
    tellState(words, hero);
}

void fillGainedHero(Node& window, const PubHero& hero) {
    writeName(window.get("Img_Name"), hero);
    UICommModule::put(window.get("Panel_Hero"),
                      std::make_unique<Sprite>(ResM::getHeroImgPath(HeroM::getEnName(hero.HeroID) + "_img")));
    UICommModule::showStars(window.get("Star"), hero.Color, 30);
}
