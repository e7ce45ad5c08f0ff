/*
 * Keeps the role's scores and works out from them, the worn equipment and the configuration tables
 * what can be exchanged. Server messages come in through the setters, which store first and then
 * signal, so listeners can read the new state back at once. Catalogue rows are pointers into the
 * configuration, while the festival's rows are built here and last until its next list. The counts
 * of exchangeable equipment are a snapshot that updateRewardInfos() must renew.
 */
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"

#include <algorithm>
#include <numeric>

#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"

static constexpr int kFestivalIcon = 2097;

static bool isOffered(const npcExchangeRow& row) {
    return myRole().attr.grade >= row.jingjie && myRole().attr.level >= row.level;
}

// Keeps a score that was never told apart from a told zero; getScoreByType() merges the two.
std::optional<int64_t> ExchangeShopModel::getScore(int type) const {
    const auto it = scores_.find(type);
    return it == scores_.end() ? std::nullopt : std::optional(it->second);
}
void ExchangeShopModel::setScore(int type, int64_t score) {
    scores_[type] = score;
    update_score(type);
    Dispatcher::dispatchEvent(EventType::EXCHARGE_SCORE_CHANGE, RoleScore{type, score});
}
// Without a known total a difference means nothing, so it is dropped. After a told 100, a change
// of -30 stores 70.
void ExchangeShopModel::changeScore(int type, int64_t change) {
    if (const auto before = getScore(type)) setScore(type, *before + change);
}

ExchangeShopModel::Rows ExchangeShopModel::getItemListByType(std::string_view category) {
    Rows rows;
    for (const auto* row : gameconfig::npcExchangeConfig[category]) rows.push_back(row);
    return rows;
}
// Rows of the role's own category need his grade and level. Rows of another category are dropped,
// except among CAILIAO, where they stay without that check. The stable sort keeps table order
// within a colour, and a row without an item counts as colour 0.
ExchangeShopModel::Rows ExchangeShopModel::getCategoryData(std::string_view category) {
    const int own = DataGlobal().myCategory;
    Rows rows = getItemListByType(category);
    std::erase_if(rows, [&](const npcExchangeRow* row) {
        return row->category == own ? !isOffered(*row) : category != TYPES::CAILIAO;
    });
    const auto colour = [](const npcExchangeRow* row) {
        const auto* item = gameconfig::itemVO[row->exchangeId];
        return item ? item->color : 0;
    };
    std::ranges::stable_sort(rows, std::greater(), colour);
    return rows;
}

ExchangeShopModel::Offer ExchangeShopModel::isEquipCanExchange(int exchangeId) const {
    const auto* row = gameconfig::npcExchange[exchangeId];
    if (!row) return {};
    Offer offer{.scoreEnough = getScoreByType(BAOZHANG) >= amountOf(row->deduct1), .wornRight = true};
    // For equipment the second number of deduct2 is the type id of the piece that must be worn,
    // not an amount. A row without one leaves wornRight true.
    if (const int wanted = amountOf(row->deduct2)) {
        const auto* item = gameconfig::itemVO[wanted];
        const GoodsModel* worn = item ? myRole().getEquipsByLoadPosition(item->kind) : nullptr;
        offer.wornRight = worn && worn->p_goods.id && worn->p_goods.typeid_ == wanted;
    }
    offer.possible = offer.scoreEnough && offer.wornRight;
    return offer;
}
bool ExchangeShopModel::checkIfEquipedExchange() const {
    return std::ranges::any_of(myRole().getLoadedEquips(), [this](const GoodsModel* worn) {
        // The successor of a worn piece is the next type id: 1011010 leads to 1011011.
        const auto* next = gameconfig::npcExchange[worn->p_goods.typeid_ + 1];
        return next && isOffered(*next) && getScoreByType(BAOZHANG) >= amountOf(next->deduct1);
    });
}
// Slot 0 belongs to the first category of kEquipment, which getExchangeable(1) reads. Each row is
// judged alone, so a score that pays for one of two pieces counts both.
void ExchangeShopModel::updateRewardInfos() {
    std::ranges::transform(kEquipment, rewardInfos_.begin(), [this](std::string_view category) {
        return int(std::ranges::count_if(getCategoryData(category), [this](const npcExchangeRow* row) {
            return isEquipCanExchange(row->exchangeId).possible;
        }));
    });
    update_red_point();
}
int ExchangeShopModel::getExchangeable() const { return std::accumulate(rewardInfos_.begin(), rewardInfos_.end(), 0); }

void ExchangeShopModel::updateZhangongHasGotExchangeId(const std::vector<int>& ids) {
    claimed_.insert(ids.begin(), ids.end());
    update_zhangong_exchange_log();
}
// Merit is a threshold and is not spent, so claimed_ is what stops a reward from showing again.
bool ExchangeShopModel::hasZhangongReward() const {
    const int64_t merit = getScoreByType(ZHANGONG);
    return std::ranges::any_of(getItemListByType(TYPES::ZHANGONG), [&](const npcExchangeRow* row) {
        return amountOf(row->deduct1) <= merit && !claimed_.contains(row->exchangeId);
    });
}

void ExchangeShopModel::setActivityExchangeList(int token, const std::vector<p_kv>& offers) {
    const auto* pays = gameconfig::itemVO[token];
    token_ = pays ? token : 0;
    // This ends the rows that getActivityExchangeList() handed out; whoever holds them must fetch
    // anew on the signal below. With an unknown token the list stays empty and token_ is 0.
    activity_.clear();
    if (pays)
        for (const p_kv& offer : offers)
            if (const auto* item = gameconfig::itemVO[offer.key])
                activity_.push_back({.exchangeId = int32_t(offer.key),
                                     .name = item->name,
                                     .deduct1 = {1, int32_t(offer.val)},
                                     .bind = pays->bind,
                                     .moduleId = TYPES::ACTIVITY});
    activity_exchange_list();
}
ExchangeShopModel::Rows ExchangeShopModel::getActivityExchangeList() const {
    Rows rows;
    for (const auto& row : activity_) rows.push_back(&row);
    return rows;
}
std::string_view ExchangeShopModel::getActivityTokenName() const {
    const auto* token = gameconfig::itemVO[token_];
    return token ? token->name : std::string_view();
}
bool ExchangeShopModel::isActivityOn() { return MainUIModel::getInstance().isIconOn(kFestivalIcon); }
bool ExchangeShopModel::isHaveActivityExchangeItem() const {
    return isActivityOn() && token_ && BagModel::getInstance().getGoodsNumByTypeId(token_) > 0;
}
