#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/yueka.h"

struct vipRow;

/// The month card. Other features ask DataGlobal().month_vip and month_vip_lv, which only this model writes.
class YueKaModel : public BaseModel<YueKaModel> {
public:
    m_vip_info_toc info;  // observed; level 0: none
    void updateYueKaInfo(const m_vip_info_toc& told);
    int64_t getYueKaTime() const { return info.expiration_time; }  // server second at which it ends
    void endInTime();                                              // whoever asks later finds none
    bool endsSoon() const;                                         // fewer than three whole days are left

    static const std::vector<const vipRow*>& getConfig();         // the cards, the lowest first
    static std::vector<std::string> getPrivateConfig(int level);  // what it brings, a line each
};
