#include "uikit/FriendDialog.h"

#include "base/Text.h"
#include "catalogue/HeroM.h"
#include "dialogs/UISystemTips.h"
#include "engine/Label.h"
#include "engine/Layout.h"
#include "framework/ResM.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/MsgID.h"
#include "network/NetController.h"
#include "uikit/UICommModule.h"

using UICommModule::FriendQuestion;

namespace {

constexpr int kZ = 3333;

struct Look {
    const char *title, *text;  // no text: the player's card
    bool onlyOk;
};
const Look& lookOf(FriendQuestion question) {
    static constexpr Look kLooks[] = {
        {"confirm_addFriend_title_cn", nullptr, false},
        {"failAdd_friend_title_cn", "str_cannot_add_more", true},
        {"delete_friend_title_cn", "str_sure_delete_fri", false},
        {"addFriend_title_cn", "str_sure_add_fri", false},
        {"failAdd_friend_title_cn", "str_donot_search_input", true},
        {"delete_friend_title_cn", "str_sure_add_stranger", false},
    };
    return kLooks[static_cast<int>(question) - 1];
}

std::function<std::optional<PlayerCard>(const std::string&)>& knownPlayers() {
    static std::function<std::optional<PlayerCard>(const std::string&)> known;
    return known;
}

class FriendDialog : public Behavior {
public:
    FriendDialog(std::string playerId, FriendQuestion question, std::function<void(bool)> answer)
        : playerId_(std::move(playerId)), look_(lookOf(question)), answer_(std::move(answer)) {}

    void onEnter() override {
        get<Sprite>("Title").setPicture(getLanguagePath(res::common(look_.title)));
        onTap(
            "OkBtn", [this] { answer(true); }, "");
        onTap(
            "CancelBtn", [this] { answer(false); }, "");
        if (look_.onlyOk) {
            get("CancelBtn").setVisible(false);
            get("OkBtn").setX(root().size().width / 2);
        }
        if (look_.text) {
            const std::string text = getTips(look_.text);
            get<Label>("Label_Prompt").setText(look_.onlyOk ? text : punctuated(text, '?'));
        } else {
            showPlayer();
        }
    }

private:
    void showPlayer() {
        if (knownPlayers())
            if (const std::optional<PlayerCard> known = knownPlayers()(playerId_)) return showCard(*known);
        on(msgid_P_GET_PLAYER_INFO_ACK, [this](const Reply& reply) {
            if (reply["PlayerIF"].isObject()) showCard(PlayerCard::read(reply["PlayerIF"]));
        });
        NetController::sendMsg(msgid_P_GET_PLAYER_INFO_REQ, {{"PlayerID", Value(playerId_).number()}});
    }
    void showCard(const PlayerCard& player) { UICommModule::put(get("Card"), UICommModule::createFriendIcon(player)); }
    void answer(bool ok) {
        const std::function<void(bool)> tell = answer_;
        root().remove();
        tell(ok);
    }

    std::string playerId_;
    const Look& look_;
    std::function<void(bool)> answer_;
};

Label& addLine(Node& card, std::string text, TextStyle style, Vec2 at) {
    Label& line = card.add<Label>(std::move(text), std::move(style));
    line.setAnchor(0, 0.5f);
    line.setPosition(at);
    return line;
}

}  // namespace

PlayerCard PlayerCard::read(const Value& player) {
    const std::string name = player["DispName"].text();
    return {.name = name.empty() ? player["PlayerID"].text() : oneLine(name),
            .level = player["FLevel"].integer(),
            .vip = player["FVip"].integer(),
            .power = player["FPower"].integer(),
            .rank = player["FRank"].integer(),
            .captain = player["CHeroID"].integer()};
}

std::unique_ptr<Node> UICommModule::createFriendIcon(const PlayerCard& player) {
    constexpr float kHead = 84, kText = 104;
    auto card = std::make_unique<Node>();
    card->setSize(Size{370, 92});
    Sprite& head = card->add<Sprite>(HeroM::getIcon2Path(player.captain));
    head.setSize(Size{kHead, kHead});
    head.setPosition(50, 46);
    Sprite& vip = card->add<Sprite>(res::common("comm_vip"));
    vip.setName("Vip");
    vip.setPosition(50, 10);
    showVip(vip, player.vip);

    const Label& name = addLine(*card, player.name, ccs::plain(19, ccs::kInk), {kText, 72});
    addLine(*card, fmt::format("(Lv {})", player.level), ccs::plain(17, ccs::kGainInk),
            {kText + name.size().width + 5, 72});
    const std::string rank = player.rank > 0 ? std::to_string(player.rank) : getTips("not_in_list");
    addLine(*card, fmt::format("{}: {}", getTips("fighting_value"), player.power), ccs::plain(16, ccs::kQuietInk),
            {kText, 44});
    addLine(*card, fmt::format("{}: {}", getTips("str_ranking"), rank), ccs::plain(16, ccs::kQuietInk), {kText, 20});
    return card;
}

void UICommModule::createFriendDialog(Behavior& screen, const std::string& playerId, std::function<void(bool)> answer,
                                      FriendQuestion question) {
    if (Node* before = screen.find("FriendDialog")) before->remove();
    std::unique_ptr<Node> window = layout::read(res::of("common", "json", "friendDialog"));
    if (!window) return;
    Node& dialog = screen.root().attach(std::move(window));
    dialog.setName("FriendDialog");
    dialog.setZ(kZ);
    addComponent<FriendDialog>(dialog, playerId, question, std::move(answer));
}

void UICommModule::offerFriendship(Behavior& screen, const std::string& playerId) {
    if (!knownPlayers()) return;
    createFriendDialog(screen, playerId, [&screen, playerId](bool ok) {
        if (!ok) return;
        screen.once(msgid_P_SEND_FRIEND_APPLY_ACK, [] { UISystemTips::SystemTips("str_fri_adding"); });
        NetController::sendMsg(msgid_P_SEND_FRIEND_APPLY_REQ, {{"PlayerID", Value(playerId).number()}});
    });
}

void UICommModule::setKnownPlayers(std::function<std::optional<PlayerCard>(const std::string&)> known) {
    knownPlayers() = std::move(known);
}
