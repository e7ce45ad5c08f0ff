#include "gamecore/scene/elements/Player.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/scene/BlowSounds.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/elements/AtWar.h"
#include "gamecore/scene/elements/Blow.h"
#include "gamecore/scene/elements/BuffEffects.h"
#include "gamecore/scene/elements/Footprints.h"
#include "gamecore/scene/elements/PlainClothes.h"
#include "gamecore/scene/elements/RunEffects.h"
#include "gamecore/scene/elements/Sides.h"
#include "proto/map.h"

static constexpr float kRush = 0.18f;  // seconds
static constexpr int kLies = 99;       // the last picture of a fall

/// Everybody knows himself.
static bool isMasked(const p_map_role& data) {
    return data.role_id != DataGlobal().myId && !GameUtil::getMask().empty();
}
static std::string nameOf(const p_map_role& data) {
    return isMasked(data) ? std::string(GameUtil::getMask()) : data.role_name;
}

Player::Player(const p_map_role& data) : Walker(ElementsManager::TYPE_PLAYER, data.role_id) {
    mc = addChild(std::make_unique<PlayerFigure>());
    mc->setRimmed(true);
    buffs_ = addChild(std::make_unique<BuffEffects>(), 4);
    headCharacterNode = addChild(std::make_unique<HeadPlate>(nameOf(data), ui::color::white), 5);
    setTile({data.pos.tx, data.pos.ty});
    PlainClothes::meet(*this);
    updateData(data);
    if (isDead) mc->setFrozen(kLies);  // fell before he came into sight
    else play("stand");
}

void Player::updateData(const p_map_role& data) {
    const int mount = mdata.skin.mounts;
    const bool hasChangedSides =
        this == ElementsManager::getMyPlayer() &&
        (mdata.battle_team != data.battle_team || mdata.family_id != data.family_id || mdata.role_id != data.role_id);
    mdata = data;
    dir = data.pos.dir;
    moveSpeed = data.move_speed > 0 ? data.move_speed : 200;
    ride(data.skin.mounts, isOnScreen() ? mount : data.skin.mounts);
    headCharacterNode->nameLabel->setString(nameOf(data));
    updateFamily();
    headCharacterNode->setTitle(GameUtil::isShowTitle() ? data.title : 0);
    updatePkPoint();
    if (hasChangedSides) Sides::colourAll();  // others were there before he was told
    updateBuff(data.state_buffs);
    updateCurrentHp(data.hp, data.max_hp);
    if (data.hp <= 0 && !isDead) toDie();
}

/// Who stands waits for his mount; who is on his way is up at once.
void Player::ride(int mount, int before) {
    const bool runs = mount != before && isStand() && isVisible();
    mountComes_ = mount && (runs || mountComes_);
    dress();
    if (!runs) return;
    oldmount = mount ? mount : before;
    if (mount) AnimationManager::mountsOnEffect(*this);
    else AnimationManager::mountsDownEffect(*this);
}
void Player::unlockRunMount() {
    if (std::exchange(mountComes_, false)) dress();
}
void Player::leaveMount(bool left) {
    if (std::exchange(mountWaits_, left) != left) dress();
}
void Player::dress() {
    PlainClothes::dress(*this);
    Footprints::follow(*this, mdata.skin.footmark);
}

void Player::updateCurrentHp(int64_t hp, int64_t maxHp) {
    mdata.hp = hp;
    if (maxHp > 0) mdata.max_hp = maxHp;
    headCharacterNode->setHp(hp, mdata.max_hp, Color::hex(0x3fd14b), mdata.role_id == DataGlobal().myId);
}

/// Green for a friend, red for a foe; nothing: no contest knows him.
static std::optional<Color> sideOf(const p_map_role& data) {
    const auto& isInMyTeam = ElementsManager::rules().isInMyTeam;
    const auto mate = isInMyTeam ? isInMyTeam(data.role_id) : std::nullopt;
    return mate ? std::optional(*mate ? ui::color::green : ui::color::red) : std::nullopt;
}
/// Where camps fight each other a name tells friend from foe, and nothing else.
void Player::updatePkPoint() {
    const auto isOurs = Sides::isOurs(mdata);
    headCharacterNode->setNameColor(isOurs                   ? (*isOurs ? ui::color::green : ui::color::red)
                                    : mdata.if_gray_name     ? ui::color::grey
                                    : hasRedName(mdata)      ? ui::color::red
                                    : mdata.pk_points >= 100 ? ui::color::yellow
                                                             : ui::color::white);
}
void Player::updateFamily() {
    const auto& line = ElementsManager::rules().familyLine;
    headCharacterNode->setFamily(isMasked(mdata) ? "" : line ? line(mdata) : mdata.family_name);
    if (!headCharacterNode->familyName) return;
    // where many guilds meet, the own one stands out
    const MyPlayer* me = ElementsManager::getMyPlayer();
    const bool isOwn = !line || mdata.server_name.empty() || mdata.role_id == DataGlobal().myId ||
                       (me && me->mdata.family_id == mdata.family_id);
    const Color color = isAtWar()(mdata) ? ui::color::red : isOwn ? Color::hex(0xffdd67) : ui::color::green;
    headCharacterNode->familyName->setColor(sideOf(mdata).value_or(color));
}
void Player::updateBuff(const std::vector<p_buff>& buffs) {
    constexpr int kNumb = 30, kDazed = 140050;  // kinds that let nobody move
    for (const p_buff& buff : buffs)
        if (buff.buff_type == kNumb || buff.buff_type == kDazed)
            busyUntil_ = std::max(busyUntil_, Clock::seconds() + double(buff.end_time - GameGlobal().serverTime));
    mdata.state_buffs = buffs;
    buffs_->show(buffs);
}
void Player::hideTitle(bool hidden) { headCharacterNode->hideTitle(hidden); }

void Player::play(std::string_view action, bool loop) {
    if (action == "stand" && Clock::seconds() < posedUntil_) return;
    posedUntil_ = 0;
    const float natural = isInTheSaddle() ? 270 : 200;  // points a second, of these legs
    mc->setSpeed(action == "run" ? std::clamp(float(moveSpeed) * hurry_ / natural, 0.7f, 1.6f) : 1);
    if (loop && mc->getAction() == action && mc->getDirection() == dir) return;
    mc->play(action, dir, loop);
}
bool Player::isBusy() const { return isDead || Clock::seconds() < busyUntil_; }

void Player::rush(Tile to) {
    if (isDead || to == tile_) return;
    AnimationManager::showCanYiEffect(*this, to, kRush);
    steps_.clear();
    rushed_ = exact_;
    rush_ = 0;
    setTile(to);
    place(rushed_);
}

/// Many stop on one tile or the next: each is shown a little beside the others, and beside whom they came to see.
void Player::standApart(float dt) {
    constexpr float kFarthest = 26, kPace = 60;  // within his tile
    float aside = 0;
    if (!rush_ && !isDead)
        ElementsManager::eachElement([&](const Element& other) {
            // everybody asks about everybody: almost all stand farther away
            const Tile there = other.gridPosition();
            if (there.x != tile_.x || std::abs(there.y - tile_.y) > 1) return;
            if (&other == this || !other.isVisible() ||
                (other.eletype != ElementsManager::TYPE_PLAYER && other.eletype != ElementsManager::TYPE_NPC))
                return;
            aside += id < other.id ? -kFarthest : kFarthest;
        });
    const float way = std::clamp(aside, -kFarthest, kFarthest) - shift_.x;
    if (way == 0) return;
    shift_.x += std::clamp(way, -kPace * dt, kPace * dt);
    place(exact_);
}

void Player::step(float dt) {
    constexpr double kFight = 3;  // seconds after the last blow
    if (mountComes_ && isWalkOrRun()) unlockRunMount();
    if (posedUntil_ > 0 && Clock::seconds() >= posedUntil_ && !isDead && isStand()) play("stand");
    if (mountWaits_ && !isDead && Clock::seconds() > busyUntil_ + kFight) leaveMount(false);
    if (rush_) {
        const float part = std::min((*rush_ += dt) / kRush, 1.f);
        place(rushed_ + (gridToPixel_22(tile_) - rushed_) * part);
        if (part >= 1) rush_.reset();
    } else {
        Walker::step(dt);
    }
    if (this != ElementsManager::getMyPlayer()) standApart(dt);
    headCharacterNode->setPosition(0, getHeight() + 8);
}
bool Player::hides(Vec2 feet) const { return isVisible() && mc->covers(feet - getPosition()); }
float Player::getHeight() const {
    constexpr float kStanding = 88, kSitting = 98, kLying = 44;
    return isDead ? kLying : isInTheSaddle() ? kSitting + mc->getSeat() : kStanding;
}

void Player::strike(std::string_view action, int direction, float speed) {
    if (isDead) return;
    stop();
    leaveMount(true);
    dir = direction & 7;
    mc->setSpeed(1);
    // one sees who has dealt the blow until its number has risen
    constexpr double kRisen = 0.95;
    posedUntil_ = Clock::seconds() + kRisen;
    mc->play(action, dir, false, [] {});
    busyUntil_ = Clock::seconds() + std::min(0.65f, mc->getSeconds() / speed);
}
void Player::face(Vec2 point) {
    if ((point - getPosition()).length() < 1) return;
    dir = getDirectionByPixel(getPosition(), point);
    if (isStand()) play("stand");
}
void Player::beHurt(const Blow& blow) { blow.meet(*mc); }
void Player::toDie() {
    if (!std::exchange(isDead, true) && this == ElementsManager::getMyPlayer())
        GameMusicManager::playEffect(mdata.sex == 2 ? "sounds/s_die2.mp3" : "sounds/s_die1.mp3");
    buffs_->setVisible(false);
    steps_.clear();
    leaveMount(true);
    mc->setSpeed(1);
    // who falls straight away from the viewer or towards him is but a heap
    const int slantwise = dir == 0 ? 1 : dir == 4 ? 3 : dir;
    mc->play("dead", slantwise, false, [this] { mc->setFrozen(kLies); });
}
void Player::resumeNormal() {
    isDead = false;
    buffs_->setVisible(true);
    steps_.clear();
    setTile(tile_);  // he may have fallen between two
    busyUntil_ = posedUntil_ = 0;
    mc->setFrozen(-1);
    mc->play("stand", dir);
}

// --- the own one ---

void MyPlayer::walk(Tile from, std::string_view path) {
    (void)from;
    steps_.clear();
    for (size_t i = 0; i + 1 < path.size(); i += 2) steps_.push_back({uint8_t(path[i]), uint8_t(path[i + 1])});
    hurry_ = 1;
}

MyPlayer::MyPlayer(const p_map_role& data) : Player(data) {
    // among others in the same armour he is known by a quiet light at his feet
    constexpr Size kPool{104, 50};
    if (auto light = Impact::newGlow(kPool, Color::hex(0xffd890)))
        getBody().addChild(std::move(light), Vec2{0, 2}, -3)->setAdditive(true);
}

std::string MyPlayer::runToPoint(int tx, int ty) {
    if (isDead) return {};
    // a step in progress ends on its tile; the new way goes on from there
    const bool midStep = !steps_.empty() && exact_ != gridToPixel_22(tile_);
    const Tile start = midStep ? getNextTile() : tile_;
    std::string path = astar().findPath(start.x, start.y, tx, ty);
    if (path.empty()) {  // there is nowhere nearer: whatever way he was on ends here
        if (!midStep && !steps_.empty()) steps_.push_back(tile_);  // no step has begun yet
        forceWay();
        return {};
    }
    ProtoManager::send(m_move_walk_path_tos{.path = path, .tx = int16_t(start.x), .ty = int16_t(start.y)});
    std::string mine = path;
    if (midStep) mine += std::string{char(start.x), char(start.y)};
    walk(start, mine);
    return path;
}

void MyPlayer::forceWay() {
    clear_arrivedAction();
    if (steps_.size() < 2) return;  // standing, or on the last step
    stop();
    const Tile at = getNextTile();
    ProtoManager::send(m_move_walk_tos{.tx = int16_t(at.x), .ty = int16_t(at.y), .dir = int8_t(dir)});
}

void MyPlayer::setJoystick(int direction) {
    if (direction == joystick_) return;
    if (joystick_ < 0 && direction >= 0) clear_arrivedAction();
    joystick_ = direction;
    if (direction < 0) return forceWay();
    stop();
    if (steps_.empty()) steerOn();
}

/// Three tiles ahead in the stick's direction; along a wall when it blocks the way.
void MyPlayer::steerOn() {
    if (joystick_ < 0 || isBusy()) return;
    const auto free = [](Tile at, int d) {
        const int dx = DIR_OFFSET1_X[d], dy = DIR_OFFSET1_Y[d];
        return astar().isWalkable(at.x + dx, at.y + dy) &&
               (!dx || !dy || (astar().isWalkable(at.x + dx, at.y) && astar().isWalkable(at.x, at.y + dy)));
    };
    std::string path;
    Tile at = tile_;
    for (int i = 0; i < 3; ++i) {
        int d = -1;
        for (const int turn : {0, 1, 7, 2, 6})
            if (free(at, (joystick_ + turn) & 7)) {
                d = (joystick_ + turn) & 7;
                break;
            }
        if (d < 0) break;
        at = {at.x + DIR_OFFSET1_X[d], at.y + DIR_OFFSET1_Y[d]};
        path.insert(0, std::string{char(at.x), char(at.y)});
    }
    if (path.empty()) {
        dir = joystick_;
        return play("stand");
    }
    ProtoManager::send(m_move_walk_path_tos{.path = path, .tx = int16_t(tile_.x), .ty = int16_t(tile_.y)});
    walk(tile_, path);
}

void MyPlayer::onTile() {
    if (const double now = Clock::seconds(); now >= nextFootfall_) {
        BlowSounds::step(isInTheSaddle());
        nextFootfall_ = now + (isInTheSaddle() ? 0.7 : 0.28);
        AnimationManager::showDust(*this);
    }
    // the next stretch is there before this one ends: no pause between them
    if (joystick_ >= 0 && steps_.size() <= 1) steerOn();
}
void MyPlayer::onArrived() {
    if (const auto fn = std::exchange(arrived_, nullptr)) fn();
}
void MyPlayer::step(float dt) {
    if (joystick_ >= 0 && steps_.empty()) steerOn();
    Player::step(dt);
    // a giant fills the view behind him, often in his own colours
    const Element* target = ElementsManager::getLockTarget();
    mc->setOutlined(target && target->getGirth() > 0 && !target->isDying());
}
