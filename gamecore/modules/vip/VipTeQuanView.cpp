/*
 * Draws a table that sets the privileges of VIP 1 to 10 side by side, as a fixed head line over a
 * scrolling list. Both take their column centres from middleOf and start at the same left edge,
 * which keeps heads and cells in line. The role's level is read when the head is built and again
 * when a row is filled, and its column is lit in both.
 */
#include "gamecore/modules/vip/VipTeQuanView.h"

#include "gameconfig/superVipInfo.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kLevels = 10;
constexpr float kName = 212, kLevel = 64, kGap = 2, kRow = 42, kHead = 34, kRim = 14;
constexpr Color kOwn{255, 200, 90, 56};  // the column of the own level
// 212 + 10 * 66 + 4 = 876; the scroll bar takes 10 more beside it.
constexpr float kWide = kName + kLevels * (kLevel + kGap) + 4, kBar = 10;

/// Column 0 is the name.
float middleOf(int column) { return column ? kName + kGap + (float(column) - 0.5f) * (kLevel + kGap) : kName / 2; }

/// "2|01.png" is a picture of the sheet, any other kind a text.
Owned<Node> content(std::string_view cell, float size, float room, Color color) {
    const size_t bar = cell.find('|');
    std::string value(cell.substr(bar == cell.npos ? 0 : bar + 1));
    if (cell.starts_with("2|")) return ui::newSpr("#vipTeQuan/" + value);
    if (const size_t word = value.find("壕礼"); word != value.npos) value.erase(0, word);  // whose, its column says
    auto label = ui::newLabel(value, {.size = size, .color = color});
    // Long text shrinks, short text keeps its size: in a room of 64, a width of 100 gets 50 / 100
    // = 0.5. The lower bound of 1 keeps an empty label from dividing by zero.
    label->setScale(std::min(1.f, (room - 14) / std::max(1.f, label->getContentSize().width)));
    return label;
}

class Row : public Node {
public:
    Row() : Node({kWide, kRow}) {}
    void show(const superVipInfoRow& row) {
        // show may fill the same cell again for another row; without this the old contents would
        // stay underneath.
        removeAllChildren();
        const std::string_view cells[] = {row.vipName, row.vip1, row.vip2, row.vip3, row.vip4, row.vip5,
                                          row.vip6,    row.vip7, row.vip8, row.vip9, row.vip10};
        addChild(ui::new9Spr("#common/smallBj.png", {kWide, kRow - kGap}), Vec2{kWide / 2, kRow / 2}, -1);
        const int mine = myRole().attr.super_vip_level;
        // Level 0 and levels above 10 have no column here. The layer is placed by its left edge:
        // for level 1 that is 247 - 32 = 215.
        if (mine >= 1 && mine <= kLevels)
            addChild(ui::newLayer({kLevel, kRow - kGap - 4}, kOwn), Vec2{middleOf(mine) - kLevel / 2, 3});
        for (int i = 0; i <= kLevels; ++i)
            addChild(
                content(cells[i], i ? 18 : 20, i ? kLevel : kName, i && i == mine ? ui::color::gold : ui::color::plain),
                Vec2{i ? middleOf(i) : kRim, kRow / 2})
                ->setAnchorPoint({i ? 0.5f : 0, 0.5f});
    }
};

// The pointers lead into the config table itself, so they hold only as long as its rows do. The
// list asks twice, for the count and for the filling, and both answers must agree.
std::vector<const superVipInfoRow*> named() {
    std::vector<const superVipInfoRow*> rows;
    for (const auto& row : gameconfig::superVipInfo.rows())
        if (!row.vipName.empty()) rows.push_back(&row);
    return rows;
}

}  // namespace

VipTeQuanView::VipTeQuanView() : BasePanel({.style = 2, .size = {930, 540}, .title = "VIP特权一览"}) {
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -1);
    const float left = inner.center().x - (kWide + kBar) / 2, head = inner.top() - 26;
    addChild(ui::new9Spr("#common/smalltitlebg.png", {kWide, kHead + 4}), Vec2{left + kWide / 2, head});
    const int mine = myRole().attr.super_vip_level;
    if (mine >= 1 && mine <= kLevels)
        addChild(ui::new9Spr("#common/celBg1_2.png", {kLevel, kHead + 8}), Vec2{left + middleOf(mine), head});
    for (int i = 0; i <= kLevels; ++i)
        addChild(ui::newLabel(i ? "VIP" + std::to_string(i) : "特权",
                              {.size = i ? 18.f : 20.f, .color = i && i == mine ? ui::color::white : ui::color::gold}),
                 Vec2{left + (i ? middleOf(i) : kRim), head})
            ->setAnchorPoint({i ? 0.5f : 0, 0.5f});
    // Rows are counted from 1, hence the - 1 when a cell is filled; 0 selects none of them.
    auto* list = addChild(
        ui::newSimpleTableview(
            {.count = int(named().size()),
             .viewSize = {kWide + kBar, 10 * kRow},
             .cellSize = {kWide, kRow},
             .selected = 0,
             .scrollBar = true},
            [] { return make<Row>(); }, [rows = named()](Row& cell, int i) { cell.show(*rows[size_t(i) - 1]); }),
        Vec2{left, inner.y + 10});
    list->setAnchorPoint({0, 0});
}
