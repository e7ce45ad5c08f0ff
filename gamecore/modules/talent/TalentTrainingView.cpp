/*
 * Lists the training slots on the left and shows the chosen one on the right, with its lengths,
 * its reward and one button whose meaning follows the slot's status. The model owns the state;
 * this view keeps just the chosen hours, the slot they were chosen for and the words of the
 * guiding hand. A model change or the tick of each second runs refresh(), which redraws the list
 * and then showSlot(), and that passes on to setHours() and pointTheWay(). Taps go through act()
 * or askOpen() as requests, and the result comes back as a model change.
 */
#include "gamecore/modules/talent/TalentTrainingView.h"

#include "gameconfig/talent_training.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/talent/TalentController.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"
#include "proto/talent.h"

namespace {

using Slot = TalentModel::Slot;
constexpr Size kCell{380, 140};
// Longest first, and in step with lengths_: setHours() compares kHours[i] to mark lengths_[i].
constexpr int kHours[] = {12, 8, 4};
TalentModel& model() { return TalentModel::getInstance(); }

// Serves the list and the right side alike, so both say the same of a slot. The empty pair at the
// end is for a status outside the four.
std::pair<std::string, Color> describe(const Slot& slot) {
    switch (slot.status) {
        case TalentModel::Closed:
            return {"未开启", ui::color::red};
        case TalentModel::Idle:
            return {"点击选择锻炼时长", ui::color::white};
        case TalentModel::Training:
            return {GameUtil::secondFormatTime(slot.left) + " 后收取", ui::color::green};
        case TalentModel::Finished:
            return {"可领取", ui::color::green};
    }
    return {};
}

// One slot in the list. The table makes the cells and calls show() to fill them, so show() sets
// whatever depends on the slot anew and leaves nothing from the one before.
class SlotCell : public Node {
public:
    SlotCell() : Node(kCell) {
        land_ = addChild(ui::newSpr("#talent/way1.png"), getBox().center());
        icon_ = addChild(ui::newSpr("#talent/training1.png"), {60, kCell.height / 2});
        lock_ = addChild(ui::newSpr("#common/lock3.png"), icon_->getPosition(), 1);
        name_ = addChild(ui::newLabel("", {.size = 24, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                         {116, 88});
        state_ = addChild(ui::newLabel("", {.size = 20, .stroke = 2}), {116, 48});
        for (Node* line : {name_, state_}) line->setAnchorPoint({0, 0.5f});
    }
    void show(int index) {
        // The list counts from 1 and the table from 0. The slot is then looked up by the row's id,
        // not by its place.
        const auto& row = gameconfig::talent_training.rows()[size_t(index) - 1];
        const Slot slot = model().getCurTrainingStatus(row.id);
        ui::changeSpr(icon_, "#talent/training" + std::to_string(row.id) + ".png");
        ui::changeSpr(land_, "#talent/way" + std::to_string(row.id) + ".png");
        const bool isClosed = slot.status == TalentModel::Closed;
        land_->setColor(isClosed ? Color{110, 104, 104} : Color{});  // it keeps its colour; words lie over it
        icon_->setGrey(isClosed);
        lock_->setVisible(isClosed);
        name_->setString(std::string(row.name));
        const auto [text, color] = describe(slot);
        // A closed slot with a price gets a second line, and the positions below make room for it;
        // a free one keeps the single line.
        const bool isForSale = isClosed && row.open_gold > 0;
        state_->setString(isForSale ? text + "\n（" + std::to_string(row.open_gold) + "元宝开启）" : text);
        name_->setPosition(116, isForSale ? 106 : 88);  // two lines below it: one would run over the picture
        state_->setPosition(116, isForSale ? 56 : 48);
        state_->setColor(color);
        ui::setRedPoint(*this, slot.status == TalentModel::Finished, {-18, -18});
    }

private:
    Sprite *land_, *icon_;
    Node* lock_;
    Label *name_, *state_;
};

}  // namespace

TalentTrainingView::TalentTrainingView(Size room) : BaseLayer({.enabled = false}), layout_("TalentTrainingView") {
    setContentSize(room);
    const float side = room.width - kCell.width - 18;
    addChild(ui::newPage({kCell.width + 12, room.height}), {(kCell.width + 12) / 2, room.height / 2}, -2);
    addChild(ui::newScene("#talent/point_sky.png", {side, room.height}, {12, 8, 30, 130}),
             {room.width - side / 2, room.height / 2}, -2);
    // Three cells of 140 and two gaps of 4 make the height of 428, so three slots are seen without
    // scrolling.
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.count = int(gameconfig::talent_training.rows().size()),
                             .viewSize = {kCell.width, kCell.height * 3 + 8},
                             .cellSize = kCell,
                             .gap = 4,
                             .off = "#common/celBg1_1.png",
                             .on = "#common/celBg1_2.png"},
                            [] { return make<SlotCell>(); }, [](SlotCell& cell, int i) { cell.show(i); }),
                        "list");

    layout_.add(this, ui::newCaption("潜能训练", 28), "title");
    name_ = layout_.add(this, ui::newLabel("", {.size = 24, .color = ui::color::def}), "name");
    for (const int hours : kHours) {
        const std::string text = "锻炼" + std::to_string(hours) + "小时";
        auto box = make<CheckBoxButton>(CheckBoxButton::Options{.caption = text,
                                                                .fontSize = 20,
                                                                .off = "#common/radioBtn2.png",
                                                                .on = "#common/radioBtn1.png",
                                                                .radio = true});
        // The box's own new value is ignored: setHours() marks them all again, so tapping the
        // chosen length leaves it chosen.
        box->onClick([this, hours](bool) { setHours(hours); });
        lengths_.push_back(layout_.add(this, std::move(box), "hours" + std::to_string(hours), {0, 0.5f}));
    }
    layout_.add(this, ui::newCaption("训练收益", 24), "gainName");
    layout_.add(this, ui::newRays(), "reward", -1)->setScale(0.55f);
    reward_ =
        layout_.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true}), "reward", {0.5f, 0.5f});
    state_ = layout_.add(this, ui::newLabel("", {.size = 20}), "state");
    act_ = layout_.add(this, ui::newRedButton("开始训练"), "act", {0.5f, 0.5f});
    act_->onClick([this] { act(); });
    // Joined last, because choose() leads to showSlot(), which uses the labels, boxes and button
    // made above.
    list_->setSelectItemHandler([this](int index) { choose(index); });
}

// The list may have nothing chosen yet; 0 is raised to 1, so callers get the first slot's id
// rather than an index before the table.
int TalentTrainingView::getSlot() const {
    return gameconfig::talent_training.rows()[size_t(std::max(1, list_->getSelected())) - 1].id;
}

void TalentTrainingView::onEnter() {
    model().registerModelChanged(scope, &TalentModel::state, [this] { refresh(); });
    // The time left is worked out when it is drawn, so it has to be drawn each second to count
    // down.
    TimerManager::every(scope, 1, [this](float) { refresh(); });
    ProtoManager::send(m_talent_train_info_tos{});
}

void TalentTrainingView::refresh() {
    list_->flushView();
    showSlot();
}

/// The first one chooses itself as the page opens: nobody is asked then.
void TalentTrainingView::choose(int) {
    // False on the first call and true from then on, whoever makes it, so the first choice draws
    // the slot without a question.
    const bool isTapped = std::exchange(hasBegun_, true);
    showSlot();
    if (isTapped && model().getCurTrainingStatus(getSlot()).status == TalentModel::Closed) askOpen();
}

void TalentTrainingView::showSlot() {
    const auto* row = gameconfig::talent_training[getSlot()];
    const Slot slot = model().getCurTrainingStatus(row->id);
    name_->setString(std::string(row->name));
    const auto [text, color] = describe(slot);
    state_->setString(text);
    state_->setColor(color);
    // A slot with hours already set is training or waiting to be claimed, and its length can't be
    // changed.
    for (CheckBoxButton* length : lengths_) length->enable(!slot.hour);
    constexpr int kUsual = 4;
    // 0 stands for a slot whose length is settled. Choosing slot 2 resets hours_ to 4; 12 picked
    // there survives the ticks, since idle_ stays 2. Going on to slot 3 differs from 2 and brings
    // back 4, and so does a slot that becomes idle after its training.
    const int idle = slot.hour ? 0 : row->id;
    if (std::exchange(idle_, idle) != idle) hours_ = kUsual;  // what was chosen was for another one
    setHours(slot.hour ? slot.hour : hours_);
    act_->changeBtnImg(ui::facesOf(slot.status == TalentModel::Finished ? "greenBtn" : "redBtn"));
    act_->setString(slot.status == TalentModel::Closed     ? "开 启"
                    : slot.status == TalentModel::Idle     ? "开始训练"
                    : slot.status == TalentModel::Training ? "正在训练"
                                                           : "领取收益");
    // Grey but still answering: act() tells the time left when it is tapped in this state.
    act_->setGrey(slot.status == TalentModel::Training);
    pointTheWay();
}

// Marks the length and shows its reward. Both a tap and showSlot() come through here, so hours_,
// the boxes and the reward can't part.
void TalentTrainingView::setHours(int hours) {
    hours_ = hours;
    for (size_t i = 0; i < lengths_.size(); ++i) lengths_[i]->setSelected(kHours[i] == hours);
    const auto& rewards = gameconfig::talent_training[getSlot()]->rewards;
    // Rewards run from the shortest length, against the order of kHours: 4 hours give place 0, 8
    // give 1 and 12 give 2. Hours of 0 would wrap round to a huge place, which the next line turns
    // away along with lengths the table has no reward for.
    const size_t place = size_t(hours / 4 - 1);
    if (place >= rewards.size()) return;
    reward_->setGoods({.typeid_ = rewards[place].id, .num = int(rewards[place].count), .bind = true});
    reward_->setItemNum(rewards[place].count);
}

// One button for four states, with the status read afresh at the tap, since the training may have
// ended after the last drawing. The casts to void drop what send() returns.
void TalentTrainingView::act() {
    const Slot slot = model().getCurTrainingStatus(getSlot());
    switch (slot.status) {
        case TalentModel::Closed:
            return askOpen();
        case TalentModel::Idle:
            return void(TalentController::asking().send(m_talent_train_start_tos{.id = getSlot(), .hour = hours_}));
        case TalentModel::Training:
            return NotifyOnScreen::add("正在训练，" + GameUtil::secondFormatTime(slot.left) + "后可领取");
        case TalentModel::Finished:
            return void(TalentController::asking().send(m_talent_train_reward_tos{.id = getSlot()}));
    }
}

// Reached from a tap on a closed slot in the list and from the button. The action holds a copy of
// the id, so it opens the slot that was asked about, whatever is chosen by then.
void TalentTrainingView::askOpen() {
    const auto* row = gameconfig::talent_training[getSlot()];
    ui::createAlertView(
        {.btns = {{},
                  {.action = [id = row->id] { TalentController::asking().send(m_talent_train_open_tos{.id = id}); }}},
         .text = "开启<font color='#ffdf5f'>" + std::string(row->name) + "</font>将消耗<font color='#23e342'>" +
                 std::to_string(row->open_gold) + "元宝</font>，是否开启？",
         .alertTag = "suitAlertview",
         .silence = AlertView::Silence::Ignore});
}

/// Hands lead through the first training, until its crystals have woken something.
void TalentTrainingView::pointTheWay() {
    const auto status = model().getCurTrainingStatus(getSlot()).status;
    // A slot that costs gold gets no hand, so the guide won't lead anyone into paying.
    const bool isFree = !gameconfig::talent_training[getSlot()]->open_gold;
    const std::string text = !model().state.points.empty()             ? ""
                             : status == TalentModel::Finished         ? "点击领取收益"
                             : status == TalentModel::Idle             ? "点击开始训练"
                             : status == TalentModel::Closed && isFree ? "点击开启潜能"
                                                                       : "";
    // This runs each second, so the hand is touched only when its words change. When a training
    // starts, 点击开始训练 gives way to the empty text: the old hand is removed and no new one is added.
    if (std::exchange(guide_, text) == text) return;
    SystemGuideModule::removeGuideOnViewChild(act_);
    if (!text.empty())
        SystemGuideModule::addGuideOnViewChild(act_, {.text = text, .touchDismiss = false, .levelCheck = false});
}
