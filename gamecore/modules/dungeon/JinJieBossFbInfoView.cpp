// 进阶BOSS: the panel beside them.
#include "gamecore/modules/dungeon/JinJieBossFbInfoView.h"

#include "gameconfig/jjBoss.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/dungeon/TempleModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kMap = 890001, kHelp = 124;
constexpr Size kBossRow{290, 30}, kSummonRow{596, 64};

TempleModel& model() { return TempleModel::getInstance(); }

class BossRow : public TableCell {
public:
    BossRow() {
        setContentSize(kBossRow);
        const TextStyle style{.size = 18, .color = ui::color::green, .stroke = 1.5f};
        name_ = addChild(ui::newLabel("", style), {12, kBossRow.height / 2});
        name_->setAnchorPoint({0, 0.5f});
        state_ = addChild(ui::newLabel("", style), {kBossRow.width - 6, kBossRow.height / 2});
        state_->setAnchorPoint({1, 0.5f});
    }
    // Rows are numbered from 1, the model's list from 0. A monster without a row in the table
    // leaves the name blank, while its state is still shown.
    void updateCell(int index) override {
        const p_advboss& boss = model().advBosses[size_t(index) - 1];
        const auto* row = gameconfig::monsterVO[boss.typeid_];
        name_->setString(row ? std::string(row->displayName) + "(" + std::to_string(row->level) + "级)" : "");
        state_->setString(boss.is_dead ? "已击杀" : "可击杀");
        name_->setColor(boss.is_dead ? ui::color::grey : ui::color::green);
        state_->setColor(boss.is_dead ? ui::color::red : ui::color::green);
    }

private:
    Label *name_, *state_;
};

// Null when the table has no row for the id in the model's summons. updateSummonInfo checks this
// and lays out no rows then, which is what lets SummonRow::updateCell use the pointer unchecked.
const jjBossRow* today() { return gameconfig::jjBoss[model().summons.id]; }
// Searches the advancement systems by position; an unknown position gives an empty name.
std::string nameOfSystem(int position) {
    for (const auto& system : AdvanceSystems::kSystems)
        if (system.position == position) return system.name;
    return {};
}

/// A boss of the summon window; `zhhBossId` holds a monster, column and row for each order.
class SummonRow : public TableCell {
public:
    SummonRow() {
        setContentSize(kSummonRow);
        const float middle = kSummonRow.height / 2;
        head_ = addChild(std::make_unique<Sprite>(), {40, middle});
        head_->setScale(0.72f);
        name_ = addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {78, middle});
        order_ = addChild(ui::newLabel("", {.size = 20}), {266, middle});
        for (Label* label : {name_, order_}) label->setAnchorPoint({0, 0.5f});
        button_ = addChild(ui::newBlueButton("召唤", {110, 46}), {kSummonRow.width - 76, middle});
        button_->onClick([this] { summon(); });
    }
    void updateCell(int index) override {
        const jjBossRow& row = *today();
        level_ = row.level[size_t(index) - 1];
        // Each order takes three numbers, the monster first, so row 1 reads entry 0 and row 2
        // entry 3. If the list is shorter than the levels, there is no monster and the name stays
        // empty.
        const size_t boss = size_t(index - 1) * 3;
        const auto* kind = boss < row.zhhBossId.size() ? gameconfig::monsterVO[row.zhhBossId[boss]] : nullptr;
        // Compares the hero's order in today's system with the one this row asks for. The result
        // is kept for the click, which has no index of its own.
        isReached_ = RoleModel::getInstance().getOrder(row.id) >= level_;
        const std::string head = "icon/head/boss/" + std::string(kind ? kind->npcheadpicId : "") + ".png";
        if (Pictures::exists(head)) ui::changeSpr(head_, head);
        name_->setString(kind ? std::string(kind->displayName) : "");
        order_->setString(nameOfSystem(row.id) + std::to_string(level_) + "阶");
        order_->setColor(isReached_ ? ui::color::yellow : ui::color::red);
        // Grey marks the row as out of reach; the refusal itself is in summon(), which tells what
        // is required.
        button_->setGrey(!isReached_);
    }

private:
    void summon() {
        // The label already holds system name and order, so the notice is that text with its
        // ending added.
        if (!isReached_) return NotifyOnScreen::add(order_->getString() + "后方可召唤");
        // The request names only the order, not the monster. The window closes right after
        // sending, without waiting for an answer.
        ProtoManager::send(m_advboss_fb_summon_tos{.level = level_});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JINJIE_SUMMON_VIEW, kClose);
    }
    Sprite* head_;
    Label *name_, *order_;
    UIButton* button_;
    int level_ = 0;
    bool isReached_ = false;
};

}  // namespace

// --- at the map's edge ---

JinJieBossFbInfoView::JinJieBossFbInfoView() : BossBaseView({.clock = "副本剩余时间: "}) {
    Layout layout("JinJieBossFbInfoView");
    list_ = layout.add(getLayer(),
                       ui::newTableview<BossRow>(
                           {.viewSize = {kBossRow.width, 120}, .cellSize = kBossRow, .selected = 0, .scrollBar = true}),
                       "list");
    list_->setSoftEdge(8);  // whole rows fit
    list_->setSelectItemHandler([this](int index) {
        // Rows count from 1, so 0 selects none: the list works as a set of buttons and no row
        // stays marked after a tap.
        list_->setDefaultSelectCell(0);
        const p_advboss& boss = model().advBosses[size_t(index) - 1];
        // For a boss already killed there is nothing to walk to. For a living one the hero is sent
        // by monster type.
        if (boss.is_dead) return;
        SkillModule::forceWay();
        SkillModule::findMonster(boss.typeid_);
    });
    UIButton* summon = layout.add(getLayer(), ui::newBlueButton("召唤", {124, 42}), "summonBtn");
    summon->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JINJIE_SUMMON_VIEW, kOpen); });
    // Needs the list and the button to exist already, as the panel is closed off beneath them.
    closeBelow(*list_, list_->getContentSize().height, {summon});
}
void JinJieBossFbInfoView::onEnter() {
    BossBaseView::onEnter();
    // The list is also drawn once by hand, since the bosses may have reached the model before this
    // panel was entered.
    model().registerModelChanged(scope, &TempleModel::advBosses, [this] { createBossList(); });
    createBossList();
}
void JinJieBossFbInfoView::onExit() {
    // The summon window is opened from this panel and must not stay behind when the panel goes.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JINJIE_SUMMON_VIEW, kClose);
    BossBaseView::onExit();
}
// Passes on just the number of rows; each BossRow reads its own boss from the model, so list and
// model have to agree in length.
void JinJieBossFbInfoView::createBossList() { list_->flushView(int(model().advBosses.size())); }

// --- whom to summon ---

JinJieSummonView::JinJieSummonView() : BasePanel({.style = 2, .size = {640, 548}, .title = "召唤BOSS"}) {
    Layout layout("JinJieSummonView");
    layout.add(this, ui::newPage(Size{getInner().width, getInner().height}), "back", -2);
    // Builds a line of several parts. The empty parts are places for values that updateSummonInfo
    // fills in by number, counted from 1, so adding or moving a part here means changing the
    // numbers there.
    const auto line = [&](const MultiLabel::Parts& parts, const char* place) {
        return layout.add(this, make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 20, .color = ui::color::plain}),
                          place);
    };
    which_ = line({{"今日进阶BOSS按"}, {"", ui::color::yellow}, {"进阶系统最高等级召唤"}}, "which");
    mine_ = line({{"我的召唤次数："}, {""}}, "mine");
    all_ = line({{"本次活动召唤总次数："}, {""}, {""}}, "all");
    for (const auto& [text, place] : {std::pair{"BOSS名称", "nameHead"}, {"召唤条件", "orderHead"}})
        layout.add(this, ui::newLabel(text, {.size = 18, .color = ui::color::gold}), place, {0, 0.5f});
    list_ = layout.add(this,
                       ui::newTableview<SummonRow>({.viewSize = {kSummonRow.width, 336},
                                                    .cellSize = kSummonRow,
                                                    .gap = 4,
                                                    .selected = 0,
                                                    .off = "#common/celBg1_1.png"}),
                       "list");
    layout.add(this, ui::newHelpButton(kHelp), "helpBtn");
}
void JinJieSummonView::onEnter() {
    BasePanel::onEnter();
    // Listening starts before the request goes out, so that the change made by its answer is not
    // missed. Nothing is drawn here from what the model holds already.
    model().registerModelChanged(scope, &TempleModel::summons, [this] { updateSummonInfo(); });
    askAnew(scope, [] { ProtoManager::send(m_advboss_fb_info_tos{}); });
}

void JinJieSummonView::updateSummonInfo() {
    // This check guards the uses of today() below and in the rows. The lines above the list keep
    // their last texts in this case.
    if (!today()) return list_->flushView(0);  // a day without them
    const auto& told = model().summons;
    // Writes a count into the second part of a line, green while it is above 0 and red otherwise.
    const auto show = [](MultiLabel* label, int count) {
        label->setString(std::to_string(count), 2);
        label->setColor(count > 0 ? ui::color::green : ui::color::red, 2);
    };
    which_->setString(nameOfSystem(today()->id), 2);
    show(mine_, told.my_summon_times);
    // The model holds how many summons were made, the line shows how many remain: with 5 made of
    // 20 it reads 15/20.
    show(all_, told.max_times - told.summon_times);
    all_->setString("/" + std::to_string(told.max_times), 3);
    // One row for each order in today's table row, which keeps the index in SummonRow::updateCell
    // within row.level.
    list_->flushView(int(today()->level.size()));
}

MODULE(advanceBosses) {
    PanelManager::opens<JinJieSummonView>(EventType::OPEN_CLOSE_JINJIE_SUMMON_VIEW);
    MapPanels::provide<JinJieBossFbInfoView>(kMap, kMap);
}
