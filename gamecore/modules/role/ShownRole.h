#pragma once
#include <memory>

#include "gamecore/modules/role/RoleModel.h"

/// Whose character a page shows: the own one as it is now, or somebody else's as the server told it.
class ShownRole {
public:
    using Other = std::shared_ptr<const m_role2_getroleattr_toc>;
    explicit ShownRole(Other other = {}) : other_(std::move(other)) {}

    bool isOwn() const { return !other_; }
    const Other& getOther() const { return other_; }
    const p_role_base& base() const { return other_ ? other_->role_base : myRole().base; }
    const p_role_attr& attr() const { return other_ ? other_->role_info : myRole().attr; }
    const p_role_fight& fight() const { return other_ ? other_->role_fight : myRole().fight; }
    const p_skin& skin() const;  // the own one as the map has it

    /// Of the systems that advance: their order, 0 while closed, and how many of its skills are active.
    int getOrder(int system) const;
    int countSkills(int system) const;

private:
    Other other_;
};
