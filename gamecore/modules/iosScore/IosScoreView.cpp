// 评分有礼: a gift for a mark in the store.
#include "gamecore/modules/iosScore/IosScoreView.h"

#include "gameconfig/iosScoreReward.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/iosScore/IosScoreEvents.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/smallGifts.h"

namespace {
/// Until the game is started anew.
struct Rating {
    // visited is set by pressing the store button and brings the reward button into sight; claimed
    // is set by the server's answer and disables it. They live outside the view, so closing the
    // window loses neither.
    bool visited = false, claimed = false;
};
Rating& rating() { return ofRole<Rating>(); }
}  // namespace

// Builds the whole window once, each part at a named place of the layout. What changes later is
// left to refresh(), which touches the two buttons alone.
IosScoreView::IosScoreView() : BasePanel({.title = "评 分 有 礼"}), layout_("IosScoreView") {
    Layout& layout = layout_;
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    // Clipped because the rays are drawn at one and a half times their size and shifted upward,
    // and would otherwise spill over the frame.
    auto light = make<ClipNode>(Size{inner.width - 12, 304});
    light->addChild(ui::newRays(), light->getBox().center() + Vec2{0, 75})->setScale(1.5f);  // ends behind the words
    layout.add(this, std::move(light), "light", {0.5f, 0.5f}, -2);
    // The row of stars swells toward the middle: 1.1, 1.3, 1.5, 1.3, 1.1.
    for (int i = 1; i <= 5; ++i)
        layout.add(this, ui::newSpr("#rewardSquare/star.png"), "star" + std::to_string(i), {0.5f, 0.5f})
            ->setScale(i == 3  ? 1.5f
                       : i % 2 ? 1.1f
                               : 1.3f);
    layout.add(this, ui::new9Spr("#common/smallBj.png", {864, 168}), "words", {0.5f, 0.5f});
    layout.add(this, ui::newCaption("评分奖励", 28), "gifts", {0, 0.5f});
    const auto say = [&](const char* place, const char* text, Color colour) {
        layout.add(this, ui::newLabel(text, {.size = 19, .color = colour}), place, {0, 1});
    };
    say("acttitle1", "活动时间：", ui::color::yellow);
    say("actcontent1", "点击评分入口，进入APPSTORE评分，即可获得参与评分奖励。", ui::color::plain);
    say("acttitle2", "活动规则：", ui::color::yellow);
    say("actcontent2",
        "每个账号只可以评价一次，领取一次奖励。只有通过界面点击进入APPSTORE评分的玩\n家才可以获得最终评分奖励。",
        ui::color::plain);
    say("beizhu1", "说明：", ui::color::green);
    say("beizhu2", "本次活动重在参与，你的评价是我们前进的动力", ui::color::green);
    // The place is named after the row's id, so rewardID 2 goes to "libao2"; a new row in the
    // table needs a place of that name in the layout. A row without items still gets an empty
    // cell, and of several items just the first is shown.
    for (const auto& row : gameconfig::iosScoreReward.rows()) {
        const std::string place = "libao" + std::to_string(row.rewardID);
        const GoodsItem::Options cell{.clickEnable = true, .isShowNum = true};
        if (row.rewardItem.empty()) layout.add(this, make<GoodsItem>(nullptr, cell), place, {0.5f, 0.5f});
        else
            layout.add(
                this,
                make<GoodsItem>(p_goods{.typeid_ = row.rewardItem[0].id, .num = int(row.rewardItem[0].count)}, cell),
                place, {0.5f, 0.5f});
    }
    go_ = layout.add(this, ui::newYellowButton("前往评分"), "goToAppStoreBtn");
    go_->onClick([this] {
        // Set before refresh(), which reads it to bring out the reward button.
        rating().visited = true;
        Bridge::call(Bridge::kIosApp, "openurl",
                     {{"defaulturl", "itms-apps://"}, {"url", BuildSettings::get("appStorePage")}});
        refresh();
    });
    get_ = layout.add(this, ui::newGreenButton("领取奖励"), "getBtn");
    get_->setCoolingTime(1);
    // The press merely sends the request. The button is disabled when the answer arrives, through
    // the listener in the module below.
    get_->onClick([] { ProtoManager::send(m_reward_douyuaccount_tos{}); });
}

// The flags may have changed while the window was closed, so the buttons are set anew at each
// entry.
void IosScoreView::onEnter() {
    BasePanel::onEnter();
    refresh();
}
// Before the visit the store button stands in the reward button's place, which is hidden;
// afterwards each has its own. Once claimed, the reward button stays in sight but can't be
// pressed.
void IosScoreView::refresh() {
    get_->setVisible(rating().visited);
    go_->setPosition(layout_.at(rating().visited ? "goToAppStoreBtn" : "getBtn"));  // alone it stands at the edge
    get_->enable(!rating().claimed);
}

MODULE(iosScore) {
    PanelManager::opens<IosScoreView>(EventType::OPEN_CLOSE_IOS_SCORE_VIEW);
    // The answer may come when the window is closed. Then the flag alone is kept, and onEnter()
    // shows it next time.
    ProtoManager::addListenServer([](const m_reward_douyuaccount_toc&) {
        rating().claimed = true;
        if (auto* view = PanelManager::getView<IosScoreView>()) view->refresh();
    });
}

SHOW_VIEW(IosScoreView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_IOS_SCORE_VIEW, kOpen); }
SHOW_VIEW(IosScoreViewRated) {
    // Must precede the opening, as onEnter() reads the flag at once.
    rating().visited = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_IOS_SCORE_VIEW, kOpen);
}
