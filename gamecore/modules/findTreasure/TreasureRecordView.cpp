/*
 * Shows two logs side by side, built once in the constructor from the model: the player's own
 * finds on the left, the rare ones on the right. newRecords makes a table for one log, and wordsOf
 * writes the markup of each line in it. The tables hold copies, so what the model receives later
 * does not appear in an open window.
 */
#include "gamecore/modules/findTreasure/TreasureRecordView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/Nothing.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/modules/findTreasure/FindTreasureModel.h"
#include "gamecore/modules/findTreasure/RecordLine.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static std::string wordsOf(const p_hunt_record& record) {
    // An item missing from the table is left out, and the line then ends after 寻到：.
    const auto* item = gameconfig::itemVO[record.item_id];
    return HtmlUtil::font(HtmlUtil::plain(record.role_name), ui::color::green) +
           HtmlUtil::font("寻到：", ui::color::white) +
           (item ? HtmlUtil::font(item->name, ui::goodsColor(item->color)) : "");
}

static Owned<Node> newRecords(const std::vector<p_hunt_record>& records) {
    constexpr Size kView{420, 416}, kRow{412, 52};
    if (records.empty()) return nullptr;
    return ui::newSimpleTableview(
        {.count = int(records.size()), .viewSize = kView, .cellSize = kRow, .selected = 0, .scrollBar = true},
        [=] { return make<RecordLine>(kRow, RecordLine::What::Picture); },
        [records](RecordLine& line, int i) {
            // Rows count from 1 and records from 0, so row 1 shows records[0].
            line.show(wordsOf(records[size_t(i) - 1]), records[size_t(i) - 1].item_id);
        });
}

TreasureRecordView::TreasureRecordView() : BasePanel({.title = "宝藏记录"}) {
    const auto& model = FindTreasureModel::getInstance();
    Layout layout("TreasureRecordView");
    for (const char* page : {"leftbg", "rightbg"}) layout.add(this, ui::newPage({446, 502}), page, -1);
    layout.add(this, ui::newCaption("我的记录", 28), "minerecord");
    layout.add(this, ui::newCaption("全服珍宝", 28), "allrecord");
    layout.add(this, newRecords(model.mine), "leftTableView");
    layout.add(this, newRecords(model.rare), "rightTableView");
}
