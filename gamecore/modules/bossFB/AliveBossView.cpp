/*
 * Shows a list of bosses on the left and the chosen one on the right, either those the player can
 * face now or all of them. BossFBModel reports a change, refresh copies the fitting list into
 * bosses_, and the cells read their rows from that same vector. The choice is kept as a type id in
 * typeId_, not as a row, so it survives a new order. Rows count from 1 in the list and from 0 in
 * the vector, hence the - 1 and + 1 throughout. refresh must note the top row and the old list
 * before it refills the table, since holdRows compares the two.
 */
#include "gamecore/modules/bossFB/AliveBossView.h"

#include <algorithm>

#include "gameconfig/bossInfo.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossTravel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kListWidth = 444;
constexpr Size kRow{kListWidth - 16, 83};  // five of them fill the list
constexpr float kGap = 4;

// Six seconds are a tenth of a minute, and the rest is cut off: 90 gives 15 tenths and "1.5分钟",
// 600 gives 100 and "10分钟" without a decimal.
std::string minutes(int seconds) {
    const int tenths = seconds / 6;
    return std::to_string(tenths / 10) + (tenths % 10 ? "." + std::to_string(tenths % 10) : "") + "分钟";
}

// One row of the list. It keeps a reference to the view's own vector, so that vector may be
// refilled but must outlive the cells. updateCell sets every part anew, because a cell may have
// shown another boss before.
class BossCell : public TableCell {
public:
    BossCell(const BossFBModel::Bosses* bosses, bool showsState) : bosses_(*bosses), showsState_(showsState) {
        setContentSize(kRow);
        addChild(ui::newSpr("#common/goodsBj.png"), {50, 42});
        head_ = addChild(std::make_unique<Sprite>(), {50, 42}, 1);
        head_->setScale(0.9f);
        const auto line = [this](float size, Color color, Vec2 at) {
            Label* label = addChild(ui::newLabel("", {.size = size, .color = color}), at);
            label->setAnchorPoint({0, 0.5f});
            return label;
        };
        name_ = line(22, ui::color::def, {104, 56});
        map_ = line(18, ui::color::plain, {104, 27});
        state_ = line(18, ui::color::green, {kRow.width - 124, 56});
        state_->setAnchorPoint({1, 0.5f});
        warning_ = line(18, ui::color::red, {kRow.width - 124, 27});
        warning_->setAnchorPoint({1, 0.5f});
        go_ = addChild(ui::newBlueButtonSmall("传  送"), {kRow.width - 62, 42}, 1);
        // The id is read at the tap, not when the cell is made, so the button follows whichever
        // boss the row shows now.
        go_->onClick([this] { BossTravel::go(typeId_); });
    }
    void updateCell(int index) override {
        const p_dabao_boss& boss = bosses_[size_t(index) - 1];
        // No null test is needed here: BossFBModel::updateBossInfo lists only bosses that have a
        // monsterVO row. It checks the map in mapServerVO, not in mapClientVO, so the map below is
        // tested.
        const auto& monster = *gameconfig::monsterVO[boss.typeid_];
        const auto* map = gameconfig::mapClientVO[monster.findMapName];
        typeId_ = boss.typeid_;
        go_->setName("go" + std::to_string(typeId_));
        const std::string head = "icon/head/boss/" + std::string(monster.npcheadpicId) + ".png";
        const bool known = Pictures::exists(head);
        head_->setVisible(known);
        if (known) ui::changeSpr(head_, head);
        name_->setString(std::string(monster.displayName));
        map_->setString(map ? std::string(map->mapName) : "");
        const bool waits = showsState_ && boss.state == BossFBModel::Waits;
        head_->setGrey(waits);
        // The full list tells whether a boss has risen; the short one holds only living bosses, so
        // it uses the same labels for the level and a warning.
        const bool isTooStrong = !showsState_ && !BossFBModel::standsUpTo(typeId_);
        warning_->setString(isTooStrong ? "危险" : "");
        state_->setString(!showsState_ ? "Lv." + std::to_string(monster.level) : waits ? "未刷新" : "已刷新");
        state_->setColor(waits || isTooStrong ? ui::color::red : ui::color::green);
        go_->changeBtnImg(ui::facesOf(waits ? "commonBtn" : "blueSmallBtn"));  // brown: nobody to fight there
    }

private:
    const BossFBModel::Bosses& bosses_;
    const bool showsState_;
    int typeId_ = 0;
    Sprite* head_;
    Label *name_, *map_, *state_, *warning_;
    UIButton* go_;
};

}  // namespace

AliveBossView::AliveBossView(Size room, bool showAllBoss) : showAllBoss_(showAllBoss) {
    setContentSize(room);
    addChild(ui::newPage({kListWidth, room.height}), {kListWidth / 2, room.height / 2}, -1);
    // The table passes the address of bosses_ and the flag on to its cells; therefore refresh
    // replaces the contents of the member and never the vector itself.
    list_ = addChild(ui::newTableview<BossCell>({.viewSize = {kRow.width, room.height - 12},
                                                 .cellSize = kRow,
                                                 .gap = kGap,
                                                 .selected = 0,
                                                 .off = "#common/celBg1_1.png",
                                                 .on = "#common/celBg1_2.png",
                                                 .scrollBar = true},
                                                &bosses_, showAllBoss),
                     {6, 6});
    list_->setName("list");
    list_->setSelectItemHandler([this](int index) { showBoss(bosses_[size_t(index) - 1].typeid_); });
    // This page is as large as the whole view and lies above the list, so it covers everything
    // when there are no bosses.
    none_ = addChild(ui::newPage(room), {room.width / 2, room.height / 2}, 3);
    const Vec2 middle = none_->getBox().center();
    none_->addChild(ui::newNothing("当前无可击杀的BOSS", "#nothing/boss.png"), middle + Vec2{0, 62});
    none_->addChild(ui::newLabel("各处BOSS何时刷新，可以在这里查看", {.size = 18, .color = ui::color::plain}),
                    middle + Vec2{0, -30});
    none_->addChild(ui::newBlueButton("全部BOSS"), middle + Vec2{0, -86})->onClick([] {
        constexpr int kAll = 5;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, OpenClose{.index = kAll});
    });

    const Size page{room.width - kListWidth - 6, room.height};
    detail_ = addChild(ui::newNode(page), {kListWidth + 6, 0});
    detail_->setName("detail");
    detail_->addChild(ui::newPage(page), detail_->getBox().center(), -2);
    Layout layout("AliveBossView");
    figure_ = layout.add(detail_, make<Stage>(Size{page.width - 12, 262}), "figure", -1);
    name_ =
        layout.add(detail_, ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 2}),
                   "name", Vec2{0, 0.5f}, 1);
    const auto fact = [&](const char* caption, const char* place) {
        return layout.add(
            detail_,
            make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}, MultiLabel::Options{.fontSize = 18}),
            place, Vec2{0, 0.5f}, 1);
    };
    level_ = fact("Lv.", "level");
    interval_ = fact("刷新间隔：", "interval");
    layout.add(detail_, ui::newLabel("掉落物品", {.size = 20, .color = ui::color::gold, .stroke = 1}), "dropName",
               Vec2{0, 0.5f});
    drops_ = layout.add(detail_, make<RewardRow>(GoodsList{}, RewardRow::Options{.width = page.width - 32}), "drops");
}

/// Whoever would only kill him stands below those whom he can beat.
BossFBModel::Bosses AliveBossView::getBosses() const {
    const BossFBModel& model = BossFBModel::getInstance();
    if (showAllBoss_) return model.getAllBossList();
    BossFBModel::Bosses all = model.getCurBossList();
    // A stable partition keeps the falling order of levels within both groups: if 90 is too strong
    // and 80 and 70 are not, the order becomes 80, 70, 90. It works on a copy and leaves the
    // model's list alone.
    std::ranges::stable_partition(all, BossFBModel::standsUpTo, &p_dabao_boss::typeid_);
    return all;
}

void AliveBossView::onEnter() {
    BossFBModel::getInstance().registerModelChanged(scope, &BossFBModel::allBossList, [this] { refreshSoon(); });
    // who rises by a level may strike others
    if (!showAllBoss_) BossFBModel::getInstance().rewardNotice.connect(scope, [this] { refreshSoon(); });
    refresh();
}

void AliveBossView::refresh() {
    // This must come before flushView, which refills the table.
    const int top = list_->getFirstVisible();
    const BossFBModel::Bosses before = std::exchange(bosses_, getBosses());
    const auto isChosen = [this](auto& boss) { return boss.typeid_ == typeId_; };
    auto chosen = std::find_if(bosses_.begin(), bosses_.end(), isChosen);
    // If the chosen boss is gone, the first takes his place. With an empty list this is end()
    // again, which is why the return below comes before any use of it.
    if (chosen == bosses_.end()) chosen = bosses_.begin();
    list_->flushView(int(bosses_.size()));
    holdRows(before, top);
    none_->setVisible(bosses_.empty());
    detail_->setVisible(!bosses_.empty());
    // Setting the choice back to 0 makes the next boss to appear count as a new one, so his
    // details are filled in.
    if (bosses_.empty()) return showBoss(0);
    list_->setDefaultSelectCell(int(chosen - bosses_.begin()) + 1);
    showBoss(chosen->typeid_);
}

/// Who comes or falls above the rows in sight moves none of them away under a finger.
void AliveBossView::holdRows(const BossFBModel::Bosses& before, int top) {
    // Looks for the first row from the top that is still listed, and lets that one hold its place.
    // If row 3 has fallen, row 4 is tried; if nobody is left, the offset stays as it is.
    for (int row = std::max(top, 1); row <= int(before.size()); ++row) {
        const auto is = [&](auto& boss) { return boss.typeid_ == before[size_t(row) - 1].typeid_; };
        const auto now = std::find_if(bosses_.begin(), bosses_.end(), is);
        if (now == bosses_.end()) continue;
        const int moved = int(now - bosses_.begin()) + 1 - row;
        const float all = list_->getContent()->getContentSize().height;
        // The distance from row to row is worked out from the content: six rows of 83 with gaps of
        // 4 are 518 high, and (518 - 83) / 5 = 87. A boss who slid from row 3 to row 4 thus shifts
        // the offset by 87. The max avoids a division by zero for a single row.
        const float step = (all - kRow.height) / std::max(1.f, float(bosses_.size()) - 1);  // the list sets the gap
        if (moved) list_->setContentOffset(list_->getContentOffset() + Vec2{0, float(moved) * step});
        return;
    }
}

void AliveBossView::showBoss(int typeId) {
    // Reports that leave the choice unchanged end here, so figure and drops are not built again
    // each time.
    if (std::exchange(typeId_, typeId) == typeId) return;
    figure_->show(typeId);
    const auto* monster = gameconfig::monsterVO[typeId];
    const auto* info = gameconfig::bossInfo[typeId];
    if (!monster || !info) return;
    name_->setString(std::string(monster->displayName));
    level_->setString(std::to_string(monster->level));
    interval_->setString(minutes(monster->rebirthTime));
    std::vector<p_goods> drops;
    for (const int item : info->rewardsId) drops.push_back({.typeid_ = item, .num = 1});
    drops_->setGoods(drops);
}
