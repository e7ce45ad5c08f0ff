/*
 * Raises dominator gear with spirit until a piece is full, then promotes it to a higher item for
 * stones. For the chosen piece showPiece() asks ZhuLinModel::look() for its state, Injection,
 * Promotion or Final, and builds a target from it, so that attributes, price and button text show
 * the step ahead. act() looks at the state again and sends the matching request. Bag changes and
 * zhulin events ask for a refresh, which finds the chosen piece anew.
 */
#include "gamecore/modules/zhulin/SubZhuLinView.h"

#include <algorithm>

#include "gameconfig/fengling.h"
#include "gameconfig/functionopenday.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GradeStars.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceCell.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/zhulin.h"

using State = ZhuLinModel::State;

static constexpr int kStars = 8;  // more would not fit

// Two gates stand before the view: the hero's grade, and the days since the server opened. A
// merged server skips the second, an isMerge that is not known yet counts as not merged, and
// without a config row neither applies.
static void openInscription() {
    constexpr int kOpens = 13;
    const auto* opens = gameconfig::functionopenday[kOpens];
    if (opens && myRole().attr.grade < opens->zhuansheng)
        return NotifyOnScreen::add(std::to_string(opens->zhuansheng) + "转及以上开启");
    if (opens && !GameGlobal().isMerge.value_or(false) && GameUtil::getFewDaysAfterOpenSever() < opens->days)
        return NotifyOnScreen::add("开服第" + std::to_string(opens->days) + "天开启");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MINGKE_VIEW, kOpen);
}

SubZhuLinView::SubZhuLinView(Size room, int64_t preselected, Place place)
    : BaseLayer({.enabled = false}), layout_("SubZhuLinView"), chosen_(preselected), isAlone_(place == Place::Alone) {
    constexpr int kHelp = 140;
    setContentSize(room);
    empty_ = layout_.add(this, ui::newNothing("击败80级以上的首领可获得主宰装备", "#nothing/swords.png"), "empty");
    detail_ = addChild(ui::newNode(room));
    layout_.add(detail_, ui::newPage({274, room.height}), "listBack", -2);
    // Filled before the list is built, which takes the pieces and the preselected choice from
    // here.
    equipData_ = ZhuLinModel::getEquipList();
    list_ = layout_.add(
        detail_,
        PieceChoice::newList<PieceCell>(
            room.height, equipData_, chosen_,
            [](PieceCell& cell, GoodsModel& piece) {
                const auto seen = ZhuLinModel::look(piece);
                cell.show(piece, "注灵 " + std::to_string(seen.level) + "/" + std::to_string(seen.row->level_max));
            },
            [this](const GoodsModel& piece) { showPiece(piece); }),
        "list");
    name_ = layout_.add(detail_, ui::newLabel("", {.size = 22, .stroke = 1}), "name");
    step_ = layout_.add(
        detail_,
        make<GrowthStep>(GrowthStep::Options{
            .size = {328, 400}, .buttons = {{"注 灵", [this] { act(); }}}, .top = "已是最高等级", .price = ""}),
        "step");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more level, unseen

    layout_.add(detail_, ui::newPage({280, room.height}), "targetBack", -2);
    layout_.add(detail_, ui::newCaption("提升后", 26), "caption");
    layout_.add(detail_, ui::newHelpButton(kHelp), "help");
    layout_.add(detail_, ui::newRays(), "target")->setScale(0.62f);
    target_ = layout_.add(detail_, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), "target");
    target_->setScale(1.3f);
    targetName_ = layout_.add(detail_, ui::newLabel("", {.size = 20, .stroke = 1}), "targetName");
    level_ = layout_.add(detail_, ui::newLabel("", {.size = 18, .color = ui::color::yellow}), "level");
    layout_.add(detail_, ui::newLabel("满级可封灵晋升更高级主宰装备", {.size = 17, .color = ui::color::lightBlue}),
                "hint");
    spirit_ = layout_.add(detail_, make<CostLine>("", 18.f), "spirit", {0.5f, 0.5f});
    layout_.add(detail_, ui::newBlueButton("分解主宰"), "fenjie")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_FENJIE_VIEW, kOpen);
    });
    // Standing alone the view has no way to inscription, and showPiece() leaves the inscription
    // level out as well.
    if (!isAlone_) layout_.add(detail_, ui::newBlueButton("铭 刻"), "mingke")->onClick(openInscription);
}

void SubZhuLinView::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::RESVER_NEW_ZHULINZHI, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ZHULIN_GRANTED, [this] {
        AnimationManager::showEffect(step_, {.id = "tipin", .at = {164, 150}, .loop = false, .z = 20});
        // Only the second effect waits; the refresh is asked for at once.
        TimerManager::after(scope, 1, [this] {
            AnimationManager::showEffect(target_, {.id = "strongsucces", .at = {40, 20}, .loop = false, .z = 20});
        });
        refreshSoon();
    });
    askAnew(scope, [] { ProtoManager::send(m_fengling_info_tos{}); });
    refresh();
}

GoodsModel* SubZhuLinView::getChosen() const { return PieceChoice::find(equipData_, chosen_); }

/// Follows the bag and what is worn: a piece that is gone cannot be chosen any more.
void SubZhuLinView::refresh() {
    equipData_ = ZhuLinModel::getEquipList();
    empty_->setVisible(equipData_.empty());
    detail_->setVisible(!equipData_.empty());
    // A null result leaves the detail undrawn; with no pieces it is hidden anyway.
    const GoodsModel* chosen = PieceChoice::flush(*list_, equipData_, chosen_);
    if (chosen) showPiece(*chosen);
}

// Tells whether paying this many stones would use at least one bound one.
static bool isBoundStone(int64_t need) { return countBoundAmong(ZhuLinModel::kStone, need) > 0; }

void SubZhuLinView::showPiece(const GoodsModel& shown) {
    // A copy, so that clearing the inscription for the lone view leaves the real piece untouched.
    GoodsModel piece(shown.p_goods);
    if (isAlone_) {
        p_goods plain = piece.p_goods;
        plain.fuling_level = 0;
        piece.setGoods(plain);
    }
    const auto seen = ZhuLinModel::look(piece);
    // Without a config row there is neither a maximum nor a price to show.
    if (!seen.row) return;
    name_->setString(std::string(piece.itemConfig->name));
    name_->setColor(ui::goodsColor(piece.itemConfig->color));
    // The row of stars is made anew, since its length depends on the piece: a maximum of 5 gives 5
    // stars, one of 10 is cut to kStars.
    if (stars_) stars_->removeSelf();
    stars_ = layout_.add(detail_, newGradeStars(seen.level, std::min<int>(seen.row->level_max, kStars), 20), "stars",
                         {0.5f, 0.5f});

    // The target is what the next step yields. Injection keeps the item one level higher,
    // Promotion puts upitem in its place at level 0, and Final keeps the piece unchanged, so now
    // and next are equal.
    GoodsModel target(piece.p_goods);
    // The result counts as bound if the piece was, or if a bound stone would be spent.
    if (seen.state == State::Promotion)
        target.setGoods({.typeid_ = seen.row->upitem, .bind = piece.p_goods.bind || isBoundStone(seen.need)});
    p_goods record = target.p_goods;
    record.fengling = p_level_value{.level = seen.state == State::Injection ? seen.level + 1 : 0};
    // Promotion starts from a fresh record, so the inscription has to be carried over by hand.
    record.fuling_level = piece.p_goods.fuling_level;
    if (seen.state != State::Final) target.setGoods(record);
    target_->setGoods(target.p_goods);
    targetName_->setString(std::string(target.itemConfig->name));
    targetName_->setColor(ui::goodsColor(target.itemConfig->color));

    const bool isFinal = seen.state == State::Final;
    GrowthStep::Content content{.now = std::to_string(seen.level) + "级",
                                .next = isFinal                          ? ""
                                        : seen.state == State::Injection ? std::to_string(seen.level + 1) + "级"
                                                                         : "晋升",
                                .isTop = isFinal};
    // Adds the item's base value and the one table entry of its level; entries are not summed up.
    // Level 3 with base 100 and list {0, 5, 10, 20} gives 120, and a level past the end adds
    // nothing.
    const auto sum = [](const GoodsModel& g, int32_t itemVORow::*base, const std::vector<int32_t> fenglingRow::*grown) {
        const auto look = ZhuLinModel::look(g);
        const auto& list = look.row->*grown;
        return g.itemConfig->*base + (look.level < int(list.size()) ? list[size_t(look.level)] : 0);
    };
    const std::tuple<const char*, int32_t itemVORow::*, const std::vector<int32_t> fenglingRow::*> attributes[] = {
        {"攻击：", &itemVORow::attack, &fenglingRow::attack},
        {"魔法：", &itemVORow::magic, &fenglingRow::magic},
        {"道术：", &itemVORow::daoshu, &fenglingRow::daoshu},
        {"防御：", &itemVORow::defense, &fenglingRow::defense},
        {"魔防：", &itemVORow::mofang, &fenglingRow::mofang}};
    // At the last level there is no next value to compare, so just the present one is passed, as
    // text.
    const auto add = [&](const char* name, int64_t now, int64_t next) {
        if (isFinal) content.attributes.push_back({name, std::to_string(now), ""});
        else content.attributes.push_back({name, now, next});
    };
    add("战力：", ZhuLinModel::getPower(piece), ZhuLinModel::getPower(target));
    // Attributes that are zero on both sides are left out; one that only the target has still
    // appears.
    for (const auto& [name, base, grown] : attributes)  // a weapon protects nobody
        if (const int now = sum(piece, base, grown), next = sum(target, base, grown); now || next) add(name, now, next);
    const std::string kind = std::string(ZhuLinModel::getTypeName(seen.row->item_type)) + "灵值";
    const int64_t have = ZhuLinModel::getInstance().getSpirit(seen.row->item_type);
    // Injection is paid in spirit of the piece's type, Promotion in stones; Final leaves the costs
    // empty.
    if (seen.state == State::Injection)
        content.costs = {{kind + "：", seen.need, have}}, content.costs[0].tellsHave = true;
    if (seen.state == State::Promotion) content.costs = {{ZhuLinModel::kStone, seen.need}};
    step_->show(content);
    step_->getButton()->setString(seen.state == State::Promotion ? "封灵晋升" : "注 灵");
    level_->setString("当前注灵等级：" + std::to_string(seen.level) + "/" + std::to_string(seen.row->level_max));
    spirit_->setVisible(seen.state != State::Injection);  // there the price tells it
    // The amount owned is given as price and as stock, so it reads as a plain balance and never
    // falls short.
    spirit_->setCost(kind + ":", have, have);
}

// Works on the real piece, not on the copy that showPiece() draws, and tests the state anew. A
// missing piece, the last level and too few stones or too little spirit each end in a notice,
// without a request.
void SubZhuLinView::act() {
    const GoodsModel* piece = getChosen();
    if (!piece) return NotifyOnScreen::add("目前没有可注灵的装备");
    const auto seen = ZhuLinModel::look(*piece);
    if (seen.state == State::Final) return NotifyOnScreen::add("已是最高级别主宰装备");
    if (seen.state == State::Promotion) {
        if (BagModel::getInstance().getGoodsNumByTypeId(ZhuLinModel::kStone) < seen.need)
            return NotifyOnScreen::add("主宰锻造石不足");
        // Asks only when an unbound piece would become bound through the stones. The goods are
        // copied into the action, as the pointer may no longer hold when the answer comes.
        return askBeforeBinding(!piece->p_goods.bind && isBoundStone(seen.need), "fengling_bind",
                                [goods = piece->p_goods] { ZhuLinController::sendPromote(GoodsModel(goods)); });
    }
    if (ZhuLinModel::getInstance().getSpirit(seen.row->item_type) < seen.need)
        return NotifyOnScreen::add(std::string(ZhuLinModel::getTypeName(seen.row->item_type)) + "灵值不足");
    ZhuLinController::sendInject(*piece);
}
