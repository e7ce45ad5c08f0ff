#include <algorithm>

#include "gameconfig/answer.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/answer/AnswerEvents.h"
#include "gamecore/modules/answer/AnswerInfoView.h"
#include "gamecore/modules/answer/AnswerModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void sample() {
    myRole().base.role_name = "慕容剑心";
    AnswerModel::Standing now{.my_score = 112, .my_rank = 3, .ranks = {}};
    const char* names[] = {"满腹经纶", "书香门第", "慕容剑心", "一问三不知", "剑舞红尘", "听雨轩主"};
    for (int i = 0; i < 6; ++i) now.ranks.push_back({.rank = i + 1, .role_name = names[i], .score = 130 - i * 9});
    AnswerModel::getInstance().setModel(&AnswerModel::standing, now);
}

SHOW_VIEW(AnswerEnterView) { Dispatcher::dispatchEvent(EventType::OPEN_ANSWER_ENTER_VIEW, kOpen); }
SHOW_VIEW(AnswerView) {
    const auto& rows = gameconfig::answer.rows();
    const auto longest = std::max_element(rows.begin(), rows.end(),
                                          [](auto& a, auto& b) { return a.describe.size() < b.describe.size(); });
    AskedQuestion asked;
    AnswerModel::getInstance().nextElders = GameGlobal().serverTime + 15;
    asked.data = {.npc_id = 1, .question_id = longest->question_id};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_VIEW, asked);
}
SHOW_VIEW(AnswerRankView) {
    sample();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ANSWER_RANK_VIEW, kOpen);
}
SHOW_VIEW(AnswerInfoView) {
    sample();
    MapPanels::showFor(GameGlobal().map.mapId = 300001);
    MapTime::set(GameGlobal().serverTime + 754);
}
