/*
 * Lists the catches that the model holds, either all or the player's own, as picked by two tabs.
 * choose keeps the tab in onlyMine_, then tells the table how many rows there are; the callback
 * that fills a row picks its list by the same flag. Each Row turns a record into goods with giftOf
 * and shows the first as a picture and those found in the item table as words.
 */
#include "gamecore/modules/fishing/FishingHistoryView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/fishing/FishGift.h"
#include "gamecore/modules/fishing/FishingModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

static FishingModel& model() { return FishingModel::getInstance(); }

static std::string wordsOf(const p_fish_record& record) {
    const std::tm time = GameUtil::localTime(record.mtime);
    std::string words = "[" + GameUtil::getFormatSec(time.tm_hour) + ":" + GameUtil::getFormatSec(time.tm_min) + "] " +
                        HtmlUtil::font(HtmlUtil::plain(record.role_name), ui::color::green, 18) +
                        "在神秘鱼塘中垂钓,获得了";
    // The record's type_id names a gift, not an item, so it is opened first. Goods without a row
    // in the item table are left out.
    for (const auto& some : giftOf(record.type_id, record.num))
        if (const auto* item = gameconfig::itemVO[some.typeid_])
            words +=
                " " + HtmlUtil::font(item->name, ui::goodsColor(item->color), 18) + "x" + std::to_string(some.count);
    return words;
}

namespace {
constexpr Size kRow{612, 82};
class Row : public Node {
public:
    Row() : Node(kRow) {
        // The picture shrinks to 62 / 80 = 0.775. The words start at 2 * 12 + 62 = 86 and are 514
        // wide, so they end at 600, one rim before the edge at 612.
        constexpr float kRim = 12, kCell = 62;
        catch_ = addChild(
            make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = kCell / 80}),
            {kRim + kCell / 2, kRow.height / 2});
        catch_->setAnchorPoint({0.5f, 0.5f});
        words_ = addChild(
            make<HtmlLabel>("", HtmlLabel::Options{.width = kRow.width - 3 * kRim - kCell, .fontSize = 18, .lines = 2}),
            {2 * kRim + kCell, kRow.height / 2});
        words_->setAnchorPoint({0, 0.5f});
    }
    void show(const p_fish_record& record) {
        const auto goods = giftOf(record.type_id, record.num);  // the fish comes first
        // A gift without goods gives an empty p_goods, for goods[0] would not exist.
        catch_->setGoods(goods.empty() ? p_goods{}
                                       : p_goods{.typeid_ = goods[0].typeid_, .num = int32_t(goods[0].count)});
        words_->setString(wordsOf(record));
    }

private:
    GoodsItem* catch_;
    HtmlLabel* words_;
};
}  // namespace

FishingHistoryView::FishingHistoryView()
    : BasePanel({.style = 3, .size = {665, 495}, .title = "钓鱼记录", .isQuestion = true}),
      layout_("FishingHistoryView") {
    layout_.add(this, ui::newPage({640, 364}), "back", -1);
    nothing_ = layout_.add(this, ui::newNothing("当前未产生钓鱼记录"), "nothing");
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {624, 346},
                             .cellSize = kRow,
                             .gap = 5,
                             .selected = 0,
                             .off = "#common/celBg1_1.png",
                             .scrollBar = true},
                            [] { return make<Row>(); },
                            [this](Row& row, int i) {
                                // i counts from 1. The list is chosen anew at each call, so a
                                // flush after onlyMine_ has changed shows the other one.
                                const auto& records = onlyMine_ ? model().myHistoryData : model().allHistoryData;
                                row.show(records[size_t(i) - 1]);
                            }),
                        "list");
    // The tabs come last, since choose needs nothing_ and list_.
    layout_.add(this, make<UITabBar>(UITabBar::Options{.labels = {"全部记录", "我的记录"}}), "tabs", {0, 0.5f})
        ->onButtonSelectChanged([this](int tab) { choose(tab); });
}

void FishingHistoryView::choose(int tab) {
    // Must be set before flushView: count and rows have to come from the same list, or the count
    // of the longer one would reach past the end of the shorter.
    onlyMine_ = tab == 2;
    const int count = int((onlyMine_ ? model().myHistoryData : model().allHistoryData).size());
    nothing_->setVisible(!count);
    list_->flushView(count);
    // A position in the old list means nothing in the new one.
    list_->scrollToIndex(1);
}
