/*
 * Keeps a small notice with the reward and the target of the grade boss that the model names. The
 * experience is written once, in the constructor; the target and the mark of completion follow
 * beatenOn through refresh, which runs on entry and again after each change.
 */
#include "gamecore/modules/bossFB/GradeBossMsgView.h"

#include "gameconfig/zhuansheng_boss.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

GradeBossMsgView::GradeBossMsgView() : BossBaseView({.pad = -196}) {
    Layout layout("GradeBossMsgView");
    const auto* row = BossFBModel::gradeBoss();
    layout.add(getLayer(),
               make<MultiLabel>(MultiLabel::Parts{{"奖励：", ui::color::white},
                                                  {"经验 ", ui::color::white},
                                                  {row ? std::to_string(row->reward_exp) : "", ui::color::orange}},
                                MultiLabel::Options{.fontSize = 18, .stroke = 1.5f}),
               "exp", Vec2{0, 0.5f});
    target_ = layout.add(
        getLayer(), make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .color = ui::color::white, .stroke = 1.5f}),
        "target", Vec2{0, 0.5f});
    done_ = layout.add(getLayer(), ui::newSpr("#common/yiwancheng.png"), "done", 1);
    done_->setScale(0.6f);
}

void GradeBossMsgView::onEnter() {
    BossBaseView::onEnter();
    BossFBModel::getInstance().registerModelChanged(scope, &BossFBModel::beatenOn, [this] { refresh(); });
    refresh();
}

void GradeBossMsgView::refresh() {
    const auto* row = BossFBModel::gradeBoss();
    // Any value but 0 counts as beaten: the mark appears and the count turns from a red 0/1 to a
    // green 1/1. Without a row the text stays empty, whatever the value.
    const bool done = BossFBModel::getInstance().beatenOn != 0;
    done_->setVisible(done);
    target_->setString(
        !row ? ""
             : "击杀<font color='#57d0f8'>" + std::string(row->boss_name) + "</font>" +
                   (done ? "<font color='#23e342'>（1/1）</font>" : "<font color='#ff7562'>（0/1）</font>"));
}
