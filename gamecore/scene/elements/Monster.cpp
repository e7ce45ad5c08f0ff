#include "gamecore/scene/elements/Monster.h"

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/Native.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/Blow.h"
#include "gamecore/scene/elements/BuffEffects.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/ui.h"

using namespace AnimationManager;

static constexpr int kCompanion = 10;

static FigureParts figureOf(const monsterVORow* row, bool isCollect) {
    const std::string id = row ? std::string(row->npcPicId) : "";
    // things are touched, and people who have something to say
    if (isCollect && row) return {std::string(FigureDef::load(TYPE_COLLECT, id) ? TYPE_COLLECT : TYPE_NPC), id};
    if (const auto hero = getHeroLook(id)) return getFigureParts(hero->sex, hero->skin);
    return {std::string(TYPE_MONSTER), FigureDef::load(TYPE_MONSTER, id) ? id : "40001"};
}

namespace {
/// A body once more, over the lights of blows that lie on it: however many there are, one sees whom they hit.
class Shape : public Node {
public:
    explicit Shape(PlayerFigure& body) : body_(body) {}
    static constexpr int kOrder = 6, kLights = 4;  // what sticks to the body comes later
    void visit(Painter& painter) override {
        constexpr int kFirm = 195;
        const bool isLit = std::ranges::any_of(getParent()->getChildren(), [this](const auto& there) {
            return there.get() != this && there->getZ() >= kLights && dynamic_cast<AnimationView*>(there.get());
        });
        if (!isLit) return;
        const Painter::State outside = painter.enter({}, kFirm, false, false);
        body_.visit(painter);
        painter.leave(outside);
    }

private:
    PlayerFigure& body_;
};
}  // namespace

Monster::Monster(const p_map_monster& data)
    : Walker(ElementsManager::TYPE_MONSTER, data.monsterid), mdata(data), mtype(gameconfig::monsterVO[data.typeid_]) {
    // companions and children are nobody's prey
    isRealMonster = data.monster_type != 10 && data.monster_type != 16 && data.monster_type != 9;
    isCollect = data.monster_type == 9;
    dir = data.pos.dir;
    moveSpeed = data.move_speed > 0 ? data.move_speed : 120;
    place_ = addChild(std::make_unique<Node>());
    mc_ = place_->addChild(std::make_unique<PlayerFigure>());
    const FigureParts parts = figureOf(mtype, isCollect);
    mc_->updateParts(parts);
    mc_->setRimmed(isRealMonster);
    if (const auto def = FigureDef::load(parts.folder, parts.body)) {
        girth_ = int(def->girth);
        isRooted_ = girth_ && def->actions.contains("stand_d0");  // walls and towers are painted from all sides
        if (const auto side = def->find("stand", 2)) {
            constexpr float kBody = 0.88f;  // of the picture: not the tips of its legs
            const auto& f = side->action->frames[0];
            // a leader's face stays free on both sides of him
            const float half = isLeader() ? std::max(-f.offset.x, f.offset.x + f.size.x) * 0.7f
                                          : std::min(-f.offset.x, f.offset.x + f.size.x) * kBody;
            bulk_.x = std::clamp(half, 20.f, girth_ > 1 ? 180.f : isLeader() ? 110.f : 56.f);
            reach_ = std::clamp(std::max(-f.offset.x, f.offset.x + f.size.x), reach_, 160.f);
            bulk_.y = std::clamp(-f.offset.y * 0.66f, 24.f, 34.f);
        }
        if (const auto standing = def->find("stand", 4); standing && isRealMonster) {
            const auto& f = standing->action->frames[0];  // its own shadow makes it wider on one side
            const float half = std::clamp(std::min(-f.offset.x, f.offset.x + f.size.x), 24.f, 200.f);
            if (auto shade = Impact::newGlow({3.2f * half, 1.5f * half}, {0, 0, 0, 255})) {
                // between long legs its dark middle is seen, like a second shadow
                constexpr float kLong = 70;
                if (-f.offset.y > kLong) shade->setOpacity(110);
                shade_ = place_->addChild(std::move(shade), Vec2{}, -2);
            }
        }
    }
    if (const auto hero = getHeroLook(mtype ? mtype->npcPicId : "")) category_ = hero->category;
    const std::string level = mtype && isRealMonster ? " Lv." + std::to_string(mtype->level) : "";
    constexpr float kPale = 0.65f;  // violet alone is too dark on stone
    const Color color =
        isLeader() ? ui::goodsColor(mtype->displayColor).mixedWith({255, 255, 255, 255}, kPale) : Color::hex(0xffd9c7);
    headCharacterNode = addChild(std::make_unique<HeadPlate>(data.monster_name + level, color), 5);
    if (isLeader()) headCharacterNode->beNoble();
    if (isRealMonster) place_->addChild(std::make_unique<Shape>(*mc_), Shape::kOrder);
    if (girth_ > 0 && isBoss())
        headCharacterNode->beGreat("icon/head/boss/" + std::string(mtype->npcheadpicId) + ".png");
    setTile({data.pos.tx, data.pos.ty});
    setSolid(isCollect);
    updateCurrentHp(data.hp);
    buffs_ = place_->addChild(std::make_unique<BuffEffects>(), Shape::kOrder);
    buffs_->show(data.state_buffs);
    play("stand");
}

bool Monster::isReady() const { return mc_->isReady(); }
bool Monster::isBoss() const { return mtype && mtype->displayColor == 6; }
bool Monster::isLeader() const {
    constexpr int kElite = 4;
    return isRealMonster && mtype && mtype->displayColor >= kElite;
}
bool Monster::isOwnCompanion() const { return mdata.monster_type == kCompanion && mdata.roleid == DataGlobal().myId; }
void Monster::updateCurrentHp(int64_t hp, int64_t maxHp) {
    mdata.hp = hp;
    if (maxHp > 0) mdata.max_hp = maxHp;
    headCharacterNode->setHp(hp, mdata.max_hp, Color::hex(0xe8452c), isLeader());
    if (isOwnCompanion()) Dispatcher::dispatchEvent(EventType::COMPANION_LIFE_CHANGED, CompanionLife{hp, mdata.max_hp});
}

void Monster::updateBuff(const std::vector<p_buff>& buffs) {
    mdata.state_buffs = buffs;
    buffs_->show(buffs);
}

void Monster::play(std::string_view action, bool loop) {
    // legs as quick as the ground goes by under them: who is fast runs, and so does whoever looks like a hero
    constexpr float kWalking = 115, kRunning = 200, kMan = 85;  // points a second for somebody of that height
    const float size = std::clamp(getHeight() / kMan, 0.8f, girth_ ? 3.f : 1.8f),
                pace = float(moveSpeed) * hurry_ / size;
    const bool moves = action == "run",
               runs = pace > (kWalking + kRunning) / 2 || mc_->getParts().folder == TYPE_PLAYER;
    const std::string_view wanted = moves && !runs ? "walk" : action;
    mc_->setSpeed(moves ? std::clamp(pace / (runs ? kRunning : kWalking), 0.7f, 1.5f) : 1);
    // who fights a great one sees his face, or his side at least; a giant has two painted sides
    const bool isTurned = isLeader() && !isRooted_ && !moves, isOnLeft = dir % 4 ? dir > 4 : mc_->getDirection() > 4;
    const int seen = !isTurned || (!girth_ && dir > 1 && dir < 7) ? dir
                     : girth_                                     ? (isOnLeft ? 5 : 3)
                                                                  : (isOnLeft ? 6 : 2);
    if (loop && action_ == wanted && mc_->getDirection() == seen) return;
    action_ = wanted;
    mc_->play(wanted, seen, loop, action == "dead" ? [] {} : std::function<void()>());  // stays down
}
bool Monster::isBusy() const { return isDead || Clock::seconds() < busyUntil_; }

void Monster::strike(int direction) {
    if (isDead) return;
    dir = direction & 7;
    play("attack", false);
    busyUntil_ = Clock::seconds() + mc_->getSeconds();
}
void Monster::beHurt(const Blow& blow) {
    if (!isDead) blow.meet(*mc_);
}
void Monster::toDie() {
    if (std::exchange(isDead, true)) return;
    steps_.clear();
    headCharacterNode->setVisible(false);
    buffs_->setVisible(false);
    // it lies on the ground: whoever stands there is drawn later
    constexpr Vec2 kBehind{0, 60};
    setPosition(getPosition() + kBehind);
    place_->setPosition(place_->getPosition() - kBehind);
    play("dead", false);
    mc_->setRimmed(false);
    if (shade_) shade_->runAction(action::fadeOut(0.2f));  // it rolls off its feet
    // nobody takes it for a living one: its colours go as it falls, and it sinks into the ground; a leader is mourned
    constexpr float kPales = 0.25f, kSinks = 0.35f;
    mc_->runAction(action::tween(kPales, [](Node& body, float part) {
        const auto less = [part](float by) { return uint8_t(255 * (1 - by * part)); };
        body.setColor({less(0.32f), less(0.34f), less(0.28f), 255});
    }));
    const float falls = std::clamp(mc_->getSeconds(), kPales, 1.f), lies = isLeader() ? 0.9f : 0.12f;
    place_->runAction(action::sequence(action::wait(falls + lies), action::moveBy(kSinks, {0, -10})));
    runAction(action::sequence(action::wait(falls + lies), action::fadeOut(kSinks)));
}

bool Monster::makesRoom() const { return isRealMonster && !isRooted_ && !isDying(); }

bool Monster::isFought() const {
    return mdata.hp < mdata.max_hp || ElementsManager::getLockTarget() == this || busyUntil_ > 0;
}

/// Neighbours on tiles would be drawn inside each other: each gives way by half of what they lack. Great ones give way
/// to each other only, and to the side: the one before would hide the other one's body.
void Monster::spread(float dt) {
    constexpr float kSight = 1000, kPush = 9, kHome = 0.9f;  // parts a second
    const Vec2 kFarthest = isLeader() ? Vec2{200, 36} : Vec2{40, 36};
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || !makesRoom() || (me->getPosition() - getPosition()).length() > kSight) return;
    Vec2 push;
    const Vec2 stand = getStand();
    for (const auto& [key, other] : ElementsManager::getAllMonsterCache()) {
        constexpr float kBehind = 140;  // whose legs would be hidden by the one before him
        const Vec2 both = bulk_ + other->bulk_, room = isLeader() ? Vec2{both.x * 1.15f, kBehind} : both;
        Vec2 off = stand - other->getStand();
        if (std::abs(off.x) >= room.x || std::abs(off.y) >= room.y) continue;  // nearly all: asked first
        if (other == this || !other->makesRoom() || (isLeader() && !other->isLeader())) continue;
        if (side_ * other->side_ < 0) continue;  // the hero is between them
        if (off.length() < 1) off = {id < key ? -1.f : 1.f, id < key ? -1.f : 1.f};
        const float part = Vec2{off.x / room.x, off.y / room.y}.length();
        if (part >= 1) continue;
        if (isLeader()) push.x += (off.x < 0 || (off.x == 0 && id < key) ? -1.f : 1.f) * (room.x - std::abs(off.x)) / 2;
        else push += off * ((1 / part - 1) / 2);
    }
    apart_ += (push * kPush - apart_ * kHome) * std::min(dt, 0.05f);
    apart_ = {std::clamp(apart_.x, -kFarthest.x, kFarthest.x), std::clamp(apart_.y, -kFarthest.y, kFarthest.y)};
}

/// How far it has to step aside for somebody who stands there.
float Monster::roomFor(Vec2 feet) const {
    constexpr float kHalfMan = 52, kSameColumn = 16;
    const float kRows = side_ ? 150 : 90;
    const Vec2 off = feet - getPosition() - apart_;
    if (std::abs(off.y) >= kRows) return 0;
    // they stand in a ring around him, none before him;
    // but for a leader, whom he would hide
    const float before = std::min(off.y, 0.f) / kRows, near = isLeader() ? before * before : std::abs(before);
    const float room = (bulk_.x + kHalfMan) * std::sqrt(1 - near * near);
    if (side_) return float(side_) * std::max(0.f, room + float(side_) * off.x);
    const float lacks = room - std::abs(off.x);
    if (lacks <= 0) return 0;
    if (std::abs(off.x) > kSameColumn) return off.x > 0 ? -lacks : lacks;
    // right behind or before him both sides will do: it stays on its own, or takes the one with ground
    const auto isFree = [&](int side) { return astar().isWalkable(tile_.x + side, tile_.y); };
    const bool goesLeft = aside_ != 0 ? aside_ < 0 : isFree(-1) != isFree(1) ? isFree(-1) : id % 2 != 0;
    return goesLeft ? off.x - lacks - std::abs(off.x) : off.x + lacks + std::abs(off.x);
}

/// He whom one fights stays on his side of the hero while steps lead them past each other, and leaves the other side to
/// the next great one: nobody's blow flies to where his enemy has just been.
void Monster::takeSide(Vec2 feet) {
    constexpr float kPast = 75, kRows = 135;
    const float kNear = girth_ > 1 ? 250 : 200;
    const Vec2 off = getPosition() - feet;
    if (!isLeader() || !makesRoom() || !isFought() || std::abs(off.x) > kNear || std::abs(off.y) > kRows) {
        side_ = 0;
        return;
    }
    if (!side_ || std::abs(off.x) > kPast) side_ = off.x < 0 ? -1 : 1;
    const auto isTaken = [&](int side) {
        return std::ranges::any_of(ElementsManager::getAllMonsterCache(),
                                   [&](auto& entry) { return entry.first < id && entry.second->side_ == side; });
    };
    if (isTaken(side_) && !isTaken(-side_)) side_ = -side_;
}

/// Whoever changes sides goes behind or before him, never through him: how far up or down.
float Monster::wayAround(Vec2 feet) const {
    constexpr float kDeep = 46, kHalfMan = 52;
    const Vec2 off = getPosition() + apart_ + Vec2{aside_, 0} - feet;
    const float across = std::min(1.f, std::abs(off.x) / (bulk_.x + kHalfMan));
    const float lacks = std::max(0.f, kDeep * (1 - across * across) - std::abs(off.y));
    return getPosition().y < feet.y ? -lacks : lacks;
}

bool Monster::hides(Vec2 feet) const { return mc_->covers(feet - getStand()); }

void Monster::step(float dt) {
    constexpr float kFade = 0.15f;  // seconds
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const bool isClear = me && isRealMonster && !girth_ && !isLeader() && hides(me->getPosition());
    clear_ = std::clamp(clear_ + (isClear ? dt : -dt) / kFade, 0.f, 1.f);
    mc_->setOpacity(int(255 - 127 * clear_));
    if (seen_ < 1 && isReady()) seen_ = std::min(1.f, seen_ + dt / kFade);
    place_->setOpacity(int(255 * seen_));
    headCharacterNode->setVisible(seen_ > 0 && !isDead);
    // a long one's head casts its shadow far: who stands beside it is drawn over that
    constexpr float kBeside = 0.5f;
    const bool isBeside =
        me && isLeader() && !girth_ && std::abs(me->getPosition().x - getStand().x) > reach_ * kBeside;
    setZ(isBeside ? -1 : 0);
    if (me) takeSide(me->getPosition());
    spread(dt);
    constexpr float kInPassing = 74, kInAFight = 100, kLeader = 165, kFought = 450, kPace = 300;
    if (!isDying()) {  // it falls where it stood
        const auto glide = [dt](float& from, float to) { from += std::clamp(to - from, -kPace * dt, kPace * dt); };
        const bool isBeside = me && makesRoom();
        const float most = side_ ? kFought : me && me->isWalkOrRun() ? kInPassing : isLeader() ? kLeader : kInAFight;
        glide(aside_, isBeside ? std::clamp(roomFor(me->getPosition()), -most, most) : 0);
        glide(around_, isBeside ? wayAround(me->getPosition()) : 0);
    }
    const Vec2 stand = apart_ + Vec2{aside_, around_};
    place_->setPosition(stand);
    if (isLeader() && me && makesRoom() && isFought() && !isWalkOrRun() && !isBusy()) {
        constexpr float kFaces = 400;
        const Vec2 way = me->getPosition() - getStand();
        if (std::abs(way.x) > 20 && way.length() < kFaces) dir = getDirectionByPixel({}, way), play("stand");
    }
    if (!isDead && action_ == "attack" && !isBusy()) play("stand");
    Walker::step(dt);
    headCharacterNode->setPosition(stand + Vec2{0, getHeight() + 8});
    constexpr float kMan = 90;
    buffs_->setScale(std::clamp(getHeight() / kMan, 0.55f, 2.f));  // a stun circles over its head, not in the air
}
float Monster::getHeight() const { return std::max(30.f, mc_->getStandingHeight()); }

Npc::Npc(const npcBaseVoRow& row) : Element(ElementsManager::TYPE_NPC, row.id), ndata(row) {
    headCharacterNode = addChild(std::make_unique<HeadPlate>(std::string(row.name), Color::hex(0xfff494)), 5);
    headCharacterNode->setPosition(0, getHeight() + 4);
    setTile({row.xpos, row.ypos});
    setSolid(true);
    dress();
    checkNpcSign();
}
std::function<std::optional<Npc::Likeness>(int)>& Npc::likeness() {
    static std::function<std::optional<Likeness>(int)> of;
    return of;
}
void Npc::dress() {
    constexpr float kTaller = 1.25f, kPlinth = 20, kTitle = 150 + kPlinth;
    if (body_) body_->removeSelf();
    body_ = addChild(std::make_unique<Node>());
    const auto shown = likeness() ? likeness()(ndata.id) : std::nullopt;
    if (!shown) {
        body_->addChild(std::make_unique<AnimationView>(TYPE_NPC, ndata.skin))->startPlay("stand", 4);
        return;
    }
    // of stone on a pedestal, in light, and larger than those who walk by
    if (auto glow = Impact::newGlow({150, 76}, Color::hex(0xffc850)))
        body_->addChild(std::move(glow), Vec2{}, -1)->setAdditive(true);
    body_->addChild(std::make_unique<AnimationView>(TYPE_NPC, "plinth"))->startPlay("stand", 4);
    auto* figure = body_->addChild(std::make_unique<PlayerFigure>(), Vec2{0, kPlinth});
    figure->updateSkin(shown->sex, shown->skin);
    figure->play("stand", 4);
    figure->setFrozen(0);
    figure->setGrey(true);
    figure->setScale(kTaller);
    headCharacterNode->setPosition(0, getHeight() * kTaller + kPlinth + 4);
    if (Node* title = body_->addChild(ui::newTitlePicture(shown->title), Vec2{0, kTitle + 24})) title->setScale(0.5f);
}
void Npc::addEff(std::string_view name) {
    if (sign_ && sign_->getName() == name) return;
    removeEff();
    sign_ = showEffect(headCharacterNode, {.id = std::string(name), .at = HeadPlate::kSignPlace});
    headCharacterNode->sign = sign_;
}
void Npc::checkNpcSign() {
    const auto& sign = ElementsManager::rules().npcSign;
    if (const auto name = sign ? sign(ndata.id) : ""; name.empty()) removeEff();
    else addEff(name);
}
void Npc::removeEff() {
    if (sign_) std::exchange(sign_, nullptr)->removeSelf();
}

static constexpr int kPrecious = 4;  // colour from which loot sends up a beam

namespace {
struct ItemName : HeadPlate {
    using HeadPlate::HeadPlate;
    void visit(Painter& painter) override {
        if (ElementsManager::rules().showsItemNames) HeadPlate::visit(painter);
    }
};
}  // namespace

Owned<Node> Drops::newPicture() const {
    const auto* item = gameconfig::itemVO[dropInfo.goodstypeid];
    const bool isCoin = dropInfo.ismoney || !item;
    const std::string icon =
        isCoin ? "#common/silver.png" : "icon/goods/" + std::string(item->itemPicTempName) + ".png";
    auto picture = std::make_unique<Sprite>(Pictures::find(icon));
    constexpr float kWorn = 46, kSmall = 35, kFlat = 0.62f;  // arms and armour lie among purses and flasks
    const float side = picture->getContentSize().width;
    const float scale = (!isCoin && item->kind / 100 == 1 ? kWorn : kSmall) / std::max(side, 1.f);
    picture->setScale(scale);
    // fallen over to one side or the other, and seen from above
    constexpr float kTurned = 24, kMore = 14;
    if (!isCoin) picture->setRotation((dropInfo.id % 2 ? 1.f : -1.f) * (kTurned + kMore * float(dropInfo.id * 5 % 3)));
    auto flat = std::make_unique<Node>();
    flat->setScale(1, kFlat);
    flat->addChild(std::move(picture));
    auto lying = std::make_unique<Node>();
    lying->addChild(std::move(flat), Vec2{0, -8});
    return lying;
}

/// It lies in a pool of light of its colour; what is precious is seen from afar.
void Drops::addLight(Node& around) {
    const PicturePtr light = Pictures::find("particle/spark.png");
    if (!light) return;
    const Color color = dropInfo.ismoney ? Color::hex(0xffc040) : ui::goodsColor(std::max<int>(dropInfo.colour, 1));
    // colours show on dark ground only
    if (auto shade = Impact::newGlow({110, 54}, {0, 0, 0, 255}))
        around.addChild(std::move(shade), Vec2{0, 2}, -3)->setOpacity(130);
    if (auto pool = Impact::newGlow({130, 64}, color))
        around.addChild(std::move(pool), Vec2{0, 2}, -2)->setAdditive(true);
    if (auto shadow = Impact::newGlow({52, 20}, {0, 0, 0, 255}))  // where it touches the ground
        around.addChild(std::move(shadow), Vec2{3, 0}, 0);
    const auto add = [&](Node& to, Vec2 at, float width, float height, int least, int most) {
        Node* glow = to.addChild(std::make_unique<Sprite>(light), at, -1);
        glow->setColor(color);
        glow->setAdditive(true);
        glow->setScale(width / light->size.width, height / light->size.height);
        glow->runAction(action::forever(action::sequence(action::fadeTo(0.7f, least), action::fadeTo(0.7f, most))));
    };
    add(around, {0, 4}, 110, 50, 90, 200);
    MapView* map = SceneModule::getMap();
    if (!map || dropInfo.ismoney || dropInfo.colour < kPrecious) return;
    constexpr float kHeight = 260;
    beam_ = map->getGround()->addChild(std::make_unique<Node>());
    add(*beam_, {0, kHeight / 2 - 30}, 44, kHeight, 150, 230);
    add(*beam_, {0, kHeight / 2 - 34}, 14, kHeight, 200, 255);
}

/// Of much that lies there only the dearest things send up their beams.
bool Drops::isAmongDearest() const {
    constexpr int kBeams = 3;
    int dearer = 0;
    ElementsManager::eachElement([&](Element& e) {
        if (e.eletype != ElementsManager::TYPE_DROP || &e == this) return;
        const auto& other = static_cast<const Drops&>(e);
        if (!other.beam_) return;
        const int more = int(other.dropInfo.colour) - int(dropInfo.colour);
        dearer += more > 0 || (more == 0 && other.id < id);
    });
    return dearer < kBeams;
}

/// While beasts bite only the thing itself is seen, smaller and in a faint light.
void Drops::calm(float dt) {
    constexpr double kPause = 0.8;  // seconds; after the fall it lies there first
    constexpr float kFades = 0.25f, kFaint = 0.6f, kSmall = 0.8f;
    const double now = Clock::seconds();
    if (ElementsManager::isBesieged()) foughtAt_ = now;
    const bool isCalm = now > std::max(foughtAt_, fellAt_) + kPause;
    calm_ = std::clamp(calm_ + (isCalm ? dt : -dt) / kFades, 0.f, 1.f);
    constexpr double kFalls = 0.5;
    const float fallen = std::clamp(float(now - fellAt_ - kFalls) / kFades, 0.f, 1.f);
    light_->setOpacity(int(255 * fallen * (kFaint + (1 - kFaint) * calm_)));
    if (beam_) {
        beaming_ = std::clamp(beaming_ + (isAmongDearest() ? dt : -dt) / kFades, 0.f, 1.f);
        beam_->setPosition(getPosition() + pile_->getPosition());
        beam_->setOpacity(int(255 * calm_ * beaming_));
    }
    pile_->setScale(kSmall + (1 - kSmall) * calm_);
    headCharacterNode->setVisible(isCalm);
    setZ(isCalm ? 0 : -1);  // under the legs of those who fight there
}

Drops::~Drops() {
    if (beam_) beam_->removeSelf();
}

bool Drops::isFlying() const { return Clock::seconds() < fellAt_ + 0.8; }

/// It rises with its name and its light, so that one sees what he gets, and is gone before it would cross his body.
void Drops::flyTo(Element& finder) {
    constexpr float kSeconds = 0.75f, kShown = 0.55f, kRise = 24;  // the second one is a part of the first
    Node* layer = getParent();
    if (!layer) return;
    if (!ElementsManager::isBesieged()) headCharacterNode->setVisible(true), headCharacterNode->setOpacity(255);
    const Vec2 from = getPosition() + pile_->getPosition();
    if (beam_) beam_->removeSelf();
    Node* flying = layer->addChild(pile_->detach(), from, 3);
    pile_ = addChild(std::make_unique<Node>());
    const Vec2 beside{from.x < finder.getPosition().x ? -40.f : 40.f, 34};
    const auto fly = [from, beside, to = Ref<>(&finder), name = std::exchange(headCharacterNode, nullptr)](Node& me,
                                                                                                           float part) {
        const float up = std::min(1.f, part / kShown * 2), way = std::max(0.f, (part - kShown) / (1 - kShown));
        const Vec2 high = from + Vec2{0, kRise * up * (2 - up)};
        me.setPosition(to ? high + (to->getPosition() + beside - high) * way : high);
        me.setScale(1 - 0.5f * way);
        me.setOpacity(int(255 * (1 - way)));
        if (way > 0) name->setVisible(false);
    };
    flying->runAction(action::sequence(action::tween(kSeconds, fly), action::removeSelf()));
}

void Drops::step(float dt) {
    constexpr float kFeet = 64, kRow = 32, kMost = 80, kMostInAPile = 140, kPace = 220, kSide = 44, kNear = 200,
                    kBeam = 70,  // before him it would shine through him
        kName = 56;              // nor does it lie on his name
    const Element* me = ElementsManager::getMyPlayer();
    if (!me || !headCharacterNode) return;
    calm(dt);
    float x = pile_->getPosition().x;
    const auto isBeside = [](Vec2 off, float side) { return std::abs(off.x) < side && std::abs(off.y) <= kRow; };
    const Vec2 off = getPosition() + Vec2{x, 0} - me->getPosition();
    const bool isAtHisFeet = std::abs(off.x) < kFeet && off.y >= -kBeam && off.y <= me->getHeight() + kName;
    bool isCovered = false;  // what made room does not lie on the next thing, which gives way in turn
    if (!isAtHisFeet && off.length() < kNear)
        ElementsManager::eachElement([&](Element& e) {
            const bool isThing = e.eletype == ElementsManager::TYPE_MONSTER && static_cast<const Monster&>(e).isCollect;
            if (e.eletype == ElementsManager::TYPE_NPC || isThing) {  // nobody hides behind a chest
                const Vec2 from = off + me->getPosition() - e.getPosition();
                isCovered |= std::abs(from.x) < kSide && from.y > -kRow && from.y < e.getHeight();
            }
            if (e.eletype != ElementsManager::TYPE_DROP || &e == this) return;
            const Vec2 other =
                e.getPosition() + Vec2{static_cast<Drops&>(e).pile_->getPosition().x, 0} - me->getPosition();
            const float farther = std::abs(off.x) - std::abs(other.x);
            isCovered |= isBeside(other - off, kSide) && (farther > 0 || (farther == 0 && id > e.id));
        });
    if (!isAtHisFeet && !isCovered) return;
    x += (off.x < 0 || (off.x == 0 && id % 2) ? -kPace : kPace) * dt;
    const float most = isCovered ? kMostInAPile : std::max(kMost, std::abs(pile_->getPosition().x));
    pile_->setPosition(std::clamp(x, -most, most), pile_->getPosition().y);
}

/// The middle of the beast that has just been felled here, from the loot's own place.
static std::optional<Vec2> seekFallen(const Element& loot) {
    constexpr int kFar = 4;
    const Monster* nearest = nullptr;
    const auto away = [&](const Monster& m) { return getGridDistance(m.gridPosition(), loot.gridPosition()); };
    for (auto& [id, beast] : ElementsManager::getAllMonsterCache())
        if (beast->isDying() && away(*beast) <= (nearest ? away(*nearest) - 1 : kFar)) nearest = beast;
    if (!nearest) return {};
    return nearest->getStand() + Vec2{0, std::min(nearest->getHeight() / 2, 60.f)} - loot.getPosition();
}

Drops::Drops(const p_map_drop& info)
    : Element(ElementsManager::TYPE_DROP, info.id), dropInfo(info), fellAt_(Clock::seconds()) {
    const auto* item = gameconfig::itemVO[info.goodstypeid];
    pile_ = addChild(std::make_unique<Node>());
    Node* picture = pile_->addChild(newPicture(), {0, 14});
    light_ = pile_->addChild(std::make_unique<Node>(), -1);
    addLight(*light_);
    const std::string name = info.ismoney ? std::to_string(info.num) + "金币" : item ? std::string(item->name) : "";
    // part of the pile: it goes with it, and counts among the names of things, before those of beasts
    headCharacterNode =
        pile_->addChild(std::make_unique<ItemName>(name, ui::goodsColor(std::max<int>(info.colour, 1))), {0, 20}, 5);
    headCharacterNode->nameLabel->setFontSize(16);
    headCharacterNode->beLoot(info.ismoney ? 0 : info.colour);
    setTile({info.tx, info.ty});
    // it flies out of the fallen after the blow has landed, and bounces
    constexpr float kBlow = 0.55f;
    const Vec2 down = picture->getPosition();
    const auto fallen = seekFallen(*this);
    const Vec2 from = fallen.value_or(down + Vec2{info.id % 2 ? 34.f : -34.f, 26});
    const float top = std::max(from.y, down.y) + 60;
    if (fallen) fellAt_ += kBlow;
    // tiles would set it in rows
    pile_->setPosition(float(info.id * 7 % 5 - 2) * 8, float(info.id * 3 % 5 - 2) * 5);
    picture->setScale(0);
    picture->setPosition(from);
    picture->runAction(action::sequence(
        action::wait(fallen ? kBlow : 0),
        action::together(action::scaleTo(0.25f, 1, Ease::BackOut),
                         action::sequence(action::bezierTo(0.35f, {from.x, top}, {down.x, top}, down, Ease::SineIn),
                                          action::moveBy(0.1f, {0, 13}, Ease::QuadOut),
                                          action::moveBy(0.1f, {0, -13}, Ease::SineIn)))));
    light_->setOpacity(0);
    headCharacterNode->setVisible(false);
}
