#pragma once
#include "gamecore/ui/BaseModel.h"

/// The bloodline: its level, as the server told it last. Ask with ProtoManager::send(m_blood2_info_tos{}).
class BloodSystemModel : public BaseModel<BloodSystemModel> {
public:
    int level = 0;        // observed, also when it stays the same
    bool isTold = false;  // by the server, of this role
};
