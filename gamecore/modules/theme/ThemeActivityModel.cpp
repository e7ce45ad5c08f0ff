/*
 * Keeps the last record told for each activity and derives from it what pages and buttons show.
 * Requests leave through `ask` and `claim` without a result; answers come in later through
 * `updateThemeData`, which stores the raw record, builds the goals and passes them to `told`. A
 * single exchange patches the stored record and takes the same path. The exchange has no goals
 * here: its ready mark is worked out from the record and the medals in the bag.
 */
#include "gamecore/modules/theme/ThemeActivityModel.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/zhuti_activity.h"
#include "gameconfig/zhuti_activity_qifu.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "proto/theme.h"

ThemeActivityModel& ThemeActivityModel::getInstance() { return singleton<ThemeActivityModel>(); }

void ThemeActivityModel::ask(int type) { ProtoManager::send(m_theme_info_tos{.id = type}); }
// Mind the fields: the message's `id` takes the activity, its `type` the id of the entry claimed.
void ThemeActivityModel::claim(int type, int id) { ProtoManager::send(m_theme_fetch_tos{.id = type, .type = id}); }

// One lit icon of one open row is enough; without open rows the answer is false.
bool ThemeActivityModel::isOn() const {
    const auto rows = getThemeDataList();
    return std::ranges::any_of(rows, [](const auto* row) {
        return std::ranges::any_of(row->tubiaoID, [](int icon) { return MainUIModel::getInstance().isIconOn(icon); });
    });
}
// The first record supplies the end that getEnd returns, the second the prices that the exchange
// mark needs.
std::vector<int> ThemeActivityModel::asksAtLogin() const {
    return isOn() ? std::vector<int>{DaysOfRecharge, Exchange} : std::vector<int>{};
}

// Rows are filtered before the fallback is decided, so an agent whose rows are all closed gets the
// default ones too. The two sets are never mixed.
static auto ofEdition(const auto& byAgent, const auto& isOpen) {
    std::remove_cvref_t<decltype(byAgent["default"])> rows;
    for (const std::string& agent : {DataGlobal().agent_name, std::string("default")}) {
        for (const auto* row : byAgent[agent])
            if (isOpen(*row)) rows.push_back(row);
        if (!rows.empty()) break;
    }
    return rows;
}
std::vector<const zhuti_activityRow*> ThemeActivityModel::getThemeDataList() {
    return ofEdition(gameconfig::zhuti_activity2, [](const auto& row) { return row.is_open; });
}
std::vector<const zhuti_activity_qifuRow*> ThemeActivityModel::getQiFuData() {
    return ofEdition(gameconfig::zhuti_activity_qifu2, [](const auto&) { return true; });
}

// An activity not known yet yields an empty record rather than a null, so callers must check list
// sizes before indexing. The reference otherwise points into records_ and sees later updates.
const p_theme_record& ThemeActivityModel::getRecord(int activity) const {
    static const p_theme_record none;
    const auto it = records_.find(activity);
    return it == records_.end() || !get(activity).isKnown ? none : it->second;  // another role's are gone there
}

static Goal::State stateOf(int status) { return status == 1 ? Goal::Ready : status == 2 ? Goal::Taken : Goal::Ahead; }

/// Parallel lists, an element for each row.
void ThemeActivityModel::updateThemeData(const p_theme_record& told_) {
    records_[told_.id] = told_;
    EventRecord record{.start = told_.start_time,
                       .end = endIn(told_.time),
                       .total = told_.id == DaysOfRecharge ? told_.days : told_.pay_total};
    // A list may be shorter than ids; a missing element reads as 0, which as a status means Ahead.
    const auto at = [](const auto& list, size_t i) { return i < list.size() ? int64_t(list[i]) : 0; };
    for (size_t i = 0; i < told_.ids.size() && (told_.id == DaysOfRecharge || told_.id == Recharge); ++i) {
        const std::string gold = std::to_string(at(told_.conditions, i)) + "元宝";
        Goal goal{.id = told_.ids[i], .text = "累计充值" + gold};
        if (told_.id == DaysOfRecharge) goal.text = "连续" + std::to_string(goal.id) + "天充值" + gold;
        if (i < told_.rewards.size()) goal.rewards = told_.rewards[i].list;
        goal.state = stateOf(int(at(told_.status, i)));
        // With 2 days done, day 3 can still be earned by today's recharge and gets no text, while
        // day 4 does.
        if (told_.id == DaysOfRecharge && goal.state == Goal::Ahead && goal.id > told_.days + 1)
            goal.missing = "累计充值第" + std::to_string(goal.id) + "天可领";  // nobody gets there today
        record.goals.push_back(std::move(goal));
    }
    told(told_.id, std::move(record));
    // Follows `told`, because getRecord hides the record until the activity is known.
    if (told_.id == Exchange) updateShenZhuangRedPoint();
}

// The server tells what is left, the record holds what was taken: 5 in total with 3 left is stored
// as 2. Works on a copy, and an unknown item or a short list changes nothing.
void ThemeActivityModel::updateExchangeData(int itemId, int left) {
    p_theme_record record = getRecord(Exchange);
    const auto it = std::ranges::find(record.ids, itemId);
    if (it == record.ids.end()) return;
    const size_t i = size_t(it - record.ids.begin());
    if (i >= record.totals.size() || i >= record.exchanges.size()) return;
    record.exchanges[i] = record.totals[i] - left;
    updateThemeData(record);
}

// One row that is affordable and not sold out is enough.
void ThemeActivityModel::updateShenZhuangRedPoint() {
    const auto& record = getRecord(Exchange);
    const int medals = BagModel::getInstance().getGoodsNumByTypeId(kMedal);
    bool waits = false;
    for (size_t i = 0; i < std::min({record.deducts.size(), record.totals.size(), record.exchanges.size()}); ++i)
        waits |= record.deducts[i] <= medals && record.totals[i] > record.exchanges[i];
    // Each change in the bag leads here, so setReady is called just when the answer differs.
    if (waits != isReady(Exchange)) setReady(Exchange, waits);
}
