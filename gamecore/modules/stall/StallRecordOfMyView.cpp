/*
 * Shows the gold that waits for the player and a scrolling list of his sales. The view asks for
 * its data by events and fills itself when UPDATE_STALL_INFO_VIEW brings an answer, which replaces
 * income and log together. Tapping the fetch button just dispatches a request; the amount changes
 * when REST_VIEW or a new answer comes. A change in the player's own offers makes it ask again.
 */
#include "gamecore/modules/stall/StallRecordOfMyView.h"

#include <cstdio>

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/stall/StallEvents.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/stall.h"

static constexpr Size kLine{868, 45};

static std::string momentOf(int64_t time) {
    const std::tm t = GameUtil::localTime(time);
    char text[64];
    // std::tm counts years from 1900 and months from 0, hence the two additions.
    std::snprintf(text, sizeof text, "%d年%d月%d日 %02d:%02d", t.tm_year + 1900, t.tm_mon + 1, t.tm_mday, t.tm_hour,
                  t.tm_min);
    return text;
}

namespace {
class LogLine : public Node {
public:
    LogLine() : Node(kLine) {
        addChild(ui::new9Spr("#common/line.png", {kLine.width - 20, 2}), {kLine.width / 2, 1})->setOpacity(80);
        // The six parts fix colours and order once; show() replaces the texts in the same order,
        // so a part added here needs a text there: moment, buyer, price, number, the counting
        // word, name.
        const MultiLabel::Parts parts{
            {"", ui::color::grey}, {"", ui::color::lightBlue}, {"", ui::color::gold}, {""}, {"个"}, {""}};
        line_ =
            addChild(make<MultiLabel>(parts, MultiLabel::Options{.fontSize = 20, .gap = 8}), {44, kLine.height / 2});
        line_->setAnchorPoint({0, 0.5f});
        coin_ = addChild(ui::newSpr("#common/gold.png"), {24, kLine.height / 2});
    }
    void show(const p_stall_log& sale) {
        // The inner call works on the bare name and the outer one on its result, so the order of
        // nesting decides how the two additions stand in the finished name.
        const std::string name = GameUtil::getNameWithSuit(GameUtil::getNameWithRonglian(sale.buy_what, sale.ronglian),
                                                           sale.shenhua_level > 0);
        ui::changeSpr(coin_, sale.currency == 1 ? "#common/silver.png" : "#common/gold.png");
        // Parts are counted from 1, so it is raised before use. After the six texts it is 6, the
        // name, and that is the part which takes the colour of the goods.
        int part = 0;
        for (const std::string& text :
             {momentOf(sale.buy_time), sale.buyer_name,
              "花" + std::to_string(sale.price) + (sale.currency == 1 ? "金币" : "元宝") + "购买",
              std::to_string(sale.buy_num), std::string("个"), name})
            line_->setString(text, ++part);
        line_->setColor(ui::goodsColor(sale.goods_color), part);
    }

private:
    MultiLabel* line_;
    Sprite* coin_;
};
}  // namespace

StallRecordOfMyView::StallRecordOfMyView(Size room) : BaseLayer({.enabled = false}), layout_("StallRecordOfMyView") {
    setContentSize(room);
    layout_.add(this, ui::newPage(room), "back", -2);
    layout_.add(this, ui::newLabel("当前收入:", {.size = 22, .color = ui::color::def}), "text", {0, 0.5f});
    income_ =
        layout_.add(this, make<MoneyLabel>(Money::Gold, "", MoneyLabel::Options{.fontSize = 22}), "income", {0, 0.5f});
    fetch_ = layout_.add(this, ui::newGreenButton("提取收益"), "fetchBtn");
    fetch_->setCoolingTime(1);  // a second tap would be refused
    fetch_->onClick([] { Dispatcher::dispatchEvent(EventType::REQUEST_GET_PROFIT); });
    nothing_ = addChild(ui::newNothing("还没有卖出物品", "#nothing/stall.png"), getBox().center());
    nothing_->setVisible(false);  // until the server has answered
    // Rows are counted from 1 and log_ from 0, hence the subtraction. The rows read log_ when they
    // are drawn, so the list must be flushed whenever log_ is replaced.
    list_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.viewSize = {kLine.width, 364}, .cellSize = kLine, .selected = 0, .scrollBar = true},
            [] { return make<LogLine>(); }, [this](LogLine& line, int i) { line.show(log_[size_t(i) - 1]); }),
        "list");
}

void StallRecordOfMyView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::UPDATE_STALL_INFO_VIEW, [this](const m_stall_sale_info_toc& m) {
        income_->setMoney(m.gold_income);
        // Must be stored before flushView, which is given the new count and whose rows look into
        // log_.
        log_ = m.log_list;
        list_->flushView(int(log_.size()));
        nothing_->setVisible(log_.empty());
        fetch_->setGrey(m.gold_income <= 0);
    });
    // Clears the income at once without waiting for a new answer. The log stays, for what was sold
    // remains sold.
    Dispatcher::addEventListener(scope, EventType::REST_VIEW, [this] {
        income_->setMoney("0");
        fetch_->setGrey(true);
    });
    const auto ask = [] { Dispatcher::dispatchEvent(EventType::REQUEST_STALL_INFO); };
    StallModel::getInstance().registerModelChanged(scope, &StallModel::m_stall_goods_list, ask);  // somebody has bought
    askAnew(scope, ask);
}
