#pragma once
#include <cstdint>
#include <string_view>

#include "gamecore/ui/BaseModel.h"

/// Letters to those who make the game: the next one has to wait, whichever form it comes from.
class ContactGMModel : public BaseModel<ContactGMModel> {
public:
    void setCD(int seconds);
    int64_t getCD() const;  // seconds left
    /// Says how long, while he has to wait.
    bool mayWrite() const;
    static bool isMail(std::string_view address);

private:
    int64_t until_ = 0;
};
