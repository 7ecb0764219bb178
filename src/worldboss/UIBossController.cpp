/*
 * Runs the screen over the boss's lobby. The buttons wired in `onAwake` mostly just send requests;
 * the listeners set in `onEnter` open the panels or refresh the numbers when the replies come. All
 * that is shown is read anew from `BossSceneM::data()` and `PlayerM`, so the screen keeps no state
 * of its own beyond the line being typed. `showComing` runs apart from `refresh`, on the event of
 * the countdown.
 */
#include "worldboss/UIBossController.h"

#include "base/Text.h"
#include "battle/BattleM.h"
#include "dialogs/UISystemTips.h"
#include "engine/Button.h"
#include "engine/EditBox.h"
#include "engine/Progress.h"
#include "framework/Audio.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "menu/TriggerGuideM.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "player/PlayerM.h"
#include "uikit/SendButton.h"
#include "uikit/UIScrollNoticeController.h"
#include "uikit/UITopPanel.h"
#include "worldboss/BossSceneM.h"
#include "worldboss/UIBossDamageRankController.h"
#include "worldboss/UIBossPrizeRuleController.h"
#include "worldboss/UIBossRebornController.h"
#include "worldboss/UIBossRuleController.h"

namespace {

constexpr const char* kMusic = "bgm_02";
// Measured in the units of `weightOf`: 50 units are 25 Han characters or 50 others.
constexpr int kLongestLine = 50, kHanWeight = 2;
constexpr float kWordsApart = 10, kWordsRoom = 316;

/// How long a line is for the server: Han characters, which take three bytes, count twice.
int weightOf(const std::string& text) {
    int weight = 0;
    for (std::size_t at = 0; at < text.size();) {
        // `nextCharacter` moves `at` behind one character, so the difference is its length in
        // bytes. Two Latin letters and one Han character weigh 1 + 1 + 2 = 4. A character of two
        // or four bytes counts once.
        const std::size_t begin = at;
        nextCharacter(text, at);
        weight += at - begin == 3 ? kHanWeight : 1;
    }
    return weight;
}

}  // namespace

void UIBossController::onAwake() {
    get<Label>("Label_Curr_Ranking").setText(getTips("current_rank"));
    EditBox& line = get<EditBox>("Edit_Chat");
    line.setLongest(kLongestLine);
    line.setPlaceholder(getTips("input_what_you_say"));
    onTap("Button_Rank", [] { NetController::sendMsg(msgid_P_OPBSSUPPORT_REQ); });
    onTap("Button_Rule", [] { NetController::sendMsg(msgid_P_OPBOSSWARTIMEPAGE_REQ); });
    onTap(
        "Button_Prize", [] { NetController::sendMsg(msgid_P_OPBOSSWARRULEPAGE_REQ); }, "SFX_003");
    onTap(
        "Button_Send", [this] { say(); }, "");
    greyWithoutText(*this, get<Button>("Button_Send"), line);
    line.onReturn(*this, [this] { say(); });
    UITopPanel::createMainMenu(root());
    onBack("BackBtn", [this] { leave(); });
    Audio::playMusic(kMusic);
}

void UIBossController::onEnter() {
    // The panels read their data when they open, so they are opened by the reply and not by the
    // tap, which would show them with what was known before.
    listen(msgid_P_OPBSSUPPORT_ACK, [] { SceneM::openAnew<UIBossDamageRankController>(); });
    listen(msgid_P_OPBOSSWARRULEPAGE_ACK, [] { SceneM::openAnew<UIBossPrizeRuleController>(); });
    listen(msgid_P_OPBOSSWARTIMEPAGE_ACK, [] { SceneM::openAnew<UIBossRuleController>(); });
    listen(msgid_P_GS_ROTATE_NTF, [] { SceneM::openAnew<UIScrollNoticeController>(); });
    listen(msgid_P_OPBSMAP_ACK, [this] { refresh(); });
    listen<BossComingTime>([this] { showComing(); });
    listen<PrepareBossFighting>([this] { prepareFight(); });
    SceneM::openAnew<UIScrollNoticeController>();
    every(1, [this] { refresh(); });
    // Fills the screen at once, without waiting for the timer or a reply.
    refresh();
}

void UIBossController::refresh() {
    refreshBoss();
    refreshPlayer();
    refreshMoney();
}

void UIBossController::refreshBoss() {
    const BossWarData& war = BossSceneM::data();
    Sprite& name = get<Sprite>("Image_Boss_Name");
    name.setVisible(war.bossID == BossSceneM::kFirstBoss || war.bossID == BossSceneM::kHiddenBoss);
    if (name.visible())
        name.setPicture(
            res::picture(war.bossID == BossSceneM::kFirstBoss ? "boss_dragon_name_cn" : "boss_qinglan_name_cn"));
    get<Label>("Label_Boss_Level").setText(fmt::format("LV:{}", war.bossLevel));
    // Life and percentage are separate numbers from the server. A boss without life is shown with
    // 0%, even if the percentage still says 1.
    const int percent = war.bossCurrHP <= 0 ? 0 : war.bossHPPercent;
    get<Progress>("ProgressBar_Boss_HP").setPercent(static_cast<float>(percent));
    get<Label>("Label_Boss_HP").setText(fmt::format("{}%", percent));
}

/// Caption, damage and rank follow each other on one line, which shrinks when it is too long.
void UIBossController::refreshPlayer() {
    const BossWarData& war = BossSceneM::data();
    get<Label>("Label_Curr_Damage").setText(war.playerCurrDamage);
    // The ranking between two wars is that of the last one, where he may have a rank without damage in this one.
    const int rank = war.playerCurrDamage > 0 ? war.playerDamageRanking : 0;
    get<Label>("Label_Curr_Ranking_Value")
        .setText(bracketed(rank > 0 ? getTips("di_ji_ming", {rank}) : getTips("not_in_list")));
    // The texts have to be set before this, because each label is placed by the widths of those
    // before it. Widths of 100, 150 and 130 give x = 410; without the last gap the line is 400
    // wide and is scaled by 316 / 400 = 0.79. A line within 316 keeps its size.
    float x = 0;
    for (const char* word : {"Label_Curr_Ranking", "Label_Curr_Damage", "Label_Curr_Ranking_Value"}) {
        Label& label = get<Label>(word);
        label.setX(x);
        x += label.size().width + kWordsApart;
    }
    get("Panel_Damage").setScale(std::min(1.0f, kWordsRoom / (x - kWordsApart)));
}

void UIBossController::refreshMoney() {
    get<Label>("Label_Gold_Num").setText(PlayerM::getDispCoin());
    get<Label>("Label_Gem_Num").setText(PlayerM::getDispGold());
    get<Label>("Label_DragonSoul_Num").setText(PlayerM::getNumDsc(BossSceneM::data().dragonSoulNum));
}

// An empty notice means that the boss is here: his level and his life are visible. Otherwise the
// notice takes their place, so the two are not seen together.
void UIBossController::showComing() {
    const std::string& notice = BossSceneM::data().bossComingNotify;
    get("Label_Boss_Level").setVisible(notice.empty());
    get("Image_Progress_Bg").setVisible(notice.empty());
    get("Label_Coming").setVisible(!notice.empty());
    get<Label>("Label_Coming").setText(notice);
}

/// The player sees his own words when the server tells them to everybody.
void UIBossController::say() {
    EditBox& line = get<EditBox>("Edit_Chat");
    const int weight = weightOf(line.text());
    if (weight == 0) return UISystemTips::SystemTips(punctuated(getTips("cannot_sent_blank_msg"), '.'));
    // 24 Han characters and three Latin letters weigh 51 and are refused. The line is cleared
    // after sending and not here, so the player can shorten what he wrote.
    if (weight > kLongestLine)
        return UISystemTips::SystemTips(joined(
            getTips("msg_too_big"), ',', getTips("donot_exceed_text", {kLongestLine / kHanWeight, kLongestLine})));
    NetController::sendMsg(msgid_P_OPBOSSMAPPLAYERSPEAK_REQ, {{"Content", line.text()}});
    line.setText("");
}

void UIBossController::prepareFight() {
    // The wait matters while there is a boss to beat. Then the panel for the revival opens, and it
    // sends the same request for a fight once the player has paid. Otherwise the request goes out
    // at once and the server answers it.
    if (BossSceneM::data().playerRebornCD.running() && BossSceneM::CanBeatBoss())
        return void(SceneM::openAnew<UIBossRebornController>());
    BattleM::request(msgid_P_OPBSWAR_REQ);
}

/// The main city opens what the player came from, so the way back is left to it.
void UIBossController::leave() {
    TriggerGuideM::triggerfuncGuide();
    NetController::sendMsg(msgid_P_OPBOSSOUTMAP_REQ, {{"Ext", 0}}, false);
    SceneM::run("mainScene");
}
