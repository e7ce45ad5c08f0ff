/*
 * Lists the worn pieces that have a deification row, beside the chosen one's level, attributes and
 * cost and the state of the suit. The constructor builds the nodes; onEnter subscribes to bag and
 * equipment changes and fills them through refresh, which reads the pieces anew from SuitModel.
 * Upgrade and restore go out through SuitController and change nothing locally; a granted one
 * comes back to updateData. The choice is kept as a goods id in chosen_, 0 meaning none, and
 * looked up again when a handler needs the piece.
 */
#include "gamecore/modules/suit/ShenHuaView.h"

#include <algorithm>
#include <numeric>

#include "gameconfig/equipShenHua.h"
#include "gameconfig/equipShenHuaTao.h"
#include "gameconfig/gameDesc.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/goods/PieceHead.h"
#include "gamecore/common/goods/SetPage.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/IntroduceView.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/RestoreDialog.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/modules/suit/SuitController.h"
#include "gamecore/modules/suit/SuitModel.h"
#include "gamecore/modules/suit/SuitPreviewView.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kHelp = 119, kSuitHelp = 120, kPacks = 2;
using Status = SuitModel::Status;

std::string levelOf(const GoodsModel& piece) {
    const auto* row = SuitModel::getEquipDeifyConfigById(piece.p_goods.typeid_);
    return "神化等级: " + std::to_string(piece.p_goods.shenhua_level) + "/" +
           std::to_string(row ? row->shenhua_level : 0);
}

class PieceCell : public Node {
public:
    static constexpr Size kSize{256, 83};
    PieceCell() : Node(kSize) {
        item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = 0.85f}), {42, 42});
        name_ = addChild(ui::newLabel("", {.size = 18, .stroke = 1}), {84, 58});
        level_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"", ui::color::plain}, {"", ui::color::red}},
                                           MultiLabel::Options{.fontSize = 17}),
                          {84, 26});
        for (Node* line : {static_cast<Node*>(name_), static_cast<Node*>(level_)}) line->setAnchorPoint({0, 0.5f});
    }
    void show(GoodsModel& piece) {
        const auto status = SuitModel::getEquipShenHuaStatus(piece);
        item_->setModel(&piece);
        name_->setString(piece.getNamePrefixed());
        name_->setColor(ui::goodsColor(piece.itemConfig->color));
        // Names wider than 160 shrink to fit: a width of 200 gives 0.8, one of 100 stays at 1. The
        // inner max keeps a width of 0 from being a divisor.
        name_->setScale(std::min(1.f, 160 / std::max(1.f, name_->getContentSize().width)));
        const bool isNone = status.code == Status::None;
        // The parts count from 1: plain for the level, red for the remark. A piece that cannot be
        // deified shows its item level instead of levelOf().
        level_->setString(isNone ? status.lvStr + " " : levelOf(piece), 1);
        level_->setString(isNone ? status.descStr : status.code == Status::Top ? "（满）" : "", 2);
        level_->setScale(std::min(1.f, 160 / std::max(1.f, level_->getContentSize().width)));
        ui::setRedPoint(*this, SuitModel::isCanShenHua(piece) ? "N" : "", {-16, -16});
    }

private:
    GoodsItem* item_;
    Label* name_;
    MultiLabel* level_;
};

// Reads a list whose first entry belongs to level 1: with {10, 25, 45}, level 2 gives 25. Level 0
// and levels beyond the list give 0, so callers may ask for level + 1 at the top.
int valueAt(const std::vector<int32_t>& list, int level) {
    return level >= 1 && level <= int(list.size()) ? int(list[size_t(level) - 1]) : 0;
}

std::string values(const equipShenHuaTaoRow& row) {
    return "<br/><font color='#23e342'>暴击:       " + std::to_string(row.baoji) +
           "<br/>暴击值:    " + std::to_string(row.baojizhi) + "<br/>战斗力:    " + std::to_string(row.taozhuangpower) +
           "</font>";
}

}  // namespace

ShenHuaView::ShenHuaView(Size room) : BaseLayer({.enabled = false}), layout_("ShenHuaView") {
    setContentSize(room);
    empty_ = layout_.add(this, ui::newNothing("穿戴转生装备后，可在这里神化", "#nothing/swords.png"), "empty");
    detail_ = addChild(ui::newNode(room));
    layout_.add(detail_, ui::newPage({274, room.height}), "listBack", -2);
    equipList_ = SuitModel::getShenHuaEnableEquips();
    list_ =
        layout_.add(detail_,
                    PieceChoice::newList<PieceCell>(
                        room.height, equipList_, chosen_, [](PieceCell& cell, GoodsModel& piece) { cell.show(piece); },
                        [this](const GoodsModel& piece) { showPiece(piece); }),
                    "list");
    // The first button sends a plain request and leaves a shortage of material to the server's
    // answer; the second counts the material first and offers gold for the rest.
    step_ = layout_.add(detail_,
                        make<GrowthStep>(GrowthStep::Options{.size = {328, 366},
                                                             .head = room.height - 366,
                                                             .buttons = {{"神 化",
                                                                          [this] {
                                                                              if (chosen_)
                                                                                  SuitController::sendUpgrade(chosen_);
                                                                          }},
                                                                         {"一键升级", [this] { upgradeAtOnce(); }}},
                                                             .top = "已满级",
                                                             .materials = "需要材料"}),
                        "step");
    for (const int button : {1, 2})
        step_->getButton(button)->setCoolingTime(1);  // the second of two taps would pay for the next piece
    head_ = layout_.add(detail_, make<PieceHead>(), "head", {0, 0.5f});
    topHint_ = layout_.add(detail_,
                           ui::newLabel("该装备已神化到最高级，更换装备后\n记得还原，可100%返还材料",
                                        {.size = 18, .color = ui::color::orange}),
                           "topHint", 1);

    suit_ = layout_.add(detail_, make<SetPage>(room.height, "神化套装", 76.f), "suit", -2);
    layout_.add(detail_, ui::newBlueButtonSmall("预 览", {84, 40}), "preview")->onClick([] {
        PanelManager::pushAnew(make<SuitPreviewView>());
    });
    layout_.add(detail_, ui::newHelpButton(kHelp), "help");
    layout_.add(
        detail_,
        make<LblBtnLineView>(LblBtnLineView::Options{.text = "点击查看", .onClick = [this] { showSuitDesc(); }}),
        "desc", {0, 0.5f});
    layout_.add(detail_, ui::newLabel("神化装备还原后100%返还所有材料", {.size = 17, .color = ui::color::orange}),
                "note", {0, 0.5f});
    restore_ = layout_.add(detail_, ui::newCommonButton("还 原", {130, 48}), "restore");
    restore_->onClick([this] { askRestore(); });
    layout_.add(detail_, ui::newPacksButton(kPacks), "gift");
}

// The constructor calls neither showSuit() nor showPiece(), so the refresh() here gives both their
// first content.
void ShenHuaView::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
    refresh();
}

// Searches by id, as refresh() replaces the pointers in equipList_. There may be no match, so
// callers test for null.
GoodsModel* ShenHuaView::getChosen() const { return PieceChoice::find(equipList_, chosen_); }

/// The list may have another order now; the choice stays with its piece.
void ShenHuaView::refresh() {
    equipList_ = SuitModel::getShenHuaEnableEquips();
    empty_->setVisible(equipList_.empty());
    detail_->setVisible(!equipList_.empty());
    const GoodsModel* chosen = PieceChoice::flush(*list_, equipList_, chosen_);
    showSuit();
    if (chosen) showPiece(*chosen);
}

// Runs when a piece is picked in the list and when refresh() finds the kept choice. A type without
// a row leaves the details as they were.
void ShenHuaView::showPiece(const GoodsModel& piece) {
    const auto* row = SuitModel::getEquipDeifyConfigById(piece.p_goods.typeid_);
    if (!row) return;
    const int level = piece.p_goods.shenhua_level;
    const auto status = SuitModel::getEquipShenHuaStatus(piece);
    const bool isTop = status.code == Status::Top;
    // The preview is a copy, so the worn piece stays untouched. Level 4 of 10 previews 5; at 10
    // the min keeps it at 10.
    p_goods next = piece.p_goods;
    next.shenhua_level = std::min(level + 1, int(row->shenhua_level));
    head_->show(piece, next, levelOf(piece));

    GrowthStep::Content content{.now = level ? "+" + std::to_string(level) : "未神化",
                                .next = isTop ? "" : "+" + std::to_string(level + 1),
                                .room = isTop ? 56.f : 0.f,  // of the hint
                                .isTop = isTop};
    const std::pair<const char*, const std::vector<int32_t>&> attributes[] = {{"攻击:", row->attack},
                                                                              {"魔法:", row->magic},
                                                                              {"道术:", row->daoshu},
                                                                              {"防御:", row->defense},
                                                                              {"魔防:", row->mofang}};
    // At the top only the current value is shown. Below it a line appears when the next level
    // gives something: with {0, 5}, level 0 shows no line and level 1 shows 0 and 5.
    for (const auto& [name, list] : attributes) {
        const int now = valueAt(list, level), then = valueAt(list, level + 1);
        if (isTop && now > 0) content.attributes.push_back({name, std::to_string(now), ""});
        else if (then > 0) content.attributes.push_back({name, now, then});
    }
    // The power list begins with level 1, so a piece at level 0 shows the combat power of its item
    // row.
    const int power = level ? valueAt(row->power, level) : piece.itemConfig->combatPower;
    if (isTop) content.attributes.push_back({"战力:", std::to_string(power), ""});
    else content.attributes.push_back({"战力:", power, valueAt(row->power, level + 1)});
    if (!isTop) content.costs = {{row->cost_id, SuitModel::getNeed(piece)}};
    step_->show(content);
    // The first button needs enough material in the bag; the second stays lit below the top
    // because gold can fill the gap. Its test relies on the order of Status::Code, where Top and
    // None follow Eligible and Begun.
    step_->getButton(1)->setGrey(!SuitModel::isCanShenHua(piece));
    step_->getButton(2)->setGrey(status.code >= Status::Top);
    restore_->setGrey(level == 0);
    topHint_->setVisible(isTop);
}

void ShenHuaView::showSuit() {
    const int level = SuitModel::getShenHuaSuitLevel();
    const auto set = [](const equipShenHuaTaoRow* row) {
        return SetPage::Set{
            row ? std::string(row->name) : "",
            {{"暴击：", std::to_string(row ? row->baoji : 0)}, {"暴击值：", std::to_string(row ? row->baojizhi : 0)}}};
    };
    // The target is one level above the present suit: with nine pieces at 4 and one at 3 the suit
    // is 3 and 9 pieces count towards 4. The 10 in the text is written out, so it must change
    // together with SuitModel::kSuitPieces.
    suit_->show({.now = set(SuitModel::getSuitConfig(level)),
                 .next = set(SuitModel::getSuitConfig(level + 1)),
                 .pieces = SuitModel::getShenHuaEquipNumByLevel(level + 1),
                 .condition = "穿戴10件" + std::to_string(level + 1) + "级及以上<br/>神化装备激活",
                 .complete = "已激活最高神化等级套装"});
}

// Missing rows decide the wording: none for the present level means that no suit is active yet,
// none for the next level means that the highest is reached.
void ShenHuaView::showSuitDesc() const {
    const auto* help = gameconfig::gameDesc[kSuitHelp];
    const int level = SuitModel::getShenHuaSuitLevel();
    const auto *now = SuitModel::getSuitConfig(level), *next = SuitModel::getSuitConfig(level + 1);
    const std::string none = "<font color='#ff7562'>尚未激活</font>";
    std::string text = std::string(help ? help->desc : "") + "<br/><br/>已激活套装等级:    ";
    text += now ? "<font color='#23e342'>" + std::to_string(level) + (next ? "级" : "级(已满级)") + "</font>" : none;
    text += "<br/>已激活套装属性:    " + (now ? values(*now) : none);
    if (next) text += "<br/>下一级套装属性:    " + values(*next);
    ui::createIntroduceView("神化套装", text);
}

void ShenHuaView::upgradeAtOnce() {
    const GoodsModel* piece = getChosen();
    const int need = piece ? SuitModel::getNeed(*piece) : 0;
    // No chosen piece, no row and the top level all arrive here as a need of 0. Past this return
    // the piece and its row are known to exist.
    if (!need) return;
    const auto* row = SuitModel::getEquipDeifyConfigById(piece->p_goods.typeid_);
    // With 30 needed and 12 in the bag, 18 are missing and the question names 18 times the row's
    // gold price. With 30 in the bag the upgrade goes out at once, without gold.
    const int missing = need - BagModel::getInstance().getGoodsNumByTypeId(row->cost_id);
    if (missing <= 0) return SuitController::sendUpgrade(chosen_);
    // The id is copied when the question opens, so a choice changed meanwhile cannot turn the
    // payment to another piece.
    ui::createAlertView({.btns = {{"取消"}, {"确定", [id = chosen_] { SuitController::sendUpgrade(id, true); }}},
                         .text = "材料不足,是否自动花费<font color='#a746f2'>" + std::to_string(missing * row->gold) +
                                 "元宝</font>购买" + std::to_string(missing) + "个材料,<br/>继续神化?",
                         .alertTag = "shenhua_upgrade",
                         .silence = AlertView::Silence::Offer});
}

void ShenHuaView::askRestore() {
    const GoodsModel* piece = getChosen();
    // A piece at level 0 has nothing to give back. The row below needs no test, since equipList_
    // holds only pieces that have one.
    if (!piece || !piece->p_goods.shenhua_level) return;
    const auto* row = SuitModel::getEquipDeifyConfigById(piece->p_goods.typeid_);
    p_goods plain = piece->p_goods;
    // Takes the old level, from which the spent material is counted, and leaves the copy at 0, as
    // the piece will be once restored.
    const int level = std::exchange(plain.shenhua_level, 0);
    RestoreDialog::show({.plain = plain,
                         .material = row->cost_id,
                         .count = RestoreDialog::spent(row->num, level),
                         .restore = [id = plain.id] { SuitController::sendRestore(id); }});
}

void ShenHuaView::updateData(bool isUp) {
    if (isUp) AnimationManager::showEffect(step_, {.id = "tipin", .at = {164, 150}, .loop = false, .z = 20});
    // on to the lowest piece, if one waits
    if (SuitModel::hasEquipShenHuaEnable()) chosen_ = 0, list_->scrollToIndex(1);
    // Must follow the reset of chosen_, because it hands chosen_ to the list and shows the piece
    // that comes out.
    refresh();
}
