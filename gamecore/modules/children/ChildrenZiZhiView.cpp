/*
 * Shows how far a child's talent has come through the ranks and raises it with fruit. The
 * constructor builds the fixed parts; showChild fills them from the child and from the rows
 * ChildTalent finds for its quality and talent. The button of step_ runs raise, which looks up the
 * selected child afresh, checks the limit and the fruit in the bag, and then either sends the
 * request or offers the fruit for sale. Talent isn't changed here, so new values appear when
 * showChild is called again.
 */
#include "gamecore/modules/children/ChildrenZiZhiView.h"

#include "gameconfig/children_quality.h"
#include "gameconfig/children_upgrade_talent.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildTalent.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

ChildrenZiZhiView::ChildrenZiZhiView(Size room) : ChildPage(room, "ChildrenZiZhiView") {
    constexpr int kHelp = 151, kOffers = 200;
    constexpr float kLeft = kList + 4, kRank = 126, kRanks = 58, kBeside = 224;
    layout_.add(this, ui::newPage({room.width - kLeft, kRanks}), "ranks", -2);
    for (int rank = 1; rank <= ChildTalent::getMaxZizhi(); ++rank) {
        const auto* row = ChildTalent::getDatasByZizhi(rank);
        Node* place = layout_.add(this, ui::newNode({kRank, kRanks}), "rank" + std::to_string(rank), Vec2{0.5f, 0.5f});
        // A bar is added even for a rank without a config row, so that index i in bars_ stays rank
        // i + 1 and matches the progress list.
        bars_.push_back(
            place->addChild(make<ProgressBar>(ProgressBar::Options{.size = {kRank - 10, 16}}), {kRank / 2, 40}));
        if (row)
            place->addChild(ui::newLabel(std::string(row->name) + " " + std::to_string(row->talent_min),
                                         {.size = 17, .color = ui::goodsColor(row->color)}),
                            {kRank / 2, 17});
    }
    step_ = layout_.add(
        this,
        make<GrowthStep>(GrowthStep::Options{.size = {room.width - kLeft - kBeside - 4, room.height - kRanks - 4},
                                             .buttons = {{"提 升", raise}},
                                             .top = "当前已是最高悟性"}),
        "step");
    step_->getButton()->setCoolingTime(1);
    layout_.add(this, ui::newPage({kBeside, room.height - kRanks - 4}), "back", -2);
    layout_.add(this, ui::newCaption("当前悟性", 26), "caption");
    // showChild addresses these parts by number from 1: the talent now, the arrow, and the talent
    // after one step.
    talent_ = layout_.add(this,
                          make<MultiLabel>(MultiLabel::Parts{{"", ui::color::orange},
                                                             {.picture = "#common/xinshou_next_arrow.png"},
                                                             {"", ui::color::green}},
                                           MultiLabel::Options{.fontSize = 26, .stroke = 1}),
                          "talent", Vec2{0.5f, 0.5f});
    note_ = layout_.add(
        this,
        make<HtmlLabel>(
            "",
            HtmlLabel::Options{.width = kBeside - 40, .fontSize = 18, .color = ui::color::orange, .centered = true}),
        "note", Vec2{0.5f, 0.5f});
    // A first picture to give the medal a sprite; showChild replaces it with the one for the
    // child's quality.
    medal_ = layout_.add(this, ui::newSpr("#children/quality_1.png"), "medal");
    layout_.add(this, ui::newYellowButton("特惠礼包", {140, 50}), "offers")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kOffers});
    });
    layout_.add(this, ui::newHelpButton(kHelp), "help");
}

void ChildrenZiZhiView::showChild(const p_child& child) {
    const int talent = child.children_talent, top = ChildTalent::getMaxWuxing();
    const auto progress = ChildTalent::getWuxingProgress(talent);
    // The progress list can be shorter than bars_, and is empty for a talent below the first rank;
    // bars without an entry are set to 0 so that nothing stays from the child shown before.
    for (size_t i = 0; i < bars_.size(); ++i) bars_[i]->setPercentage(i < progress.size() ? progress[i] : 0);

    // Rank rows are found by quality, the step by talent. Each can be null: next is null at the
    // highest rank, for example.
    const auto* now = ChildTalent::getDatasByZizhi(child.children_quality);
    const auto* next = ChildTalent::getDatasByZizhi(child.children_quality + 1);
    const auto* step = ChildTalent::getLevelupDataByWuxing(talent);
    // A missing step counts as the top as well. Later uses of step rely on this, as they are
    // reached just when isTop is false.
    const bool isTop = talent >= top || !step;
    talent_->setString(std::to_string(talent), 1);
    // With a talent of 1100 and an add of 10 the label reads 1100, arrow, 1110. At the top the
    // arrow and the last number disappear.
    talent_->setString(isTop ? "" : std::to_string(talent + step->add), 3);
    talent_->getChildByIndex(2)->setVisible(!isTop);
    // Three cases: nothing left to raise; a higher rank to reach, with the talent it starts at; or
    // the highest rank reached while the talent can still grow to top.
    note_->setString(isTop  ? "（当前已是最高悟性）"
                     : next ? "（达到下级资质<br/>需要" + std::to_string(next->talent_min) + "）"
                            : "（最高可提升至" + std::to_string(top) + "）");
    ui::changeSpr(medal_, "#children/quality_" + std::to_string(child.children_quality) + ".png");

    GrowthStep::Content content{.now = now ? std::string(now->name) : "",
                                .next = next ? std::string(next->name) : "当前已是最高资质",
                                .isTop = isTop};
    static constexpr const char* kNames[] = {"初始气血：", "初始内力：", "初始耐力："};
    // Stops at the shorter of the names and the values, and adds no lines without a row for the
    // present rank. A value missing from the next rank leaves its column empty.
    for (size_t i = 0; now && i < std::size(kNames) && i < now->value.size(); ++i)
        content.attributes.push_back({kNames[i], std::to_string(now->value[i]),
                                      next && i < next->value.size() ? std::to_string(next->value[i]) : ""});
    // The point after 100 makes this a floating division, so a pro of 1250 gives 12.5 and not 12.
    if (!isTop) content.costs = {{ChildTalent::kFruit, step->num}}, content.chance = step->pro / 100.;
    step_->show(content);
}

// Static, as it needs nothing from the page: the child comes from the model at the moment of the
// tap.
void ChildrenZiZhiView::raise() {
    constexpr int kOffer = 20010089;
    const p_child* child = ChildrenModel::getInstance().getSelected();
    const auto* step = child ? ChildTalent::getLevelupDataByWuxing(child->children_talent) : nullptr;
    if (!child) return;
    // The same limit as isTop in showChild; it also keeps a null step from the lines below.
    if (!step || child->children_talent >= ChildTalent::getMaxWuxing()) return NotifyOnScreen::add("当前已是最高悟性");
    // Having exactly the number needed is enough. The request names just the child, not the cost.
    if (BagModel::getInstance().getGoodsNumByTypeId(ChildTalent::kFruit) >= step->num)
        return ChildrenController::m_children_add_talent_tos(child->children_id);
    NotifyOnScreen::add("材料不足");
    // The purchase window opens only if the shop table has this offer; otherwise the notice is all
    // the player gets.
    if (const auto* offer = gameconfig::shop3[kOffer])
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{.data = *offer, .isBind = true});
}
