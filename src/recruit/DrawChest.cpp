#include "recruit/DrawChest.h"

#include "effects/CADrawHero.h"
#include "player/PlayerM.h"

const DrawChest kCoinChest{.package = 1,
                           .buyType = 0,
                           .money = RewardEntry::Coins,
                           .single = DrawMgr::CoinSingle,
                           .ten = DrawMgr::CoinTen,
                           .singleShow = "UICoinOneLottery",
                           .tenShow = "UICoinTenLottery",
                           .picture = "Img_Icon1",
                           .toRight = "m_ImgTen",
                           .toLeft = "m_ImgGold",
                           .open = [](Node& layer) -> Node& { return CADrawHero::openBox(layer); },
                           .alwaysLight = true,
                           .endsGuide = false,
                           .free = DrawMgr::getCoinInfo,
                           .balance = PlayerM::getCoin};

const DrawChest kGemChest{.package = 2,
                          .buyType = 1,
                          .money = RewardEntry::Gems,
                          .single = DrawMgr::GemSingle,
                          .ten = DrawMgr::GemTen,
                          .singleShow = "UIGoldOneLottery",
                          .tenShow = "UIGoldTenLottery",
                          .picture = "Img_Icon2",
                          .toRight = "m_ImgOne",
                          .toLeft = "m_ImgGoldTen",
                          .open = CADrawHero::openGoldBox,
                          .alwaysLight = false,
                          .endsGuide = true,
                          .free = DrawMgr::getGoldInfo,
                          .balance = PlayerM::getGold};

const DrawChest& chestOf(DrawMgr::DrawType type) {
    return type == DrawMgr::GemSingle || type == DrawMgr::GemTen ? kGemChest : kCoinChest;
}
