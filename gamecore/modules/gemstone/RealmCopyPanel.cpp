/*
 * Builds the window of the trial that follows the worn token. The constructor does this once:
 * getNextLevel() picks the row of realmCopy, and from that row come the description, the stage,
 * the condition of entry, the prize and the map to enter. Nothing here listens for changes, so
 * another token shows up only in a newly built panel.
 */
#include "gamecore/modules/gemstone/RealmCopyPanel.h"

#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/realmCopy.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

static constexpr int kToken = 170, kFirst = 8;

int RealmCopyPanel::getNextLevel() {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(kToken);
    // A worn token with gradeNeed 8 leads to trial 9. With no token, or one without an item row,
    // the trials begin at kFirst.
    return worn && worn->itemConfig ? worn->itemConfig->gradeNeed + 1 : kFirst;
}

RealmCopyPanel::RealmCopyPanel() : BasePanel({.title = "境界试炼"}), layout_("RealmCopyPanel") {
    const auto* trial = gameconfig::realmCopy[getNextLevel()];
    // With no row for that level, for instance past the last trial, the panel keeps its title and
    // has no content.
    if (!trial) return;
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page, ui::newPage({inner.width, inner.height}), "back", -2);
    layout_.add(page, ui::newCaption("副本说明：", 26), "descName", {0, 0.5f});
    layout_.add(
        page,
        make<HtmlLabel>(std::string(trial->desc), HtmlLabel::Options{.width = 420, .fontSize = 22, .lineGap = 10}),
        "desc", {0, 1});
    // Map 123 gives guard 12301. RealmCopyView::countGuard() works out the same id, so the two
    // have to change together.
    const int guard = trial->mapId * 100 + 1;  // ids of monsters are map and number
    auto* stage = layout_.add(page, make<Stage>(Size{440, 400}), "guard", -1);
    if (gameconfig::monsterVO[guard]) stage->show(guard);
    else {  // the prize stands where nobody waits
        const Vec2 middle{stage->getContentSize().width / 2, stage->getContentSize().height * 0.55f};
        stage->addChild(ui::newRays(), middle)->setScale(1.2f);
        stage->addChild(make<GoodsItem>(p_goods{.typeid_ = trial->reward},
                                        GoodsItem::Options{.notShowEff = true, .ishidebg = true, .scale = 2.6f}),
                        middle, 1);
    }
    const auto* map = gameconfig::mapServerVO[trial->mapId];
    // A map without a row counts as asking for grade 0. The name of the grade may be missing too,
    // and then the line ends after its caption.
    const int need = map ? map->enter_reincarnation : 0;
    const auto* grade = gameconfig::flyRaiseVO[need];
    layout_.add(
        page,
        make<MultiLabel>(MultiLabel::Parts{{"进入条件：", ui::color::gold, 22},
                                           {std::string(grade ? grade->name : ""),
                                            myRole().attr.grade >= need ? ui::color::green : ui::color::red, 22}}),
        "needName", Vec2{0, 0.5f});
    layout_.add(page, ui::new9Spr("#common/smallBj.png", {420, 132}), "rewardBack", -1);
    layout_.add(page, ui::newCaption("主要奖励", 26), "rewardName", {0, 0.5f});
    layout_.add(page, ui::newGoodsItem(trial->reward, 1, 1.25f), "reward");
    if (const auto* prize = gameconfig::itemVO[trial->reward])
        layout_.add(page, ui::newLabelViaGoodsColor(std::string(prize->name), 22, prize->color), "prizeName",
                    {0, 0.5f});
    UIButton* go = layout_.add(page, ui::newRedButton("前 往"), "go");
    // Captures the map id by value, so the click depends on neither the panel nor the config row.
    go->onClick([id = trial->mapId] { ProtoManager::send(m_copy_enter_tos{.map_id = id}); });
    go->setCoolingTime(1);  // he is on his way
}
