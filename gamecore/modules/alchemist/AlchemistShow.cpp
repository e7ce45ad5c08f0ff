// The alchemist before his choice, at work, and at the end of his way.
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/alchemist/AlchemistEvents.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/ranking.h"

static const std::vector<p_prop> kRinsed{{100, 6, 0},  {1, 1250, 12}, {16, 950, 19},
                                         {19, 350, 7}, {9, 1733, 16}, {3, 99, 2}};

static void open(int page, AlchemistModel::State state) {
    GameGlobal().isMerge = true;
    DataGlobal().myCategory = 1;
    myRole().base.role_name = "慕容剑心无极";
    myRole().attr = {.level = 100, .category = 1, .grade = 12};
    PlayerFacts::getInstance().gold = 4000, PlayerFacts::getInstance().gold_bind = 600;
    PlayerFacts::getInstance().silver = 30'000'000;
    state.isTold = true;
    AlchemistModel::getInstance().state = state;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ALCHEMIST_VIEW, OpenClose{.index = page});
}
static void fillBag() {
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 60}});
    int id = 0;
    const auto add = [&](p_goods goods) {
        goods.id = goods.position = ++id, goods.bagid = 1;
        bag.addGoods(goods, {.quiet = true});
    };
    add({.typeid_ = AlchemistModel::kPotion, .num = 32});
    add({.typeid_ = AlchemistModel::kEnhancer, .num = 8});
    add({.typeid_ = AlchemistModel::kBestEnhancer, .num = 2});
    add({.typeid_ = AlchemistModel::kContract, .num = 1, .reinforce_result = 8, .engrave = 1});
    add({.typeid_ = AlchemistModel::kContract, .num = 1, .reinforce_result = 5, .engrave = 3});
    for (const int piece : {1011014, 1061013, 1081012})
        add({.typeid_ = piece, .num = 1, .alchemist_prop_list = kRinsed});
    for (int slot = 101; slot <= 110; ++slot) {
        const int type = slot * 10000 + 1012;
        myRole().loadEquip(
            {.id = slot, .typeid_ = type, .num = 1, .loadposition = slot, .alchemist_prop_list = kRinsed});
    }
}
static constexpr AlchemistModel::State kMaster{.level = 6, .exp = 98000, .specialization = 4, .achievement = 356};

SHOW_VIEW(AlchemistRinseView) {
    fillBag();
    open(1, kMaster);
    dynamic_cast<PieceGrid&>(*Drive::find("AlchemistView/pieces")).tap(1);
    dynamic_cast<PieceGrid&>(*Drive::find("AlchemistView/stock")).tap(4);
    dynamic_cast<PieceGrid&>(*Drive::find("AlchemistView/pieces")).tap(1);
}
SHOW_VIEW(AlchemistRinseViewEmpty) { open(1, {.specialization = 1}); }
SHOW_VIEW(AlchemistSegmentView) { open(2, kMaster); }
SHOW_VIEW(AlchemistSegmentViewAtTheTop) { open(2, {.level = 10, .specialization = 2, .achievement = 12345}); }
SHOW_VIEW(AlchemistSpecializationView) { open(3, {}); }
SHOW_VIEW(AlchemistSpecializationViewOfMaster) { open(3, kMaster); }
SHOW_VIEW(SpecializationDetailView) {
    AlchemistModel::getInstance().state = {};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIALOZATION_VIEW, OpenClose{.index = 2});
}
SHOW_VIEW(SpecializationDetailViewOfMaster) {
    AlchemistModel::getInstance().state = kMaster;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SPECIALOZATION_VIEW, OpenClose{.index = 3});
}
SHOW_VIEW(AlchemistRankingView) {
    m_ranking_list_toc board{.succ = true, .rank_key = RankingModel::KEY_CHEMIST, .self_ranking = 4};
    for (int i = 1; i <= 12; ++i)
        board.ranking_list.push_back(std::to_string(i) + "|" + (i == 4 ? "慕容剑心无极" : ViewRegistry::somebody(i)) +
                                     "|1|" + std::to_string(i == 4 ? kMaster.achievement : 1424 / i) + "|1|1|1|" +
                                     std::to_string(i % 4 + 1) + "|" + std::to_string(10 - i / 2));
    RankingModel::getInstance().updateRankingData(board);
    open(4, kMaster);
}
SHOW_VIEW(AlchemistRankingViewEmpty) {
    RankingModel::getInstance().updateRankingData({.succ = true, .rank_key = RankingModel::KEY_CHEMIST});
    open(4, {.specialization = 4});
}
SHOW_VIEW(AlchemistResetView) {
    fillBag();
    for (int slot = 101; slot <= 110; ++slot)
        BagModel::getInstance().addGoods({.id = slot,
                                          .typeid_ = slot * 10000 + 1012,
                                          .num = 1,
                                          .bagid = BagModel::kBag,
                                          .position = slot - 80,
                                          .alchemist_prop_list = kRinsed},
                                         {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHEMISTRESET_VIEW, kOpen);
}
SHOW_VIEW(AlchemistResultView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHEMISTRESULT_VIEW,
                              RinseResult{kOpen, {.typeid_ = 1011012, .num = 1, .alchemist_prop_list = kRinsed}});
}
