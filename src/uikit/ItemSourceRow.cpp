#include "dialogs/UISystemTips.h"
#include "framework/ccs.h"
#include "framework/functions.h"
#include "messages/Constants.h"
#include "uikit/InfoPanels.h"

namespace {

constexpr Color kWarning{0xc9, 0x2b, 0x3c};
constexpr float kLine = 304;  // the width of a place's name

}  // namespace

void UICommModule::showSource(Behavior& screen, Node& row, const ItemM::ItemSource& source,
                              std::function<void(int idx)> go) {
    const bool stronghold = !source.db.isNothing(), open = source.nFlag != G_DEF::INSTANCE_OPSTATE_LOCK;
    row.get("Go").setVisible(stronghold && open);
    row.get("Locked").setVisible(stronghold && !open);
    Label& left = row.get<Label>("Left");
    if (!stronghold) {
        RichText& text = row.get<RichText>("Place");
        text.text(source.path, ccs::plain(16, ccs::kInk));
        text.setY(row.size().height / 2);
        left.setText("");
        return;
    }
    const int idx = source.db["Idx"].integer();
    Node& line = row.attach(strongholdLine(idx));
    line.setAnchor(0, 0.5f);
    line.setPosition(row.get("Place").position());
    if (line.size().width > kLine) line.setScale(kLine / line.size().width);
    left.setText(
        open ? fmt::format("{} {}/{}", punctuated(getTips("str_last_times"), ':'), source.nCurNum, source.nToaNum)
             : getTips("str_donot_open"));
    if (!open) left.setColor(kWarning);
    screen.onTap(row, [open, idx, go = std::move(go)] {
        open ? go(idx) : UISystemTips::SystemTips(punctuated(getTips("str_level_donot_open"), '!'));
    });
}
