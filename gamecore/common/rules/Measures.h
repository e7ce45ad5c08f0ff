#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <string_view>

#include "gamecore/ui/Theme.h"

/// Small readings of numbers, texts and places that many features share.
namespace GameUtil {

std::string expToOther(int64_t n);  // 9999, 1万, 1亿2345万
bool isStrNum(std::string_view text);
int getMaxNum(double n);  // digits of the whole part
inline Color getColorByCompValue(int64_t need, int64_t have, Color ok = ui::color::white, Color lack = ui::color::red) {
    return have < need ? lack : ok;
}
/// The character budget of typed texts: bytes, or with `wideAsOne` a Chinese character counts one.
int calStrTotalByte(std::string_view text, bool wideAsOne = false);
inline const char* getAttackName(int category) {
    constexpr const char* kNames[] = {"", "攻击", "魔法", "道术"};
    return kNames[category >= 1 && category <= 3 ? category : 0];
}

/// How far the 960 × 640 design lies inside the visible area.
Vec2 getOffsetByScale();
/// From one point to another, in degrees clockwise from straight up.
float calculateRotateAngle(Vec2 from, Vec2 to, float offset = 0);
/// By degree, clockwise from the rightmost point: an ellipse 1.8 times as wide as high.
std::array<Vec2, 360> getCirclePosTbl(float radius);

}  // namespace GameUtil
