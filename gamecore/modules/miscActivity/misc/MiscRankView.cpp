// 魅力榜: whom flowers made famous: those who get them, and those who give.
#include <cstdlib>

#include "gameconfig/itemVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"
#include "proto/ranking.h"

namespace {

struct Board {
    int key;
    const char *name, *value;
    // Index 0 belongs to the first place. The page reads four of them, so a new board needs all
    // four.
    int rewards[4];  // shown while nobody is listed
};
constexpr Board kBoards[] = {{RankingModel::KEY_FLOWER_MEILI, "魅力榜", "魅力值", {2200077, 2200074, 2200070, 2200071}},
                             {RankingModel::KEY_FLOWER_POLI, "魄力榜", "魄力值", {2200076, 2200075, 2200072, 2200073}}};

// One ranking: the table, and below it the player's own standing. Replies go into RankingModel,
// whose signal calls refresh, and refresh rebuilds table and foot from the model; the page itself
// keeps no rows.
class Page : public BaseLayer {
public:
    using Row = RankingModel::Row;
    Page(Size size, const Board& board) : BaseLayer({.enabled = false}), board_(board) {
        setContentSize(size);
        addChild(ui::newPage(size), Vec2{size.width / 2, size.height / 2}, -1);
        constexpr float kFoot = 64, kAround = 8;
        // Makes a reader for one entry of a row's values: 0 is the level, 1 the score. A row with
        // fewer values gives an empty text instead of reading past the end.
        const auto value = [](size_t i) {
            return [i](const Row& row) { return i < row.values.size() ? row.values[i] : std::string(); };
        };
        // The table fills what the foot leaves. On a page 500 high it is 428 high with its middle
        // at 278, so it reaches from 64 to 492. A row whose role_id is 0 is never marked as the
        // player's own, even while his own id is still 0.
        table_ =
            addChild(make<RankTable<Row>>(RankTable<Row>::Options{
                         .size = {size.width - 2 * kAround, size.height - kFoot - kAround},
                         .columns = {{.title = "玩家",
                                      .width = 190,
                                      .text = [](const Row& row) { return row.name; },
                                      .icon = [](const Row& row) { return row.face(); }},
                                     {"职业", 80, [](const Row& row) { return row.profession; }},
                                     {"等级", 80, value(0)},
                                     {board.value, 110, value(1)},
                                     {.title = "可获奖励", .goods = rewardOf}},
                         .place = [](const Row& row) { return PlaceRange(row.place); },
                         .isOwn = [](const Row& row) { return row.role_id && row.role_id == myRole().base.role_id; },
                         .ownCaption = "",
                         .rowHeight = 64}),
                     Vec2{size.width / 2, kFoot + (size.height - kFoot - kAround) / 2});
        table_->setAnchorPoint({0.5f, 0.5f});
        // Anchor 0 lets a text grow to the right from x, anchor 1 to the left, so the texts at the
        // right edge stay inside the page however long they get.
        const auto words = [&](float x, float anchor, float y) {
            Label* label = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), Vec2{x, y});
            label->setAnchorPoint({anchor, 0.5f});
            return label;
        };
        own_ = words(16, 0, kFoot / 2);
        threshold_ = words(size.width - 16, 1, 44);
        refreshed_ = words(size.width - 16, 1, 18);
        refreshed_->setString("排行榜每小时刷新1次");
    }
    void onEnter() override {
        BaseLayer::onEnter();
        // Connected before anything is asked, so that no answer is missed. The signal serves all
        // rankings, hence the test of the key.
        RankingModel::getInstance().rank_list.connect(scope, [this](int key) {
            if (key == board_.key) refresh();
        });
        // Shows what the model already has, or the placeholders, until the answer comes.
        refresh();
        constexpr float kHour = 3600;  // as its foot promises
        const auto ask = [key = board_.key] { ProtoManager::send(m_ranking_list_tos{key}); };
        askAnew(scope, ask);
        TimerManager::every(scope, kHour, [ask](float) { ask(); });
    }

private:
    static GoodsList rewardOf(const Row& row) {
        // values[2] is the reward's item id as text. If it is missing or not a number it becomes
        // 0, and an id without an entry in itemVO leaves the cell without goods.
        const int item = row.values.size() > 2 ? std::atoi(row.values[2].c_str()) : 0;
        return gameconfig::itemVO[item] ? GoodsList(std::vector<IdCount>{{item, 1}}) : GoodsList();
    }
    void refresh() override {
        // Null as long as the model has no such board; each use below allows for that.
        const auto* board = RankingModel::getInstance().getBoard(board_.key);
        std::vector<Row> rows = board ? board->rows : std::vector<Row>();
        // Without rows, place runs from 1 to 4 and adds four nameless rows, each with the reward
        // for its place in values[2], where rewardOf looks for it. A list that ends with a named
        // row gets none. The test for empty must come first, as back() needs a row.
        for (int place = 1; rows.empty() || (place <= 4 && rows.back().name.empty()); ++place)
            rows.push_back({.place = place, .values = {"", "", std::to_string(board_.rewards[place - 1]), "0"}});
        // Only now do nameless rows get their words: the loop above recognises its placeholders by
        // the empty name and would stop after the first one.
        for (Row& row : rows)
            if (row.name.empty()) {
                row.name = "虚位以待", row.profession = "—";
                // Level and score only; a dash in values[2] would lose the reward.
                for (size_t i = 0; i < std::min<size_t>(2, row.values.size()); ++i) row.values[i] = "—";
            }
        table_->setRows(std::move(rows));
        const std::string value = board_.value;
        // A place of 0 means that the player is not listed.
        const std::string place = board && board->mine ? std::to_string(board->mine) : "未上榜";
        own_->setString(board ? "我的排名：" + place + "    我的" + value + "：" + std::to_string(board->extend.val)
                              : "");
        // Without a threshold above 0 the line stays empty.
        threshold_->setString(
            board && board->extend.val2 > 0 ? value + "达到" + std::to_string(board->extend.val2) + "可进入排名" : "");
        // With no threshold above it, the line about refreshing moves up from 18 to the height of
        // the player's own standing. Set both ways each time, since the threshold may come and go
        // while the page is open.
        refreshed_->setPosition(
            {refreshed_->getPosition().x, threshold_->getText().empty() ? own_->getPosition().y : 18});
    }
    // Only a reference: the board has to outlive the page, as the entries of kBoards do.
    const Board& board_;
    RankTable<Row>* table_;
    Label *own_, *threshold_, *refreshed_;
};

struct MiscRankView : UITabBasePanel {
    MiscRankView()
        : UITabBasePanel({.style = 2, .size = {780, 540}, .title = "鲜花榜"},
                         {{kBoards[0].name, [](Size size) { return make<Page>(size, kBoards[0]); }},
                          {kBoards[1].name, [](Size size) { return make<Page>(size, kBoards[1]); }}}) {}
};

}  // namespace

MODULE(flowerRanks) {
    constexpr int kLink = 300;  // in the rules of the flower page
    PanelManager::opens<MiscRankView>(EventType::OPEN_CLOSE_MISC_RANK_VIEW);
    // The link may name a tab as its first value; without one, index 0 is sent.
    Links::provide(Links::Guide, kLink, [](const Links::Values& tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISC_RANK_VIEW,
                                  OpenClose{.index = tab.empty() ? 0 : int(tab[0])});
    });
}

SHOW_VIEW(MiscRankView) {
    myRole().base.role_id = 3;
    // The sample player is third: 99999 / 3 is the 33333 given here as his own value.
    m_ranking_list_toc board{
        .succ = true, .rank_key = kBoards[0].key, .self_ranking = 3, .extend = {.val = 33333, .val2 = 99}};
    constexpr const char* kClasses[] = {"法师", "道士", "战士"};
    // The first entry reads 1|name|道士|120|99999|2200077|1, in the order place, name, class, level,
    // score, reward, role. Places after the fourth have reward 0.
    for (int i = 1; i <= 20; ++i)
        board.ranking_list.push_back(std::to_string(i) + "|" + ViewRegistry::somebody(i) + "|" + kClasses[i % 3] + "|" +
                                     std::to_string(121 - i) + "|" + std::to_string(99999 / i) + "|" +
                                     std::to_string(i < 5 ? kBoards[0].rewards[i - 1] : 0) + "|" + std::to_string(i));
    RankingModel::getInstance().updateRankingData(board);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISC_RANK_VIEW, kOpen);
}
SHOW_VIEW(MiscRankNobody) {
    // An answer without rows brings up the four placeholders.
    RankingModel::getInstance().updateRankingData({.succ = true, .rank_key = kBoards[0].key, .extend = {.val = 0}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MISC_RANK_VIEW, kOpen);
}
