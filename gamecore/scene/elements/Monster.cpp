#include "gamecore/scene/elements/Monster.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/elements/Blow.h"
#include "gamecore/scene/elements/BuffEffects.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/scene/figures/PlayerFigure.h"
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

Monster::Monster(const p_map_monster& data)
    : Walker(ElementsManager::TYPE_MONSTER, data.monsterid), mdata(data), mtype(gameconfig::monsterVO[data.typeid_]) {
    // companions and children are nobody's prey
    isRealMonster = data.monster_type != 10 && data.monster_type != 16 && data.monster_type != 9;
    isCollect = data.monster_type == 9;
    dir = data.pos.dir;
    moveSpeed = data.move_speed > 0 ? data.move_speed : 120;
    mc_ = addChild(std::make_unique<PlayerFigure>());
    const FigureParts parts = figureOf(mtype, isCollect);
    mc_->updateParts(parts);
    if (const auto def = FigureDef::load(parts.folder, parts.body)) girth_ = int(def->girth);
    if (const auto hero = getHeroLook(mtype ? mtype->npcPicId : "")) category_ = hero->category;
    const std::string level = mtype && isRealMonster ? " Lv." + std::to_string(mtype->level) : "";
    headCharacterNode = addChild(
        std::make_unique<HeadPlate>(data.monster_name + level, isBoss() ? Color::hex(0xff7e00) : Color::hex(0xffd9c7)),
        5);
    if (girth_ > 0 && isBoss()) headCharacterNode->beGreat();
    setTile({data.pos.tx, data.pos.ty});
    setSolid(isCollect);
    updateCurrentHp(data.hp);
    buffs_ = addChild(std::make_unique<BuffEffects>(), 4);
    buffs_->show(data.state_buffs);
    play("stand");
}

bool Monster::isBoss() const { return mtype && mtype->displayColor == 6; }
void Monster::updateCurrentHp(int64_t hp) {
    mdata.hp = hp;
    headCharacterNode->setHp(hp, mdata.max_hp, Color::hex(0xe8452c), isBoss());
    if (mdata.monster_type == kCompanion && mdata.roleid == DataGlobal().myId)
        Dispatcher::dispatchEvent(EventType::COMPANION_LIFE_CHANGED, CompanionLife{hp, mdata.max_hp});
}

void Monster::updateBuff(const std::vector<p_buff>& buffs) {
    mdata.state_buffs = buffs;
    buffs_->show(buffs);
}

void Monster::play(std::string_view action, bool loop) {
    // legs as quick as the ground goes by under them: who is fast runs
    constexpr float kWalking = 115, kRunning = 200, kMan = 85;  // points a second for somebody of that height
    const float size = std::clamp(getHeight() / kMan, 0.8f, girth_ ? 3.f : 1.8f),
                pace = float(moveSpeed) * hurry_ / size;
    const bool moves = action == "run", runs = pace > (kWalking + kRunning) / 2;
    const std::string_view wanted = moves && !runs ? "walk" : action;
    mc_->setSpeed(moves ? std::clamp(pace / (runs ? kRunning : kWalking), 0.7f, 1.5f) : 1);
    if (loop && action_ == wanted && mc_->getDirection() == dir) return;
    action_ = wanted;
    mc_->play(wanted, dir, loop, action == "dead" ? [] {} : std::function<void()>());  // stays down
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
    play("dead", false);
    runAction(action::sequence(action::wait(0.9f), action::fadeOut(0.5f)));
}

void Monster::step(float dt) {
    if (!isDead && action_ == "attack" && !isBusy()) play("stand");
    Walker::step(dt);
    headCharacterNode->setPosition(0, getHeight() + 8);
}
float Monster::getHeight() const { return std::max(30.f, mc_->getStandingHeight()); }

Npc::Npc(const npcBaseVoRow& row) : Element(ElementsManager::TYPE_NPC, row.id), ndata(row) {
    addChild(std::make_unique<AnimationView>(TYPE_NPC, row.skin))->startPlay("stand", 4);
    headCharacterNode = addChild(std::make_unique<HeadPlate>(std::string(row.name), Color::hex(0xfff494)), 5);
    headCharacterNode->setPosition(0, getHeight() + 4);
    setTile({row.xpos, row.ypos});
    setSolid(true);
    checkNpcSign();
}
void Npc::addEff(std::string_view name) {
    if (sign_ && sign_->getName() == name) return;
    removeEff();
    sign_ = showEffect(headCharacterNode, {.id = std::string(name), .at = {0, 34}});
}
void Npc::checkNpcSign() {
    const auto& sign = ElementsManager::rules().npcSign;
    if (const auto name = sign ? sign(ndata.id) : ""; name.empty()) removeEff();
    else addEff(name);
}
void Npc::removeEff() {
    if (sign_) std::exchange(sign_, nullptr)->removeSelf();
}

static constexpr int kPrecious = 4;  // colour from which loot shines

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
    const std::string icon =
        dropInfo.ismoney || !item ? "#common/silver.png" : "icon/goods/" + std::string(item->itemPicTempName) + ".png";
    auto picture = std::make_unique<Sprite>(Pictures::find(icon));
    const float side = picture->getContentSize().width;
    picture->setScale(side > 0 ? 36 / side : 1);
    return picture;
}

/// What is precious can be seen from afar: a beam of light in its colour.
void Drops::addBeam() {
    constexpr float kWidth = 36, kHeight = 240;
    const PicturePtr light = Pictures::find("particle/spark.png");
    if (!light) return;
    const Color color = ui::goodsColor(dropInfo.colour);
    const auto add = [&](Vec2 at, float width, float height) {
        Node* glow = addChild(std::make_unique<Sprite>(light), at, -1);
        glow->setColor(color);
        glow->setAdditive(true);
        glow->setScale(width / light->size.width, height / light->size.height);
        glow->runAction(action::forever(action::sequence(action::fadeTo(0.7f, 80), action::fadeTo(0.7f, 150))));
    };
    add({0, kHeight / 2 - 30}, kWidth, kHeight);
    add({0, 4}, 120, 50);
}

Drops::Drops(const p_map_drop& info) : Element(ElementsManager::TYPE_DROP, info.id), dropInfo(info) {
    const auto* item = gameconfig::itemVO[info.goodstypeid];
    Node* picture = addChild(newPicture(), {0, 14});
    const float scale = picture->getScaleX();
    if (!info.ismoney && info.colour >= kPrecious) addBeam();
    const std::string name = info.ismoney ? std::to_string(info.num) + "金币" : item ? std::string(item->name) : "";
    headCharacterNode =
        addChild(std::make_unique<ItemName>(name, ui::goodsColor(std::max<int>(info.colour, 1))), {0, 20}, 5);
    headCharacterNode->nameLabel->setFontSize(16);
    setTile({info.tx, info.ty});
    // it jumps out of the fallen
    picture->setScale(scale * 0.3f);
    picture->runAction(action::together(
        action::scaleTo(0.25f, scale, Ease::BackOut),
        action::sequence(action::moveBy(0.15f, {0, 26}, Ease::QuadOut), action::moveBy(0.15f, {0, -26}))));
}
