/*
 * Builds the gift window of a young server: a page of days while one of them is left, and a page
 * of packs for each group that has any. tabsOf chooses the tabs and frameOf asks it for the size,
 * so it runs twice for one window. On entering, the pages ask the server, and they redraw when
 * HookShops or OpenServerGiftModel reports a change.
 */
#include "gamecore/modules/openServerGift/OpenServerGiftView.h"

#include <algorithm>

#include "gameconfig/openServerGiftVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/RewardRows.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/openServerGift/DayGiftCellView.h"
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/shop/HookShops.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// Each pack names three goods, one per class: class 2 gets goodsId2, and a class outside 1 to 3
// the nearest of them. The result may be null, which refresh checks.
const shop2Row* offerOf(const openServerGiftVORow& pack) {
    const int own[] = {pack.goodsId1, pack.goodsId2, pack.goodsId3};
    return gameconfig::shop3[own[std::clamp(DataGlobal().myCategory, 1, 3) - 1]];
}

class PacksPage : public BaseLayer {
public:
    PacksPage(Size room, int group) : BaseLayer({.enabled = false}), group_(group) {
        constexpr float kFoot = 40;
        setContentSize(room);
        addChild(ui::newPage(room), getBox().center(), -1);
        rows_ = addChild(make<RewardRows>(RewardRows::Options{.size = {room.width - 20, room.height - kFoot - 10},
                                                              .claim = [this](const Goal& goal) { buy(goal.id); },
                                                              .ready = "购 买",
                                                              .taken = "已购买",
                                                              .sorted = false,
                                                              .guides = false}),
                         {10, kFoot});
        addChild(ui::newLabel("注:每种礼包限量领取1次", {.size = 19, .color = ui::color::green}),
                 {room.width / 2, kFoot / 2});
    }
    void onEnter() override {
        BaseLayer::onEnter();
        HookShops::getInstance().changed.connect(scope, [this](int, int) { refreshSoon(); });
        // The listener is connected before the question goes out, so the answer finds it; the
        // refresh after it shows what is already known.
        HookShops::ask(HookShops::kNewServer, group_);
        refresh();
    }

private:
    void refresh() override {
        std::vector<Goal> goals;
        for (const auto* pack : gameconfig::openServerGiftVO2[group_]) {
            const auto* offer = offerOf(*pack);
            if (!offer) continue;
            // Whether it is gone is asked by the pack's id, while buying goes by goodsId; the two
            // must not be mixed up.
            const bool isGone = HookShops::getInstance().isSoldOut(HookShops::kNewServer, group_, pack->id);
            goals.push_back({.id = offer->goodsId,
                             .text = HtmlUtil::font(std::string(pack->typeName), ui::color::gold, 26),
                             .rewards = Goals::gift(offer->typeId),
                             .price = offer->price,
                             .state = isGone ? Goal::Taken : Goal::Ready});
        }
        rows_->show(std::move(goals));
    }
    // The id is that of a Goal, and refresh makes a Goal only from an offer it has found.
    void buy(int goodsId) const {
        const auto* offer = gameconfig::shop3[goodsId];
        // Holds copies of both numbers and not the page, so the answer to the alert does not
        // depend on the page still being there.
        const auto pay = [group = group_, goodsId] { HookShops::buy(HookShops::kNewServer, group, goodsId); };
        ui::createAlertView(
            {.btns = {{}, {.action = pay}},
             .text = "是否花费" + Goals::gold(offer->price) + "购买" + GameUtil::getItemName(offer->typeId) + "?",
             .silence = AlertView::Silence::Ignore});
    }

    // Key to the packs in the config table and to the same group in HookShops.
    const int group_;
    RewardRows* rows_;
};

/// What comes by itself for the first seven days, all of them under each other.
class DaysPage : public BaseLayer {
public:
    explicit DaysPage(Size room) : BaseLayer({.enabled = false}) {
        constexpr float kAround = 8, kBar = 10;
        constexpr int kDays = 7;
        setContentSize(room);
        addChild(ui::newPage(room), getBox().center(), -1);
        // The cells are narrower than the view by kBar, which leaves the scroll bar its own strip.
        const Size view{room.width - 2 * kAround, room.height - 2 * kAround}, cell{view.width - kBar, 108};
        const float gap = ui::gapOfWholeRows(view.height, cell.height, 6), step = cell.height + gap;
        // Seven cells have six gaps between them, so the last gap is taken off again.
        auto list = ui::newNode({cell.width, kDays * step - gap});
        // Heights count from the bottom, so day 1 gets 6 * step and stands on top, and day 7 gets
        // 0.
        for (int day = 1; day <= kDays; ++day)
            cells_.push_back(list->addChild(make<DayGiftCellView>(day, cell), Vec2{0, float(kDays - day) * step}));
        auto* area = addChild(ui::newScrollview(std::move(list), view, ScrollArea::Direction::Vertical, true),
                              {kAround, kAround});
        area->setPieces(cell.height, gap);
        area->setPageStep({0, step});
    }
    void onEnter() override {
        BaseLayer::onEnter();
        model().registerModelChanged(scope, &OpenServerGiftModel::sevenDays, [this] { refreshSoon(); });
        askAnew(scope, [] { OpenServerGiftController::m_welfare_query_tos(OpenServerGiftModel::kSevenDays); });
    }

private:
    static OpenServerGiftModel& model() { return OpenServerGiftModel::getInstance(); }
    void refresh() override {
        // The constructor filled cells_ in the order of the days, so cell 0 is day 1. Before a
        // record is there, getStatus makes them all Ahead.
        for (size_t i = 0; i < cells_.size(); ++i) cells_[i]->setBtnImg(model().getStatus(int(i) + 1));
    }
    std::vector<DayGiftCellView*> cells_;
};

std::vector<UITabBasePanel::Tab> tabsOf(const std::vector<int>& groups) {
    // Indexed by group - 1, so groups start at 1: group 4 is the last name, and group 5 would
    // begin again with the first.
    constexpr const char* kNames[] = {"王者特惠", "至尊特惠", "超低价", "豪华特惠"};
    std::vector<UITabBasePanel::Tab> tabs;
    // Zero means that all are taken or that no record has come yet; either way the days get no
    // tab, and a later record does not add one here.
    if (OpenServerGiftModel::getInstance().getNextDay())
        tabs.push_back({"七天登录", [](Size room) { return make<DaysPage>(room); }});
    for (const int group : groups)
        if (!gameconfig::openServerGiftVO2[group].empty())
            tabs.push_back({kNames[(group - 1) % 4], [group](Size room) { return make<PacksPage>(room, group); }});
    return tabs;
}

}  // namespace

/// A day without gifts needs no more than a small window.
static BasePanel::Options frameOf(const std::vector<int>& groups) {
    // Called for the base's arguments, before the view exists, so it has only the groups and the
    // shared model to go by.
    BasePanel::Options frame{.title = "开服礼包"};
    if (tabsOf(groups).empty()) frame.style = 3, frame.size = {600, 400};
    return frame;
}

OpenServerGiftView::OpenServerGiftView(const std::vector<int>& groups)
    : UITabBasePanel(frameOf(groups), tabsOf(groups), {.first = 99, .vertical = true}) {
    // With neither a day nor a pack to show there is no bar, and the small frame is filled with a
    // hint and a way to the hall.
    if (!getTabBar()) showOtherGifts();
}

/// There are more in the hall.
void OpenServerGiftView::showOtherGifts() {
    const Rect room = getInner();
    const Vec2 middle = room.center();
    addChild(ui::newPage({room.width, room.height}), middle, -1);
    addChild(ui::newNothing("今天没有开服礼包，奖励大厅另有好礼", "#nothing/bag.png"), middle + Vec2{0, 26});
    addChild(ui::newBlueButton("奖励大厅", {150, 52}), {middle.x, room.y + 44})->onClick([this] {
        // Closing comes first, so the hall does not open over this window; what follows uses no
        // member of it.
        onCloseClickedHandler();
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward{});
    });
}
