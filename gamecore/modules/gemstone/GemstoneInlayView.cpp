/*
 * Shows the stones of one kind from the bag and asks the server to set the chosen one into the
 * worn token. Picking a kind or a change in the bag leads to refresh(), which rebuilds the grid
 * and the list of set stones and hands one stone to choose(). choose() fills in the details, the
 * number of charms and the grey state of the button. A tap on the button changes nothing here:
 * set() sends a request, and the success event brings the redraw. The methods share chosen_, a
 * goods id that is 0 while nothing is chosen.
 */
#include "gamecore/modules/gemstone/GemstoneInlayView.h"

#include <map>

#include "gameconfig/itemVO.h"
#include "gameconfig/stone_inlay.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsGrid.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/gemstone/GemstoneEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/forge.h"

static constexpr int kToken = 170, kCharm = 811000;
static constexpr Size kKind{224, 82};

// Null when nothing is worn at that position or when its item row is missing, so callers may read
// itemConfig of any other result without a check.
static const GoodsModel* token() {
    const GoodsModel* worn = myRole().getEquipsByLoadPosition(kToken);
    return worn && worn->itemConfig ? worn : nullptr;
}
/// Names of the stones of a kind that are set, and how many of each, the lesser ones first.
static std::map<int, int> setStones(int kind) {
    // The type id serves as the rank, and the map sorts by it. Stones 811001, 811003 and 811001 of
    // one kind give {811001: 2, 811003: 1}.
    std::map<int, int> counts;
    if (const GoodsModel* worn = token())
        for (const int64_t stone : worn->p_goods.stones)
            if (const auto* item = gameconfig::itemVO[int(stone)]; item && item->kind == kind) ++counts[item->typeid_];
    return counts;
}
// Sums the counts over the types, so {811001: 2, 811003: 1} gives 3. Without a token it is 0.
int GemstoneInlayView::countSet(int kind) {
    int count = 0;
    for (const auto& [type, number] : setStones(kind)) count += number;
    return count;
}
/// All places of its kind are taken, and by none that is lesser.
static bool isUseless(const itemVORow& stone) {
    const auto set = setStones(stone.kind);
    // The order of the tests matters: the token must exist before its reserveField is read, and
    // max(1, ...) demands at least one set stone before begin() is read. With three places holding
    // 811002, 811002 and 811003, another 811002 is useless, while an 811003 is not, because the
    // least one set is below it.
    return token() && GemstoneInlayView::countSet(stone.kind) >= std::max(1, token()->itemConfig->reserveField) &&
           set.begin()->first >= stone.typeid_;
}
// Gives the first value above zero in the order listed, and no others; an empty string if there is
// none. The three kinds of attack share one entry by their highest, so 0, 12 and 5 read as 12.
std::string GemstoneInlayView::gainOf(const itemVORow& stone) {
    for (const auto& [name, value] : {std::pair{"攻击", std::max({stone.attack, stone.magic, stone.daoshu})},
                                      {"防御", stone.defense},
                                      {"魔防", stone.mofang},
                                      {"伤害增加", stone.amplify},
                                      {"伤害减免", stone.immune}})
        if (value > 0) return std::string(name) + ": " + std::to_string(value);
    return {};
}

/// A kind of stones: its plainest one, its name, and how many are set.
class KindCell : public Node {
public:
    KindCell() : Node(kKind) {
        icon_ = addChild(std::make_unique<Sprite>(), {46, kKind.height / 2});
        // Part 1 is the name and part 2 the count; show() addresses them by these numbers, which
        // start at 1.
        line_ = addChild(make<MultiLabel>(MultiLabel::Parts{{"", ui::color::green}, {" "}}), {86, kKind.height / 2});
        line_->setAnchorPoint({0, 0.5f});
    }
    void show(const GemstoneInlayView::Kind& kind) {
        // Without a token both numbers are 0 and the line ends in 0/0.
        const int most = token() ? token()->itemConfig->reserveField : 0;
        if (const auto* stone = gameconfig::itemVO[kind.plainest])
            ui::changeSpr(icon_, "icon/goods/" + std::string(stone->itemPicTempName) + ".png");
        line_->setString(kind.name, 1);
        line_->setString(" " + std::to_string(GemstoneInlayView::countSet(kind.kind)) + "/" + std::to_string(most), 2);
    }

private:
    Sprite* icon_;
    MultiLabel* line_;
};

GemstoneInlayView::GemstoneInlayView(Size room) : BaseLayer({.enabled = false}), layout_("GemstoneInlayView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({240, room.height}), "kindsBack", -2);
    layout_.add(this, ui::newPage({340, room.height}), "middle", -2);
    layout_.add(this, ui::newPage({304, room.height}), "right", -2);
    // The table counts its rows from 1, hence i - 1 here and row_ - 1 in refresh().
    kinds_ = layout_.add(this,
                         ui::newSimpleTableview(
                             {.count = int(std::size(kKinds)),
                              .viewSize = {kKind.width, room.height - 16},
                              .cellSize = kKind,
                              .gap = 4,
                              .off = "#common/celBg1_1.png",
                              .on = "#common/celBg1_2.png"},
                             [] { return make<KindCell>(); }, [](KindCell& cell, int i) { cell.show(kKinds[i - 1]); }),
                         "kinds");
    const auto text = [&](const char* at, float size, Color color, const char* what = "", Vec2 anchor = {0.5f, 0.5f}) {
        return layout_.add(this, ui::newLabel(what, {.size = size, .color = color}), at, anchor);
    };
    text("title", 24, ui::color::gold, "镶嵌宝石");
    layout_.add(this, ui::newTrigrams(150), "stone", -1)->setOpacity(150);
    stone_ = layout_.add(this, make<GoodsItem>(), "stone");
    name_ = text("name", 22, ui::color::yellow);
    gain_ = text("gain", 18, ui::color::plain);
    layout_.add(this, ui::new9Spr("#common/splitline.png", {280, 4}), "groove");
    // Caption and list are anchored at their top left corners, because refresh() places both by
    // their left edges.
    insideName_ = text("insideName", 18, ui::color::green, "已镶嵌：", {0, 1});
    inside_ = text("inside", 18, ui::color::plain, "", {0, 1});
    text("rule", 17, ui::color::tabOff, "宝石镶嵌满后，\n高级宝石会自动替换低级宝石")->setAlign(Label::Align::Center);
    const auto* charm = gameconfig::itemVO[kCharm];
    // The fourth part is the number of charms, which choose() rewrites and colours by that index;
    // a part added before it would shift the index.
    charm_ = layout_.add(this,
                         make<MultiLabel>(MultiLabel::Parts{
                             {"消耗：", ui::color::def},
                             {.picture = charm ? "icon/goods/" + std::string(charm->itemPicTempName) + ".png" : ""},
                             {"宝石镶嵌符X", ui::color::def},
                             {"0"}}),
                         "charm", Vec2{0.5f, 0.5f});
    set_ = layout_.add(this, ui::newRedButton("镶 嵌"), "set");
    set_->onClick([this] { set(); });
    set_->setCoolingTime(1);  // a second tap would set the next stone, too
    text("bagName", 20, ui::color::gold, "背包");
    none_ = text("none", 28, ui::color::blue, "暂无");
    stones_ = layout_.add(this,
                          make<GoodsGrid>(GoodsGrid::Options{
                              .viewSize = {264, 380},
                              .columns = 3,
                              .gap = 10,
                              .tap =
                                  [this](GoodsModel& stone) {
                                      // Goods with id 0 are passed over, since 0 in chosen_ means
                                      // no choice.
                                      if (stone.p_goods.id) choose(&stone);
                                  },
                              .isChosen = [this](GoodsModel& g) { return chosen_ && g.p_goods.id == chosen_; }}),
                          "stones");
    kinds_->setSelectItemHandler([this](int row) {
        row_ = row;
        // refresh() looks chosen_ up in the whole bag without regard to its kind, so the old
        // choice has to go first, or a stone of the former kind would stay in the details.
        chosen_ = 0;
        refresh();
    });
}

void GemstoneInlayView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::GEMSTONE_INLAY_SUCC, [this] {
        // The cells of the kinds carry the numbers of set stones, which refresh() doesn't touch,
        // so the table is flushed on its own.
        kinds_->flushView();
        refreshSoon();
    });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}

void GemstoneInlayView::refresh() {
    const int kind = kKinds[row_ - 1].kind;
    auto stones = BagModel::getInstance().goods([=](const GoodsModel& g) { return g.getKind() == kind; });
    GoodsModel* chosen = BagModel::getInstance().getBagGoodsById(chosen_);
    // The earlier choice is kept while it is still in the bag; after that the first stone of the
    // list takes its place.
    if (!chosen && !stones.empty()) chosen = stones.front();
    none_->setVisible(stones.empty());
    stones_->setVisible(!stones.empty());
    std::string inside;
    for (const auto& [type, count] : setStones(kind))
        inside +=
            (inside.empty() ? "" : "\n") + std::string(gameconfig::itemVO[type]->name) + "X" + std::to_string(count);
    inside_->setString(inside.empty() ? "当前还没有镶嵌" : inside);
    // The layout gives the middle of caption and list taken together, so the widths are read after
    // the new text is in. With the middle at 400, a caption 80 wide and a list 120 wide, left is
    // 300 and the list begins at 380.
    const Vec2 middle = layout_.at("inside");
    const float caption = insideName_->getContentSize().width,
                left = middle.x - (caption + inside_->getContentSize().width) / 2;
    insideName_->setPosition(left, middle.y);
    inside_->setPosition(left + caption, middle.y);
    // Stored before setGoods(), so that isChosen already compares with the new id. choose() then
    // finds the id unchanged and skips its flush of the grid.
    chosen_ = chosen ? chosen->p_goods.id : 0;
    stones_->setGoods(std::move(stones));
    choose(chosen);
}

// Takes null as well, which empties the details and greys the button. The grid is flushed only
// when the id differs from the one before, so that the mark moves to the new stone.
void GemstoneInlayView::choose(GoodsModel* stone) {
    const int64_t id = stone ? stone->p_goods.id : 0;
    if (std::exchange(chosen_, id) != id) stones_->flushView();
    stone_->setGoods(stone ? p_goods{.typeid_ = stone->p_goods.typeid_, .num = 1} : p_goods{});
    name_->setString(stone ? std::string(stone->itemConfig->name) : "");
    gain_->setString(stone ? gainOf(*stone->itemConfig) : "");
    const auto* row = stone ? gameconfig::stone_inlay[stone->p_goods.typeid_] : nullptr;
    // A stone without a row in stone_inlay asks for 0 charms, which counts as enough.
    const int need = row ? row->item_num : 0;
    charm_->setString(std::to_string(need), 4);
    const bool isEnough = need <= BagModel::getInstance().getGoodsNumByTypeId(kCharm);
    charm_->setColor(isEnough ? ui::color::yellow : ui::color::red, 4);
    // The test for null comes first, because isUseless() needs the item row of the stone.
    set_->setGrey(!stone || !token() || !isEnough || isUseless(*stone->itemConfig));
}

// Both checks tell the player what is lacking; the second one also guards the use of token() in
// the message below.
void GemstoneInlayView::set() {
    if (!chosen_) return NotifyOnScreen::add("请选择镶嵌的宝石");
    if (!token()) return NotifyOnScreen::add("请先佩戴境界令牌");
    // Stone and token are both named by their goods ids, not by their types, so one particular
    // stack in the bag is meant.
    ProtoManager::send(m_equip_inlay_tos{
        .equip_id = token()->p_goods.id, .stone_id = chosen_, .loaded = true, .op_type = 1, .use_amulet = true});
}
