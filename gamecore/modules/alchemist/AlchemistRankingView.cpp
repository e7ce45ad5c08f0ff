/*
 * Shows the alchemist ranking as a table on the left and, on the right, the leader's name with the
 * hero's own place and achievement. The data comes from RankingModel, which is asked for it on
 * entering, while the hero's achievement comes from AlchemistModel. A change in either model leads
 * to refresh(), which fills the labels and hands the sorted rows to the table.
 */
#include "gamecore/modules/alchemist/AlchemistRankingView.h"

#include "gameconfig/alchemist_misc.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/ranking/RankingController.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Ground.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

namespace {

using Row = RankingModel::Row;
using Masters = RankTable<Row>;

/// Counted as the board writes them, from the fourth field on.
enum Value { Achievement = 0, Specialization = 4, Segment = 5 };
// A row with too few values gives an empty string, so a short record leaves a cell without its
// value instead of reading past the end.
std::string valueOf(const Row& row, Value value) {
    return size_t(value) < row.values.size() ? row.values[size_t(value)] : std::string();
}

}  // namespace

// The side page keeps a fixed 268 and a gap of 6; the table takes the rest, so a room 900 wide
// leaves it 626.
AlchemistRankingView::AlchemistRankingView(Size room) : BaseLayer({.enabled = false}), layout_("AlchemistRankingView") {
    setContentSize(room);
    ui::coverGround(*this);
    constexpr float kSide = 268;
    const Size table{room.width - kSide - 6, room.height};
    table_ = layout_.add(
        this,
        make<Masters>(Masters::Options{
            .size = table,
            .columns =
                {{.title = "角色名", .text = [](const Row& row) { return row.name; }, .sign = Masters::Sign::Person},
                 {"段位", 90, [](const Row& row) { return valueOf(row, Segment) + "段"; }},
                 {"专精", 120,
                  [](const Row&
                         row) { return AlchemistModel::getTypeName(std::atoi(valueOf(row, Specialization).c_str())); }},
                 {"成就点", 110, [](const Row& row) { return valueOf(row, Achievement); }}},
            .place = [](const Row& row) { return PlaceRange(row.place); },
            .isOwn = [](const Row& row) { return row.name == myRole().base.role_name; },
            .ownCaption = ""}),
        "table");
    addChild(ui::newPage({kSide, room.height}), {room.width - kSide / 2, room.height / 2}, -2);
    // Adds a caption and its value label; the caption's layout entry is the value's with "Name"
    // appended, such as "chiefName" beside "chief". Only the value label is returned, since the
    // caption never changes.
    const auto line = [this](const char* title, const char* at, Color color) {
        layout_.add(this, ui::newLabel(title, {.size = 20, .color = ui::color::def}), std::string(at) + "Name");
        return layout_.add(this, ui::newLabel("", {.size = 26, .color = color, .stroke = 1}), at);
    };
    chief_ = line("炼金公会会长", "chief", ui::color::gold);
    place_ = line("我的炼金术师排行", "place", ui::color::white);
    achievement_ = line("我的炼金术师成就", "achievement", ui::color::green);
    layout_.add(this,
                make<HtmlLabel>(std::string(gameconfig::alchemist_misc.rows().front().hint),
                                HtmlLabel::Options{.width = kSide - 36, .fontSize = 18}),
                "hint", {0.5f, 0.5f});
}

void AlchemistRankingView::onEnter() {
    // Other boards report through the same signal, so the key is checked first.
    RankingModel::getInstance().rank_list.connect(scope, [this](int key) {
        if (key == RankingModel::KEY_CHEMIST) refresh();
    });
    AlchemistModel::getInstance().registerModelChanged(scope, &AlchemistModel::state, [this] { refresh(); });
    // Shows what the models already hold; the request goes out after the listeners are connected,
    // so its answer is not missed.
    refresh();
    askAnew(scope, [] { RankingController::requestRankingList(RankingModel::KEY_CHEMIST); });
}

void AlchemistRankingView::refresh() {
    // The achievement does not depend on the board and is written even while there is none.
    achievement_->setString(std::to_string(AlchemistModel::getInstance().state.achievement));
    const auto* board = RankingModel::getInstance().getBoard(RankingModel::KEY_CHEMIST);
    if (!board) return;  // nothing is invented before the answer
    // Sorting works on a copy, which leaves the model's board in its own order; rows of equal
    // place keep their sequence.
    auto rows = board->rows;
    std::ranges::stable_sort(rows, {}, &Row::place);
    chief_->setString(rows.empty() ? "虚位以待" : rows.front().name);
    // A place of 0 means that the hero is not on the board.
    place_->setString(board->mine ? std::to_string(board->mine) : "未上榜");
    static_cast<Masters*>(table_)->setRows(std::move(rows));
}
