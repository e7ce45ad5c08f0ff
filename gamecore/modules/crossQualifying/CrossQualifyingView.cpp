#include "gamecore/modules/crossQualifying/CrossQualifyingView.h"

#include "gameconfig/cross_rankmatch_dan.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingEvents.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossQualifying/TierPicture.h"
#include "gamecore/modules/crossQualifying/crossQualifyingInfoView.h"
#include "gamecore/modules/crossQualifying/crossQualifyingRankView.h"
#include "gamecore/ui/ui.h"

using Model = CrossQualifyingModel;
static Model& model() { return Model::getInstance(); }

CrossQualifyingView::CrossQualifyingView() : BasePanel({.title = "跨服排位赛"}), layout_("CrossQualifyingView") {
    constexpr int kRules = 36;
    const Rect inner = getInner();
    layout_.add(this, ui::newSpr("#crossQualifying/back.png"), "back", -1);
    layout_.add(this, ui::new9Spr("#hwn/bg.png", {inner.width, 146}), "foot", -1);
    layout_.add(this, ui::newHelpButton(kRules), "helpBtn");
    layout_.add(this, ui::newLabel("新的开始，超越自我", {.size = 20, .color = ui::color::def, .stroke = 1.5f}),
                "motto", {0, 0.5f});
    layout_.add(this, ui::newBlueButton("段位商城", {140, 56}), "shopBtn")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_SHOP_VIEW, kOpen);
    });
    layout_.add(this, ui::newRedButton("发起挑战", {140, 56}), "challengeBtn")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW, kOpen);
    });
    addTab("ranks", "排\n行\n榜", SidePanel::From::Left,
           [](float height) { return make<crossQualifyingRankView>(height); });
    addTab("info", "比\n赛\n信\n息", SidePanel::From::Right,
           [](float height) { return make<crossQualifyingInfoView>(height); });
}

void CrossQualifyingView::addTab(const std::string& name, const char* text, SidePanel::From side,
                                 std::function<Owned<Node>(float)> page) {
    const UIButton::Images face = side == SidePanel::From::Left
                                      ? UIButton::Images{"#common/verBtn5.png", "#common/verBtn4.png", ""}
                                      : UIButton::Images{"#common/verBtn2.png", "#common/verBtn3.png", ""};
    auto* tab = layout_.add(this, ui::newCustomButton(face, text, 24, {58, 152}), name, 1);
    tab->onClick([this, side, page = std::move(page)] {
        const Rect inner = getInner();
        if (!panel_)
            panel_ = addChild(make<SidePanel>(Size{inner.width, inner.height}, side, page(inner.height)),
                              {inner.x, inner.y}, 3);
    });
}

void CrossQualifyingView::onEnter() {
    BasePanel::onEnter();
    const auto follow = [this](auto field) { model().registerModelChanged(scope, field, [this] { refreshSoon(); }); };
    follow(&Model::tier), follow(&Model::season);
    askAnew(scope, [] {
        ProtoManager::send(m_cross_rankmatch_info_tos{});
        ProtoManager::send(m_cross_rankmatch_cycle_info_tos{});
        if (!model().mayAskRanks(GameGlobal().serverTime)) return;
        ProtoManager::send(m_cross_rankmatch_cross_rank_tos{});
        ProtoManager::send(m_cross_rankmatch_local_rank_tos{});
    });
    refresh();
}

void CrossQualifyingView::refresh() {
    if (tier_) tier_->removeSelf();
    tier_ = addChild(ui::newNode(getContentSize()));
    if (model().season)
        layout_.add(tier_, ui::newCaption("S" + std::to_string(model().season->cycle_no) + "赛季", 34), "season",
                    {0, 0.5f});
    const auto& tier = model().tier;
    if (!tier || !tier->row()) return;
    layout_.add(tier_, ui::newRays(), "danBgSpr");
    layout_.add(tier_, make<TierPicture>(*tier, TierPicture::Look::Great), "danBgSpr");
    layout_.add(tier_, ui::newCaption("赛季奖励", 26), "descTitle", {0, 0.5f});
    std::string brings(tier->row()->reward_dec);
    for (size_t at; (at = brings.find('*')) != brings.npos;) brings.replace(at, 1, "×");
    layout_.add(tier_, ui::newLabel(brings, {.size = 17, .color = ui::color::yellow}), "descReward", {0, 0.5f});
    layout_.add(tier_, make<RewardRow>(model().goodsOf(Model::Season), RewardRow::Options{.width = 440}), "rewards",
                {0, 0.5f});
}
