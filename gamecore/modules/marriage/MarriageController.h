#pragma once

/// What several windows of the marriage do.
namespace MarriageController {
void m_marriage_info_tos();  // the record anew
/// "是否使用飞鞋传送至婚使处？" The window that is open goes when he sets out.
void goToEnvoy(bool nearest = true);  // false: to the one in the city, wherever he is
void giveFlowers();                   // to the other one
}  // namespace MarriageController
