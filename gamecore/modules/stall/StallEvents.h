#pragma once
#include "gamecore/manager/Event.h"

struct m_stall_sale_info_toc;

struct OpenStall : OpenClose {
    int preSearchId = 0;  // an item to look for at once
};
namespace EventType {
inline constexpr Event<OpenStall> OPEN_CLOSE_STALL_VIEW{"OPEN_CLOSE_STALL_VIEW"};
inline constexpr Event<> REQUEST_STALL_INFO{"REQUEST_STALL_INFO"};
inline constexpr Event<> REQUEST_GET_PROFIT{"REQUEST_GET_PROFIT"};

inline constexpr Event<> STALL_BUY_GOODS_DONE{"STALL_BUY_GOODS_DONE"};
inline constexpr Event<> STALL_BUY_GOODS_REFUSED{"STALL_BUY_GOODS_REFUSED"};
inline constexpr Event<m_stall_sale_info_toc> UPDATE_STALL_INFO_VIEW{"UPDATE_STALL_INFO_VIEW"};
inline constexpr Event<> REST_VIEW{"REST_VIEW"};  // the income was taken
}  // namespace EventType
