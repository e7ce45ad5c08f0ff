#pragma once
#include <optional>

#include "gamecore/ui/BaseModel.h"
#include "proto/phone.h"

/// What the server tells of the publisher's service for its players: whom to ask, where the web game is.
class VipModel : public BaseModel<VipModel> {
public:
    std::optional<m_get_frechangeinfo_toc> frechangeInfo;  // nothing until it was told

    void setFrechangeInfo(const m_get_frechangeinfo_toc& record);
};
