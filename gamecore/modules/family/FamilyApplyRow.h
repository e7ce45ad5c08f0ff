#pragma once
#include <array>

#include "engine/node/Node.h"
#include "engine/node/Sprite.h"
#include "proto/p_family_applicant.h"

class Label;
class UIButton;

/// Somebody who wants to become a member, and the two answers.
class FamilyApplyRow : public Node {
public:
    static constexpr Size kSize{876, 68};
    FamilyApplyRow();
    void show(const p_family_applicant& who);

private:
    int64_t id_ = 0;
    Sprite* head_;
    UIButton *refuse_, *agree_;
    std::array<Label*, 4> texts_{};
};
