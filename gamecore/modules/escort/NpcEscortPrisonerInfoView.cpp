/*
 * Fills the panel for a prisoner under way with the place he goes to, the experience and, for the
 * best grade, the extra item. A change in the model rewrites text and clock, while the end time is
 * read from the model at each tick. Giving up is asked about first, and that question goes away
 * together with the panel.
 */
#include "gamecore/modules/escort/NpcEscortPrisonerInfoView.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ui.h"

static constexpr int kGiveUp = 2;

NpcEscortPrisonerInfoView::NpcEscortPrisonerInfoView()
    : EscortPanel("押送囚犯", [](const std::string&) { GameUtil::findNpcAndOpen(EscortModel::kTaker); }) {
    UIButton* giveUp = addChild(ui::newCommonButton("放弃", {84, 46}), {244, 31});
    giveUp->setName("giveUpBtn");
    giveUp->setAnchorPoint({0.5f, 0.5f});
    giveUp->setCoolingTime(1);
    giveUp->onClick([this] {
        // Kept for onExit: the answer sends its message without needing this panel, so a question
        // left open could still give up an escort that is over.
        question_ =
            ui::createAlertView({.btns = {{}, {"", [] { ProtoManager::send(m_send_npc_end_tos{.type = kGiveUp}); }}},
                                 .text = "放弃此次押送任务，奖励为0，你确定要放弃么？",
                                 .alertTag = "giveUpSendNpc",
                                 .silence = AlertView::Silence::Offer});
    });
}

void NpcEscortPrisonerInfoView::onEnter() {
    // The base fills text and clock at once, so the first picture does not wait for a change.
    EscortPanel::onEnter();
    EscortModel::getInstance().changed.connect(scope, [this] { refreshSoon(); });
}
int64_t NpcEscortPrisonerInfoView::endTime() const { return EscortModel::getInstance().endTime; }

/// There is nothing left to give up.
void NpcEscortPrisonerInfoView::onExit() {
    if (question_) question_->removeSelf();
}

void NpcEscortPrisonerInfoView::refresh() {
    const int grade = EscortModel::getInstance().escort.level;
    const sendNpcExpRow& pay = EscortModel::getPay();
    const auto* taker = gameconfig::npcBaseVo[EscortModel::kTaker];
    // Without a row for the taker the link has no words, but the rest of the text still stands.
    std::string text = "送往地点：<font color='#23f58b'><u><a href='event:findSendNpc'>" +
                       (taker ? GameUtil::getMapName(taker->mapid) + "_" + std::string(taker->name) : "") +
                       "</a></u></font><br/>经验：<font color='#f0da23'>" + std::to_string(EscortModel::getExp(grade)) +
                       "</font>";
    if (grade == EscortModel::kBest)
        text += "<br/>道具：" + HtmlUtil::font(GameUtil::getItemName(pay.reward) + "*" + std::to_string(pay.num),
                                               ui::color::purple, 18);
    say(text);
    // The end may have moved with the change, and the clock would show the old one until the next
    // second.
    tick();
}
