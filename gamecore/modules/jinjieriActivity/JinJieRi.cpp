// 进阶日: a daily ladder of recharging, gifts for what has advanced, one for a rebirth.
#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/RewardPage.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/jinjieriActivity/JinJieRiEvents.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/realm/RealmEvents.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SystemModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/celebration.h"

namespace {

// These values are compared with the type of the pages in the server's list, so they can't be
// renumbered freely. Pages stands for that list itself and Rebirth is 4.
enum Type { Pages = 0, Recharge = 1, Advance = 3, Rebirth };

struct JinJieRi : EventModel {
    // A type that is not named here sends nothing, so pages() can hand over whatever types the
    // list contains.
    void ask(int type) override {
        if (type == Pages) ProtoManager::send(m_jinjieri_info_tos{});
        if (type == Recharge) ProtoManager::send(m_jinjieri_meiri_info_tos{});
        if (type == Advance) ProtoManager::send(m_jinjieri_jinjie_info_tos{});
        if (type == Rebirth) ProtoManager::send(m_jinjieri_level_info_tos{});
    }
    // The id is that of the row from which told() made the goal. Pages has nothing to claim and
    // sends nothing.
    void claim(int type, int id) override {
        if (type == Recharge) ProtoManager::send(m_jinjieri_meiri_fetch_tos{.id = id});
        if (type == Advance) ProtoManager::send(m_jinjieri_jinjie_fetch_tos{.id = id});
        if (type == Rebirth) ProtoManager::send(m_jinjieri_level_fetch_tos{.id = id});
    }
    // On means that the HUD has an entry by this name and that its icon is lit at the moment; an
    // unknown entry counts as off.
    bool isOn() const override {
        const HudEntry* button = HudEntries::find("jinjieri");
        return button && MainUIModel::getInstance().isIconOn(button->id);
    }
    // Asking for the list is enough, because pages() asks for the rows of each page once the list
    // is there.
    std::vector<int> asksAtLogin() const override { return isOn() ? std::vector<int>{Pages} : std::vector<int>{}; }
    std::vector<p_jinjieri_page> pages;
    std::map<int, int> systems;  // by the row of the page that speaks of them
};
JinJieRi& event() { return singleton<JinJieRi>(); }

// The goal carries just a row id, so the system comes from the map that told() fills for Advance
// rows. An id that was not told yields position 0. The window is closed only if openAdvancement()
// reports success; otherwise the player stays where he was.
void toSystem(const Goal& goal) {
    constexpr int kMounts = 2, kOthers = 79;  // levels
    const int position = event().systems[goal.id];
    if (openAdvancement(position, position == AdvanceSystems::ZUOQILOADPOSITION ? kMounts : kOthers))
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_JINJIERI_VIEW, kClose);
}

// Rebirth is what remains after the two tests. That holds because tabs() calls this for the three
// known types alone.
EventPage::Maker pageOf(int type) {
    if (type == Recharge)
        return rewardPage(
            {.rows = {.way = "立即充值", .go = [](const Goal&) { openRecharge(); }}, .deed = "充值", .leaves = true});
    if (type == Advance)
        return rewardPage({.rows = {.way = "前往进阶", .go = toSystem}, .banner = "#events/banner_rise.png"});
    return rewardPage(
        {.rows = {.way = "前往转生",
                  .go = [](const Goal&) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_REALM_VIEW, kOpen); }},
         .leaves = true,
         .banner = "#events/banner_race.png"});
}
std::vector<EventTab> tabs() {
    std::vector<EventTab> tabs;
    // Pages of other types are passed over, so a list with a kind unknown to this client still
    // gives usable tabs.
    for (const auto& page : event().pages)
        if (page.type == Recharge || page.type == Advance || page.type == Rebirth)
            tabs.push_back({.type = page.type,
                            .title = page.type == Recharge  ? "累充奖励"
                                     : page.type == Advance ? "进阶返利"
                                                            : "转生比拼",
                            .page = pageOf(page.type),
                            .rules = page.desc,
                            .start = page.start_time,
                            .end = page.end_time});
    // The tabs follow the number of their type and not the server's order: pages told as 3, 1, 4
    // are shown as 1, 3, 4.
    std::ranges::sort(tabs, {}, &EventTab::type);
    return tabs;
}
struct JinJieRiView : EventWindow {
    JinJieRiView() : EventWindow({.title = "进阶日", .event = event(), .tabs = tabs}) {}
};

// Turns the server's rows into goals for one tab. The common part is filled first, then each type
// adds its own target, progress or text. The total is given for Recharge; the other two leave it
// at 0.
void told(int type, const std::vector<p_jinjieri_row>& rows, int64_t total = 0) {
    EventRecord record{.total = total};
    for (const auto& row : rows) {
        std::vector<p_goods> goods;
        for (const auto& reward : row.goods_list)
            goods.push_back({.typeid_ = reward.type_id, .num = int(reward.num), .bind = reward.is_bind});
        Goal goal{.id = row.id, .text = row.show_name, .rewards = std::move(goods), .prize = row.libao};
        if (type == Recharge) goal.target = row.condition;
        // All recharge goals share one total: with 7200 paid, the goals of 3000 and 6000 are
        // reached and that of 9000 is not. Rebirth replaces this below with the player's own
        // grade.
        goal.progress = total;
        if (type == Rebirth) {
            goal.text = "达到" + std::to_string(row.condition) + "转";
            goal.target = row.condition, goal.progress = myRole().attr.grade;
        }
        if (type == Advance) {
            // Has to be noted here, since the goal has no field for its system and toSystem()
            // needs it after a click.
            event().systems[row.id] = row.condition_type;
            // The picture is that of the item standing for this system at this level. Without such
            // an item the goal keeps its default picture.
            if (const auto* look =
                    gameconfig::itemVO[AdvanceSystems::getAdvanceKey(row.condition_type, row.condition_value)])
                goal.picture = "icon/goods/" + std::string(look->itemPicTempName) + ".png";
            // goal.text already holds the row's name, and the level goes above it: a
            // condition_value of 4 puts 4阶 in gold over that name.
            goal.text =
                HtmlUtil::font(std::to_string(row.condition_value) + "阶", ui::color::gold, 24) + "<br/>" + goal.text;
        }
        // The state is the server's word and is not worked out from progress: 1 is Ready, 2 is
        // Taken, and every other value counts as Ahead.
        goal.state = row.state == 1 ? Goal::Ready : row.state == 2 ? Goal::Taken : Goal::Ahead;
        record.goals.push_back(std::move(goal));
        // The tab ends with its last row. An empty list leaves the end as the record had it at
        // first.
        record.end = std::max(record.end, row.end_time);
    }
    event().told(type, std::move(record));
}
void pages(const m_jinjieri_info_toc& m) {
    // Stored before tabsMayChange(), because tabs() builds from this list.
    event().pages = m.list;
    event().tabsMayChange();
    // Asking for Pages here would bring this same answer again and go round without end.
    for (const auto& page : m.list)
        if (page.type != Pages) event().ask(page.type);  // for the red dots
}

}  // namespace

MODULE(jinjieriActivity) {
    event().start("jinjieri");
    // The comma asks for a fresh list and then allows the opening. The window doesn't wait for the
    // answer and starts with the pages already stored.
    PanelManager::opens<JinJieRiView>(EventType::OPEN_CLOSE_OPEN_JINJIERI_VIEW,
                                      {.may = [](auto&) { return event().ask(Pages), true; }});
    ProtoManager::addListenServer(pages);
    ProtoManager::addListenServer([](const m_jinjieri_meiri_info_toc& m) { told(Recharge, m.list, m.pay_gold); });
    ProtoManager::addListenServer([](const m_jinjieri_jinjie_info_toc& m) { told(Advance, m.list); });
    ProtoManager::addListenServer([](const m_jinjieri_level_info_toc& m) { told(Rebirth, m.list); });
    // The listeners below take this by value: they outlive the function, and a reference to the
    // local would dangle.
    const auto claimed = [](int type) {
        NotifyOnScreen::add("领取成功！");
        event().claimed(type);
    };
    ProtoManager::addListenServer([=](const m_jinjieri_meiri_fetch_toc&) { claimed(Recharge); });
    ProtoManager::addListenServer([=](const m_jinjieri_jinjie_fetch_toc&) { claimed(Advance); });
    ProtoManager::addListenServer([=](const m_jinjieri_level_fetch_toc&) { claimed(Rebirth); });
}

namespace {
// Takes the same path as the server's messages: first the list of pages, then the rows of one
// type, and the window last, opened at that type. With a grade of 2 the first two rebirth goals
// are met.
void show(int type) {
    myRole().attr.grade = 2;
    const int64_t now = GameGlobal().serverTime;
    pages({{{Advance, now, now + 200000, "坐骑、翅膀等系统达到目标阶数，即可领取奖励。"},
            {Recharge, now, now + 200000, "当天累计充值达到目标，即可领取对应奖励。"},
            {Rebirth, now, now + 200000, "转生达到目标，即可领取奖励。"}}});
    std::vector<p_jinjieri_row> rows;
    constexpr const char* kSystems[] = {"翅膀", "坐骑", "印绶"};
    // Row 1 has state 2 and is taken, row 2 has state 1 and is ready, the other three are ahead.
    // The name and condition_type both go by i % 3, so they have to be changed together: row 1
    // gets 坐骑 and 124, row 3 gets 翅膀 and 123.
    for (int i = 1; i <= 5; ++i)
        rows.push_back({.id = i,
                        .state = i == 1 ? 2 : i == 2,
                        .goods_list = {{22700101, i, true}, {20000401, 2 * i, true}, {23500111, 3 * i, true}},
                        .condition = type == Recharge ? 3000 * i : i,
                        .libao = "修为丹礼包",
                        .show_name = type == Recharge ? "累计充值" + std::to_string(3000 * i) + "元宝"
                                                      : kSystems[i % 3] + ("达到" + std::to_string(2 * i)) + "阶",
                        .end_time = now + 200000,
                        .condition_type = 123 + i % 3,
                        .condition_value = 2 * i});
    told(type, rows, 7200);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_JINJIERI_VIEW, OpenClose{.index = type});
}
}  // namespace
SHOW_VIEW(JinJieRiView) { show(Recharge); }
SHOW_VIEW(JinJieRiAdvance) { show(Advance); }
SHOW_VIEW(JinJieRiRebirth) { show(Rebirth); }
