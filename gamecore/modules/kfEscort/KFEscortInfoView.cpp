/*
 * Shows on the escort's map what the player can do next, as text with a list of clickable ways
 * below it. Changes of info or place in the model, and a cart coming back into sight, lead to
 * refresh(), which rebuilds both parts and then fits the background to them. One timer looks for
 * the cart and another asks for the standings. isFar_ joins the two halves: lookForCart() sets it,
 * and refresh() offers the way back to the cart while it is set.
 */
#include "gamecore/modules/kfEscort/KFEscortInfoView.h"

#include "gameconfig/npcBaseVo.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/kfEscort/KFEscortController.h"
#include "gamecore/modules/kfEscort/KFEscortEvents.h"
#include "gamecore/modules/kfEscort/KFEscortModel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

using Model = KFEscortModel;
static Model& model() { return Model::getInstance(); }

static std::string link(const std::string& words, Color colour = ui::color::green) {
    return "<u>" + HtmlUtil::font(words, colour, 20) + "</u>";
}
// An npc without a row gets an empty name, so its link still appears but without it.
static std::string nameOf(int npc) {
    const auto* row = gameconfig::npcBaseVo[npc];
    return row ? std::string(row->name) : std::string();
}

// Runs when the player has reached the npc, as does KFEscortController::end for the npcs who take
// the cart.
static void takeCart(int npc) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_GET_VIEW, OpenCarts{.npcId = npc});
}
static void findCart() {
    // Goes to the position last told, which lookForCart() has renewed when the cart went out of
    // sight.
    if (const auto& info = model().info) SkillModule::findOwnMonster(Model::kMap, info->pos.tx, info->pos.ty);
}

KFEscortInfoView::KFEscortInfoView() : BossBaseView({.pad = -42, .title = "跨服押镖", .clock = "活动倒计时："}) {
    words_ =
        Layout("KFEscortInfoView")
            .add(getLayer(),
                 make<HtmlLabel>("", HtmlLabel::Options{.width = 280, .fontSize = 18, .stroke = 1.5f, .lineGap = 7}),
                 "words", {0, 1});
    ways_ = getLayer()->addChild(ui::newNode({}));
}

void KFEscortInfoView::addWay(const std::string& words, std::function<void()> go, std::string_view sign, bool isHalf) {
    constexpr float kGap = 3, kLeft = 6;
    const auto& before = ways_->getChildren();
    // For the first way a box is assumed whose y is kGap, so that its top comes out at 3 - 3 = 0.
    const Rect last = before.empty() ? Rect{0, kGap, 0, 0} : before.back()->getBoxInParent();
    // A half way joins the row of the one before if that is narrower than a full one and stands at
    // the left. Of three half ways in a row, the second goes beside the first and the third begins
    // a new row.
    const bool isBeside = isHalf && !before.empty() && last.width < kWay.width && last.x <= kLeft;
    const Size size = isHalf ? kHalfWay : kWay;
    // The right one ends where a full way would end: with widths of 260 and 125 it would start at
    // 6 + 260 - 125 = 141. The y is a top edge, to suit the anchor set below.
    const Vec2 at = isBeside ? Vec2{kLeft + kWay.width - size.width, last.top()} : Vec2{kLeft, last.y - kGap};
    ways_->addChild(newWay(words, std::move(go), sign, size), at)->setAnchorPoint({0, 1});
}

void KFEscortInfoView::onEnter() {
    constexpr float kLooks = 5, kAsks = 60;
    BossBaseView::onEnter();
    const auto watch = [this](auto field) { model().registerModelChanged(scope, field, [this] { refreshSoon(); }); };
    watch(&Model::info), watch(&Model::place);
    TimerManager::every(scope, kLooks, [this](float) { lookForCart(); });
    TimerManager::every(scope, kAsks, [](float) { KFEscortController::askPlaces(); });
    // The model may have been filled before the panel came up, and no change would then announce
    // it.
    refresh();
}

void KFEscortInfoView::refresh() {
    const auto line = [](const std::string& caption, const std::string& value) {
        return HtmlUtil::font(caption, ui::color::yellow, 18) + value + "<br/>";
    };
    const auto plain = [](const std::string& words) { return HtmlUtil::font(words, ui::color::green, 18); };
    const auto& place = model().place;
    // Stays blank until a place with a rank has been told.
    std::string text =
        line("个人贡献积分排名：", plain(place && place->rank_val ? std::to_string(*place->rank_val) : ""));
    // The old ways must be gone before new ones are added, because addWay() places each by the
    // last child.
    ways_->removeAllChildren();
    const auto way = [&](const std::string& before, const std::string& name, int npc, void (*arrive)(int),
                         bool isHalf = false) {
        addWay(
            HtmlUtil::font(before, ui::color::yellow, 20) + link(name), [=] { SkillModule::findNpc(npc, arrive); }, {},
            isHalf);
    };
    if (model().isEscorting()) {
        text += line("押送奖励：", plain(Model::rewardOf(*model().info->task_type).text()));
        if (isFar_) addWay(link("离镖车过远，前往寻找", ui::color::red), findCart);
        // the first one has a line of its own, the others stand side by side: a finger on the road needs them large
        std::string before = "送至-";
        const auto ends = model().endNpcs();
        for (const int npc : ends) {
            // With three ends the first is full and the other two share a row; with two, both are
            // full.
            way(before, nameOf(npc), npc, KFEscortController::end, ends.size() > 2 && npc != ends.front());
            before = "或-";
        }
    } else if (const int npc = model().startNpc()) {
        text += line("押送目标：", plain("无"));
        way("前往-", nameOf(npc) + "接取镖车", npc, takeCart);
    }
    addWay(
        link("查看势力积分排名", ui::color::red),
        [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_KFESCORT_RANK_VIEW, kOpen); }, "#kfEscort/ranks.png");
    // The last break is cut off, or the measured height would include an empty line. The rank line
    // is put in first, so there is a break to find.
    words_->setString(text.substr(0, text.rfind("<br/>")));
    constexpr float kToEdge = 4;
    // Measured after setString(), since the ways hang 6 below the new text.
    const float top = words_->getPosition().y - words_->getContentSize().height - 6;
    ways_->setPosition(0, top);
    // There is a last child in each case, because the ranking's link is added whatever the state
    // of the cart.
    const Node& last = *ways_->getChildren().back();
    setBackgroundHeight(kSize.height - kHead - (top + last.getBoxInParent().y) + kToEdge);
}

/// A cart stands still while nobody is with it; where it stands is asked once until it is seen again.
void KFEscortInfoView::lookForCart() {
    if (!model().isEscorting()) return;
    // The old value shows the moment of change. Going out of sight sends one request, staying away
    // repeats just the notice, and coming back refreshes the panel to take the link away.
    const bool wasFar = std::exchange(isFar_, !ElementsManager::checkOwnMonsterInVisibleRange());
    if (isFar_) NotifyOnScreen::add("当前离镖车太远！");
    if (isFar_ && !wasFar) ProtoManager::send(m_cross_yabiao_monster_info_tos{});  // its answer shows the way there
    if (wasFar && !isFar_) refreshSoon();
}
