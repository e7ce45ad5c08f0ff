/*
 * Two small windows around a young server's contests. TaoZhuangView lists the pieces for one class
 * and, after its checks and a question, sends the castle lord's claim. CurRankView shows the
 * ranking of one race, and takes both its height and its rows from the shared PassionServiceModel
 * while it is built.
 */
#include "gamecore/modules/openServerGift/PassionPopups.h"

#include <algorithm>

#include "gameconfig/flyRaiseVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mergeServerGiftVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/openServerGift/PassionServiceModel.h"
#include "gamecore/modules/social/NamedMenu.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/youngserver.h"

namespace {

/// A piece and the gift that brings it: they go together.
struct Piece {
    // The giftId is what the server is asked for; the item is what the player sees.
    int giftId, item;
};
std::vector<Piece> piecesOf(int category) {
    constexpr int kCastle = 13;
    std::vector<Piece> pieces;
    for (const auto* row : gameconfig::mergeServerGiftVO_type[kCastle]) {
        const auto& rewards = row->categoryReward1;
        // The first reward stands for the whole row. Rows without rewards, or whose item is not in
        // the table, are passed over.
        const auto* item = rewards.empty() ? nullptr : gameconfig::itemVO[rewards.front().id];
        if (item && item->category_limit == category) pieces.push_back({row->giftId, item->typeid_});
    }
    return pieces;
}

}  // namespace

TaoZhuangView::TaoZhuangView(const OpenTaoZhuang& what)
    : BasePanel({.style = 3, .size = {640, 480}, .title = what.title}), index_(what.index) {
    constexpr Size kPiece{298, 94};
    const Rect inner = getInner();
    addChild(ui::newPage(Size{inner.width, inner.height}), inner.center(), -3);
    // The fill function below keeps its own copy, because it can run after this constructor has
    // returned.
    const auto pieces = piecesOf(index_);
    auto* list = addChild(ui::newSimpleTableview(
                              {.count = int(pieces.size()),
                               .viewSize = {inner.width - 12, inner.height - 16},
                               .cellSize = kPiece,
                               .gap = 6,
                               .columns = 2,
                               .selected = 0,
                               .scrollBar = true},
                              [kPiece] { return ui::newNode(kPiece); },
                              [this, pieces, kPiece](Node& cell, int i) {
                                  // The table counts its cells from 1, so cell 1 shows pieces[0].
                                  const Piece piece = pieces[size_t(i) - 1];
                                  const std::string name(gameconfig::itemVO[piece.item]->name);
                                  // The same cell can be filled more than once, so whatever it
                                  // held before goes first, its old button included.
                                  cell.removeAllChildren();
                                  cell.setName("piece" + std::to_string(i));
                                  cell.addChild(ui::new9Spr("#common/smallBj.png", kPiece), cell.getBox().center());
                                  cell.addChild(make<GoodsItem>(p_goods{.typeid_ = piece.item, .num = 1},
                                                                GoodsItem::Options{.clickEnable = true, .scale = 0.9f}),
                                                Vec2{48, kPiece.height / 2})
                                      ->setAnchorPoint({0.5f, 0.5f});
                                  cell.addChild(ui::newLabel(name, {.size = 20, .color = ui::color::def}),
                                                Vec2{98, kPiece.height / 2})
                                      ->setAnchorPoint({0, 0.5f});
                                  // Piece and name are copied into the handler, so each button
                                  // claims what its own cell shows.
                                  cell.addChild(ui::newGreenButton("领 取", {84, 42}), Vec2{248, kPiece.height / 2})
                                      ->onClick([this, piece, name] { claim(piece.giftId, name); });
                              }),
                          Vec2{inner.x + 8, inner.y + 8});
    list->setName("pieces");
}

void TaoZhuangView::claim(int giftId, const std::string& name) const {
    static constexpr const char* kClasses[] = {"战士", "法师", "道士"};
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Without a player on the scene there is no lordship to check, so that is refused in the same
    // way.
    if (!me || !me->mdata.is_king) return NotifyOnScreen::add("非王城城主不能领取!");
    // The list may be of another class than the player's: index 2 seen by a player of class 1
    // names 法师 in the refusal. The clamp only keeps the name within the three.
    if (index_ != DataGlobal().myCategory)
        return NotifyOnScreen::add("只有" + std::string(kClasses[std::clamp(index_, 1, 3) - 1]) + "才可以领取!");
    // the server decides: another day may have begun there
    if (!PassionServiceModel::getInstance().hasKingReward) NotifyOnScreen::add("你今天已领取!");
    // Nothing is sent until the question is answered. The handler holds just the gift's id, so it
    // does not need this window any more.
    ui::createAlertView(
        {.btns = {{}, {"", [giftId] { ProtoManager::send(m_merge_shop_buy_tos{.gift_id = giftId, .num = 1}); }}},
         .text = "你是否领取" + name + "作为城主奖励?<br/>注:每天只能领取一件。",
         .silence = AlertView::Silence::Ignore});
}

/// A rebirth has a name; everything else is a number.
static std::string valueOf(const PassionServiceModel::Race* race, int64_t value) {
    constexpr int kRebirths = 5;
    // A missing race, a race of another type or a rebirth without a row falls through to the plain
    // number, so 120 is shown as "120".
    const auto* realm = race && race->type == kRebirths ? gameconfig::flyRaiseVO[int(value)] : nullptr;
    return realm ? std::string(realm->name) : std::to_string(value);
}

/// As high as its rows; nobody yet takes the whole room to say so.
static Size fitting(size_t rows) {
    constexpr float kRow = 48;
    constexpr size_t kLeast = 3, kMost = 5;
    // Up to three rows give 420 - 48 * 2 = 324, four give 372, and five or more the full 420, as
    // does an empty ranking.
    return {560, 420 - kRow * float(rows ? kMost - std::clamp(rows, kLeast, kMost) : 0)};
}
CurRankView::CurRankView(const OpenClose& what)
    : BasePanel({.style = 3,
                 .size = fitting(PassionServiceModel::getInstance().get(what.index).ranking.size()),
                 .title = "当前排行"}) {
    const Rect inner = getInner();
    // May be null for an index without a race: the column then has no title, and valueOf shows
    // plain numbers.
    const auto* race = PassionServiceModel::raceOf(what.index);
    auto* table = addChild(make<RankTable<Ranked>>(RankTable<Ranked>::Options{
                               .size = {inner.width, inner.height},
                               .columns = {{.title = "名称",
                                            .width = 200,
                                            .text = [](const Ranked& r) { return r.name; },
                                            .sign = RankTableBase::Sign::Person},
                                           {.title = race ? race->value : "",
                                            .text = [race](const Ranked& r) { return valueOf(race, r.value); }}},
                               .place = [](const Ranked& r) { return PlaceRange(r.place); },
                               .isOwn = [](const Ranked& r) { return r.role == DataGlobal().myId; },
                               .menu =
                                   [](const Ranked& r, Vec2 at) {
                                       // A place without a name has nobody to open a menu for, and
                                       // the player gets none for himself.
                                       if (!r.name.empty() && r.role != DataGlobal().myId)
                                           showNamedMenu({{}, r.role, r.name}, at);
                                   }}),
                           inner.center());
    // The same ranking that fitting measured, so the height suits the rows.
    table->setRows(PassionServiceModel::getInstance().get(what.index).ranking);
}
