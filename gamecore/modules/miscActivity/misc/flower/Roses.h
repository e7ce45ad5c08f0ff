#pragma once

/// What is given at the fair, by its item.
namespace Roses {
inline constexpr int kKinds[] = {20503001, 20503002, 20503003};  // 9, 99 and 999 of them
}
