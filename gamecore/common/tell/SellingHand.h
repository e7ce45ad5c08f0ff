#pragma once
#include <optional>
#include <string>

#include "gamecore/common/rules/LoginRecords.h"

/// A hand that leads to a purchase: of all windows the one that shows it first on a day keeps it while it is open.
class SellingHand {
public:
    explicit SellingHand(std::string text) : text_(std::move(text)) {}
    bool isDue() {  // asked where it would be shown
        if (!due_) due_ = !GameUtil::getDontShowAgain("hand " + text_);
        return *due_;
    }
    const std::string& getText() const { return text_; }

private:
    std::string text_;
    std::optional<bool> due_;
};
