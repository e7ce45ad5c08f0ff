/*
 * Shows a row of day cells, a ring whose level follows the days, and a button to take the next
 * reward. All that changes is derived from TotalLoginModel::reward_status: onEnter() observes it
 * and asks the server for it, and refresh() works out the level, the button and the cells. Taking
 * a reward just sends the day's number; the cell is marked when a new status reaches the model.
 */
#include "gamecore/modules/totalLogin/TotalLoginView.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/rings.h"
#include "gameconfig/welfare.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/modules/openServerGift/OpenServerGiftController.h"
#include "gamecore/modules/totalLogin/TotalLoginModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// Sets the number of cells, the level called full and the last day to scroll to. It has to agree
// with the upper bound in TotalLoginModel::ringOf().
constexpr int kDays = 15;
constexpr Size kDay{118, 150};
TotalLoginModel& model() { return TotalLoginModel::getInstance(); }

// The constructor builds the parts once, and updateCell() fills them for a day. Opacity and marks
// are set for every status, so nothing of them is left over when the cell is filled again.
class DayCell : public TableCell {
public:
    DayCell() {
        setContentSize(kDay);
        addChild(ui::new9Spr("#common/smallBj.png", {kDay.width - 6, kDay.height - 4}), getBox().center(), -1);
        number_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), Vec2{kDay.width / 2, 124});
        // Starts without goods, because the day isn't known until updateCell() runs.
        item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .isShowNum = true}),
                         Vec2{kDay.width / 2, 60});
        item_->setAnchorPoint({0.5f, 0.5f});
        // The tick lies at 2, above the frame of a ready day at 1 and the goods at the default
        // height.
        taken_ = addChild(ui::newSpr("#common/checkBtn1.png"), Vec2{kDay.width / 2 + 32, 92}, 2);
        ready_ = addChild(ui::new9Spr("#common/goodsBjSelected.png", {kDay.width - 4, kDay.height - 2}),
                          getBox().center(), 1);
    }
    void updateCell(int day) override {
        const auto* row = gameconfig::welfare2(TotalLoginModel::kWelfare, day);
        // A day beyond the known list counts as ahead, so before the first answer all cells appear
        // plain.
        const auto status = model().getStatus(day);
        setName("day" + std::to_string(day));
        number_->setString("第" + std::to_string(day) + "天");
        // A cell shows one item, the first of reward1. Without a row or a reward the item isn't
        // touched.
        if (row && !row->reward1.empty())
            item_->setGoods({.typeid_ = row->reward1.front(), .num = row->num1, .bind = true});
        constexpr int kTaken = 178;  // what one has got stays in its colours
        // The casts give both pointers one type, without which the list in braces wouldn't
        // compile.
        for (Node* part : {static_cast<Node*>(item_), static_cast<Node*>(number_)})
            part->setOpacity(status == TotalLoginModel::Taken ? kTaken : 255);
        taken_->setVisible(status == TotalLoginModel::Taken);
        ready_->setVisible(status == TotalLoginModel::Ready);
    }

private:
    Label* number_;
    GoodsItem* item_;
    Node *taken_, *ready_;
};

void explainRing() {
    const auto* ring = gameconfig::rings[TotalLoginModel::ringOf(model().getRingLevel())];
    if (!ring) return;
    std::string property(ring->property);
    // Turns the separators into line breaks: "a|b|c" becomes "a<br/>b<br/>c". The loop ends
    // because the inserted text contains no separator itself.
    for (size_t at; (at = property.find('|')) != property.npos;) property.replace(at, 1, "<br/>");
    ui::createIntroduceView(std::string(ring->item_name),
                            "<font color='#fcfaaf'>特技描述：</font><br/>" + std::string(ring->skillDesc) +
                                "<br/><br/><font color='#fcfaaf'>属性：</font><br/>" + property);
}

}  // namespace

// Builds the parts that stay and leaves level, button state and cells to refresh(). The numbers
// after the places are heights: pages at -3, the stage at -2, the rays at -1, and the ring above
// them.
TotalLoginView::TotalLoginView() : BasePanel({.title = "累 计 登 录"}), layout_("TotalLoginView") {
    const Rect inner = getInner();
    constexpr float kFoot = 176;
    const Size above{inner.width, inner.height - kFoot - 6};
    layout_.add(this, ui::newPage(above), "hall", -3);
    layout_.add(this, ui::newPage({inner.width, kFoot}), "foot", -3);
    const Size hall{440, above.height};
    layout_.add(this, make<Stage>(hall), "stage", {0.5f, 0.5f}, -2);
    // The rays are cut off 6 inside the stage on each side, so they don't run over its edge.
    auto light = make<ClipNode>(Size{hall.width - 12, hall.height - 12});
    light->addChild(ui::newRays(), light->getBox().center());
    layout_.add(this, std::move(light), "stage", {0.5f, 0.5f}, -1);
    layout_.add(this, ui::newSpr("#rewardSquare/ring.png"), "ring", {0.5f, 0.5f});
    // The caption is the name of the first ring and isn't changed as the level grows; the level
    // has a label of its own.
    const auto* ring = gameconfig::itemVO[TotalLoginModel::ringOf(1)];
    layout_.add(this, ui::newCaption(ring ? std::string(ring->name) : "", 32), "name", {0, 0.5f});
    level_ = layout_.add(this, ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title}), "level",
                         {0, 0.5f});
    layout_.add(this,
                make<HtmlLabel>("累计登录十五天，天天有礼！<br/>登录天数越多，戒指等级越高，<br/>第十五天达到<font "
                                "color='#6fdc6a'>满级</font>。",
                                HtmlLabel::Options{.width = 360, .fontSize = 20, .lineGap = 8}),
                "about", {0, 1});
    layout_.add(this, ui::newBlueButton("特 技"), "skill")->onClick(explainRing);
    take_ = layout_.add(this, ui::newGreenButton("领取奖励"), "take");
    take_->setCoolingTime(1);
    // The day is worked out at the click and not kept from the last refresh, so a status that has
    // just arrived already counts. 0 means there is nothing to take, and no request is sent.
    take_->onClick([] {
        const int day = model().getRewardId();
        if (!day) return NotifyOnScreen::add("当前没有奖励可以领取！");
        OpenServerGiftController::m_welfare_fetch_tos(TotalLoginModel::kWelfare, day);
    });
    // The count is fixed instead of following reward_status, so the days can be seen before the
    // server has answered.
    days_ = layout_.add(this,
                        ui::newTableview<DayCell>({.count = kDays,
                                                   .viewSize = {inner.width - 16, kDay.height},
                                                   .cellSize = kDay,
                                                   .horizontal = true,
                                                   .selected = 0}),
                        "days");
}

// The observer is registered before the question goes out, so the answer can't be missed. The
// refresh at the end draws what is known already without waiting for it.
void TotalLoginView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &TotalLoginModel::reward_status, [this] { refreshSoon(); });
    askAnew(scope, [] { OpenServerGiftController::m_welfare_query_tos(TotalLoginModel::kWelfare); });
    refresh();
}

// With {2, 2, 1, 0, ...} the level is 3 and day 3 can be taken. Once it is taken, the level stays
// 3, the day becomes 0 and the button turns grey.
void TotalLoginView::refresh() {
    const int level = model().getRingLevel(), day = model().getRewardId();
    level_->setString(level >= kDays ? "满级" : std::to_string(level) + "级");
    // The reason depends on the level: at 15 all is taken, between 1 and 14 today's reward is, and
    // at 0 no reason is given.
    ui::setWhyGrey(*take_, !day, level >= kDays ? "已全部领取" : level ? "今日已领取" : "");
    ui::setRedPoint(*take_, day > 0);
    days_->flushView();
    // Goes to the day that can be taken, else to the next one ahead. At level 15 that would be 16,
    // so it is held at the last cell.
    days_->scrollToIndex(day ? day : std::min(level + 1, kDays));
}
