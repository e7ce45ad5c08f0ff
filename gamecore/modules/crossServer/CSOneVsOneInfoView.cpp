#include "gamecore/modules/crossServer/CSOneVsOneInfoView.h"

#include "gameconfig/cross1V1.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

using Model = OneVsOneModel;
static Model& model() { return Model::getInstance(); }
static bool waitsHere() {
    const auto* row = gameconfig::cross1V1[1];
    return row && GameGlobal().map.mapId == row->waitMapID;
}

/// Waiting has a clock of its own; a fight ends with its map.
CSOneVsOneInfoView::CSOneVsOneInfoView()
    : ContestPanel({.title = "跨服英雄会", .clock = waitsHere() ? "" : "战斗倒计时："}), waits_(waitsHere()) {
    if (waits_) clock_ = addLine("等待倒计时：", ui::color::green);
    first_ = addLine(waits_ ? "我的排名：" : "", waits_ ? ui::color::yellow : ui::color::green);
    second_ = addLine(waits_ ? "我的战功：" : "", waits_ ? ui::color::yellow : ui::color::gold);
    third_ = addLine(waits_ ? "赛事进度：" : "", waits_ ? ui::color::yellow : ui::color::red);
    if (waits_) outcome_ = addLine("", ui::color::gold);
    else
        for (Node* line : {first_, second_, third_}) {  // one against the other
            line->setAnchorPoint({0.5f, 0.5f});
            line->setPosition(kSize.width / 2, line->getPosition().y);
        }
    close({{"查看排名", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CSONEVSONE_RANK_VIEW, kOpen); }}});
}

void CSOneVsOneInfoView::onEnter() {
    ContestPanel::onEnter();
    const auto follow = [this](auto field) { model().registerModelChanged(scope, field, [this] { refreshSoon(); }); };
    follow(&Model::own), follow(&Model::state), follow(&Model::lostAt), follow(&Model::fighters);
    follow(&Model::reward), follow(&Model::result);
    if (waits_) TimerManager::every(scope, 1, [this](float) { tick(); });
    if (waits_) tick();
    refresh();
}

void CSOneVsOneInfoView::tick() {
    const int64_t left = model().nextFight - GameGlobal().serverTime;
    clock_->setString(left >= 0 && model().nextFight ? GameUtil::secondFormatTime3(left) : "");
}

void CSOneVsOneInfoView::refresh() {
    const auto& own = model().own;
    if (waits_) {
        const std::string out = Model::leftAt(model().lostAt);
        const int place = model().place();
        first_->setString(out.empty() ? "我的排名：" : "你已止步", 1);
        first_->setString(!out.empty() ? out : place ? std::to_string(place) : "");
        first_->setColor(out.empty() ? ui::color::yellow : ui::color::red, 2);
        second_->setString(std::to_string(own ? own->score : 0));
        const bool isFirst = model().state.type == Model::kFirstRounds;  // what these rounds are for
        outcome_->setString(isFirst ? "战功前16名进入决赛" : model().outcome());
        return third_->setString(model().progress());
    }
    const auto& fighters = model().fighters;
    const auto nameOf = [&](size_t i, const std::string& otherwise) {
        return i < fighters.size() ? CrossHub::nameOf(fighters[i].server_name, fighters[i].name) : otherwise;
    };
    first_->setString(nameOf(0, myRole().base.role_name));
    second_->setString("VS");
    third_->setString(nameOf(1, "你的对手"));
}
