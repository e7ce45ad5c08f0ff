/*
 * Shows the days of the sign-in table as a grid, with the rewards of the chosen day and the sign
 * button below. Which days are signed comes from the model's count; the player's choice lives in
 * day_, and choose() brings the button and the rewards in line with it. A day_ of 0 means that
 * nothing is chosen yet, and refresh() then takes the day the model proposes. Signing only sends a
 * request, and the change it causes in the model resets the choice.
 */
#include "gamecore/modules/checkIn/Check_inView.h"

#include "gameconfig/sign_in.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "gamecore/modules/checkIn/CheckInView.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/checkIn.h"

namespace {

constexpr int kWeek = 7;
constexpr Size kDay{106, 108};
CheckInModel& model() { return CheckInModel::getInstance(); }

// The constructor builds the fixed parts; updateCell() sets everything that depends on the day, so
// one cell can be given any day in turn.
class DayCell : public TableCell {
public:
    DayCell() {
        setContentSize(kDay);
        Layout layout("Check_inItem");
        back_ = layout.add(this, ui::new9Spr("#common/smallBj.png", {kDay.width - 6, kDay.height - 4}), "back", -1);
        item_ = layout.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.notShowEff = true, .scale = 0.82f}),
                           "item", {0.5f, 0.5f});
        item_->clearTouch();  // a tap chooses the day
        number_ = layout.add(this, ui::newLabel("", {.size = 18}), "number");
        signed_ = layout.add(this, ui::newSpr("#checkIn/yiqian.png"), "signed", 2);
        // Shares the place of the background but lies above it, and is shown only while the cell
        // is highlighted.
        frame_ =
            layout.add(this, ui::new9Spr("#common/goodsBjSelected.png", {kDay.width - 4, kDay.height - 2}), "back", 1);
        frame_->setVisible(false);
    }
    void updateCell(int index) override {
        // The table counts cells from 1, the rows from 0.
        const auto& row = gameconfig::sign_in.rows()[size_t(index) - 1];
        // Days are signed in order, so a count is enough: with 4 signed, days 1 to 4 are grey and
        // 5 is open.
        const bool isSigned = row.id <= model().getSigned();
        setName("day" + std::to_string(row.id));
        item_->setGoods({.typeid_ = row.show, .num = 1});
        item_->setGrey(isSigned);
        signed_->setVisible(isSigned);
        number_->setString("第" + std::to_string(row.id) + "天");
        number_->setColor(isSigned ? ui::color::grey : ui::color::def);
    }
    void setCellHighlight(bool on, int) override { frame_->setVisible(on); }

private:
    Node *back_, *signed_, *frame_;
    GoodsItem* item_;
    Label* number_;
};

}  // namespace

Check_inView::Check_inView(Size room) {
    setContentSize(room);
    constexpr float kFoot = 122;
    // The upper page leaves a gap of 6 above the foot. In a room 500 high it is 372 high and ends
    // at 128, while the foot reaches 122.
    const Size above{room.width, room.height - kFoot - 6};
    addChild(ui::newPage(above), Vec2{room.width / 2, room.height - above.height / 2}, -3);
    addChild(ui::newPage({room.width, kFoot}), Vec2{room.width / 2, kFoot / 2}, -3);
    Layout layout("Check_inView");
    count_ = layout.add(this, ui::newLabel("", {.size = 22, .color = ui::color::gold, .face = Face::Title}), "count",
                        {0, 0.5f});
    month_ = layout.add(this, ui::newBlueButtonSmall("签到日历"), "month");
    month_->onClick([] { PanelManager::pushAnew(make<CheckInView>()); });
    days_ = layout.add(this,
                       ui::newTableview<DayCell>({.count = int(gameconfig::sign_in.rows().size()),
                                                  .viewSize = {kWeek * kDay.width + 12, above.height - 52},
                                                  .cellSize = kDay,
                                                  .columns = kWeek,
                                                  .selected = 0,
                                                  .scrollBar = true}),
                       "days");
    // The cell's number is used as the day's id in choose(), so the ids must run from 1 in the
    // order of the rows.
    days_->setSelectItemHandler([this](int day) { choose(day); });
    chosen_ = layout.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "chosen", {0, 0.5f});
    rewards_ =
        layout.add(this, make<RewardRow>(GoodsList(), RewardRow::Options{.width = 530, .scale = 0.9f}), "rewards");
    sign_ = layout.add(this, ui::newRedButton("签 到"), "sign");
    sign_->setCoolingTime(1);
    // The request carries no day, so a day out of turn is refused here. The check for today comes
    // first, to give the fitting message.
    sign_->onClick([this] {
        if (model().hasSignedToday()) return NotifyOnScreen::add("今日已签到");
        if (!model().maySign(day_)) return NotifyOnScreen::add("请按顺序签到");
        askOnce(m_sign_in_op_tos{});
    });
}

void Check_inView::onEnter() {
    model().changed.connect(scope, [this] {
        // Without this the choice would stay on the day just signed instead of moving to the one
        // the model now proposes.
        day_ = 0;
        refreshSoon();
    });
    askAnew(scope, [] { ProtoManager::send(m_sign_in_info_tos{}); });
    refresh();
}

void Check_inView::refresh() {
    count_->setString("当前累计签到次数：" + std::to_string(model().getDays()));
    // The calendar has a reward waiting to be claimed.
    ui::setRedPoint(*month_, model().month.getNextRewardId() > 0);
    days_->flushView();
    // A choice already made keeps its selection and its place in the scrolled table.
    if (day_) return;
    const int day = model().getDayToShow();
    days_->setDefaultSelectCell(day);
    days_->scrollToIndex(day);
    // Called directly, so that day_, the button and the rewards are set whether or not the table
    // reports a default selection.
    choose(day);
}

void Check_inView::choose(int day) {
    day_ = day;
    sign_->setString(model().hasSignedToday() ? "已签到" : "签 到");
    // The text depends on today alone, the grey on the chosen day as well: before signing, a wrong
    // day still reads as signable but is grey.
    sign_->setGrey(!model().maySign(day));
    // A day without a row gives null and clears the rewards.
    const auto* row = gameconfig::sign_in[day];
    chosen_->setString("第" + std::to_string(day) + "天奖励");
    rewards_->setGoods(row ? GoodsList(row->reward) : GoodsList());
}
