/*
 * Shows the land the player stands on as a scaled picture and sends him to what he taps there or
 * picks from the list beside it. The constructor builds the parts in a fixed order, since the
 * marks need the picture and its ratio_. Tiles become points of the picture through onPicture, and
 * onTouchBegan goes the other way. From then on a timer moves the marks of the player and of
 * monsters, and news of the flags redraws those alone. Without a picture for the land nothing is
 * built, so picture_ is tested before the other nodes are used.
 */
#include "gamecore/modules/map/CurrentMapView.h"

#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gameconfig/crossClimbPoint.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/map/MapGuide.h"
#include "gamecore/modules/map/MapPanel.h"
#include "gamecore/modules/map/TransferRing.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {
// In a room of 900 by 440 the list takes the right 206, and the lowest 56 stay free under picture
// and list for the stone and the coordinates.
constexpr float kListWidth = 206, kRow = 54, kFoot = 56, kTitle = 40;
constexpr int kStone = 20200101, kMostShown = 99, kReach = 5;
constexpr int kBossColour = 6, kFlagGuard = 14;

// The function that fills a row finds by these tags what the function that makes it has put there.
enum { kDot = 1, kHead, kName };  // in a row of the list

// An empty answer means there is no such picture: the map then shows the name alone, and the list
// shows a dot.
std::string headOf(const monsterVORow& monster) {
    const std::string head = "icon/head/boss/" + std::string(monster.npcheadpicId) + ".png";
    return Pictures::exists(head) ? head : "";
}

/// Names on meadows and woods need a ground of their own.
Owned<Node> newPlate(Size text) {
    // Four more than the text on either side. The anchor in the middle lets plate and label be
    // given the same position.
    auto plate = ui::newLayer({text.width + 8, text.height}, {16, 10, 6, 150});
    plate->setAnchorPoint({0.5f, 0.5f});
    return plate;
}
}  // namespace

CurrentMapView::CurrentMapView(Size room) {
    // Comes first, because addMarks and showFlags work out the place of the flag list from the
    // content size.
    setContentSize(room);
    addPicture(room);
    // All that follows hangs on picture_ or is placed by ratio_; without a picture the other nodes
    // stay null.
    if (!picture_) return;
    addMarks();
    addPeople(room);
    addStone(room);
    addFlight(room);
    ring_ = addChild(make<TransferRing>());
    place_ = Layout("CurrentMapView")
                 .add(this, ui::newLabel("", {.size = 18, .color = ui::color::def, .stroke = 1}), "place", {0, 0.5f});
    // Writes to place_, self_, goal_, way_ and living_, so it can run only after they are made. It
    // spares the view a first moment without the player's mark.
    updatePosition();
    showGuide();
}

/// Who the quest about the map leads to while he is shown it; where that one isn't, the map is as ever.
static const elementposRow* guideGoal() {
    constexpr int kQuest = 10000233;
    const missionVO* quest =
        MapGuide::getInstance().isOn ? MissionModel::getInstance().getListMission(kQuest) : nullptr;
    // Null here, or when the one who ends the quest has no place on this map, leaves taps their
    // usual meaning.
    if (!quest) return nullptr;
    for (const auto* place : gameconfig::elementmapnpc[GameGlobal().map.mapId])
        if (place->id == quest->config->completeNpcId) return place;
    return nullptr;
}
void CurrentMapView::showGuide() {
    // Asked once, while the view is built. The goal is a point of picture_, but the tip is a child
    // of the view, hence the conversion.
    if (const auto* goal = guideGoal())
        // its words reach over the list beside the picture
        tip_ = addChild(ui::newGuideTip({.dir = GuideTip::Dir::Right, .say = "点击地面,自动前往"}),
                        picture_->convertTo(*this, onPicture({goal->tx, goal->ty}) + Vec2{0, 10}), 8);
}
/// Whatever he taps, he sees himself walk there; then he is shown how to close the map.
void CurrentMapView::followGuide() {
    // Asked anew at each call, since the quest may have left the list after the view was built.
    const auto* goal = guideGoal();
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!goal || !me) return;
    // drawWay takes a string_view; the string from findPath lives until the end of this statement,
    // which is long enough.
    drawWay(astar().findPath(me->gridPosition().x, me->gridPosition().y, goal->tx, goal->ty));
    GameUtil::findNpcAndOpen(goal->id);
    // The tip stands only until it is followed. Later taps lead him to the goal again but put no
    // second hint on the close button.
    if (!tip_) return;
    tip_->removeSelf();
    if (const MapPanel* panel = PanelManager::getView<MapPanel>())
        panel->getCloseBtn()->addChild(ui::newGuideTip({.dir = GuideTip::Dir::Left, .say = "点击关闭"}),
                                       panel->getCloseBtn()->getBox().center());
}
// Leaving the view ends the guide even if he never tapped, so a view opened later is an ordinary
// map until the guide is switched on again.
void CurrentMapView::onExit() { MapGuide::getInstance().isOn = false; }

/// The land lies on itself, large and dark, so that one of any form fills the whole frame.
void CurrentMapView::addPicture(Size room) {
    // A map without a row gives no file and no thumbnail. The return below then leaves picture_
    // null, which the constructor, onEnter and onTouchBegan test for.
    const auto* row = gameconfig::mapClientVO[GameGlobal().map.mapId];
    const std::string file = row ? "map/image/" + std::string(row->mapUrl) + "/map.jpg" : "";
    auto thumbnail = row ? ui::newSpr(file) : nullptr;
    if (!thumbnail || !thumbnail->getPicture()) return;
    // For a room of 900 by 440 this is 686 by 384, starting at (2, 56).
    const Rect frame{2, kFoot, room.width - kListWidth - 8, room.height - kFoot};
    const Size own = thumbnail->getContentSize();
    // The ground behind is larger than the frame, so a window has to cut off what stands out.
    auto window = std::make_unique<ClipNode>(Size{frame.width, frame.height});
    auto ground = ui::newSpr(file);
    // The larger of the two ratios covers the frame in both directions. A picture of 720 by 300 in
    // 686 by 384 gives max(0.95, 1.28), times 1.15 about 1.47, so it becomes about 1060 by 442.
    ground->setScale(1.15f * std::max(frame.width / own.width, frame.height / own.height));
    ground->setColor({70, 58, 46, 255});
    window->addChild(std::move(ground), window->getBox().center());
    addChild(std::move(window), {frame.x, frame.y}, -3);
    addChild(ui::new9Spr("#common/pictureframe.png", {frame.width, frame.height}), frame.center(), -1);

    // Leaves room for the title: of 686 by 384 there remain 674 by 328. That area ends at height
    // 394, and the title strip begins at 398.
    const Size area{frame.width - 12, frame.height - kTitle - 16};
    // Here the smaller ratio counts, so that the whole land is seen: 720 by 300 in 674 by 328
    // gives min(0.94, 1.09) and is shown as 674 by about 281.
    const float fit = std::min(area.width / own.width, area.height / own.height);
    const Size shown{own.width * fit, own.height * fit};
    // A map 7200 wide shown 674 wide gives about 0.094. The width alone sets the ratio for both
    // axes, so marks fit only if the picture has the proportions of the map.
    ratio_ = shown.width / float(GameGlobal().map.width);
    picture_ = addChild(ui::newNode(shown), {frame.x + 6 + (area.width - shown.width) / 2,
                                             frame.y + 10 + (area.height - shown.height) / 2});
    // Only the thumbnail is scaled, not picture_. Marks and names added to picture_ keep their own
    // size and are placed in shown pixels.
    thumbnail->setScale(fit);
    picture_->setName("map");
    picture_->addChild(std::move(thumbnail), picture_->getBox().center(), -1);
    picture_->addChild(ui::new9Spr("#common/pictureframe.png", {shown.width + 8, shown.height + 8}),
                       picture_->getBox().center(), 0);
    const Vec2 top{frame.x + frame.width / 2, frame.top() - kTitle / 2 - 2};
    addChild(ui::new9Spr("#common/lababg.png", {320, kTitle}), top);
    addChild(ui::newCaption(std::string(row->mapName), 28), top, 1);
}

// From a tile to pixels of the map, then to pixels of the picture. It holds only once addPicture
// has set ratio_.
Vec2 CurrentMapView::onPicture(Tile tile) const { return gridToPixel_22(tile) * ratio_; }

/// Over its mark, else on another side of it: none covers another name or touches another's mark. What finds no place
/// stands in the list beside the map only.
void CurrentMapView::addNames(const std::vector<Mark>& marks) {
    // kAbove lifts a name's middle over its mark, kGap parts a name from the mark beside it, and
    // kAir is the blank strip above and below the letters that may overlap.
    constexpr float kGap = 3, kAbove = 19, kAir = 2;
    const Size room = picture_->getContentSize();
    // The first entries are the marks in their own order, so taken[i] belongs to marks[i]; placed
    // names follow behind. With all marks entered beforehand, an early name cannot cover a mark
    // whose turn comes later.
    std::vector<Rect> taken;
    for (const Mark& mark : marks) taken.push_back(mark.picture);
    for (size_t i = 0; i < marks.size(); ++i) {
        const Mark& mark = marks[i];
        auto label = ui::newLabel(mark.name, {.size = 17, .color = mark.color, .stroke = 2});
        const Size text = label->getContentSize(), half{text.width / 2, text.height / 2};
        // Refers into marks, not into taken, whose elements may move in memory when a name is
        // appended.
        const Rect& own = mark.picture;
        const float middle = own.center().y;
        // at the land's edge a name may lie on the rim of its own mark
        taken[i] = {own.x, own.y + own.height / 4, own.width, own.height / 2};
        // Tried in this order: above, below, left, right. For a gate's mark of 34 by 16 around
        // (100, 100), the first wish is (100, 119), and the second puts the top of the name at 92.
        for (const Vec2 wish :
             {mark.at + Vec2{0, kAbove}, Vec2{mark.at.x, own.y - half.height}, Vec2{own.x - half.width - kGap, middle},
              Vec2{own.right() + half.width + kGap, middle}}) {
            // Pushes the name back inside the picture. std::clamp needs a lower bound no greater
            // than the upper one: a name 300 wide on a picture 280 wide would give 152 and 128, so
            // the inner max raises the upper bound to 152.
            const Vec2 at{std::clamp(wish.x, half.width + 2, std::max(half.width + 2, room.width - half.width - 2)),
                          std::clamp(wish.y, half.height - kAir, room.height - half.height + kAir)};
            const Rect box{at.x - half.width, at.y - half.height + kAir, text.width, text.height - 2 * kAir};
            if (std::any_of(taken.begin(), taken.end(), [&](const Rect& other) { return other.intersects(box); }))
                continue;
            // From now on later names keep clear of this one, so the order of marks decides who
            // gets the better place: gates, then townspeople, then monsters.
            taken.push_back(box);
            picture_->addChild(newPlate(text), at, 4);
            picture_->addChild(std::move(label), at, 4);
            // The label has been given away, so no further wish may be tried. If all four fail, it
            // is dropped unseen when the round ends.
            break;
        }
        // The mark was narrowed to its middle half for its own name only; other names must again
        // avoid all of it.
        taken[i] = own;
    }
}

// Both coordinates must match a row exactly. A tile that is in no row gets the same answer as an
// exit to the north.
std::string CurrentMapView::getHowClimbIndex(int x, int y) {
    for (const auto& exit : gameconfig::crossClimbPoint.rows())
        if (exit.x == x && exit.y == y) return std::string(exit.dir);
    return "北";
}

/// Who holds the flags of a guild war; told anew while one looks. There are many: the land names whose they are, and
/// the list beside it tells the rest.
void CurrentMapView::showFlags() {
    // Both are emptied before the test below, so that flags of a war that is over, or of an
    // emptied list, do not stay on the screen.
    flags_->removeAllChildren();
    holders_->removeAllChildren();
    const auto& all = CrossGVGModel::getInstance().limitFlagsData;
    if (!CrossGVGModel::isInMap() || all.empty()) return;
    const Size row{kListWidth - 20, kRow};
    // Rows are filled from the top down: three flags make a height of 174, and y falls to 116, 58
    // and 0.
    auto list = ui::newNode({row.width, (kRow + 4) * float(all.size())});
    float y = list->getContentSize().height;
    for (const p_cross_gvg_flag& flag : all) {
        const auto& owner = flag.owner;
        // A family_id of 0 means nobody holds the flag. That is asked first when the colour is
        // chosen, so to a player without a guild, whose id would match as well, a free flag is
        // still white.
        const bool isFree = !owner.family_id, isOwn = owner.family_id == myRole().base.family_id;
        const Color color = isFree ? ui::color::white : isOwn ? ui::color::green : ui::color::red;
        const Vec2 at = onPicture({flag.pos.tx, flag.pos.ty});
        // Serves the land and the list alike: one white picture, tinted with the colour of the
        // holder.
        const auto addFlag = [color](Node* parent, Vec2 place) {
            Node* cloth = parent->addChild(ui::newSpr("#map/cross_gvg_white.png"), place, 1);
            cloth->setColor(color);
            return cloth;
        };
        addFlag(flags_, at + Vec2{0, 12});
        if (!isFree) {  // on the bright land a colour reads as a light tone in a dark rim of its own
            auto label =
                ui::newLabel(owner.family_name, {.size = 17, .color = color.mixedWith(ui::color::white, 0.6f)});
            label->setStroke(2, color.mixedWith(ui::color::black, 0.78f));
            flags_->addChild(newPlate(label->getContentSize()), at - Vec2{0, 10});
            flags_->addChild(std::move(label), at - Vec2{0, 10}, 1);
        }
        Node* line = list->addChild(ui::newNode(row), {0, y -= kRow + 4});
        line->addChild(ui::new9Spr("#common/celBg1_1.png", row), line->getBox().center(), -1);
        addFlag(line, {22, kRow / 2});
        // This y is the lambda's own and hides the running one outside. Text starts at 42 and may
        // be 136 wide in a row of 186; a name 170 wide is scaled to 0.8, and a short one is not
        // enlarged.
        const auto holder = [&](const std::string& text, float size, float y) {
            Label* label = line->addChild(ui::newLabel(text, {.size = size, .color = color}), {42, y});
            label->setAnchorPoint({0, 0.5f});
            label->setScale(std::min(1.f, (row.width - 50) / label->getContentSize().width));
        };
        holder(isFree ? "暂无所属行会" : owner.family_name, 18, isFree ? kRow / 2 : kRow / 2 + 10);
        if (!isFree) holder("[" + owner.server_name + "]", 17, kRow / 2 - 12);
    }
    // In a view 440 high this is 340. holders_ stands at height 396, so the list reaches down to
    // 56, the upper edge of the foot.
    const float high = getContentSize().height - 44 - kFoot;
    holders_->addChild(ui::newScrollview(std::move(list), {row.width + 8, high}), {0, -high});
}

// Gathers what is to be named while drawing it, and lets addNames run once all marks are known.
// The order of layers on the picture is lights of gates 1, points and heads 2, living monsters 3,
// names and flags 4, the way 5, its goal 6 and the player 7.
void CurrentMapView::addMarks() {
    const int map = GameGlobal().map.mapId;
    std::vector<Mark> marks;
    const auto around = [](Vec2 middle, Size size) {
        return Rect{middle.x - size.width / 2, middle.y - size.height / 2, size.width, size.height};
    };
    for (const auto* gate : gameconfig::mapTransferVO2[map]) {
        const Tile at{gate->mapX, gate->mapY};
        if (auto* light =
                AnimationManager::showEffect(picture_, {.id = "turn", .at = onPicture(at), .z = 1, .blend = true})) {
            light->setScale(0.6f);
            light->setName("gate" + std::to_string(gate->parChildMapId));
        }
        // A land without a row of rules asks for nothing: grade and level count as 0.
        const auto* rules = gameconfig::mapServerVO[gate->parChildMapId];
        const int grade = rules ? rules->enter_reincarnation : 0, level = rules ? rules->enter_level : 0;
        // Both grade and level must be reached. With 24 against an asked 22 the gate is light
        // blue, yet its name still carries (22级). If the grade is lacking, only the grade is
        // named; in the tower the direction stands there instead, and the colour is light blue
        // throughout.
        const bool isBorn = myRole().attr.grade >= grade, isOpen = isBorn && myRole().attr.level >= level;
        const bool isTower = mapKind() == MapKind::CrossTower;
        const std::string asks = isTower   ? "(" + getHowClimbIndex(at.x, at.y) + ")"
                                 : !isBorn ? "(" + std::to_string(grade) + "转)"
                                 : level   ? "(" + std::to_string(level) + "级)"
                                           : "";
        marks.push_back({GameUtil::getMapName(gate->parChildMapId) + asks, onPicture(at),
                         isOpen || isTower ? ui::color::lightBlue : ui::color::red, around(onPicture(at), {34, 16})});
    }
    for (const auto* place : gameconfig::elementmapnpc[map]) {
        const auto* npc = gameconfig::npcBaseVo[place->id];
        if (!npc || !npc->isShowInSmallMap) continue;
        const Vec2 at = onPicture({place->tx, place->ty});
        picture_->addChild(ui::newSpr("#map/point_npc.png"), at, 2);
        marks.push_back({std::string(npc->name), at, ui::color::yellow, around(at, {14, 14})});
    }
    for (const auto* place : gameconfig::elementmapmonster[map])
        if (const auto* monster = gameconfig::monsterVO[place->id]; monster && monster->seemonstername == 1) {
            const Vec2 at = onPicture({place->tx, place->ty});
            // An empty box at the spot, kept when the monster has no picture of its head.
            Rect face = around(at, {});
            if (const std::string head = headOf(*monster); !head.empty()) {
                Node* picture = picture_->addChild(ui::newSpr(head), at - Vec2{0, 16}, 2);
                picture->setScale(0.64f);
                // Taken after the scaling, so that names avoid the head at the size it is shown.
                face = picture->getBoxInParent();
            }
            marks.push_back({std::string(monster->displayName) + "(" + std::to_string(monster->level) + ")", at,
                             Color::hex(0xff8a6a), face});
        }
    // Needs the complete list, because a name must keep clear of marks of other kinds, too.
    addNames(marks);
    living_ = picture_->addChild(std::make_unique<Node>(), 3);
    flags_ = picture_->addChild(std::make_unique<Node>(), 4);
    // A child of the view, not of the picture: its place is the page at the right, where addPeople
    // puts townspeople and bosses.
    holders_ =
        addChild(std::make_unique<Node>(), {getContentSize().width - kListWidth + 6, getContentSize().height - 44});
    showFlags();
    way_ = picture_->addChild(std::make_unique<DrawNode>(), 5);
    goal_ = picture_->addChild(ui::newSpr("#map/point_dest.png"), 6);
    // The foot of the picture, not its middle, marks the spot; the same holds for the player's
    // mark below.
    goal_->setAnchorPoint({0.5f, 0});
    goal_->setVisible(false);
    self_ = picture_->addChild(ui::newSpr("#map/role_me.png"), 7);
    self_->setAnchorPoint({0.5f, 0});
    // Hidden until updatePosition has found the player and knows where to put it.
    self_->setVisible(false);
    self_->runAction(action::forever(
        action::sequence(action::scaleTo(0.5f, 1.6f, Ease::SineOut), action::scaleTo(0.5f, 1.35f, Ease::SineIn))));
}

void CurrentMapView::addPeople(Size room) {
    struct Somebody {
        const elementposRow* place;
        const monsterVORow* boss;  // or a townsperson
    };
    std::vector<Somebody> people;
    const int map = GameGlobal().map.mapId;
    // The tests here and for monsters are those of addMarks. They must stay alike, since a name
    // that finds no room on the picture is to be found in this list.
    for (const auto* place : gameconfig::elementmapnpc[map])
        if (const auto* npc = gameconfig::npcBaseVo[place->id]; npc && npc->isShowInSmallMap)
            people.push_back({place, nullptr});
    for (const auto* place : gameconfig::elementmapmonster[map])
        if (const auto* boss = gameconfig::monsterVO[place->id]; boss && boss->seemonstername == 1)
            people.push_back({place, boss});
    const Size page{kListWidth, room.height}, size{page.width - 12, room.height - kFoot - 48};
    const float left = room.width - page.width;
    addChild(ui::newPage(page), {left + page.width / 2, page.height / 2}, -2);
    addChild(ui::newCaption(CrossGVGModel::isInMap() ? "战 旗" : "人 物", 26),
             {left + page.width / 2, room.height - 24});
    // The page and its caption are made before this, because the list of flags uses them even on a
    // map without people.
    if (people.empty()) return;
    // Rows count from 1, as the i - 1 in both functions below shows, so a selection of 0 picks
    // nobody at the start.
    auto list = ui::newSimpleTableview(
        {.count = int(people.size()),
         .viewSize = size,
         .cellSize = {size.width, kRow},
         .gap = 3,
         .selected = 0,
         .off = "#common/celBg1_1.png",
         .on = "#common/celBg1_2.png",
         .scrollBar = true},
        [size] {
            auto cell = ui::newNode({size.width, kRow});
            // Dot and head share one place; the filling function shows exactly one of them.
            cell->addChild(ui::newSpr("#map/point_npc.png"), {27, kRow / 2}, 1)->setTag(kDot);
            cell->addChild(std::make_unique<Sprite>(), {27, kRow / 2}, 1)->setTag(kHead);
            Node* name = cell->addChild(ui::newLabel("", {.size = 20, .color = ui::color::def}), {54, kRow / 2}, 1);
            name->setAnchorPoint({0, 0.5f});
            name->setTag(kName);
            return cell;
        },
        [people](Node& cell, int i) {
            const Somebody& who = people[size_t(i) - 1];
            const std::string head = who.boss ? headOf(*who.boss) : "";
            auto* picture = static_cast<Sprite*>(cell.getChildByTag(kHead));
            // Set both ways at each filling, so that a row which showed a boss before does not
            // keep his head for a townsperson.
            cell.getChildByTag(kDot)->setVisible(head.empty());
            picture->setVisible(!head.empty());
            if (!head.empty()) ui::changeSpr(picture, head);
            picture->setScale(0.5f);
            static_cast<Label*>(cell.getChildByTag(kName))
                ->setString(who.boss ? std::string(who.boss->displayName) + "(" + std::to_string(who.boss->level) + ")"
                                     : GameUtil::getNpcName(who.place->id));
        });
    // Holds its own copy of people, as the local vector is gone when a row is tapped. The rows it
    // points to belong to the tables of gameconfig.
    list->setSelectItemHandler([this, people](int i) {
        const auto& [at, boss] = people[size_t(i) - 1];
        const auto& place = *at;
        // who finds him in the list is there, too
        if (const auto* goal = guideGoal(); !boss && goal && goal->id == place.id) return followGuide();
        // A boss is sought by his tile, a townsperson by his id.
        if (boss) SkillModule::mapMove(place.mapid, place.tx, place.ty);
        else SkillModule::findNpc(place.id);
        if (const MyPlayer* me = ElementsManager::getMyPlayer())
            drawWay(astar().findPath(me->gridPosition().x, me->gridPosition().y, place.tx, place.ty));
    });
    list->setName("people");
    addChild(std::move(list), {left + 6, kFoot + 4});
}

/// Carries one somewhere else on this map.
void CurrentMapView::addStone(Size) {
    auto stone = ui::newCustomButton({"#common/skillbj2.png"});
    stone->setName("stone");
    // The icon leaves a rim of 7 on either side of the button, whatever the size of its own
    // picture.
    auto icon = ui::newSpr("icon/skill/" + std::to_string(kStone) + ".png");
    icon->setScale((stone->getContentSize().width - 14) / icon->getContentSize().width);
    stone->addChild(std::move(icon), stone->getBox().center());
    Label* count =
        stone->addChild(ui::newLabel("", {.size = 18, .color = ui::color::yellow, .stroke = 2}), Vec2{36, 10}, 1);
    // The request names one piece in the bag by its own id, while kStone is the type that all such
    // stones share.
    stone->onClick([] {
        if (const GoodsModel* least = BagModel::getInstance().getMinRemainTimesModel(kStone))
            Dispatcher::dispatchEvent(EventType::REQUEST_USE_GOODS, least->p_goods.id);
        else NotifyOnScreen::add("随机神石数量不足");
    });
    stone->setScale(0.72f);
    Layout layout("CurrentMapView");
    UIButton* button = layout.add(this, std::move(stone), "stone", {0.5f, 0.5f});
    layout.add(this, ui::newLabel("随机神石", {.size = 18, .color = ui::color::plain}), "stoneName", {0, 0.5f});
    // Holds bare pointers to the button and its label. The connection below is bound to the
    // button's scope and so ends with it.
    const auto show = [button, count] {
        const int left = BagModel::getInstance().getGoodsRemainTimesByTypeid(kStone);
        // With 250 left it says 99. Whether the button is grey is decided by the true number.
        count->setString(std::to_string(std::min(left, kMostShown)));
        button->setGrey(left == 0);
    };
    BagModel::getInstance().goodsByBagPosition.connect(button->scope, show);
    show();
}

/// For developers: charms pay for it, which cost them nothing.
void CurrentMapView::addFlight(Size room) {
    if (!GameGlobal().isDebug) return;
    constexpr int kCharm = 20700101, kFreeArea = 99901, kBought = 30;
    UIButton* button = addChild(ui::newBlueButtonSmall("现在是走状态", {140, 36}), {82, room.height - 24}, 2);
    button->setName("flight");
    button->onClick([this, button] {
        // Lives in the view, so a newly made one starts by walking, as the button's first words
        // say.
        istransfer_ = !istransfer_;
        button->setString(istransfer_ ? "现在是飞状态" : "现在是走状态");
        // Buys only when flight is switched on and no charm is left. charms_ is asked last, so it
        // is not consulted when there is nothing to buy.
        if (istransfer_ && BagModel::getInstance().getGoodsNumByTypeId(kCharm) <= 0 && charms_.may())
            ShopController::buyGoodsHandler(kFreeArea, kCharm, kBought);
    });
}

void CurrentMapView::onEnter() {
    // Without a picture place_, self_ and flags_ are null, and both the timer and the news of
    // flags would reach for them.
    if (!picture_) return;
    TimerManager::every(scope, 0.2f, [this](float) { updatePosition(); });
    CrossGVGModel::getInstance().registerModelChanged(scope, &CrossGVGModel::limitFlagsData, [this] { showFlags(); });
}

void CurrentMapView::updatePosition() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me) return;
    const Tile at = me->gridPosition();
    place_->setString("当前坐标：X" + std::to_string(at.x) + "  Y" + std::to_string(at.y));
    // Uses his position in pixels, not his tile, so the mark glides between tiles: at 3600 on a
    // map with a ratio of 0.094 it stands at about 337.
    self_->setPosition(me->getPosition() * ratio_);
    self_->setVisible(true);
    // He has arrived or was stopped on the way; in both cases the line no longer tells where he is
    // going.
    if (goal_->isVisible() && !me->isWalkOrRun()) {
        goal_->setVisible(false);
        way_->clear();
    }
    markMonsters();
}

/// Who is marked already only moves.
void CurrentMapView::markMonsters() {
    constexpr int kAllOfThem = 52102, kHarmless = 12;
    // Starts by holding all old marks as gone and takes back those still wanted. With marks for 1
    // and 2 and monsters 2 and 3 now there, 2 moves, 3 gets a new mark and 1 is removed.
    std::map<int64_t, Node*> gone = std::move(marks_);
    // A map that was moved from may hold anything, so it is emptied before it is filled again.
    marks_.clear();
    for (const auto& [id, monster] : ElementsManager::getAllMonsterCache()) {
        const bool isFlag = monster->mdata.monster_type == kFlagGuard,
                   isGreat = monster->mtype && monster->mtype->displayColor >= kBossColour;
        // Whoever is skipped here stays in gone and loses his mark below, such as a boss who has
        // just died.
        if (monster->isDead || !(isFlag || isGreat || GameGlobal().map.mapId == kAllOfThem)) continue;
        // Decides only which picture a new mark gets. One of colour 6 and type 12 is marked, but
        // with the dot of townspeople.
        const bool isBoss = isFlag || (isGreat && monster->mdata.monster_type != kHarmless);
        // Takes the entry out of gone; for an id without a mark the handle is empty, and a new
        // node is made.
        auto known = gone.extract(id);
        Node* mark = known ? known.mapped()
                           : living_->addChild(ui::newSpr(isBoss ? "#map/point_boss.png" : "#map/point_npc.png"));
        mark->setPosition(monster->getPosition() * ratio_);
        marks_[id] = mark;
    }
    for (auto& [id, mark] : gone) mark->removeSelf();
}

bool CurrentMapView::onTouchBegan(const Touch& touch) {
    // While the guide leads to somebody on this map, a tap anywhere on the view counts as
    // following it, so this comes before the test for the picture.
    if (picture_ && guideGoal()) {
        followGuide();
        return false;
    }
    if (!picture_ || !picture_->isHit(touch.at)) return false;
    // The reverse of onPicture: from the screen to the picture, divided by ratio_ to pixels of the
    // map, then to a tile.
    const Tile tile = pixelToGrid_22(picture_->fromScreen(touch.at) / ratio_);
    const auto there = astar().getValidNodeByPos(tile.x, tile.y, kReach);
    // The ring has the first say, then a developer's flight, then walking. If there is no tile to
    // go to, nothing happens, but the tap still counts as taken.
    if (there && ring_->carryTo({there->x, there->y})) way_->clear();
    else if (there && istransfer_) {
        way_->clear();
        SceneModule::startTransfer(GameGlobal().map.mapId, there->x, there->y);
    } else if (there) walkTo(there->x, there->y);
    return true;
}

void CurrentMapView::walkTo(int tx, int ty) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || me->isDead) return;
    // The path is found from the tile he stands on before he is sent off, and kept in a string of
    // its own until it is drawn.
    const std::string path = astar().findPath(me->gridPosition().x, me->gridPosition().y, tx, ty);
    SkillModule::mapMove(GameGlobal().map.mapId, tx, ty);
    drawWay(path);
}

/// A path's bytes are pairs, the goal first.
void CurrentMapView::drawWay(std::string_view path) {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Without a path the line drawn before is left as it is.
    if (path.size() < 2 || !me) return;
    way_->clear();
    Vec2 from = me->getPosition() * ratio_;
    // Runs from the end, which is nearest to him: for the bytes 5,6,4,5,3,4 it draws to (3,4),
    // (4,5) and (5,6). The bound of 2 keeps the unsigned index from running below zero.
    for (size_t i = path.size(); i >= 2; i -= 2) {
        // A char may be signed: without the cast tile 136 would be read as -120.
        const Vec2 to = onPicture({uint8_t(path[i - 2]), uint8_t(path[i - 1])});
        way_->line(from, to, 2.5f, ui::color::green);
        from = to;
    }
    // After the last round this is the goal, the first pair of the path.
    goal_->setPosition(from);
    goal_->setVisible(true);
}
