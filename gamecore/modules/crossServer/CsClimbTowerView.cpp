#include "gamecore/modules/crossServer/CsClimbTowerView.h"

#include <algorithm>

#include "gameconfig/crossClimbPoint.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossServer/ClimbTowerModel.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

using Model = ClimbTowerModel;
using Ranks = RankTable<p_climber>;
static constexpr float kRanks = 276, kTower = 112, kRoute = kRanks + kTower + 24;
static Model& model() { return Model::getInstance(); }

/// The pagoda in its valley, from the steps to the golden mast.
static Owned<Node> newTower(Size size) {
    constexpr int kStoreys = 6;
    constexpr float kScale = 0.37f;
    auto view = make<ClipNode>(size);
    view->setAnchorPoint({0.5f, 0.5f});
    view->addChild(ui::newSpr("#runeTower/sky.png"), view->getBox().center());
    float y = -8;
    for (int i = 0; i <= kStoreys + 1; ++i) {
        Node* storey = view->addChild(ui::newSpr(i == 0          ? "#runeTower/foot.png"
                                                 : i <= kStoreys ? "#runeTower/floor.png"
                                                                 : "#runeTower/top.png"),
                                      1);
        storey->setAnchorPoint({0.5f, 0});
        storey->setScale(kScale);
        storey->setPosition(size.width / 2, y);
        y += storey->getContentSize().height * kScale;
    }
    view->addChild(ui::new9Spr("#common/pictureframe.png", size), view->getBox().center(), 2);
    return view;
}

static void walkTo(int floor) {
    const int here = GameGlobal().map.mapId, target = Model::kFirstMap + floor - 1;
    const char* why = here == Model::kTop           ? "你已经在神塔最顶层！"
                      : target == here              ? "你已经在本地图内！"
                      : model().pointOf(floor) == 0 ? "未开启正确路线!"
                                                    : nullptr;
    if (why) return NotifyOnScreen::add(why);
    if (!model().wayTo(here, target)) return;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CS_CLIMB_TOWER_VIEW, kClose);
    model().goal = target;
    model().walkOn();
}

CsClimbTowerView::CsClimbTowerView() : BasePanel({.title = "神塔路线"}) {
    const Rect inner = getInner();
    ranks_ = addChild(
        make<Ranks>(Ranks::Options{
            .size = {kRanks, inner.height - 12},
            .columns = {{.title = "玩家",
                         .text = [](auto& c) { return CrossHub::nameOverServer(c.server_name, c.role_name); }},
                        {.title = "层数", .width = 48, .text = [](auto& c) { return std::to_string(c.floor); }}},
            .place = [](auto& c) { return PlaceRange(c.rank); },
            .rowHeight = 48.5f,
            .places = 56}),
        {inner.x + 6 + kRanks / 2, inner.center().y});
    ranks_->setAnchorPoint({0.5f, 0.5f});
    addChild(newTower({kTower, inner.height - 12}), {inner.x + kRanks + 12 + kTower / 2, inner.center().y});
    const float x = inner.x + kRoute;
    addChild(ui::newCaption("正确路线", 28), {(x + inner.right()) / 2, inner.top() - 34});
    const TextStyle hint{.size = 17, .color = ui::color::yellow};
    const float middle = (x + inner.right()) / 2;
    addChild(ui::newLabel("温馨提示:点击已开启的神塔层数,可自动寻路。", hint), {middle, inner.y + 56});
    addChild(ui::newLabel("长时间无人到达神塔20层,自动公布正确路线。", hint), {middle, inner.y + 28});
}

void CsClimbTowerView::onEnter() {
    BasePanel::onEnter();
    model().registerModelChanged(scope, &Model::points, [this] { refreshSoon(); });
    model().registerModelChanged(scope, &Model::ranks, [this] { refreshSoon(); });
    askAnew(scope, [] {
        ProtoManager::send(m_cross_climb_rank_tos{});
        ProtoManager::send(m_cross_climb_points_tos{});
    });
    refresh();
}

/// One floor: its name, and below it through which exit it is left.
static Owned<Node> newFloor(int floor, bool isHere, Size size) {
    constexpr float kFont = 18, kApart = 14;
    const auto* exit = gameconfig::crossClimbPoint[model().pointOf(floor)];
    auto cell = ui::newNode(size);
    const Vec2 middle = cell->getBox().center();
    cell->addChild(ui::new9Spr(exit ? "#common/celBg1_2.png" : "#common/celBg1_1.png", size), middle);
    if (isHere)
        cell->addChild(ui::new9Spr("#common/goodsBjSelected.png", {size.width + 8, size.height + 8}), middle, 2);
    const auto addLine = [&](Owned<Node> first, Owned<Node> second, float y) {
        Node* line = cell->addChild(ui::newNode({}), 1);
        float x = 0;
        for (Owned<Node>* part : {&first, &second}) {
            Node* added = line->addChild(std::move(*part), Vec2{x, 0});
            added->setAnchorPoint({0, 0.5f});
            x = added->getBoxInParent().right() + 1;
        }
        const float scale = std::min(1.f, (size.width - 16) / x);
        line->setScale(scale);
        line->setPosition(middle + Vec2{-x * scale / 2, y});
    };
    auto way = make<LblBtnLineView>(LblBtnLineView::Options{
        .text = "神塔" + std::to_string(floor) + "层", .fontSize = kFont, .onClick = [floor] { walkTo(floor); }});
    if (!exit) {
        way->setColor(ui::color::tabOff, {0, 0, 0, 0});  // no link yet
        addLine(std::move(way), ui::newLabel("-?", {.size = kFont, .color = ui::color::grey}), 0);
        return cell;
    }
    way->setAnchorPoint({0.5f, 0.5f});
    cell->addChild(std::move(way), middle + Vec2{0, kApart}, 1);
    constexpr int kEast = 3;  // exits are counted from the north on, as a clock goes
    auto sign = ui::newNode({32, 30});
    Node* arrow = sign->addChild(ui::newSpr("#common/ydjt.png"), {18, 15});
    arrow->setRotation(45.f * float(exit->id - kEast));
    arrow->setScale(0.8f);
    addLine(ui::newLabel("-" + std::string(exit->dir), {.size = kFont, .color = ui::color::gold}), std::move(sign),
            -kApart);
    return cell;
}

void CsClimbTowerView::refresh() {
    constexpr int kColumns = 4;
    constexpr float kGap = 6, kHigh = 64;
    const Rect inner = getInner();
    const float x = inner.x + kRoute, wide = (inner.right() - x - 8 + kGap) / kColumns;
    const int here = Model::floorOf(GameGlobal().map.mapId);
    ranks_->setRows(model().ranks);
    if (route_) route_->removeSelf();
    route_ = addChild(ui::newNode({}), {x, inner.top() - 62});
    for (int floor = 1; floor <= Model::kFloors; ++floor) {
        const Vec2 at{float((floor - 1) % kColumns) * wide, -float((floor - 1) / kColumns + 1) * (kHigh + kGap)};
        route_->addChild(newFloor(floor, floor == here, {wide - kGap, kHigh}), at)->setAnchorPoint({0, 0});
    }
    if (!Model::isIn(GameGlobal().map.mapId)) return;
    // his face before the tower, as high as he has climbed
    constexpr float kFace = 40, kSteps = 70, kRoof = 60;
    const float way = float(here - 1) / float(Model::kFloors - 1);
    const Vec2 at{inner.x + kRanks + 12 + kTower / 2, inner.y + kSteps + way * (inner.height - kSteps - kRoof)};
    Node* face =
        route_->addChild(ui::newSpr(RoleModel::getRoleImg(myRole().attr.category, 2)), at - route_->getPosition());
    face->setScale(kFace / std::max(1.f, face->getContentSize().height));
}
