#include "gamecore/modules/miJingShiLian/RacePanels.h"

#include <algorithm>

#include "gameconfig/race.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianEvents.h"
#include "gamecore/modules/miJingShiLian/MiJingShiLianModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

using Model = MiJingShiLianModel;
static Model& model() { return Model::getInstance(); }

MiJingShiLianInfoView::MiJingShiLianInfoView()
    : BossBaseView({.pad = -132,
                    .title = GameGlobal().map.mapId == Model::kTrial.map ? Model::kTrial.title : Model::kMasked.title,
                    .clock = "活动剩余时间："}) {
    Layout layout("MiJingShiLianInfoView");
    const auto line = [&](const char* caption, const char* place) {
        return layout.add(getLayer(),
                          make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::white}, {"", ui::color::green}},
                                           MultiLabel::Options{.fontSize = 19, .stroke = 1.5f}),
                          place);
    };
    score_ = line("我的积分：", "score");
    rank_ = line("我的排名：", "rank");
    layout.add(getLayer(), ui::newBlueButtonSmall("查看排名", {130, 44}), "rankBtn")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEE_MI_JING_SHI_LIAN_RANK_VIEW, kOpen);
    });
}
void MiJingShiLianInfoView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &Model::own, [this] { refreshSoon(); });
    refresh();
}
void MiJingShiLianInfoView::refresh() {
    score_->setString(model().own ? std::to_string(model().own->score) : "");
    rank_->setString(model().own ? std::to_string(model().own->rank) : "");
}

BattleOfHonorInfoView::BattleOfHonorInfoView()
    : BossBaseView({.pad = -78, .title = Model::kHonour.title, .over = "已结束"}) {
    Layout layout("BattleOfHonorInfoView");
    rules_ = layout.add(getLayer(),
                        make<HtmlLabel>("1、在倒计时前进入活动地图，即可参与活动<br/>"
                                        "2、倒计时结束后进入PK阶段，死亡或退出地图将失去胜利机会。",
                                        HtmlLabel::Options{.width = 276, .fontSize = 17, .stroke = 1.5f}),
                        "rules", {0, 1});
    caption_ = layout.add(getLayer(), ui::newCaption("战斗剩余人数", 22), "caption");
    left_ = layout.add(getLayer(), ui::newLabelAtlas("", "number/ryzznum.png", 42, 55), "left", {0.5f, 0.5f});
    const auto row = std::ranges::find(gameconfig::race.rows(), Model::kHonour.race, &raceRow::activity_id);
    if (row == gameconfig::race.rows().end()) return;
    const auto prize = [&](std::string_view cell, const char* words, const char* place) {
        const std::string text(cell);
        const size_t bar = text.find('|');
        const int count = bar == std::string::npos ? 1 : std::atoi(text.c_str() + bar + 1);
        auto* item = layout.add(getLayer(), ui::newGoodsItem(std::atoi(text.c_str()), count), place);
        item->setScale(0.72f);
        layout.add(getLayer(), ui::newLabel(words, {.size = 18, .color = ui::color::gold, .stroke = 1.5f}),
                   std::string(place) + "Text", {0, 0.5f});
    };
    prize(row->num1, "冠军奖", "champion");
    prize(row->num2, "参与奖", "everybody");
}
void BattleOfHonorInfoView::onEnter() {
    BossBaseView::onEnter();
    model().registerModelChanged(scope, &Model::left, [this] { refreshSoon(); });
    TimerManager::every(scope, 1, [this](float) { refresh(); });
    refresh();
}
/// Until it begins one reads the rules.
void BattleOfHonorInfoView::refresh() {
    const auto left = GameGlobal().serverTime < model().begins ? std::nullopt : model().left;
    rules_->setVisible(!left);
    caption_->setVisible(left.has_value());
    left_->setVisible(left.has_value());
    if (left) left_->setString(std::to_string(*left));
}
