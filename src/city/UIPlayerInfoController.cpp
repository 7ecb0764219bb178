#include "city/UIPlayerInfoController.h"

#include "catalogue/HeroM.h"
#include "catalogue/Rows.h"
#include "engine/Button.h"
#include "engine/CheckBox.h"
#include "engine/ListView.h"
#include "framework/Audio.h"
#include "framework/ObjectFactory.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/Confirmation.h"
#include "uikit/UICommModule.h"

namespace {

constexpr int kPages = 3;
constexpr float kSwipe = 100;     // a longer way of the finger turns the page
constexpr double kSlide = 0.2;    // seconds
constexpr int kAttempts = 3;      // that the list tells of each chapter
constexpr int kStrongholds = 10;  // in a chapter; the last one is the boss's

/// The labels of the values, and their names in the block `BTAttr2`.
constexpr std::pair<const char*, const char*> kValues[] = {
    {"Label_Attack", "Attack"},     {"Label_Speed", "Speed"},   {"Label_Hit", "Hit"},
    {"Label_Crit", "Crit"},         {"Label_Break", "Break"},   {"Label_HP", "HP"},
    {"Label_Dodge", "Dodge"},       {"Label_DeCrit", "DeCrit"}, {"Label_Block", "Block"},
    {"Label_Pdefense", "Pdefense"},
};

/// Gives the head of the boss who ends the chapter; his helpers fight beside him.
std::string bossOf(int chapter) {
    static const RowsByColumn strongholds("instanceprop", "Idx");
    const Value& row = strongholds[chapter * kStrongholds];
    for (int place = 6; place > 0; --place)
        if (const int monster = row[fmt::format("Group3_FmtIdx{}_MonsterID", place)].integer();
            HeroM::isBoss(HeroM::getMonsterDB(monster)))
            return HeroM::getIcon2Path(monster);
    return {};
}

}  // namespace

UIPlayerInfoController::UIPlayerInfoController(Value player)
    : player_(std::move(player)), socType_(player_["SocType"].integer(Stranger)) {}

void UIPlayerInfoController::onEnter() {
    showChapters();
    showPlayer();
    showRelation();
    showPage(page_);
    wireButtons();
    wireTouches();
}

void UIPlayerInfoController::showPlayer() {
    const std::string guild = player_["FacName"].text();
    get<Label>("Label_Name").setText(player_["DispName"].text());
    get<Label>("LabelAtlas_Level").setText(player_["Level"].text());
    get<Label>("Label_Faction").setText(guild.empty() ? getTips("none") : guild);
    get<Label>("LabelAtlas_Rank").setText(player_["Rank"].text());
    for (const auto& [label, value] : kValues) get<Label>(label).setText(player_["BTAttr2"][value].text());
    auto& captain =
        get("Figure").attach(ObjectFactory::newArmature(HeroM::getAnimationName(player_["CHeroID"].integer())));
    animationOf(captain).play("stand", WrapMode::Loop);
}

void UIPlayerInfoController::showRelation() {
    if (socType_ == Applicant) get("Button_Relation_Pass").setVisible(true);
    if (socType_ == Applicant) get<Button>("Button_Relation").setCaption(getTips("拒绝"));
    if (socType_ == Friend) get<Button>("Button_Relation").setCaption(getTips("绝交"));
}

void UIPlayerInfoController::showChapters() {
    const int open = (PlayerM::getNIID() + kStrongholds - 1) / kStrongholds;
    get<ListView>("ListView_Chapter").fill(open, [this](Node& cell, int index) {
        const int chapter = index + 1;
        cell.get<Label>("Chapter").setText(getTips("chapter", {getTips(fmt::format("chapter{}", chapter))}));
        cell.get<Label>("LabelAtlas_Num").setText(kAttempts);
        if (const std::string boss = bossOf(chapter); !boss.empty())
            UICommModule::put(cell.get("Icon"), std::make_unique<Sprite>(boss));
        onTap(cell, [] {});  // the sound of the tap
    });
}

void UIPlayerInfoController::showPage(int page) {
    if (page < 1 || page > kPages) return;
    page_ = page;
    for (int i = 1; i <= kPages; ++i) {
        get(fmt::format("Page{}Panel", i)).setVisible(i == page);
        get<CheckBox>(fmt::format("Button_Point{}", i)).setSelected(i == page);
    }
    get("ImageView_Left").setEnabled(page > 1);
    get("ImageView_Right").setEnabled(page < kPages);
}

void UIPlayerInfoController::slideChapters(bool out) {
    if (out == chaptersOut_) return;
    chaptersOut_ = out;
    Node &chapters = get("ImageView_ChapterBg"), &card = get("Card");
    chapters.setVisible(out);
    const float aside = chapters.size().width / 2;
    card.run(moveBy(kSlide, {out ? -aside : aside, 0}));
}

void UIPlayerInfoController::wireButtons() {
    onTap("Button_Relation", [this] {
        if (socType_ == Friend) askToPart();
    });
    onTap("Button_Chat", [this] {
        PrivateChat wish{player_["DispName"].text(), player_["PlayerID"].text()};
        close();
        NotificationCenter::postEvent(std::move(wish));
    });
    onTap("Button_Team", [this] { slideChapters(true); });
    for (const char* soundOnly : {"Button_Relation_Pass", "Button_Fight", "Button_Tower"}) onTap(soundOnly, [] {});
    onTap("ImageView_Left", [this] { showPage(page_ - 1); });
    onTap("ImageView_Right", [this] { showPage(page_ + 1); });
}

void UIPlayerInfoController::wireTouches() {
    get("Dim").onTouch(*this, [this](const Touch& touch) {
        if (!touch.began()) return;
        Audio::playSound("SFX_002");
        close();
    });
    get("ImageView_InfoBg").onTouch(*this, [this](const Touch& touch) {
        if (touch.began()) Audio::playSound("SFX_002");
        if (touch.began() && chaptersOut_) return slideChapters(false);
        if (!touch.ended()) return;
        const float way = touch.at.x - touch.start.x;
        if (std::abs(way) > kSwipe) showPage(way > 0 ? page_ - 1 : page_ + 1);
    });
}

void UIPlayerInfoController::askToPart() {
    Confirmation(*this, getTips("你真的要这么绝情吗？"), [this] {
        listen(msgid_P_DEL_FRIEND_ACK, [this](const Value& reply) {
            const std::string friendId = player_["PlayerID"].text();
            close();
            if (reply["ErrCode"].integer() == 0) NotificationCenter::postEvent(DeleteFriend{friendId});
        });
        NetController::sendMsg(msgid_P_DEL_FRIEND_REQ, {{"PlayerID", player_["PlayerID"]}});
    });
}
