#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/yueka.h"

/// The month card. Other features ask DataGlobal().month_vip and month_vip_lv, which only this model writes.
class YueKaModel : public BaseModel<YueKaModel> {
public:
    m_vip_info_toc info;  // observed; level 0: none
    void updateYueKaInfo(const m_vip_info_toc& told);
    int64_t getYueKaTime() const { return info.expiration_time; }  // server second at which it ends
};
