/*
 * Turns numbers, texts and points into the forms that widgets show or place. The functions keep no
 * state and do not depend on each other, except that the design offset reads the current screen
 * size.
 */
#include "gamecore/common/rules/Measures.h"

#include <numbers>

#include "engine/app/Screen.h"

namespace GameUtil {

static constexpr int64_t kWan = 10000, kYi = 100000000;

std::string expToOther(int64_t n) {
    // What is left below one 万 is dropped: 123456789 gives 1亿2345万, and 100009999 gives just 1亿.
    if (n >= kYi)
        return std::to_string(n / kYi) + "亿" + (n % kYi >= kWan ? std::to_string(n % kYi / kWan) + "万" : "");
    return n >= kWan ? std::to_string(n / kWan) + "万" : std::to_string(n);
}

bool isStrNum(std::string_view text) { return !text.empty() && text.find_first_not_of("0123456789") == text.npos; }

int getMaxNum(double n) {
    int digits = 1;
    // Dividing until less than 10 is left counts the digits without a text: 1000 takes three
    // divisions and gives 4, while 0.5 takes none and gives 1.
    for (n = std::abs(n); n >= 10; n /= 10) ++digits;
    return digits;
}

int calStrTotalByte(std::string_view text, bool wideAsOne) {
    int sum = 0;
    for (const char c : text) {
        const uint8_t b = uint8_t(c);
        // The first byte of a UTF-8 character tells its length. Following bytes, 128 to 191, match
        // no branch and add nothing, so "区a" counts 3 + 1, or 1 + 1 with wideAsOne.
        if (b >= 1 && b <= 127) sum += 1;
        else if (b >= 192 && b <= 223) sum += 2;
        else if (b >= 224 && b <= 239) sum += wideAsOne ? 1 : 3;
        else if (b >= 240 && b <= 247) sum += 4;
    }
    return sum;
}

Vec2 getOffsetByScale() {
    const Size visible = Screen::size(), design = Screen::kDesign;
    const float sx = visible.width / design.width, sy = visible.height / design.height;
    return Vec2{(1 - std::min(sx, sy)) * design.width, (1 - sy) * design.height} / 2;
}

float calculateRotateAngle(Vec2 from, Vec2 to, float offset) {
    // With x before y, atan2 measures from straight up: a target to the right gives 90, one to the
    // left gives -90 and becomes 270 below. The offset is added after that, so the sum may pass
    // 360.
    const float degrees = std::atan2(to.x - from.x, to.y - from.y) * 180 / std::numbers::pi_v<float>;
    return (degrees < 0 ? degrees + 360 : degrees) + offset;
}

std::array<Vec2, 360> getCirclePosTbl(float radius) {
    std::array<Vec2, 360> points;
    for (size_t i = 0; i < points.size(); ++i) {
        // The minus sign makes the index run clockwise: point 90 is the lowest, at (0, -radius).
        const float angle = -float(i) * std::numbers::pi_v<float> / 180;
        points[i] = {1.8f * radius * std::cos(angle), radius * std::sin(angle)};
    }
    return points;
}

}  // namespace GameUtil
