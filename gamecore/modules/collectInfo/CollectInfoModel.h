#pragma once
#include <cstdint>
#include <optional>
#include <string_view>

#include "gamecore/ui/BaseModel.h"

/// Whether the player's phone is verified, and when another code may be sent to it.
class CollectInfoModel : public BaseModel<CollectInfoModel> {
public:
    std::optional<bool> isVerified;  // observed; nothing until it was told
    int64_t endCodeTime = 0;         // observed; in server seconds

    int getCodeRest() const;  // seconds
    bool getOpenStatus() const;
    static bool isPhoneNumber(std::string_view text);
    static bool isDigits(std::string_view text);
};
