#pragma once

/// What `base.status` of the own role tells, as far as somebody minds.
namespace RoleStatus {
constexpr int kDead = 1, kPractising = 6;
}
