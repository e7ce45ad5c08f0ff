#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/crossmagic.h"

/// The demons that guilds of all servers hunt, one after the other.
class Cs_FamilyBossModel : public BaseModel<Cs_FamilyBossModel> {
public:
    static constexpr int kMap = 300008;
    m_cross_magic_info_toc data;  // observed; as last told
};
