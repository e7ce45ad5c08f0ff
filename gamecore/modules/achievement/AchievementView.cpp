/*
 * Builds the two-tab achievement panel, keeps its score line and red marks current, and leads the
 * player by guide arrows, first to the medal tab and then to the close button. Signals from the
 * two models lead to refresh(), which rewrites the score, redraws the tab marks and works out the
 * arrow anew. The constructor and showIndex() both pass the requested tab through firstTab(), so a
 * request can be overruled.
 */
#include "gamecore/modules/achievement/AchievementView.h"

#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/modules/achievement/AchievementModel.h"
#include "gamecore/modules/achievement/HeroAchiView.h"
#include "gamecore/modules/achievement/MedalAchiView.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static AchievementModel& model() { return AchievementModel::getInstance(); }

/// Who has nothing to claim but could have a medal is shown that one.
static int firstTab(int asked) {
    const bool medalWaits =
        !model().getHeroTipNum() && model().getScoreTipNum() && myRole().attr.level < SystemGuideModule::kLevelLimit;
    // A waiting medal beats even an explicit request: asked = 1 still opens Medal when medalWaits
    // holds. Otherwise 0 means no request and gives Hero.
    return medalWaits ? AchievementView::Medal : asked ? asked : AchievementView::Hero;
}

AchievementView::AchievementView(const OpenClose& how)
    : UITabBasePanel({.title = "#achievement/title.png"},
                     {{"英雄成就", [](Size room) { return make<HeroAchiView>(room); }},
                      {"成就勋章", [](Size room) { return make<MedalAchiView>(room); }}},
                     {.first = firstTab(how.index), .notice = [](int tab) -> RedMark {
                          if (tab == Hero) return model().getHeroTipNum();
                          return model().getScoreTipNum() ? "N" : "";
                      }}) {
    Layout layout("AchievementView");
    score_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::gold}), "score", {0, 0.5f}, 5);
}

/// Whichever page he was led to.
void AchievementView::showIndex(int asked) { UITabBasePanel::showIndex(firstTab(asked)); }

void AchievementView::onEnter() {
    UITabBasePanel::onEnter();
    model().rewardNotice.connect(scope, [this] { refreshSoon(); });
    ExchangeShopModel::getInstance().update_score.connect(scope, [this](int type) {
        if (type == ExchangeShopModel::CHENGJIU) refreshSoon();
    });
    refresh();
}

void AchievementView::refresh() {
    score_->setString("成就积分：" +
                      std::to_string(ExchangeShopModel::getInstance().getScoreByType(ExchangeShopModel::CHENGJIU)));
    getTabBar()->flushView();
    showGuide();
}

void AchievementView::showGuide() {
    UIButton* medals = getTabBar()->getButtonAtIndex(Medal);
    // Both arrows go first, because each refresh comes through here and the last arrow may point
    // at a finished step.
    SystemGuideModule::removeGuideOnViewChild(getCloseBtn());
    SystemGuideModule::removeGuideOnViewChild(medals);
    if (model().getHeroTipNum()) return;
    if (model().getScoreTipNum()) {
        // Set even when the Medal tab is already open, and not reset later, so that the close
        // arrow can follow once the medal tip is gone.
        isGuided_ = true;
        if (getTabBar()->getSelectedIndex() == Hero)
            SystemGuideModule::addGuideOnViewChild(medals, {.text = "升级成就勋章", .dir = GuideTip::Dir::BelowLeft});
    } else if (isGuided_) {
        SystemGuideModule::addGuideOnViewChild(getCloseBtn(), {.text = "关闭界面", .dir = GuideTip::Dir::BelowLeft});
    }
}
