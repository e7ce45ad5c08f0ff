// 新手打宝: the panel of its floors.
#include "gamecore/modules/dungeon/NewerDaBaoFbInfoView.h"

#include <algorithm>

#include "gameconfig/dabaoFbVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/zuanShiBoss.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kList{286, 150}, kRow{286, 30};  // its bar stands to the right
constexpr int kTemple = 227;                    // kind of map: each floor asks for more rebirths
constexpr const char* kFloors[] = {"一", "二", "三", "四", "五", "六", "七"};

bool isTemple(int map) {
    const auto* row = gameconfig::dabaoFbVO2[map];
    return row && row->npcActionType == kTemple;
}
/// Those bosses fall once and don't return while their event lasts.
bool isDiamondMap(int map) {
    // The table is scanned from its start, and showState asks for this each second while a boss is
    // told as neither dead nor alive; for the other states its condition is settled earlier.
    const auto rows = gameconfig::zuanShiBoss.rows();
    return std::any_of(rows.begin(), rows.end(), [=](const auto& row) { return row.map_id == map; });
}
// 0 where the map has no rules, so that findBoss turns nobody of grade 0 or above away from it.
int gradeOf(int map) {
    const auto* rules = gameconfig::mapServerVO[map];
    return rules ? rules->enter_reincarnation : 0;
}
// The number starts from the row's layer, then a map name that ends in a number and "层" overrides
// it: layer 2 on a map whose name ends in "四层" gives "四层BOSS：". A temple floor shows the grade it
// asks for in brackets instead of the colon.
std::string headerOf(const BossFloor& row) {
    const std::string name = GameUtil::getMapName(row.map);
    // Layers count from 1 and the array from 0; the clamp keeps a layer of 0 or 9 inside it, as 一
    // or 七.
    std::string floor = kFloors[std::clamp(row.layer, 1, int(std::size(kFloors))) - 1];
    for (const std::string own : kFloors)  // floors without a boss are not told of: the land counts them, too
        if (name.ends_with(own + "层")) floor = own;
    return isTemple(row.map) ? floor + "层BOSS(" + std::to_string(gradeOf(row.map)) + "转)" : floor + "层BOSS：";
}

/// Its countdown is its own: nothing else is laid out anew for it.
class BossCell : public TableCell {
public:
    explicit BossCell(const NewerDaBaoFbInfoView* view) : view_(*view) {
        setContentSize(kRow);
        name_ =
            addChild(make<HtmlLabel>("", HtmlLabel::Options{.fontSize = 18, .color = ui::color::def, .stroke = 1.5f}),
                     {12, kRow.height / 2});
        name_->setAnchorPoint({0, 0.5f});
        state_ = addChild(ui::newLabel("", {.size = 18, .stroke = 1.5f}), {kRow.width - 16, kRow.height / 2});
        state_->setAnchorPoint({1, 0.5f});
    }
    void onEnter() override {
        TimerManager::every(scope, 1, [this](float) { showState(); });
    }
    void updateCell(int index) override {
        row_ = view_.getRow(index);
        const auto* boss = gameconfig::monsterVO[row_.boss.typeid_];
        // A row with a layer is a floor's header. A boss that monsterVO doesn't know gets the
        // header text as well, so the label isn't left with the name of the row it showed before.
        name_->setString(row_.layer || !boss ? headerOf(row_)
                                             : "<font color='#23f58b'><u>" + std::string(boss->displayName) + "</u>(" +
                                                   std::to_string(boss->level) + "级)</font>");
        showState();
    }

private:
    // Take a boss told as neither dead nor alive, with a return time of 1000. At server time 940
    // the cell counts 60 seconds in red; at 1000 `left` is 0 and it turns to a green 可击杀 without
    // any message. On a diamond map the same boss reads 已击杀.
    void showState() {
        const int64_t left = row_.boss.time - GameGlobal().serverTime;
        const bool gone =
            row_.boss.state == BossFloor::Dead || (row_.boss.state != BossFloor::Alive && isDiamondMap(row_.map));
        // A time of 0 makes `left` negative, so it has to be ruled out before `left <= 0` may
        // count as returned.
        const bool alive = !gone && (row_.boss.state == BossFloor::Alive || (row_.boss.time && left <= 0));
        state_->setString(row_.layer        ? ""
                          : gone            ? "已击杀"
                          : alive           ? "可击杀"
                          : !row_.boss.time ? ""  // nobody knows when he returns
                                            : GameUtil::secondFormatTime(left));
        state_->setColor(alive ? ui::color::green : ui::color::red);
    }

    const NewerDaBaoFbInfoView& view_;
    // A copy: the timer goes on reading it while showBosses replaces the view's rows.
    BossFloor row_;
    HtmlLabel* name_;
    Label* state_;
};

}  // namespace

NewerDaBaoFbInfoView::NewerDaBaoFbInfoView() : BossBaseView({.hasClock = false}) {
    Layout layout("NewerDaBaoFbInfoView");
    list_ = layout.add(
        getLayer(),
        ui::newTableview<BossCell>({.viewSize = kList, .cellSize = kRow, .selected = 0, .scrollBar = true}, this),
        "list");
    list_->setSelectItemHandler([this](int index) { findBoss(index); });
    constexpr Size kButton{124, 42};
    where_ = layout.add(getLayer(), ui::newBlueButton("查看位置", kButton), "whereBtn");
    where_->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen); });
    quests_ = layout.add(getLayer(), ui::newBlueButton("查看任务", kButton), "questsBtn");
    quests_->onClick([this] { showQuests(); });
}

void NewerDaBaoFbInfoView::onEnter() {
    BossBaseView::onEnter();
    // The full list replaces what was held and scrolls to the player's own floor; the single
    // update below changes one boss and doesn't scroll.
    Dispatcher::addEventListener(scope, EventType::M_DABAO_FB_BOSS_TOC, [this](const m_dabao_fb_boss_toc& m) {
        bosses_ = m.boss_info;
        showBosses();
        const auto here = std::find_if(rows_.begin(), rows_.end(), [](const BossFloor& row) {
            return row.layer && row.map == GameGlobal().map.mapId;
        });
        // Rows count from 1 in the list: a header at index 3 of the vector is row 4. Without a
        // header for this map the list goes to its first row.
        list_->scrollToIndex(here == rows_.end() ? 1 : int(here - rows_.begin()) + 1);
    });
    Dispatcher::addEventListener(scope, EventType::M_DABAO_FB_BOSS_UPDATE_TOC, [this](const p_dabao_boss& boss) {
        // Bosses are matched by type alone; one that the full list did not contain is ignored.
        const auto it = std::find_if(bosses_.begin(), bosses_.end(),
                                     [&](const p_dabao_boss& b) { return b.typeid_ == boss.typeid_; });
        if (it == bosses_.end()) return;
        *it = boss;
        showBosses();
    });
    // Asked only after the listeners are in place, so that the answer finds them.
    DungeonController::m_dabao_fb_boss_tos();
}

void NewerDaBaoFbInfoView::showBosses() {
    // The rows must be rebuilt before flushView, because the cells fetch theirs through getRow and
    // the count has to match.
    rows_ = bossFloors(bosses_);
    list_->flushView(int(rows_.size()));
    list_->setDefaultSelectCell(0);
    // Two rows take a height of 60, five fill the 150 of the list and more have to scroll; an
    // empty list keeps the room of one row.
    closeBelow(*list_, std::min(kList.height, kRow.height * float(std::max<size_t>(rows_.size(), 1))),
               {where_, quests_});
}

void NewerDaBaoFbInfoView::findBoss(int index) {
    const BossFloor& row = getRow(index);
    // Rows count from 1, so 0 leaves none of them marked after a tap, whether or not it leads
    // anywhere.
    list_->setDefaultSelectCell(0);
    if (row.layer) return;
    if (isTemple(row.map) && gradeOf(row.map) > myRole().attr.grade) return NotifyOnScreen::add("转生等级不足");
    goToBossOfFloor(row.boss.typeid_);
}

/// The quests take this panel's place until the button beside the head brings it back.
void NewerDaBaoFbInfoView::showQuests() {
    fold();
    Dispatcher::dispatchEvent(EventType::UPDATE_FUBEN_STATE, false);
}

MODULE(bossFloors) {
    MapPanels::provide(
        [](int map) {
            constexpr int kBeastSouls = 18;
            const auto* row = gameconfig::dabaoFbVO2[map];
            return row && row->isBoss == 1 && row->type != kBeastSouls;
        },
        [] { return make<NewerDaBaoFbInfoView>(); });
}
