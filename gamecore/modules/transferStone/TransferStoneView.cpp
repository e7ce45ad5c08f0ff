/*
 * Shows destinations in three groups as pictures and takes the player to the one he taps.
 * showPlaces() builds the groups, createGroup() lays out their rows, and newPlace() makes each
 * button, which calls go(). There the level and the stone are checked before anything is sent. If
 * the window was opened with id 0, the journey needs no stone; isFromNpc_ keeps that for as long
 * as the window lives.
 */
#include "gamecore/modules/transferStone/TransferStoneView.h"

#include <algorithm>

#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Sights.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/transferStone/TransferStoneModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kStone = 23900001, kInRow = 5;
constexpr float kTitle = 128, kRow = 91, kGap = 2, kFoot = 42;

// The row may name an NPC; the rules are then those of the map he stands on. Without rules the
// level is 0, which keeps nobody out.
int levelOf(const newcomerRollRow& row) {
    const auto* rules = TransferStoneModel::getServerMapDataById(row.mapID);
    return rules ? rules->enter_level : 0;
}

/// There is no land yet behind this name.
bool isClosed(const newcomerRollRow& row) {
    constexpr int kMap = 1;
    const auto* map = gameconfig::mapClientVO[row.mapID];
    return row.TypeID == kMap && (!map || map->cols == 0);
}

/// How it looks there, of places that have no map to be seen from above.
std::string_view landOf(int map) {
    constexpr std::pair<int, std::string_view> kLands[] = {
        {10531, "citadel-night"}, {66002, "arena"},    {10000310, "guildland"}, {10000222, "palace"},
        {10000223, "valley"},     {10000224, "altar"}, {10000220, "magma"},     {10000234, "hunt"}};
    const auto* known = std::find_if(std::begin(kLands), std::end(kLands), [map](auto& l) { return l.first == map; });
    return known == std::end(kLands) ? std::string_view() : known->second;
}

// A name from landOf() goes before the map's own picture. If there is no name, or no such picture
// exists, a Stage shows the land instead, so the button doesn't stay empty.
Owned<Node> newLand(int map, Size size) {
    const std::string_view known = landOf(map);
    const auto* row = gameconfig::mapClientVO[map];
    const std::string land(known.empty() && row ? row->mapUrl : known), picture = "map/image/" + land + "/map.jpg";
    if (land.empty() || !Pictures::exists(picture)) {
        auto stage = make<Stage>(size);
        stage->showLand(map);
        return stage;
    }
    constexpr float kRim = 1.5f;  // or its corners would look out of the frame's round ones
    auto framed = ui::newNode(size);
    framed->setAnchorPoint({0.5f, 0.5f});
    framed->addChild(ui::new9Spr("#common/pictureframe.png", size), framed->getBox().center(), 1);
    // Takes the rim off on both sides: a button 83 high leaves a window of 80, set in by 1.5.
    size = {size.width - 2 * kRim, size.height - 2 * kRim};
    Node* window = framed->addChild(make<ClipNode>(size), Vec2{kRim, kRim});
    // A map without a sight of its own is shown 1.6 times closer, around its middle or, for a
    // map's own picture, around 0.3 of the height.
    const Sight sight = findWaySight(map).value_or(Sight{{0.5f, known.empty() ? 0.3f : 0.5f}, 1.6f});
    Node* view = window->addChild(ui::newSpr(picture));
    const Size own = view->getContentSize();
    const float scale = sight.closer * fillingScale(own, size);
    view->setScale(scale);
    // shiftTo() gets the size after scaling, since that is what the picture takes up behind the
    // window.
    view->setPosition(window->getBox().center() + shiftTo({own.width * scale, own.height * scale}, size, sight.at));
    return framed;
}

/// Its land with its name; grey with a lock until one is strong enough.
Owned<UIButton> newPlace(const newcomerRollRow& row, int level, Size size) {
    auto button = ui::newHotArea(size);
    button->setName("to" + std::to_string(row.mapID));
    const Vec2 middle = button->getBox().center();
    // The land lies lowest at -2 and the dark strip at -1, so that name and level stay readable
    // above both.
    button->addChild(newLand(row.mapID, size), middle, -2);
    button->addChild(ui::newLayer({size.width - 6, 28}, {10, 5, 2, 170}), Vec2{3, 3}, -1);
    auto name = ui::newLabel(std::string(row.mapName), {.size = 19, .color = ui::color::def, .stroke = 1});
    name->setAnchorPoint({0, 0.5f});
    button->addChild(std::move(name), Vec2{10, 17});
    // Either reason locks the place: too low a level, or a land that is still closed. The text,
    // its colour, the lock and the grey all follow from this and the entry level.
    const bool isLocked = myRole().attr.level < level || isClosed(row);
    if (level) {
        auto needs = ui::newLabel(isClosed(row) ? "未开放" : std::to_string(level) + "级",
                                  {.size = 18, .color = isLocked ? ui::color::white : ui::color::green, .stroke = 1});
        needs->setAnchorPoint({1, 0.5f});
        button->addChild(std::move(needs), Vec2{size.width - 9, 17});
    }
    if (isLocked) button->addChild(ui::newSpr("#common/lock.png"), Vec2{size.width - 18, size.height - 18});
    button->setGrey(isLocked);
    return button;
}

}  // namespace

// The places are built here and rebuilt on a new level, because their locks depend on it. A change
// in the bag merely renews the number of uses, which is cheaper and keeps the scroll position.
TransferStoneView::TransferStoneView(const ItemWindow& opened)
    : BasePanel({.style = 2, .size = {940, 580}, .title = "传 送"}), isFromNpc_(opened.id == 0) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    showPlaces();
    uses_ = Layout("TransferStoneView")
                .add(this, make<MultiLabel>(MultiLabel::Parts{{"新手传送石剩余使用次数："}, {"0"}}),
                     "newerTransferStoneUseNumLbl", {0, 0.5f});
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { showPlaces(); });
    refresh();
}

void TransferStoneView::showPlaces() {
    // The old area goes first, so that there is one child named "places" for the next call to
    // find.
    if (Node* before = getChildByName("places")) before->removeSelf();
    const Rect inner = getInner();
    const float width = inner.width - 32;
    std::vector<Owned<Node>> groups;
    for (const int kind :
         {TransferStoneModel::CITY_TPYE, TransferStoneModel::UNSAFE_TPYE, TransferStoneModel::DABAO_TPYE})
        groups.push_back(createGroup(kind, width));
    // Heights count from below, but the first group belongs on top. The sum is therefore taken
    // first and then used up: groups of 93 and 184 make 277, the first stands at 184 and the
    // second at 0.
    float height = 0;
    for (const auto& group : groups) height += group->getContentSize().height;
    auto all = ui::newNode({width, height});
    for (auto& group : groups) {
        height -= group->getContentSize().height;
        all->addChild(std::move(group), Vec2{0, height});
    }
    // The foot of 42 stays free for the line with the remaining uses.
    addChild(
        ui::newScrollview(std::move(all), {width, inner.height - kFoot - 12}, ScrollArea::Direction::Vertical, true),
        Vec2{inner.x + 16, inner.y + kFoot})
        ->setName("places");
}

/// The place where he stands is left out; the others of its row move up.
Owned<Node> TransferStoneView::createGroup(int kind, float width) {
    const auto& rows = gameconfig::transferStoneConfig[kind];
    // Rounds up to whole lines: 5 rows need (5 + 4) / 5 = 1 line, 6 need 2, and none need 0. The
    // place left out is counted too, so the height doesn't depend on where he stands.
    const int lines = (int(rows.size()) + kInRow - 1) / kInRow;
    const float height = float(lines) * kRow + kGap, cell = (width - kTitle) / kInRow;
    auto group = ui::newNode({width, height});
    constexpr float kHalfColon = 5;  // the wide one that ends it is half empty
    const Vec2 side{kTitle / 2 - 2, (height + kGap) / 2};
    group->addChild(ui::new9Spr("#common/smallBj.png", {kTitle - 10, height - kGap - 8}), side, -1);
    group->addChild(ui::newLabel(rows.empty() ? "" : std::string(rows[0]->mapTypeName),
                                 {.size = 19, .color = ui::color::gold, .stroke = 1}),
                    side + Vec2{kHalfColon, 0});
    int column = 0;
    for (size_t i = 0; i < rows.size(); ++i) {
        const newcomerRollRow& row = *rows[i];
        // Must come before the skip: if his own place is the first of a line, the column still has
        // to start at 0. If row 1 is skipped, row 2 moves to column 1, but row 5 still opens the
        // second line.
        if (i % kInRow == 0) column = 0;
        if (row.mapID == GameGlobal().map.mapId) continue;
        const int level = levelOf(row);
        auto button = newPlace(row, level, {cell - 8, kRow - 8});
        // row refers to the entry of the config table and not to something local to the loop, so
        // it is still there when the button is clicked later.
        button->onClick([this, &row] { go(row); });
        // Gives the middle of the button. The first line lies half a row, 45.5, below the group's
        // top.
        group->addChild(std::move(button),
                        Vec2{kTitle + (float(column++) + 0.5f) * cell, height - (float(i / kInRow) + 0.5f) * kRow});
    }
    return group;
}

void TransferStoneView::refresh() {
    // Sums up the uses of all stones of this kind: one with 3 and one with 1 make 4.
    const int left = BagModel::getInstance().getGoodsRemainTimesByTypeid(kStone);
    uses_->setString(std::to_string(left));
    uses_->setColor(left ? ui::color::green : ui::color::red, 2);
}

// Refusals come first and leave the window open. Past them the way is cleared, the journey is
// asked for, and the window closes last.
void TransferStoneView::go(const newcomerRollRow& row) {
    const auto to = TransferStoneModel::getDestination(row);
    if (const int level = levelOf(row); myRole().attr.level < level)
        return NotifyOnScreen::add("人物等级不足" + std::to_string(level) + "级，无法进入！");
    // Picks the stone with the fewest uses left, so that worn ones are used up first. It stays
    // null on a journey through the NPC, which is how the two ways are told apart below.
    const GoodsModel* stone = isFromNpc_ ? nullptr : BagModel::getInstance().getMinRemainTimesModel(kStone);
    if (!isFromNpc_ && !stone) return NotifyOnScreen::add("新手传送石数量不足");
    SkillModule::forceWay();
    if (stone) BagController::sendUseGoodsHandler(*stone, 1, {to.map, to.at.x, to.at.y});
    else SceneModule::startChangeMap(to.map, to.at.x, to.at.y);
    // Runs after the journey, when this window is closed, so it holds the NPC's number by value
    // and nothing of the window. For a plain map the number is 0 and nobody speaks.
    GameUtil::setArrivalAction([npc = to.npc] {
        if (!npc) return;
        NpcTalk talk;
        talk.npcid = npc;
        Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
    });
    onCloseClickedHandler();
}
