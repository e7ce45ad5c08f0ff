/*
 * Keeps a list of bosses beside a page about the chosen one, and asks the server to let the player
 * in. A tap in the list and refresh() both lead to choose(), which fills in name, figure and
 * rewards and goes on to showConditions(). That one works out enoughEnter_, on which the look of
 * the enter button, the guide and the closing of the window in enter() depend. New counts and
 * changes in the bag only schedule another refresh, so the page is drawn again from the models.
 */
#include "gamecore/modules/bossFB/PersonalBossView.h"

#include <algorithm>

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shop2.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// Key of the offer in shop3 that the buy button opens; without such a row a tap on it does
// nothing.
constexpr int kScrollOffer = 2001051;
constexpr float kListWidth = 256;
// 12 less than the page behind the list: placed at 6, the rows of 244 leave 6 free on either side.
constexpr Size kRow{kListWidth - 12, 70};

Color met(bool yes) { return yes ? ui::color::green : ui::color::red; }

class PersonalCell : public TableCell {
public:
    explicit PersonalCell(const std::vector<const everyDayFBVORow*>* rows) : rows_(*rows) {
        setContentSize(kRow);
        head_ = addChild(std::make_unique<Sprite>(), {38, kRow.height / 2});
        head_->setScale(0.76f);
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {76, kRow.height / 2});
        name_->setAnchorPoint({0, 0.5f});
        count_ = addChild(ui::newLabel("", {.size = 18}), {kRow.width - 10, kRow.height / 2});
        count_->setAnchorPoint({1, 0.5f});
    }
    void updateCell(int index) override {
        // The table counts from 1, so index 1 reads rows_[0].
        const everyDayFBVORow& row = *rows_[size_t(index) - 1];
        const auto& model = DungeonModel::getInstance();
        const int used = model.getFBEnterNum(row.mapId);
        // Only the condition and the grade are asked here, neither level nor scrolls: a row may
        // look open while the enter button stays grey.
        const bool open = DungeonRules::meetsCondition(row) && DungeonRules::hasGrade(row);
        const auto* boss = gameconfig::monsterVO[row.monster1];
        const std::string head = "icon/head/boss/" + std::string(boss ? boss->npcheadpicId : "") + ".png";
        // The sprite is changed only for a picture that exists; otherwise it keeps what it has.
        if (Pictures::exists(head)) ui::changeSpr(head_, head);
        head_->setGrey(!open);
        name_->setString(std::string(row.title_name));
        name_->setColor(open ? ui::color::def : ui::color::grey);
        count_->setString(std::to_string(used) + "/" + std::to_string(row.freeNum));
        // Grey goes before the count: only an open row turns green while runs remain and red when
        // none do.
        count_->setColor(!open ? ui::color::grey : met(model.getFBRemainNum(row.mapId) > 0));
        ui::setRedPoint(*this, open && model.getFBRemainNum(row.mapId) > 0, {-14, -13});
    }

private:
    // The view's own vector, not a copy, so it has to outlive the cells.
    const std::vector<const everyDayFBVORow*>& rows_;
    Sprite* head_;
    Label *name_, *count_;
};

}  // namespace

// rows_ has to be filled before the body runs, since the list takes its length from it and hands
// its address to the cells.
PersonalBossView::PersonalBossView(Size room, bool needGuide)
    : needGuide_(needGuide), rows_(gameconfig::personalFBVO.begin(), gameconfig::personalFBVO.end()) {
    setContentSize(room);
    addChild(ui::newPage({kListWidth, room.height}), {kListWidth / 2, room.height / 2}, -1);
    list_ = addChild(ui::newTableview<PersonalCell>({.count = int(rows_.size()),
                                                     .viewSize = {kRow.width, room.height - 12},
                                                     .cellSize = kRow,
                                                     .gap = 3,
                                                     .selected = 0,
                                                     .off = "#common/celBg1_1.png",
                                                     .on = "#common/celBg1_2.png"},
                                                    &rows_),
                     {6, 6});
    list_->setName("list");
    list_->setSelectItemHandler([this](int index) {
        // Has to be compared before choose(), which puts the new row into row_; afterwards the two
        // would always be equal and a player's tap would not settle anything.
        isSettled_ = isSettled_ || rows_[size_t(index) - 1] != row_;  // the list also tells its first choice
        choose(index);
    });

    // What the list leaves: the page begins at 256 + 6 = 262 and is that much narrower than the
    // room.
    const Size page{room.width - kListWidth - 6, room.height};
    detail_ = addChild(ui::newNode(page), {kListWidth + 6, 0});
    detail_->setName("detail");
    detail_->addChild(ui::newPage(page), detail_->getBox().center(), -2);
    Layout layout("PersonalBossView");
    figure_ = layout.add(detail_, make<Stage>(Size{352, 252}), "figure", -1);
    name_ =
        layout.add(detail_, ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 1}),
                   "name", Vec2{0, 0.5f});
    // The three lines and the way to the other bosses all start from one place in the layout.
    // spreadConditions() later moves them up and down and keeps their x.
    for (MultiLabel*& condition : conditions_)
        condition = layout.add(detail_, make<MultiLabel>(MultiLabel::Parts{{"", ui::color::def}, {""}}), "conditions",
                               Vec2{0, 0.5f});
    layout.add(detail_, ui::newLabel("击败奖励", {.size = 20, .color = ui::color::gold}), "rewardName", Vec2{0, 0.5f});
    rewards_ = layout.add(detail_, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = 590}), "rewards");
    reborn_ =
        layout.add(detail_,
                   make<LblBtnLineView>(LblBtnLineView::Options{
                       .text = "挑战转生BOSS",
                       .fontSize = 20,
                       .onClick = [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GRADEBOSS_VIEW, kOpen); }}),
                   "conditions", Vec2{0, 0.5f});
    buyBtn_ = layout.add(detail_, ui::newBlueButton("购买卷轴"), "buyBtn");
    // The number to buy is worked out at the tap, for the row then on show; with no row it is 1.
    buyBtn_->onClick([this] {
        if (const auto* offer = gameconfig::shop3[kScrollOffer])
            Dispatcher::dispatchEvent(
                EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                OpenGoodsBuy{.data = *offer, .isBind = true, .num = row_ ? DungeonRules::costOf(*row_).toBuy() : 1});
    });
    enterBtn_ = layout.add(detail_, ui::newRedButton("进  入"), "enterBtn");
    enterBtn_->onClick([this] { enter(); });
}

void PersonalBossView::onEnter() {
    // Listening starts before the counts are asked for. The refresh below shows what is known
    // already, and later counts come by this event.
    Dispatcher::addEventListener(scope, EventType::UPDATE_COPY_REMAIN_NUM, [this] { refreshSoon(); });
    DungeonController::requestInfoFBEnterNum();
    refresh();
}

/// Whom his quest names is shown by itself, else the first that can still be faced; whatever the player chose stays.
void PersonalBossView::refresh() {
    list_->flushView();
    if (!isSettled_ && !rows_.empty()) {
        const missionVO* quest = MissionModel::getInstance().getGuideMission();
        // A quest counts only in this one status; otherwise 0 is looked for, which matches no row
        // that has a monster.
        const int wanted =
            quest && quest->current_status == MissionConstant::STATUS_INDO ? quest->config->taskTarget : 0;
        auto open = std::ranges::find(rows_, wanted, &everyDayFBVORow::monster1);
        if (open == rows_.end())
            open = std::ranges::find_if(
                rows_, [](auto* row) { return DungeonModel::getInstance().getFBRemainNum(row->mapId) > 0; });
        // Back to counting from 1: if the third row is the first with runs left, the offset 2
        // becomes 3. If nothing is found, the first row is taken.
        const int index = open == rows_.end() ? 1 : int(open - rows_.begin()) + 1;
        list_->setDefaultSelectCell(index);
        choose(index);
        // Has to come after the two calls above, because the list may call its handler while it is
        // being set and so mark the choice as settled. Until the counts are reported it stays
        // false, and the next refresh chooses anew.
        isSettled_ = DungeonModel::getInstance().isReported(rows_[0]->mapId);
    }
    // Needed although choose() does it too, for choose() returns early when the row is the same,
    // and new counts would then not reach the page.
    showConditions();
}

// Takes an index from 1 to the number of rows. The same row again changes nothing, so figure and
// rewards are not rebuilt at a refresh.
void PersonalBossView::choose(int index) {
    const auto* row = rows_[size_t(index) - 1];
    if (std::exchange(row_, row) == row) return;
    name_->setString(std::string(row->title_name));
    figure_->show(row->monster1);
    std::vector<p_goods> rewards;
    for (const int item : row->dropShowId) rewards.push_back({.typeid_ = item, .num = 1});
    rewards_->setGoods(rewards);
    // Ends the listening for the scroll of the row before. A row that costs none then listens to
    // nothing in the bag.
    cost_.end();
    if (const int item = DungeonRules::costOf(*row).typeId)
        BagModel::getInstance().getKindOfGoodsModelByTypeid(item).registerModelChanged(cost_, &GoodsModel::p_goods,
                                                                                       [this] { refreshSoon(); });
    showConditions();
}

// Without a row, or without rules for its map, the page stays as it is. Otherwise the lines are
// filled from the top with only the conditions this map has.
void PersonalBossView::showConditions() {
    const auto* rules = row_ ? gameconfig::mapServerVO[row_->mapId] : nullptr;
    if (!rules) return;
    const auto& me = myRole().attr;
    const DungeonRules::Cost cost = DungeonRules::costOf(*row_);
    const bool hasGrade = DungeonRules::hasGrade(*row_), hasLevel = me.level >= rules->enter_level;
    size_t line = 0;
    const auto show = [&](const char* caption, const std::string& value, bool isMet) {
        conditions_[line]->setString(caption, 1);
        conditions_[line]->setString(value, 2);
        conditions_[line++]->setColor(met(isMet), 2);
    };
    if (rules->enter_reincarnation) show("最低挑战转生：", std::to_string(rules->enter_reincarnation), hasGrade);
    if (rules->enter_level) show("最低挑战等级：", std::to_string(rules->enter_level), hasLevel);
    if (cost.typeId)
        show("需要副本卷轴：", std::to_string(cost.held()) + "/" + std::to_string(cost.count), cost.isPaid());
    // Has to be called while line still is the number of real conditions. With level and scroll
    // that is 2; the loop below then empties the third line and brings it to 3.
    spreadConditions(line);
    while (line < std::size(conditions_)) show("", "", true);
    buyBtn_->setVisibleEnable(cost.typeId != 0);
    // All four have to hold, also where no line is shown for one of them. The runs left have no
    // line here, only the count in the list.
    enoughEnter_ = hasGrade && hasLevel && cost.isPaid() && DungeonModel::getInstance().getFBRemainNum(row_->mapId) > 0;
    enterBtn_->setGrey(!enoughEnter_);
    // Taken off first every time, so that a guide does not stay on a button that has turned grey
    // and is not put there twice.
    SystemGuideModule::removeGuideOnViewChild(enterBtn_);
    if (enoughEnter_ && needGuide_)
        SystemGuideModule::addGuideOnViewChild(enterBtn_,
                                               {.dir = GuideTip::Dir::Left, .touchDismiss = true, .levelCheck = false});
}

/// As many as there are share the room beside the boss with the way to the others.
void PersonalBossView::spreadConditions(size_t count) {
    // The group stays centred on its place in the layout. Three conditions give a step of 192 / 4
    // = 48: the lines stand at +72, +24 and -24, the way to the others at -72. One condition would
    // give 96, is held to 52, and stands at +26 with the other at -26.
    constexpr float kRoom = 192, kWidest = 52;
    const float step = std::min(kWidest, kRoom / float(count + 1));
    float y = Layout("PersonalBossView").at("conditions").y + step * float(count) / 2;
    for (size_t i = 0; i < count; ++i, y -= step) conditions_[i]->setPosition(conditions_[i]->getPosition().x, y);
    reborn_->setPosition(reborn_->getPosition().x, y);
}

/// The server has the last word, and says why not.
void PersonalBossView::enter() {
    // The request goes out even while the button is grey. The window closes only if the checks
    // made here passed as well; otherwise it stays open for another choice.
    if (!row_) return;
    DungeonController::requestEnterFB(row_->mapId);
    if (enoughEnter_ && !DungeonModel::checkLimitOpenDay(*row_))
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kClose);
}
