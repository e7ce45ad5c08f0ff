#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/modules/bag/BagEvents.h"

struct RoleScore {
    int type = 0;       // as the table of score names counts them
    int64_t score = 0;  // what it is now; in ROLE_SCORE_CHANGED what came or went
};
struct npcExchangeRow;
struct OpenGoodsExchange : OpenClose {
    const npcExchangeRow* row = nullptr;  // outlives the dialog, or is a copy of its model's
};

namespace EventType {
inline constexpr Event<RoleScore> EXCHARGE_SCORE_CHANGE{"EXCHARGE_SCORE_CHANGE"};    // a score is another one
inline constexpr Event<RoleScore> M_ROLE_SCORE_QUERY_TOC{"M_ROLE_SCORE_QUERY_TOC"};  // the server told it when asked
inline constexpr Event<RoleScore> ROLE_SCORE_CHANGED{"ROLE_SCORE_CHANGED"};          // it grew or shrank by so much
inline constexpr Event<> EXCHANGE_NPC_DEAL_SUCCESS{"EXCHANGE_NPC_DEAL_SUCCESS"};
inline constexpr Event<> UPDATE_EXCHANGE_ACTIVITY_RED_POINT{"UPDATE_EXCHANGE_ACTIVITY_RED_POINT"};
inline constexpr Event<OpenGoodsExchange> OPEN_CLOSE_GOODS_EXCHANGE_VIEW{"OPEN_CLOSE_GOODS_EXCHANGE_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_EXCHANGE_VIEW{"OPEN_CLOSE_EXCHANGE_VIEW"};
}  // namespace EventType
