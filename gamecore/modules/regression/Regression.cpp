// 老玩家回归: a smaller welcome for who comes back: three tabs out of one answer.
#include "proto/regression.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/titleVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/GiftPage.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_REGRESSION_VIEW{"OPEN_CLOSE_REGRESSION_VIEW"};
}

namespace {

// The server's tag ids, used as they are: they index `rules`, number the tabs and name the records
// of the event.
enum Tag { Gift = 1, Days, Recharge };

// One question brings all three tabs, so ask ignores which one wants it, and a login asks for Gift
// alone. Claims do need the tag, along with the key of the row.
struct Regression : EventModel {
    void ask(int) override { ProtoManager::send(m_role_return_info_tos{}); }
    void claim(int tag, int key) override { ProtoManager::send(m_role_return_reward_tos{.tag_id = tag, .key = key}); }
    std::vector<int> asksAtLogin() const override { return isOn() ? std::vector<int>{Gift} : std::vector<int>{}; }
    // The icon decides whether the event runs. Without a HUD entry of this key it counts as off.
    bool isOn() const override {
        const HudEntry* button = HudEntries::find("regression");
        return button && MainUIModel::getInstance().isIconOn(button->id);
    }
    // Indexed by Tag, which starts at 1; slot 0 stays empty.
    std::string rules[Recharge + 1];
};
Regression& event() { return singleton<Regression>(); }

// 1 is ready and 2 is taken; 0 and whatever else comes count as ahead.
Goal::State stateOf(int status) { return status == 1 ? Goal::Ready : status == 2 ? Goal::Taken : Goal::Ahead; }

// Splits the one answer into a record for each tab. The texts are stored first and the tabs
// rebuilt last, and only if a text changed, because tabs() copies the texts into what it returns.
void told(const m_role_return_info_toc& m) {
    bool isNews = false;
    // Ids outside Gift to Recharge are passed over, as they would index beyond `rules`. exchange
    // stores the new text and hands back the old one for the comparison.
    for (const auto& tag : m.return_tag)
        if (tag.tag_id >= Gift && tag.tag_id <= Recharge)
            isNews |= std::exchange(event().rules[tag.tag_id], tag.desc) != tag.desc;
    // The server sends the time left; the records want the moment of the end, the same for all
    // three.
    const int64_t end = GameGlobal().serverTime + m.left_time;
    EventRecord gift{.end = end}, days{.end = end}, recharge{.end = end};
    gift.goals = {{.rewards = m.return_reward.items, .state = stateOf(m.return_reward.status)}};
    for (const auto& row : m.return_sevenday)
        days.goals.push_back({.id = row.day,
                              .text = "累计登录" + std::to_string(row.day) + "天可领取",
                              .rewards = row.items,
                              .state = stateOf(row.status)});
    // A copy, since the message is const and the rows must stand from the smallest sum to the
    // largest.
    auto recharges = m.return_recharge;
    std::ranges::sort(recharges, {}, &p_return_recharge::need_gold);
    for (const auto& row : recharges) {
        recharge.goals.push_back({.id = row.id,
                                  .text = "累计充值" + std::to_string(row.need_gold) + "元宝可领取",
                                  .rewards = row.items,
                                  .state = stateOf(row.status)});
        // Each row carries the sum paid so far, and the last one read stays. Without rows the
        // total keeps its default.
        recharge.total = row.my_gold;
    }
    std::ranges::sort(days.goals, {}, &Goal::id);
    event().told(Gift, gift), event().told(Days, days), event().told(Recharge, recharge);
    if (isNews) event().tabsMayChange();
}

/// What he is called for a while stands beside the gift.
EventPage::Maker welcomePage(const std::string& words) {
    // The ordinary gift page is made first and then added to. The maker holds its own copy of the
    // words, but reads the goals when a page is built, so a page made later shows the latest
    // rewards.
    return [gift = giftPage({.picture = "#regression/welcome.png", .text = words})](const EventPage::Place& place) {
        auto page = gift(place);
        const Vec2 middle{place.size.width * 0.2f, place.size.height * 0.6f};
        for (const Goal& goal : event().get(Gift).goals)
            for (const p_goods& goods : goal.rewards)
                if (gameconfig::titleVO[goods.typeid_]) {
                    page->addChild(ui::newCaption("限时称号", 28), middle + Vec2{0, 70});
                    // There may be no picture to scale, hence the check.
                    if (Node* title = page->addChild(ui::newTitlePicture(goods.typeid_), middle))
                        title->setScale(0.88f);
                }
        return page;
    };
}

// Run again when tabsMayChange calls for it, so it must take the texts from the event each time
// and keep none of its own.
std::vector<EventTab> tabs() {
    const std::string* rules = event().rules;
    return {{.type = Gift, .title = "回归送礼", .page = welcomePage(rules[Gift])},
            {.type = Days,
             .title = "七日登录",
             .page = rewardPage({}),
             .rules = rules[Days],
             .banner = "#regression/banner2.png"},
            {.type = Recharge,
             .title = "充值回馈",
             .page = rewardPage(
                 {.rows = {.way = "前往充值", .go = [](const Goal&) { openRecharge(); }}, .total = "今日已充值："}),
             .rules = rules[Recharge],
             .banner = "#regression/banner4.png"}};
}
struct RegressionView : EventWindow {
    // Hands over the function and not its result, so that the tabs can be built anew.
    RegressionView() : EventWindow({.title = "老玩家回归", .event = event(), .tabs = tabs}) {}
};

}  // namespace

MODULE(regression) {
    // The key must stay the one that isOn looks up, and the event name must match the constant
    // above.
    HudEntries::add({"regression",
                     "老玩家回归",
                     "#mainui/mainui_regression.png",
                     "OPEN_CLOSE_REGRESSION_VIEW",
                     {.switched = true, .closesWithIcon = true, .highlight = true}});
    event().start("regression");
    PanelManager::opens<RegressionView>(EventType::OPEN_CLOSE_REGRESSION_VIEW);
    ProtoManager::addListenServer(told);
    // The answer's content isn't read: Gift is passed whichever tab the claim came from.
    ProtoManager::addListenServer([](const m_role_return_reward_toc&) {
        NotifyOnScreen::add("领取成功！");
        event().claimed(Gift);
    });
}

namespace {
// Fills the window without a server: a made-up answer goes through told() like a real one, then
// the window opens at the wanted tab.
void show(int tag) {
    const std::vector<p_reward> items{{21000116, 2, 1}, {20000702, 3, 1}, {22700101, 5, 1}};
    m_role_return_info_toc all{.return_reward = {1, items}, .left_time = 300000};
    all.return_reward.items.insert(all.return_reward.items.begin(), {2200078, 1, 1});
    for (const int each : {Gift, Days, Recharge})
        all.return_tag.push_back({each, "欢迎回到咸阳，厚礼已备，活动结束前均可领取。"});
    for (int i = 1; i <= 7; ++i) {
        std::vector<p_reward> more = items;  // each day a little more
        for (p_reward& gift : more) gift.val += i - 1;
        // The status runs 2, 1, 0, 0 and so on: day 1 is taken, day 2 ready, the others ahead.
        all.return_sevenday.push_back({i, i < 3 ? 3 - i : 0, more});
        // With 1200 paid, the rows for 600 and 1200 are reached and 1800 is not, which agrees with
        // the states.
        all.return_recharge.push_back({i, i * 600, i < 3 ? 3 - i : 0, more, 1200});
    }
    told(all);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REGRESSION_VIEW, OpenClose{.index = tag});
}
}  // namespace
SHOW_VIEW(RegressionView) { show(Days); }
SHOW_VIEW(RegressionGift) { show(Gift); }
