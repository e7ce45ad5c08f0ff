/*
 * Draws a contest's rankings, rewards and map panel from its record and board. Rankings and panel
 * connect to the board's signal on entering, draw what is there at once and redraw after each
 * change, so they need not know the server's messages. The reward window fills its table once,
 * while it is built. All take the contest by reference, so it must outlive them.
 */
#include "gamecore/modules/crossFight/ScoreViews.h"

#include "gameconfig/gameDesc.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

ScoreRankView::ScoreRankView(const ScoreContest& contest, bool isFinal)
    : BasePanel(isFinal ? Options{.title = contest.title + "排名"}
                        : Options{.style = 2, .size = {600, 540}, .title = "积分排名"}),
      contest_(contest),
      isFinal_(isFinal) {
    const Rect inner = getInner();
    table_ = addChild(contest.newRanking({inner.width - 12, inner.height - 8}, isFinal, "我的排名："), inner.center());
}
void ScoreRankView::onEnter() {
    BasePanel::onEnter();
    contest_.board().changed.connect(scope, [this] { refreshSoon(); });
    // Only the running ranking is asked for; the rows of the final one come with the server's
    // message that also opens it.
    if (!isFinal_) askAnew(scope, contest_.ask);
    // Shows the rows already known, so the window need not wait for an answer.
    refresh();
}
void ScoreRankView::refresh() {
    const ScoreBoard& board = contest_.board();
    table_->setRows(isFinal_ ? board.last : board.places);
}

/// The first three wear what they wear in all rankings.
static std::string medalOf(const ScoreContest::Tier& tier) {
    // Compares whole texts, so "第1名" gets the first medal and a range such as "第4-5名" none. A
    // change of wording in conditionOf must be made here too.
    for (int place = 1; place <= 3; ++place)
        if (tier.earned == "第" + std::to_string(place) + "名") return "#common/medal" + std::to_string(place) + ".png";
    return "";
}

ScoreRewardView::ScoreRewardView(const ScoreContest& contest)
    : BasePanel({.style = 2, .size = {680, 560}, .title = "奖励预览"}) {
    using Tier = ScoreContest::Tier;
    using Table = RankTable<Tier>;
    const Rect inner = getInner();
    // Height left for the table. With an inner height of 500 it starts at 492; rules 60 high leave
    // 412. The table then ends 12 below the text. Without a row of rules it keeps the whole
    // height.
    float high = inner.height - 8;
    if (const auto* rules = gameconfig::gameDesc[contest.rewardRules]) {
        Node* words = addChild(
            make<HtmlLabel>(std::string(rules->desc), HtmlLabel::Options{.width = inner.width - 40, .fontSize = 18}),
            {inner.center().x, inner.top() - 12});
        // Hung by its top edge, so a longer text grows downwards, into the space taken from the
        // table.
        words->setAnchorPoint({0.5f, 1});
        high -= words->getContentSize().height + 20;
    }
    auto* table = addChild(
        make<Table>(Table::Options{
            .size = {inner.width - 12, high},
            .columns = {{.title = "条件", .width = 190, .text = [](auto& t) { return t.earned; }, .icon = medalOf},
                        {.title = "奖励", .goods = [](auto& t) { return t.goods; }}},
            .rowHeight = 84,
            .hasPlaces = false}),
        {inner.center().x, inner.y + 4 + high / 2});
    table->setRows(contest.tiers());
}

ScorePanel::ScorePanel(const ScoreContest& contest, const Words& words, std::vector<Button> buttons)
    : ContestPanel({.title = contest.title}), contest_(contest) {
    // An empty hint adds no line, so the score moves up to the top.
    if (!words.hint.empty()) addLine({{words.hint, ui::color::green}});
    score_ = addLine(words.score, ui::color::gold);
    rank_ = addLine(words.rank, ui::color::gold);
    close(buttons);
}
void ScorePanel::onEnter() {
    ContestPanel::onEnter();
    contest_.board().changed.connect(scope, [this] { refreshSoon(); });
    refresh();
}
void ScorePanel::refresh() {
    const ScoreBoard& board = contest_.board();
    score_->setString(std::to_string(board.score));
    // Rank 0 means no place yet and is shown as "未上榜"; 3 is shown as "3".
    rank_->setString(board.rank ? std::to_string(board.rank) : "未上榜");
}
