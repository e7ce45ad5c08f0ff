#pragma once
#include <optional>
#include <string>

#include "gamecore/ui/BaseModel.h"
#include "proto/defensor.h"

/// The guardian of the hero's guild, as the server last told of it.
class GuidePsModel : public BaseModel<GuidePsModel> {
public:
    static constexpr int64_t kUnit = 10000;  // coins for one point of shelter

    std::optional<m_family_defensor_info_toc> info;  // observed

    /// Why so many units can't be given; empty: they can. Free and bound coins are not added up.
    static std::string whyNot(const std::string& typed, int64_t silver, int64_t bound);
};
