/*
 * Fills the screen that closes a fight against the boss. `onEnter` reads the last fight from
 * `BossSceneM::data()`: the title by whether the player fell, then the damage and what it earned.
 * After that it settles the fall and starts the movements. Nothing here listens for replies, so
 * the numbers of the fight have to be in the data before `show()` is called.
 */
#include "worldboss/UIBossBattleResultController.h"

#include "base/Text.h"
#include "battle/BattleM.h"
#include "engine/Digits.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "framework/ResM.h"
#include "framework/SceneM.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "worldboss/BossSceneM.h"

#include <algorithm>

namespace {

constexpr float kDigitsRoom = 426;
constexpr float kRowsApart = 60;
constexpr int kCrumbs = 5;

}  // namespace

bool UIBossBattleResultController::show() {
    return SceneM::openAnew<UIBossBattleResultController>() != nullptr;
}

void UIBossBattleResultController::onEnter() {
    const bool fell = BossSceneM::data().isPlayerDie;
    get("Image_Title_Success").setVisible(!fell);
    get("Image_Title_Failed").setVisible(fell);
    showDamage();
    showEarned();
    onBack("Button_Back", [] { NotificationCenter::postEvent(ExitCallBack{}); });
    tellServer();
    strike();
}

/// The sentence breaks at its number, which stands alone in large digits.
void UIBossBattleResultController::showDamage() {
    const BossWarData& war = BossSceneM::data();
    if (war.bossID != BossSceneM::kFirstBoss && war.bossID != BossSceneM::kHiddenBoss) return;
    const std::string damage = numberText(war.playerThisBattleDamage);
    const std::string sentence = getTips(war.bossID == BossSceneM::kFirstBoss ? "you_hurt_dargon" : "you_hurt_boss",
                                         {war.playerThisBattleDamage});
    // This relies on the sentence holding the number just as `numberText` writes it. For 1200,
    // what stands before "1200" and what follows it go to two labels. When it isn't found, the
    // whole sentence stands before the digits and nothing after them.
    const std::size_t at = sentence.find(damage);
    get<Label>("Label_Damage_Before").setText(trim(sentence.substr(0, at)));
    get<Label>("Label_Damage_Desc").setText(at == std::string::npos ? "" : trim(sentence.substr(at + damage.size())));
    Digits& digits = get<Digits>("Damage");
    digits.setText(damage);
    // Digits 852 wide are scaled by 426 / 852 = 0.5; narrow ones keep 1. The inner bound prevents
    // a division by zero.
    digits.setScale(std::min(1.0f, kDigitsRoom / std::max(digits.size().width, 1.0f)));
}

/// A reward that is missing leaves no gap.
void UIBossBattleResultController::showEarned() {
    const BossWarData& war = BossSceneM::data();
    // With 0 coins and 30 dragon souls `y` isn't lowered, so the second row takes the place of the
    // first. With both it is set 60 lower.
    float y = get("Coin").position().y;
    for (const auto& [row, count] :
         {std::pair("Coin", war.playerThisBattleCoin), {"DragonSoul", war.playerThisBattleDragonSoul}}) {
        Node& line = get(row);
        line.setVisible(count > 0);
        line.get<Label>("Label_Desc").setText(punctuated(getTips("str_worship_reward_tip"), ':'));
        line.get<Label>("Label_Num").setText(count);
        line.setY(y);
        if (count > 0) y -= kRowsApart;
    }
}

/// The wait for the revival begins now, when the fight has been watched.
void UIBossBattleResultController::tellServer() {
    const BossWarData& war = BossSceneM::data();
    // Without a fall there is nothing to settle. While the limit runs, the server is told; once it
    // is over, the fall is dropped here without a request.
    if (war.bossTotalHP <= 0 || !war.isPlayerDie) return;
    if (war.playerRebornCDLimit.running())
        NetController::sendMsg(msgid_P_OPBSWAREND_REQ);
    else
        BossSceneM::forgetFall();
}

void UIBossBattleResultController::strike() {
    if (BossSceneM::data().bossID == BossSceneM::kHiddenBoss)
        get<Sprite>("Struck").setPicture(res::picture("boss_hit_tyrant"));
    Node& flash = get("Flash");
    flash.run(sequence({fadeOut(0.25), hide()}));
    Node& boss = get("Struck");
    const Vec2 rest = boss.position();
    boss.setPosition(rest.x + 26, rest.y + 8);
    boss.setRotation(-6);
    boss.run(together({moveTo(0.7, rest).ease(Ease::ElasticOut, 0.6f), rotateTo(0.5, 0).ease(Ease::BackOut)}));
    Node& plaster = get("Plaster");
    plaster.run(together({rotateBy(2.2, 500), curveBy(2.2, {-60, 140}, {-220, 120}, {-420, -560})}));
    for (int i = 1; i <= kCrumbs; ++i) {
        Node& crumb = get(fmt::format("Crumb{}", i));
        // Read before the scale is set to 0, or the crumb would have no size to grow back to. The
        // first starts after 0.44 seconds, the fifth after 1.
        const float size = crumb.scale().x;
        crumb.setScale(0);
        crumb.run(sequence({delay(0.3 + 0.14 * i), scaleTo(0.25, size).ease(Ease::BackOut)}));
    }
}
