// The ladder with its longest names, and tiers of every form: three to five places for stars, and stars without end.
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingEvents.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingFbView.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossQualifying/TierPicture.h"
#include "gamecore/modules/crossQualifying/crossQualifyingResultView.h"
#include "gamecore/modules/crossQualifying/crossQualifyingShop.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/shop.h"

using Model = CrossQualifyingModel;

static void fill(const Tier& tier) {
    myRole().base.role_id = 3, myRole().base.role_name = "惊鸿照影";
    myRole().attr.level = 126, myRole().attr.category = 1, myRole().fight.combat_power = 3456789;
    Model& model = Model::getInstance();
    model.tier = tier;
    const int64_t now = GameGlobal().serverTime;
    model.season = m_cross_rankmatch_cycle_info_toc{3, 12, 19, now - 864000, now + 864000};
    model.crossRank.emplace(), model.log.emplace();
    constexpr int kMine = 3, kInTier = 5;
    for (int i = 1; i <= 16; ++i) {
        const int below = i - kMine - 1;
        const Tier theirs = i < kMine ? Tier{6, 1, 17 - 4 * i}
                            : i == kMine
                                ? tier
                                : Tier{std::max(1, tier.dan - 1 - below / kInTier), 1, kInTier - 1 - below % kInTier};
        model.crossRank->push_back({i, i, ViewRegistry::somebody(i), i % 2 ? "江南二区" : "华东二百五十六区", i % 3 + 1,
                                    theirs.dan, theirs.level, theirs.stars, 140 - i});
    }
    for (int i = 0; i < 8; ++i)
        model.log->push_back({i % 3 != 0, "华东二百五十六区", ViewRegistry::somebody(i + 1), 4, i % 5 + 1, i % 5});
    model.offer = m_cross_rankmatch_mirror_info_toc{.free_challenge_num = 14, .auto_refresh_now = now + 1790};
    for (int i = 1; i <= 4; ++i)
        model.offer->mirror_list.push_back({i, ViewRegistry::somebody(i), i % 2 ? "江南二区" : "华东二百五十六区",
                                            i % 3 + 1, 3000000 + 400000 * i, 4, i, i == 1});
}
static void open(const Tier& tier) {
    fill(tier);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_VIEW, kOpen);
}
SHOW_VIEW(CrossQualifyingView) { open({4, 1, 3}); }
SHOW_VIEW(CrossQualifyingKing) { open({6, 1, 12}); }
SHOW_VIEW(crossQualifyingChallengeView) {
    fill({1, 3, 2});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW, kOpen);
}
SHOW_VIEW(crossQualifyingResultView) {
    fill({1, 3, 2});
    PanelManager::push(make<crossQualifyingResultView>(true, Tier{1, 3, 2}, Tier{2, 1, 1}));
}
SHOW_VIEW(crossQualifyingLostView) {
    fill({5, 3, 4});
    PanelManager::push(make<crossQualifyingResultView>(false, Tier{5, 3, 0}, Tier{5, 2, 4}));
}
SHOW_VIEW(crossQualifyingSeasonView) { PanelManager::push(make<crossQualifyingResultView>(Tier{3, 1, 2})); }
SHOW_VIEW(crossQualifyingShop) {
    fill({5, 3, 2});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_SHOP_VIEW, kOpen);
    m_shop_items_toc goods{.shop_id = 8105};
    for (int i = 1; i <= 10; ++i) goods.sale_list.push_back(8105000 + i), goods.amount_list.push_back(i == 2 ? 0 : i);
    PanelManager::getView<crossQualifyingShop>()->stocked(goods);
}
SHOW_VIEW(CrossQualifyingFbView) {
    LayerManager().uiLayer->addChild(make<CrossQualifyingFbView>(GameGlobal().serverTime + 48),
                                     VisibleRect::center() + Vec2{0, 200});
}
SHOW_VIEW(GalleryOfTiers) {
    auto* window = PanelManager::push(make<BasePanel>(BasePanel::Options{.title = "段 位"}));
    const Tier tiers[] = {{1, 1, 2}, {3, 2, 3}, {5, 5, 1}, {6, 1, 128}};
    for (float x = 130; const Tier& tier : tiers) {
        window->addChild(make<TierPicture>(tier, TierPicture::Look::Great), {x, 392})->setScale(0.76f);
        window->addChild(make<TierPicture>(tier, TierPicture::Look::Small), {x, 166});
        window->addChild(make<TierPicture>(tier, TierPicture::Look::Line), {x, 46});
        x += 227;
    }
}

static void openPanel(const char* tab) {
    open({4, 1, 3});
    if (auto* button = dynamic_cast<UIButton*>(Drive::find(std::string("CrossQualifyingView/") + tab)))
        button->simulateClick();
}
SHOW_VIEW(crossQualifyingRankView) { openPanel("ranks"); }
SHOW_VIEW(crossQualifyingInfoView) { openPanel("info"); }
