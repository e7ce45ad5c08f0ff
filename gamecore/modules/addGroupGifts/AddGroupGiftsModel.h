#pragma once
#include "gamecore/ui/BaseModel.h"
#include "proto/smallGifts.h"

/// The official groups in which players meet outside the game.
class AddGroupGiftsModel : public BaseModel<AddGroupGiftsModel> {
public:
    enum Status { NOT_FULL, FULL, OPEN_SOON };
    m_qq_group_info_toc m_tQQGroupInfo;  // observed; those with room first

    void setQQGroupInfo(m_qq_group_info_toc info);
};
