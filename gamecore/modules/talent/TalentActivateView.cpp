/*
 * Draws the talent tree and below it the details of the chosen talent. The tiles are built once,
 * in the constructor; refresh() then recolours them, draws the wires anew and settles the choice
 * whenever the model's state changes, and showDetail() fills the lower part for chosen_. Waking
 * and resetting only send requests through TalentController::asking(); the screen follows when the
 * answer has changed the model.
 */
#include "gamecore/modules/talent/TalentActivateView.h"

#include <algorithm>

#include "gameconfig/talent_attr.h"
#include "gameconfig/talent_skill.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/talent/TalentController.h"
#include "gamecore/modules/talent/TalentModel.h"
#include "gamecore/modules/talent/Wire.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/Reach.h"
#include "gamecore/ui/ui.h"
#include "proto/talent.h"

namespace {

constexpr float kColumn = 97, kRow = 98, kFoot = 118;
constexpr int kHelp = 129;
TalentModel& model() { return TalentModel::getInstance(); }
std::string pictureOf(const talent_skillRow& row) { return "#talent/" + std::string(row.pic) + ".png"; }

}  // namespace

TalentActivateView::TalentActivateView(Size room) : BaseLayer({.enabled = false}), layout_("TalentActivateView") {
    setContentSize(room);
    // In a room 560 high the sky is 560 - 118 - 6 = 436 high with its centre at 342, so it ends 6
    // above the foot.
    const Size sky{room.width, room.height - kFoot - 6};
    addChild(ui::newScene("#talent/point_sky.png", sky, {12, 8, 30, 130}),
             {room.width / 2, room.height - sky.height / 2}, -2);
    addChild(ui::newPage({room.width, kFoot}), {room.width / 2, kFoot / 2}, -2);
    tree_ = layout_.add(this, ui::newNode({}), "tree");
    addTiles();
    addDetail();
}

void TalentActivateView::addTiles() {
    // One frame serves all tiles: showDetail() moves it to the chosen one.
    frame_ = tree_->addChild(ui::newSpr("#common/skillbj.png"), {}, 1);
    frame_->setScale(0.86f);
    for (const auto* row : TalentModel::getTalents()) {
        // posY counts columns to the right and posX lines down, both from 1: posX 2 with posY 3
        // lies at (194, -98).
        const Vec2 at{kColumn * float(row->posY - 1), -kRow * float(row->posX - 1)};
        UIButton* button = tree_->addChild(ui::newHotArea({84, 94}), at, 2);
        button->setAnchorPoint({0.5f, 0.5f});
        button->setName("talent" + std::to_string(row->id));
        button->onClick([this, id = row->id] {
            chosen_ = id;
            showDetail();
        });
        const Vec2 middle{42, 47};
        button->addChild(ui::newSpr("#common/skillbj2.png"), middle, -1);
        Node* icon = button->addChild(ui::newSpr(pictureOf(*row)), middle);
        icon->setScale(0.8f);
        Label* name = button->addChild(ui::newLabel(std::string(row->name), {.size = 17, .stroke = 2}), {42, 9}, 1);
        // A std::map does not move its entries, which lets refresh() collect pointers to them.
        tiles_[row->id] = {row, button, icon, name};
    }
}

void TalentActivateView::addDetail() {
    layout_.add(this, ui::newSpr("#common/skillbj2.png"), "icon", -1);
    icon_ = layout_.add(this, ui::newSpr("#talent/101.png"), "icon");
    name_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::def}), "name", {0, 0.5f});
    power_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::gold}), "power", {0, 0.5f});
    effect_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::green}), "effect", {0, 0.5f});
    effect_->setDimensions(330);
    // The second part stays empty until showDetail() fills it as number 2; the parts count from 1.
    cost_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"消耗天赋点：", ui::color::def}, {""}}), "cost",
                        {0.5f, 0.5f});
    activate_ = layout_.add(this, ui::newRedButton("激 活", {148, 52}), "activate", {0.5f, 0.5f});
    activate_->onClick([this] { activate(); });
    const auto small = [&](const char* text, const char* place, auto go) {
        layout_.add(this, ui::newBlueButtonSmall(text, {118, 42}), place, {0.5f, 0.5f})->onClick(go);
    };
    small("属性加成", "sum", [this] { showSum(); });
    small("重置天赋", "reset", [this] { askReset(); });
    layout_.add(this, ui::newHelpButton(kHelp), "help", {0.5f, 0.5f});
}

void TalentActivateView::onEnter() {
    // Listening starts before the request goes out. What is known already is shown at once, and
    // the answer brings the rest through this listener.
    model().registerModelChanged(scope, &TalentModel::state, [this] { refresh(); });
    refresh();
    ProtoManager::send(m_talent_skill_info_tos{});
}

void TalentActivateView::refresh() {
    if (lines_) lines_->removeSelf();
    // The wires share a node of their own, so that they go all together; at depth 0 they lie under
    // the frame and the tiles.
    lines_ = tree_->addChild(ui::newNode({}), 0);
    const Tile* before = nullptr;
    std::vector<const Tile*> way;
    for (const auto& [id, tile] : tiles_) {
        const bool isAwake = model().isSkillActivate(id);
        const bool isNext = model().isSkillActivateEnable(id);
        // With 3 points, a next talent that costs 3 is Ready and one that costs 5 only Next. An
        // awake one is Own whatever it costs.
        ui::setReach(*tile.button, *tile.icon,
                     isAwake                                        ? ui::Reach::Own
                     : !isNext                                      ? ui::Reach::Locked
                     : model().state.total_points >= tile.row->cost ? ui::Reach::Ready
                                                                    : ui::Reach::Next,
                     true);
        tile.name->setColor(isNext ? ui::color::green : isAwake ? ui::color::gold : ui::color::grey);
        if (isAwake) way.push_back(&tile);
    }
    // tiles_ runs by id, but a wire must lead from column to column, hence the sort. After the
    // loop, before is the awake talent furthest on.
    std::ranges::sort(way, {}, [](const Tile* tile) { return tile->row->posY; });
    for (const Tile* tile : way) {
        if (before) lines_->addChild(make<Wire>(before->button->getPosition(), tile->button->getPosition(), true));
        before = tile;
    }
    // The choice jumps to the furthest awake talent when their number has changed, or to the first
    // tile when none is awake. Otherwise, as when only the points change, what he chose stays.
    if (!chosen_ || known_ != way.size())
        chosen_ = before ? before->row->id : tiles_.empty() ? 0 : tiles_.begin()->first;
    known_ = way.size();
    showDetail();
}

void TalentActivateView::showDetail() {
    const auto it = tiles_.find(chosen_);
    // Without a tile for chosen_, as in an empty tree where it is 0, the details stay as they are.
    if (it == tiles_.end()) return;
    const auto& row = *it->second.row;
    frame_->setPosition(it->second.button->getPosition());
    ui::changeSpr(icon_, pictureOf(row));
    name_->setString(std::string(row.name));
    // Looked up by the talent's own id; one without a row there counts as 0.
    const auto* worth = gameconfig::talent_attr[row.id];
    power_->setString("战力 +" + std::to_string(worth ? worth->power : 0));
    effect_->setString(std::string(row.des));
    cost_->setString(std::to_string(model().state.total_points) + "/" + std::to_string(row.cost), 2);
    cost_->setColor(model().state.total_points >= row.cost ? ui::color::green : ui::color::red, 2);
    const bool isAwake = model().isSkillActivate(chosen_);
    cost_->setVisible(!isAwake);
    activate_->setString(isAwake ? "已激活" : "激 活");
    // Grey under the same three conditions that activate() turns down.
    activate_->setGrey(isAwake || !model().isSkillActivateEnable(chosen_) || model().state.total_points < row.cost);
}

void TalentActivateView::activate() {
    const auto it = tiles_.find(chosen_);
    if (it == tiles_.end()) return;
    // The order lets each refusal name its true cause: an awake talent would fail the next check
    // too, since it no longer lies in the column after the head.
    if (model().isSkillActivate(chosen_)) return NotifyOnScreen::add("该天赋已激活");
    if (!model().isSkillActivateEnable(chosen_)) return NotifyOnScreen::add("请先激活前一列相邻的天赋");
    if (model().state.total_points < it->second.row->cost) return NotifyOnScreen::add("天赋点不足，激活潜能点可获得");
    TalentController::asking().send(m_talent_skill_active_tos{.skill_id = chosen_});
}

void TalentActivateView::askReset() {
    if (model().state.skills.empty()) return NotifyOnScreen::add("当前没有激活的天赋");
    // The request goes out only from the second button's action; the first keeps its defaults.
    ui::createAlertView({.btns = {{}, {.action = [] { TalentController::asking().send(m_talent_skill_reset_tos{}); }}},
                         .text =
                             "<font color='#6ccb5c'>重置</font><font color='#edc18c'>会清空所有天赋的激活状态</font>"
                             "<font color='#6ccb5c'>100%返还</font><font color='#edc18c'>所在天赋点,</font>"
                             "<font color='#dcc2af'>是否重置天赋？</font>",
                         .alertTag = "suitAlertview",
                         .silence = AlertView::Silence::Ignore});
}

void TalentActivateView::showSum() {
    std::string all;
    // Runs in the order of the ids. Each awake talent adds at least its mark, so an empty text
    // means that none is awake.
    for (const auto& [id, tile] : tiles_)
        if (model().isSkillActivate(id)) all += (all.empty() ? "◆" : "<br/>◆") + std::string(tile.row->des) + ";";
    if (all.empty()) return NotifyOnScreen::add("当前没有激活的天赋");
    ui::createIntroduceView("当前天赋技能汇总", "<font color='#23e342'>" + all + "</font>");
}
