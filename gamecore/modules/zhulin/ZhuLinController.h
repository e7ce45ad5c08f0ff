#pragma once
#include "gamecore/manager/Event.h"

class GoodsModel;

namespace ZhuLinController {
void sendInject(const GoodsModel& piece);
void sendPromote(const GoodsModel& piece);
void sendDecompose(const GoodsModel& piece);
void sendInscribe(const GoodsModel& piece);
void openAlone(int64_t piece);  // its injection, over the window that one is in
}  // namespace ZhuLinController

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_ZHULIN_FENJIE_VIEW{"OPEN_CLOSE_ZHULIN_FENJIE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_MINGKE_VIEW{"OPEN_CLOSE_MINGKE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENHUN_COMPOSE_VIEW{"OPEN_CLOSE_SHENHUN_COMPOSE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_SHENHUN_PREVIEW{"OPEN_CLOSE_SHENHUN_PREVIEW"};
inline constexpr Event<> RESVER_NEW_ZHULINZHI{"RESVER_NEW_ZHULINZHI"};  // spirit values arrived
inline constexpr Event<> ZHULIN_GRANTED{"ZHULIN_GRANTED"};              // a piece was injected, promoted or inscribed
}  // namespace EventType
