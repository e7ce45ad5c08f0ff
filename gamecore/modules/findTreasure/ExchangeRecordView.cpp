/*
 * Shows the exchange log of ExchangeShopModel as a scrolling list. The view keeps no copy: refresh
 * gives the table the number of entries, and the row callback reads the model when a line is
 * filled. On opening it connects to the log's update signal and then draws what the model already
 * holds, so a later answer replaces the rows through the same refresh.
 */
#include "gamecore/modules/findTreasure/ExchangeRecordView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/findTreasure/RecordLine.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static ExchangeShopModel& model() { return ExchangeShopModel::getInstance(); }

// An item without an entry in itemVO leaves the name empty, but the line still tells who
// exchanged. The mark 【神】 stands before the name from shenhua_level 1 on.
static std::string wordsOf(const p_exchange_log& deal) {
    const auto* item = gameconfig::itemVO[deal.item_id];
    const std::string name = item ? std::string(item->name) : "";
    return HtmlUtil::font(HtmlUtil::plain(deal.role_name), ui::color::green, 17) +
           HtmlUtil::font("兑换了:", ui::color::white, 17) + "<br/>" +
           HtmlUtil::font((deal.shenhua_level > 0 ? "【神】" : "") + name, ui::color::green, 17);
}

ExchangeRecordView::ExchangeRecordView() : BasePanel({.style = 5, .size = {400, 440}, .title = "兑换记录"}) {
    Layout layout("ExchangeRecordView");
    constexpr Size kRow{350, 58};
    list_ = layout.add(this,
                       ui::newSimpleTableview(
                           {.viewSize = {360, 350}, .cellSize = kRow, .selected = 0, .scrollBar = true},
                           [kRow] { return make<RecordLine>(kRow, RecordLine::What::Picture, 2); },
                           [](RecordLine& line, int i) {
                               // The table counts its rows from 1, the log from 0: row 1 shows
                               // exchangeLog[0].
                               const p_exchange_log& deal = model().exchangeLog[size_t(i) - 1];
                               line.show(wordsOf(deal), deal.item_id);
                           }),
                       "tableView");
}

void ExchangeRecordView::onEnter() {
    BasePanel::onEnter();
    model().update_exchange_log.connect(scope, [this] { refresh(); });  // at once: the former entries are gone
    refresh();
}

void ExchangeRecordView::refresh() { list_->flushView(int(model().exchangeLog.size())); }
