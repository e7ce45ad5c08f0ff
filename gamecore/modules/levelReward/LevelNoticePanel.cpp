/*
 * Shows the next level gift the model has on notice: its picture, its words and, if the row names
 * one, an animation. The constructor lays out the fixed parts, and refresh fills them from the
 * model's row on entry and again whenever the notice changes. The button asks the server for the
 * gift if the level is reached.
 */
#include "gamecore/modules/levelReward/LevelNoticePanel.h"

#include "gameconfig/levelNotice.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/levelReward/LevelRewardModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"
#include "proto/smallGifts.h"

static LevelRewardModel& model() { return LevelRewardModel::getInstance(); }

LevelNoticePanel::LevelNoticePanel() : BasePanel({.style = 3, .size = {600, 560}, .title = "等 级 奖 励"}) {
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    const Size hall{inner.width - 16, 268};
    layout_.add(this, ui::newScene("#levelNotice/land.png", hall), "hall", -2);
    Node* shadow = layout_.add(this, ui::newSpr("#common/shadow.png"), "shadow", -1);
    // The two directions are scaled apart, so the shadow measures 340 by 56 whatever the size of
    // its picture.
    shadow->setScale(340 / shadow->getContentSize().width, 56 / shadow->getContentSize().height);
    // This picture only holds the place until refresh puts in the one the row names.
    name_ = layout_.add(this, ui::newSpr("#levelNotice/1240001.png"), "name");
    text_ = layout_.add(
        this,
        make<HtmlLabel>("将为您增加大量属性，并且可以骑在马上战斗",
                        HtmlLabel::Options{.width = 395, .fontSize = 21, .phrases = true, .centered = true}),
        "text", {0.5f, 0.5f});
    layout_.add(this, ui::newGreenButton("领   取"), "take")->onClick([this] { take(); });
}

void LevelNoticePanel::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &LevelRewardModel::notice, [this] { refreshSoon(); });
    refresh();
}

void LevelNoticePanel::refresh() {
    const auto* row = model().notice;
    // Without a notice all parts stay as they were; nothing is blanked.
    if (!row) return;
    text_->setString(std::string(row->desc2));
    ui::changeSpr(name_, "#levelNotice/" + std::string(row->name) + ".png");
    if (effect_) effect_->removeSelf();
    // Both an empty field and "0" mean that the row has no animation; the words and the picture
    // are already set by then.
    if (row->s5action.empty() || row->s5action == "0") return;
    constexpr float kLarge = 1.08f;  // fills the hall
    Node* effect = AnimationManager::showEffect(
        this, {.id = std::string(row->s5action), .at = {float(row->s5actionx), float(row->s5actiony)}});
    effect->setScale(kLarge);
    effect_ = effect;
}

// Reads the row at the click, so it goes by the notice that holds then. With a row for level 30, a
// player of level 30 sends the request, while at 29 nothing is sent. The panel closes in either
// case, without waiting for an answer.
void LevelNoticePanel::take() {
    const auto* row = model().notice;
    if (row && myRole().attr.level >= row->level)
        ProtoManager::send(m_gift_level_tos{.type = LevelRewardModel::Notice});
    onCloseClickedHandler();
}
