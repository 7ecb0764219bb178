#include "catalogue/EquipM.h"
#include "catalogue/HeroM.h"
#include "catalogue/ItemM.h"
#include "catalogue/RuneM.h"
#include "catalogue/SkillM.h"
#include "config/GlobalConfig.h"
#include "dialogs/UISystemTips.h"
#include "engine/Layers.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "uikit/Money.h"
#include "uikit/SkillText.h"
#include "uikit/TipBox.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kPriority = -195;  // before every screen, behind the waiting layer and the dialog
constexpr float kNarrow = 300, kWide = 360, kSkill = 410;

std::string line(const std::string& name, const std::string& value) {
    return punctuated(name, ':') + " " + value;
}

/// What a reward is, in words.
struct Words {
    std::string name, description;
    Color color{};
};

Words wordsOf(const RewardEntry& reward) {
    const int kind = reward.kind.value_or(0);
    if (const Money* money = moneyOf(kind)) return {getTips(money->name), getTips(money->description)};
    if (kind == RewardEntry::Rune) return {RuneM::getName(reward.id), getDispText(RuneM::getDB(reward.id), "Dsc")};
    const bool isThing = kind == RewardEntry::Item || kind == RewardEntry::ItemOrHero || kind == RewardEntry::Souls ||
                         kind == RewardEntry::Hero;
    const int id = isThing ? reward.id : kind;
    if (ItemM::getTypeById(id) == ItemM::Nothing) return {};
    if (ItemM::getTypeById(id) == ItemM::Thing)
        return {ItemM::getChinaName(id), ItemM::getChinaDesc(id), ItemM::getColorById(id)};
    const bool souls = kind != RewardEntry::Hero && reward.chip.value_or(true);
    return {ItemM::getChinaName(id, souls), ItemM::getChinaDesc(id, souls)};
}

/// The id of the thing that a reward is; 0 for money, runes and heroes.
int thingIn(const RewardEntry& reward) {
    const int kind = reward.kind.value_or(0);
    const int id = kind == RewardEntry::Item || kind == RewardEntry::ItemOrHero ? reward.id : kind;
    return id > RewardEntry::TalentPoints && ItemM::getTypeById(id) == ItemM::Thing ? id : 0;
}

void addAttributes(TipBox& box, int equipment) {
    for (const auto& [attribute, value] : EquipM::getEquipBaseAttr(equipment))
        box.addLine(line(AttribM::getAttribDispName(attribute), fmt::format("+{}", value)), 15, ccs::kGain);
}

std::unique_ptr<TipBox> rewardBox(const RewardEntry& reward, float width) {
    auto box = std::make_unique<TipBox>(width);
    box->setPicture(UICommModule::createImgByParams(reward));
    const Words words = wordsOf(reward);
    box->addLine(words.name, 19, words.color);
    return box;
}

std::unique_ptr<TipBox> ownedBox(const RewardEntry& reward, std::optional<int> had) {
    auto box = rewardBox(reward, kWide);
    const int thing = thingIn(reward);
    if (thing && !ItemM::isItem(thing)) addAttributes(*box, thing);
    if (had)
        box->addLine(getTips("had_before") + std::to_string(*had) + getTips("numitemtip"), 16, ccs::kQuiet);
    else if (const int level = thing ? ItemM::getUseLvById(thing) : 0)
        box->addLine(line(getTips("use_level"), std::to_string(level)), 16, ccs::kQuiet);
    box->addText(wordsOf(reward).description, 16);
    return box;
}

std::unique_ptr<TipBox> priceBox(const RewardEntry& reward) {
    auto box = rewardBox(reward, kNarrow);
    const int thing = thingIn(reward), price = thing ? ItemM::getMoneyById(thing) : 0;
    if (price > 0) {
        auto line = std::make_unique<RichText>();
        line->picture(res::common("comm_gold"), 0.75f).text(fmt::format(" {}", price), ccs::outlined(17));
        box->addLine(std::move(line));
    } else {
        box->addLine(getTips("cannot_sell"), 15, ccs::kQuiet);
    }
    box->addText(wordsOf(reward).description, 15, ccs::kQuiet);
    return box;
}

std::unique_ptr<Node> starsInRow(int count) {
    constexpr float kStar = 18;
    count = std::min(count, UICommModule::kMostShownStars);
    auto row = std::make_unique<Node>();
    row->setSize(Size{kStar * static_cast<float>(count), kStar});
    for (int i = 0; i < count; ++i) {
        Sprite& star = row->add<Sprite>(res::common("comm_stars"));
        star.setSize(Size{kStar, kStar});
        star.setPosition(kStar * (static_cast<float>(i) + 0.5f), kStar / 2);
    }
    return row;
}

std::unique_ptr<TipBox> heroBox(const HeroLook& hero, bool boss) {
    const Value& row = HeroM::getDBByID(hero.id);
    const bool monster = !HeroM::isHero(hero.id);
    const int level = monster || boss ? row["Level"].integer() : std::max(hero.level, 1);
    const int step = monster ? row["Step"].integer() : boss ? row["Color"].integer() : hero.color;
    auto box = std::make_unique<TipBox>(kNarrow);
    auto head = std::make_unique<Sprite>(HeroM::getIcon2Path(hero.id));
    if (boss) {
        Sprite& mark = head->add<Sprite>(res::common("comm_bossMark"));
        mark.setName("BossMark ");
        mark.setPosition(head->size().width - 20, 20);
    }
    box->setPicture(std::move(head));
    box->addLine(HeroM::getDispName(hero.id, monster ? 0 : step), 19, HeroM::getLevelColor(step));
    if (level > 0) box->addLine(fmt::format("LV: {}", level), 15);
    if (const int stars = hero.star > 0 ? hero.star : row["Star"].integer()) box->addLine(starsInRow(stars));
    box->addText(HeroM::getDispDsc(hero.id), 15, ccs::kQuiet);
    return box;
}

std::unique_ptr<Node> elementLine(const std::string& caption, const ElementCounts& balls) {
    auto row = std::make_unique<RichText>();
    if (!caption.empty()) row->text(caption + " ", ccs::outlined(16, ccs::kGold, 1.6f));
    for (const RuneElementID element : kRuneElements)
        for (int i = 0; i < balls[element]; ++i)
            row->picture(res::picture("rune_slot_" + RuneM::getElementName(element)), 0.5f);
    return row;
}

std::unique_ptr<TipBox> skillBox(int skillId, int level, double attack) {
    auto box = std::make_unique<TipBox>(kSkill);
    box->setPicture(std::make_unique<Sprite>(ResM::getSkillIconPath(skillId)));
    box->addLine(SkillM::getDispName(skillId), 22, ccs::kGain);
    box->addLine(fmt::format("LV: {}", level), 17, ccs::kGold);
    const int element = SkillM::getDB(skillId)["DropRuneEle"].integer();
    if (element > 0 && RuneM::isOpenRune()) {
        ElementCounts one;
        one[static_cast<RuneElementID>(element)] = 1;
        box->addLine(elementLine(punctuated(getTips("str_fire_can_get"), ':'), one));
    }
    box->addText(SkillM::getDispDesc(skillId), 17);
    box->addText(skillText(SkillM::getHurtDsc(skillId, attack, level), box->room(), 17, ccs::kGain));
    return box;
}

std::unique_ptr<TipBox> runeBox(int runeId, int level) {
    auto box = std::make_unique<TipBox>(kWide);
    box->setPicture(std::make_unique<Sprite>(ResM::getRuneIconPath(runeId)));
    box->addLine(RuneM::getName(runeId), 22);
    box->addLine(fmt::format("LV: {}", level), 17);
    box->addLine(elementLine("", RuneM::getNeed(runeId)));
    const Value& row = RuneM::getDB(runeId);
    box->addText(getDispText(row, "Dsc"), 16, ccs::kQuiet);
    box->addText(getTips("cool_times", {row["CDRoundNum"]}), 16, ccs::kGold);
    box->addText(RuneM::getunitRuneParam(runeId, level).hurtValueDsc, 16, ccs::kGain);
    return box;
}

/// Something that shows a box when it is tapped.
struct Explained {
    Handle tap;
    Ref<Node> touched, screen;
    std::function<void()> show;

    bool isAt(Vec2 at, const Node& open) const {
        const bool related = screen && (screen->isInside(open) || open.isInside(*screen));
        return tap.running() && related && touched && touched->shown() && touched->enabled() && touched->hit(at);
    }
};
std::vector<Explained> explained;

/// Keeps a box on the screen until the player touches the screen beside it, or anywhere, or until another screen covers
/// this one. A tap on something else that explains itself shows the box of that.
class TipLayer : public TouchLayer {
public:
    TipLayer(std::unique_ptr<TipBox> box, Vec2 at, bool centred, bool anywhere, Node& touched, Node& screen)
        : TouchLayer(kPriority, true) {
        setName("Tip");
        setZ(Opening::kOverWindows);
        TipBox& shown = attach(std::move(box));
        shown.layOut();
        shown.standBeside(fromWorld(at), centred);
        setSize(SceneM::curScene().size());
        setAnchor(0, 0);
        onTouch(*this, [this, &shown, own = Ref<Node>(touched), screen = Ref<Node>(screen)](const Touch& touch) {
            if (!touch.ended()) return;
            Audio::playSound("SFX_002");
            remove();
            if (!screen || shown.hit(touch.at)) return;
            const auto next = std::ranges::find_if(
                explained, [&](const Explained& one) { return !(one.touched == own) && one.isAt(touch.at, *screen); });
            if (next != explained.end()) std::function(next->show)();
        });
        if (anywhere) shown.setTouchable(false);
        NotificationCenter::listen<ScreensCovered>(*this, [this] { remove(); });
    }
};

/// Shows a box while a finger rests on the node.
class HeldTip : public Behavior {
public:
    explicit HeldTip(std::function<std::unique_ptr<TipBox>()> make) : make_(std::move(make)) {}
    void onAwake() override {
        root().onTouch(*this, [this](const Touch& touch) {
            if (touch.began()) {
                TipBox& box = SceneM::curScene().attach(make_());
                box_ = box;
                box.setName("Tip");
                box.setZ(Opening::kOverWindows);
                box.layOut();
                box.standBeside(root().toWorld({root().size().width, root().size().height}));
            }
            if (!touch.ended() && !touch.cancelled()) return;
            Audio::playSound("SFX_002");
            hide();
        });
    }
    void onExit() override { hide(); }

private:
    void hide() {
        if (box_) box_->remove();
    }

    std::function<std::unique_ptr<TipBox>()> make_;
    Ref<Node> box_;
};

using BoxMaker = std::function<std::unique_ptr<TipBox>()>;

Handle onTapShow(Behavior& screen, Node& touched, BoxMaker make, bool centred, bool anywhere) {
    const auto show = [&screen, &touched, make = std::move(make), centred, anywhere] {
        const Vec2 at = touched.worldCenter();
        SceneM::curScene().attach(std::make_unique<TipLayer>(make(), at, centred, anywhere, touched, screen.root()));
    };
    const Handle tap = screen.onTap(touched, show);
    std::erase_if(explained, [](const Explained& one) { return !one.tap.running(); });
    explained.push_back({tap, touched, screen.root(), show});
    return tap;
}

void whileHeldShow(Node& touched, BoxMaker make) {
    if (HeldTip* before = getComponent<HeldTip>(touched, "HeldTip")) before->remove();
    addComponentAs<HeldTip>(touched, "HeldTip", std::move(make));
}

}  // namespace

std::string UICommModule::nameOf(const RewardEntry& reward) {
    const bool ofHero = reward.kind == RewardEntry::Experience && reward.id != 0;
    return ofHero ? getTips("get_exp") : wordsOf(reward).name;
}

void UICommModule::showAwardInfo(const std::vector<RewardEntry>& gained, const std::string& lead) {
    std::string list;
    for (const RewardEntry& reward : gained) {
        const std::string name = nameOf(reward);
        if (name.empty()) continue;
        const std::string gain = fmt::format("{} × {}", name, reward.count);
        list = list.empty() ? gain : joined(list, ',', gain);
    }
    if (list.empty() && lead.empty()) return;
    UISystemTips::addTips(lead.empty() ? captioned(getTips("engetrewardtip"), list) : lead + list);
}

Handle UICommModule::explain(Behavior& screen, Node& touched, const RewardEntry& reward, std::optional<int> had) {
    return onTapShow(
        screen, touched, [reward, had] { return ownedBox(reward, had); }, false, false);
}

Handle UICommModule::explainPrice(Behavior& screen, Node& touched, const RewardEntry& reward) {
    return onTapShow(
        screen, touched, [reward] { return priceBox(reward); }, false, true);
}

Handle UICommModule::explainHero(Behavior& screen, Node& touched, const HeroLook& hero, bool boss) {
    return onTapShow(
        screen, touched, [hero, boss] { return heroBox(hero, boss); }, !boss && HeroM::isHero(hero.id), true);
}

void UICommModule::explainSkill(Behavior&, Node& touched, int skillId, int level, double attack) {
    whileHeldShow(touched, [=] { return skillBox(skillId, level, attack); });
}

void UICommModule::explainRune(Behavior&, Node& touched, int runeId, int level) {
    whileHeldShow(touched, [=] { return runeBox(runeId, level); });
}
