/*
 * Turns attribute values into the text that players read, as a percentage or as a plain number.
 */
#pragma once
#include <cstdint>
#include <string>

#include "gameconfig/propertyName.h"

/// Hundredths of a percent as players read them: 2250 is "22.5%".
inline std::string percentText(int64_t value) {
    std::string text = std::to_string(value / 100);
    // 2205 leaves 5, which becomes ".0" and then "5": "22.05%". A whole percentage gets no point.
    if (const int64_t rest = value % 100) {
        text += '.' + std::to_string(rest / 10);
        if (rest % 10) text += std::to_string(rest % 10);
    }
    return text + '%';
}
inline std::string attrText(const propertyNameRow& name, int64_t value) {
    return name.percent ? percentText(value) : std::to_string(value);
}
