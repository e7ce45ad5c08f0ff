#include "gamecore/modules/escort/NpcEscortPrisonerInfoView.h"

#include <algorithm>

#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/common/Lookups.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/BossBaseView.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{296, 172};
static constexpr int kGiveUp = 2;

NpcEscortPrisonerInfoView::NpcEscortPrisonerInfoView() : BaseLayer({.enabled = false}) {
    setContentSize(kSize);
    setAnchorPoint({1, 1});
    Layout layout("NpcEscortPrisonerInfoView");
    addChild(ui::new9Spr("#common/mainuichatbj.png", kSize), getBox().center(), -2)->setOpacity(BossBaseView::kGlass);
    constexpr float kHead = 40;
    addChild(ui::new9Spr("#common/bossTitleBg.png", {kSize.width, kHead}), {kSize.width / 2, kSize.height - kHead / 2},
             -1);
    layout.add(this, ui::newCaption("押送囚犯", 28), "title");
    clock_ =
        layout.add(this, ui::newLabel("", {.size = 18, .color = ui::color::white, .stroke = 1.5f}), "clock", {0, 0.5f});
    text_ = layout.add(this,
                       make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .stroke = 1.5f, .lineGap = 8},
                                       [](const std::string&, Vec2) { GameUtil::findNpcAndOpen(EscortModel::kTaker); }),
                       "text", {0, 1});
    layout.add(this, ui::newCommonButton("放弃", {76, 38}), "giveUpBtn", {0.5f, 0.5f})->onClick([this] {
        question_ =
            ui::createAlertView({.btns = {{}, {"", [] { ProtoManager::send(m_send_npc_end_tos{.type = kGiveUp}); }}},
                                 .text = "放弃此次押送任务，奖励为0，你确定要放弃么？",
                                 .alertTag = "giveUpSendNpc"});
    });
    refresh();
}

void NpcEscortPrisonerInfoView::onEnter() {
    EscortModel::getInstance().changed.connect(scope, [this] { refreshSoon(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
}

/// There is nothing left to give up.
void NpcEscortPrisonerInfoView::onExit() {
    if (question_) question_->removeSelf();
}

void NpcEscortPrisonerInfoView::refresh() {
    const int grade = EscortModel::getInstance().escort.level;
    const sendNpcExpRow& pay = EscortModel::getPay();
    const auto* taker = gameconfig::npcBaseVo[EscortModel::kTaker];
    std::string text = "送往地点：<font color='#23f58b'><u><a href='event:findSendNpc'>" +
                       (taker ? GameUtil::getMapName(taker->mapid) + "_" + std::string(taker->name) : "") +
                       "</a></u></font><br/>经验：<font color='#f0da23'>" + std::to_string(EscortModel::getExp(grade)) +
                       "</font>";
    if (grade == EscortModel::kBest)
        text += "<br/>道具：" + HtmlUtil::font(GameUtil::getItemName(pay.reward) + "*" + std::to_string(pay.num),
                                               ui::color::purple, 18);
    text_->setString(text);
    tick();
}

void NpcEscortPrisonerInfoView::tick() {
    const int left = int(std::max<int64_t>(0, EscortModel::getInstance().endTime - GameGlobal().serverTime));
    char text[40] = "剩余时间：00:00";
    if (left > 0) std::snprintf(text, sizeof text, "剩余时间：%2d：%2d", left / 60, left % 60);
    clock_->setString(text);
}
