// The market with something to sell.
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/stall/StallBagItemPageCell.h"
#include "gamecore/modules/stall/StallBuyView.h"
#include "gamecore/modules/stall/StallEvents.h"
#include "gamecore/modules/stall/StallFilterPanel.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/stall/StallPriceView.h"
#include "gamecore/ui/PageTableview.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/stall.h"

namespace {

// The player's id for these views; offer 3 is given to him, so that one of his own is among the
// others.
constexpr int kMe = 7;

p_stall_goods offer(int64_t id, int type, int64_t price) {
    const auto* item = gameconfig::itemVO[type];
    const int num = item && item->diejiaNum > 1 ? 99 : 1;  // what is worn lies in no piles
    p_goods goods{.id = id, .typeid_ = type, .num = num, .name = item ? std::string(item->name) : ""};
    // The end comes 7000 sooner with each id: offer 1 has 83000 left and offer 12 has 6000. From
    // 13 on it would lie in the past, which does not matter to fillBag, since that takes only the
    // detail.
    return {id, id == 3 ? kMe : 9, goods, price, num, GameGlobal().serverTime + 90000 - id * 7000};
}
std::vector<p_stall_goods> offers(int count) {
    constexpr int kTypes[] = {1011107, 1021019, 601011, 801034, 1012105, 20041303, 8031001, 2990103, 1033006, 2830005};
    std::vector<p_stall_goods> all;
    // Prices grow with the square, from 137 for the first to 13700 for the tenth, so short and
    // long numbers are both seen. The types repeat after ten.
    for (int i = 1; i <= count; ++i) all.push_back(offer(i, kTypes[i % 10], i * i * 137));
    // Gives the last one both additions to its name. The check is needed because back() of an
    // empty vector is undefined.
    if (count) all.back().detail.shenhua_level = 3, all.back().detail.ronglian = 2;
    return all;
}

void fillBag(int count) {
    for (const auto& goods : offers(count)) {
        p_goods mine = goods.detail;
        // Ids are moved by 100 to keep the goods in the bag apart from the offers, while the
        // position keeps the plain number from 1.
        mine.id += 100, mine.bagid = 1, mine.position = int(goods.id);
        BagModel::getInstance().addGoods(mine, {.quiet = true});
    }
}
// Sets who the player is and what he owns before the page is opened.
void openPage(int tab) {
    myRole().base.role_id = kMe;
    PlayerFacts::getInstance().gold = myRole().attr.gold = 1288666;
    fillBag(10);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_STALL_VIEW, OpenStall{{.index = tab}});
}
void showPage(int count) {
    StallModel& model = StallModel::getInstance();
    model.o_stall_goods_list = {count ? 3 : 1, count ? 12 : 0, offers(count)};
    // The list was assigned directly, so listeners have to be told by hand.
    model.modelChanged(&StallModel::o_stall_goods_list);
}
void showMine(int count) {
    // Set before the page opens, so no modelChanged is needed here, unlike in showPage.
    StallModel::getInstance().m_stall_goods_list = offers(count);
    openPage(2);
}

}  // namespace

SHOW_VIEW(StallView) { openPage(1), showPage(10); }
SHOW_VIEW(StallEmpty) { openPage(1), showPage(0); }
SHOW_VIEW(StallFilterPanel) {
    openPage(1), showPage(10);
    StallFilterPanel::open({.color = 5, .level = 60}, [](auto&) {});
}
SHOW_VIEW(StallMine) { showMine(5); }
SHOW_VIEW(StallMineFull) { showMine(12); }
SHOW_VIEW(StallMineEmpty) { showMine(0); }
// The last of eight costs 8768 and carries both additions to its name.
SHOW_VIEW(StallPriceView) { PanelManager::push(StallPriceView::toChange(offers(8).back())); }
SHOW_VIEW(StallBuyView) {
    // Enough for the offer shown, the second one, which costs 2 * 2 * 137 = 548.
    myRole().attr.gold = 800;
    PanelManager::push(make<StallBuyView>(offers(3)[1]));
}
SHOW_VIEW(StallBagItemPageCell) {
    using Page = StallBagItemPageCell;
    // More than the twelve that fit on one page, so there is something to turn to. The bag must be
    // filled before getCount() is asked below.
    fillBag(17);
    auto panel = make<BasePanel>(BasePanel::Options{.style = 2, .size = {440, 380}, .title = "可上架物品"});
    const Rect inner = panel->getInner();
    panel->addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    panel->addChild(
        ui::newPageTableview<Page>(
            {.count = Page::getCount(), .viewSize = Page::kSize, .cellSize = Page::kSize, .horizontal = true}),
        inner.center() - Vec2{Page::kSize.width, Page::kSize.height} / 2);
    PanelManager::push(std::move(panel));
}
SHOW_VIEW(StallRecord) {
    // The page has to be open first, because the record takes its data from the event dispatched
    // at the end and listens only once it has entered.
    openPage(3);
    m_stall_sale_info_toc info{.gold_income = 1286400};
    constexpr const char* kSold[] = {"至尊主宰·耳环", "3级攻击宝石", "开天圣甲", "幽昙·焚天圣杖"};
    // Nine sales, more than fit into the view at once. Prices fall from 999999 to 298767, the
    // fourth and the eighth were paid in silver, and the remainders mix names with and without
    // additions.
    for (int i = 0; i < 9; ++i)
        info.log_list.push_back({GameGlobal().serverTime - i * 40000, ViewRegistry::somebody(i), 999999 - i * 87654,
                                 i % 4 == 3, 1, kSold[i % 4], i % 3, i % 2, i + 1});
    Dispatcher::dispatchEvent(EventType::UPDATE_STALL_INFO_VIEW, info);
}
