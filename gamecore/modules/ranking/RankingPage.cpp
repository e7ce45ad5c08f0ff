/*
 * Builds one leaderboard tab for three kinds of board: this server's, the cross-server 1v1 ones
 * and the guild contest, told apart by key_. The constructor lays out podium, table, footer and
 * buttons; onEnter then connects to the model's signals and asks for data. Answers come back
 * through those signals to showBoard, showCross or showFlags, which turn rows into podium figures,
 * hand the remainder to the table and refresh the own standing. The table is kept as a plain Node,
 * so the row type chosen in addTable must match the one that showRows casts to.
 */
#include "gamecore/modules/ranking/RankingPage.h"

#include <algorithm>

#include "gameconfig/misc_config.h"
#include "gameconfig/rankReward.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/crossFight/ScoreContest.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/modules/ranking/RankingController.h"
#include "gamecore/modules/ranking/RankingEvents.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

namespace {

using Model = RankingModel;
using Board = RankTable<Model::Row>;
using Cross = RankTable<p_cross_rank>;

Model& model() { return Model::getInstance(); }
ExchangeShopModel& scores() { return ExchangeShopModel::getInstance(); }
constexpr float kRow = 40;        // three are seen
constexpr Size kButton{150, 44};  // there is room for words above it
// A place of 0 or below means not listed: 12 gives "12", 0 gives the words for unlisted.
std::string placeOr(int place) { return place > 0 ? std::to_string(place) : "未入榜"; }

/// What the reward table calls the board.
int rewardsOf(int key) { return key == Model::KEY_CS1V1_TOTAL ? 201 : key == Model::KEY_CS1V1_WEEK ? 202 : key; }

// The index points into Row::values, not at a column on screen. A row with too few values gets an
// empty cell instead of a read past the end.
Board::Column value(const char* title, float width, size_t index) {
    return {.title = title, .width = width, .text = [index](const Model::Row& r) {
                return index < r.values.size() ? r.values[index] : std::string();
            }};
}

void lookAt(const Model::Row& row) {
    Dispatcher::dispatchEvent(EventType::REQUEST_LOOKUP_PLAYER, Somebody{{}, row.role_id, row.name});
}

/// As he is, where that is known: of oneself, and of the first of each class.
void dress(Podium::Victor& victor, int64_t id) {
    // An id of 0 stands for a row without a known player, so it never counts as one's own.
    victor.isOwn = id && id == DataGlobal().myId;
    if (victor.isOwn) victor.sex = myRole().base.sex, victor.skin = myRole().attr.skin;
    // Runs after the own figure was set, so for a player who is both, the statue's sex and skin
    // win.
    for (const auto& [category, statue] : model().getFirstCateData())
        if (id && statue.role_id == id) victor.sex = statue.sex, victor.skin = statue.skin;
}

std::vector<std::string> hintsOf(int key) {
    // The config row may be absent; the text then falls back to 5 minutes.
    const auto* pause = gameconfig::misc_config["rank_cd"];
    switch (key) {
        case Model::KEY_ALL:
            return {"排行榜数据将在" + std::string(pause ? std::string_view(pause->value) : "5") + "分钟刷新",
                    "第一职业称号每天23点发放"};
        case Model::KEY_JINGJIE:
            return {"排行榜数据将在整点刷新", "第一职业称号每天23点发放", "称号发放时不计算称号本身战力"};
        case Model::KEY_CROSS_GVG:
            return {"排行榜每次活动后刷新"};
        default:
            return {"排行榜每周一凌晨6点更新", "奖励在更新后通过邮件发送"};
    }
}

}  // namespace

RankingPage::RankingPage(Size room, int key) : layout_("RankingPage"), key_(key) {
    setContentSize(room);
    constexpr float kFoot = 78;
    podium_ = layout_.add(this, make<Podium>(), "podium");
    // The table takes the height that podium and foot leave over, so a change to either resizes
    // it.
    addTable({room.width, room.height - Podium::kSize.height - kFoot});
    layout_.add(this, ui::newPage({room.width, kFoot}), "foot", -2);
    // Each line has two parts, a plain caption and a yellow value, which showStanding fills as
    // parts 1 and 2.
    const auto standing = [this](const char* at) {
        return layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"", ui::color::def}, {"", ui::color::yellow}}), at,
                           Vec2{0, 0.5f});
    };
    mine_ = standing("mine");
    other_ = standing("other");
    // Until an answer arrives the page reads as unlisted, with the second line blank.
    showStanding(0, "", "");
    const auto hints = hintsOf(key);
    // Three hints give two labels: i = 0 joins the first two at "hint", i = 2 puts the third alone
    // at "more". Beyond four hints, "more" would be used twice.
    for (size_t i = 0; i < hints.size(); i += 2)  // two in a line
        layout_.add(this,
                    ui::newLabel(hints[i] + (i + 1 < hints.size() ? "  " + hints[i + 1] : ""),
                                 {.size = 17, .color = ui::color::plain}),
                    i ? "more" : "hint", {0, 0.5f});
    addButtons();
}

static const ScoreContest& flags() { return CrossGVGModel::getContest(); }
bool RankingPage::isOfFlags() const { return key_ == Model::KEY_CROSS_GVG; }
// A key that is neither one of these two nor the guild contest is treated as a cross-server 1v1
// board throughout the page.
bool RankingPage::isOfServer() const { return key_ == Model::KEY_ALL || key_ == Model::KEY_JINGJIE; }

void RankingPage::addTable(Size size) {
    // Copied into the row callbacks, so the table marks the own row by the id known when the page
    // is built.
    const int64_t me = DataGlobal().myId;
    if (isOfServer()) {
        const Board::Column name{
            .title = "玩家", .text = [](auto&r) { return r.name; }, .icon = [](auto&r) { return r.face(); }},
            profession{.title = "职业", .width = 90, .text = [](auto&r) { return r.profession; }},
            look{.title = "操作", .width = 90, .text = [](auto&) { return "查 看"; }, .isButton = true};
        // The two server boards store their values in different order. With KEY_ALL, values[0] is
        // the power and values[1] the level, so the level column asks for index 1 although it
        // stands first; the other board has guild at 0 and rebirth grade at 1.
        const bool isPower = key_ == Model::KEY_ALL;
        table_ =
            layout_.add(this,
                        make<Board>(Board::Options{
                            .size = size,
                            .columns = {name, profession, isPower ? value("等级", 90, 1) : value("所属行会", 150, 0),
                                        isPower ? value("战斗力", 150, 0) : value("转生等级", 110, 1), look},
                            .place = [](auto& r) { return PlaceRange(r.place); },
                            .isOwn = [me](auto& r) { return r.role_id == me; },
                            .choose =
                                [me](auto& r) {
                                    // Rows without an id and the own row have nobody to look up,
                                    // so choosing them does nothing.
                                    if (r.role_id && r.role_id != me) lookAt(r);
                                },
                            .ownCaption = "",
                            .rowHeight = kRow}),
                        "table");
        return;
    }
    if (isOfFlags()) {
        // showFlags fills this through a cast to RankTable<ScoreBoard::Place>, so newRanking has
        // to return a table of that row type.
        table_ = layout_.add(this, flags().newRanking(size, true, "", kRow), "table");
        return;
    }
    const char* merit = key_ == Model::KEY_CS1V1_TOTAL ? "总战功" : "周战功";
    // The category is clamped before it indexes categoryName: 0 becomes 1 and reads entry 0, 9
    // becomes 3 and reads entry 2.
    table_ = layout_.add(
        this,
        make<Cross>(Cross::Options{
            .size = size,
            .columns =
                {{.title = "玩家",
                  .text = [](auto& r) { return r.role_name + "\n[" + r.server_name + "]"; },
                  .icon = [](auto& r) { return RoleModel::getRoleImg(r.category, 2); }},
                 {.title = "职业",
                  .width = 80,
                  .text = [](auto& r) { return GameConstants::categoryName[std::clamp(r.category, 1, 3) - 1]; }},
                 {.title = "转生等级", .width = 106, .text = [](auto& r) { return std::to_string(r.grade) + "转"; }},
                 {.title = merit, .width = 100, .text = [](auto& r) { return std::to_string(r.score); }}},
            .place = [](auto& r) { return PlaceRange(r.index); },
            .isOwn = [me](auto& r) { return r.role_id == me; },
            .ownCaption = "",
            .rowHeight = kRow,
            .empty = "",
            .places = 76}),
        "table");
}

void RankingPage::addButtons() {
    const int group = rewardsOf(key_);
    const auto& rows = gameconfig::rankReward.rows();
    // The button appears only if the reward table has at least one row for this group, so the
    // reward window is not offered for a board without rewards.
    if (std::any_of(rows.begin(), rows.end(), [group](auto& r) { return r.type == group; }))
        layout_.add(this, ui::newBlueButton("查看奖励", kButton), "rewards")->onClick([group] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_RANDKING_REWARD_VIEW, RankingRewards{{}, group});
        });
    if (isOfServer()) {
        claim_ = layout_.add(this, ui::newGreenButton("领取奖励", kButton), "claim");
        claim_->setCoolingTime(1);  // the second of two taps would be refused
        claim_->onClick([this] {
            // Asks the model at the moment of the tap, so the grey look is only a hint and not
            // what guards the request.
            if (model().getRankingRewardByKey(key_)) RankingController::requestRankingReward(key_);
            else NotifyOnScreen::add("当前没有可领取的奖励");
        });
    }
    if (key_ == Model::KEY_CS1V1_TOTAL) {
        // Shares the "claim" spot with the green button. The two never meet, since that one is
        // made for server boards only.
        merit_ = layout_.add(this, ui::newYellowButton("战功奖励", kButton), "claim");
        merit_->onClick([] { Dispatcher::openByName("OPEN_CLOSE_EXCHANGE_VIEW", OpenClose{.index = 3}); });
    }
}

void RankingPage::onEnter() {
    BaseLayer::onEnter();
    // answers for another board change nothing here
    model().rank_list.connect(scope, [this](int key) {
        if (key == key_ && isOfServer()) showBoard();
    });
    // Both signals carry a bare key, so the kind of board is checked too; a cross-server answer
    // must not reach a page whose table holds other rows.
    model().cs1v1_rank_list.connect(scope, [this](int type) {
        if (type == key_ && !isOfServer() && !isOfFlags()) showCross();
    });
    if (isOfFlags()) {
        flags().board().changed.connect(scope, [this] { showFlags(); });
        // The contest's board may already hold places, so they are shown at once and not just
        // after the next change.
        showFlags();
    }
    // Either button may be missing, hence the null checks. It runs once by hand below, because the
    // signal tells only of later changes.
    const auto colour = [this] {
        if (claim_) ui::setWhyGrey(*claim_, !model().getRankingRewardByKey(key_), "暂无奖励可领");
        if (merit_) ui::setRedPoint(*merit_, scores().hasZhangongReward() ? "N" : "");
    };
    model().rank_reward.connect(scope, [colour](int) { colour(); });
    colour();
    // Only the total board shows the own merit from the exchange shop, so only it has to be
    // redrawn when that score arrives.
    if (key_ == Model::KEY_CS1V1_TOTAL)
        scores().update_score.connect(scope, [this](int type) {
            if (type == ExchangeShopModel::ZHANGONG) showCross();
        });
    askAnew(scope, [this] {
        if (isOfServer()) RankingController::requestRankingList(key_);
        else if (isOfFlags()) flags().ask();
        else RankingController::requestCrossRanking(key_);
    });
}

/// Who is told first, second and third stands on the steps, the others follow in the table.
template <class Row>
void RankingPage::showRows(const std::vector<Row>& rows, int Row::*place,
                           const std::function<Podium::Victor(const Row&)>& victor) {
    std::vector<Podium::Victor> first;
    // The next row must carry exactly the next place. Places 1, 2, 4 put two on the steps and
    // leave 4 to the table; places 2, 4 put nobody there, as the first row is not place 1.
    while (first.size() < std::min<size_t>(3, rows.size()) && rows[first.size()].*place == int(first.size()) + 1)
        first.push_back(victor(rows[first.size()]));
    podium_->show(first);
    // The cast is unchecked: Row must be the type addTable used for this key. The flag tells the
    // table that somebody stands on the podium, so that an empty remainder isn't taken for an
    // empty board.
    static_cast<RankTable<Row>*>(table_)->setRows({rows.begin() + long(first.size()), rows.end()}, !first.empty());
}

void RankingPage::showStanding(int place, const std::string& caption, const std::string& value) {
    mine_->setString("我的排名：", 1);
    mine_->setString(placeOr(place), 2);
    other_->setString(caption, 1);
    other_->setString(value, 2);
}

void RankingPage::showBoard() {
    // Needs a board for key_ in the model; the only caller is the rank_list handler for that same
    // key.
    const Model::Board& board = *model().getBoard(key_);
    showStanding(board.mine, "昨日排名：", placeOr(board.yesterday));
    showRows<Model::Row>(board.rows, &Model::Row::place, [this](const Model::Row& r) {
        std::string deed;
        const bool isPower = key_ == Model::KEY_ALL;
        // Both values are needed, otherwise the line stays empty. Values "2000" and "50" on the
        // power board read as level 50 with power 2000.
        if (r.values.size() > 1)
            deed = isPower ? r.values[1] + "级  战力 " + r.values[0] : r.values[0] + "  " + r.values[1];
        Podium::Victor victor{
            .name = r.name, .rank = r.profession, .deed = deed, .category = std::max(1, r.category())};
        dress(victor, r.role_id);
        // Relies on dress having set isOwn. The row is captured by copy, because the podium may
        // outlive the list it came from.
        if (r.role_id && !victor.isOwn) victor.look = [r] { lookAt(r); };
        return victor;
    });
}

void RankingPage::showFlags() {
    using Place = ScoreBoard::Place;
    const std::vector<Place>& places = flags().board().places;
    showRows<Place>(places, &Place::rank, [](const Place& p) {
        // "A\n[B]" splits into the name "A" and the home "[B]". Without a line break end is the
        // full length, and the second min keeps substr from starting past the end, so home is
        // empty.
        const size_t end = std::min(p.name.find('\n'), p.name.size());  // the server's name follows
        return Podium::Victor{.name = p.name.substr(0, end),
                              .rank = "积分 " + std::to_string(p.score),
                              .deed = p.detail + "  " + std::to_string(p.power),
                              .home = p.name.substr(std::min(end + 1, p.name.size())),
                              .isOwn = p.id && p.id == flags().own()};
    });
    const auto own = std::ranges::find(places, flags().own(), &Place::id);
    // The own id can be 0 and would then match a row with id 0; checking the id of the found row
    // rules that out.
    const bool isListed = own != places.end() && own->id;
    showStanding(isListed ? own->rank : 0, "行会积分：", std::to_string(isListed ? own->score : 0));
}

void RankingPage::showCross() {
    const auto* rows = model().getCs1v1RankingData(key_);
    // A new merit score can lead here before the list has arrived; there is nothing to draw yet.
    if (!rows) return;
    showRows<p_cross_rank>(*rows, &p_cross_rank::index, [](const p_cross_rank& r) {
        Podium::Victor victor{.name = r.role_name,
                              .rank = std::to_string(r.grade) + "转",
                              .deed = "[" + r.server_name + "]  " + std::to_string(r.score),
                              .category = std::clamp(r.category, 1, 3)};
        dress(victor, r.role_id);
        return victor;
    });
    // Dropped on each call, so repeated empty answers don't pile up hints and a filled list loses
    // the old one.
    if (none_) none_->removeSelf();
    none_ = nullptr;
    if (rows->empty()) {
        // Label and button hang below this node, so removing it takes both away.
        none_ = addChild(ui::newNode({}));
        layout_.add(none_,
                    ui::newLabel("战功可通过跨服英雄会、跨服大乱斗等跨服活动获得！",
                                 {.size = 20, .color = ui::color::def, .stroke = 2}),
                    "none");
        layout_.add(none_, ui::newBlueButton("查看活动"), "activity")->onClick([] {
            if (!Dispatcher::openByName("OPEN_CLOSE_QUANMINGKUAFU_VIEW", OpenClose{.index = 2}))
                NotifyOnScreen::add("系统尚未开放");
        });
        return;
    }
    const auto mine = std::find_if(rows->begin(), rows->end(), [](auto& r) { return r.role_id == DataGlobal().myId; });
    const int place = mine == rows->end() ? 0 : mine->index;
    // The weekly board takes the merit from the own row, so whoever isn't listed sees 0.
    if (key_ == Model::KEY_CS1V1_WEEK)
        return showStanding(place, "上周战功：", std::to_string(mine == rows->end() ? 0 : mine->score));
    const auto merit = scores().getScore(ExchangeShopModel::ZHANGONG);
    // While the score is unknown a dash is shown and the server is asked; the update_score handler
    // from onEnter then runs this method again.
    if (!merit) ProtoManager::send(m_role_score_query_tos{.type = ExchangeShopModel::ZHANGONG});
    showStanding(place, "我的战功：", merit ? std::to_string(*merit) : "—");
}
