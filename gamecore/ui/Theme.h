#pragma once
#include <algorithm>

#include "engine/base/Geometry.h"

/// The palette of the whole game. A view never writes a colour of its own where a named one fits. Its tones are those
/// of pigments, light enough for brown paper: pure red, green and blue glare there, or sink.
namespace ui {

namespace color {
inline constexpr Color white = Color::hex(0xffffff);
inline constexpr Color def = Color::hex(0xfcfaaf);    // captions and names in windows
inline constexpr Color plain = Color::hex(0xeadfd3);  // running text
inline constexpr Color green = Color::hex(0x6fdc6a);
inline constexpr Color blue = Color::hex(0x7fc4ff);
inline constexpr Color lightBlue = Color::hex(0xb3daff);
inline constexpr Color red = Color::hex(0xff7562);
inline constexpr Color warn = Color::hex(0xdd4562);
inline constexpr Color yellow = Color::hex(0xf4dc5c);
inline constexpr Color gold = Color::hex(0xffdd67);
inline constexpr Color orange = Color::hex(0xffa04a);
inline constexpr Color purple = Color::hex(0xcfa2ff);
inline constexpr Color pink = Color::hex(0xff8cc4);
inline constexpr Color cyan = Color::hex(0x74ebe2);
inline constexpr Color brown = Color::hex(0x683912);  // outline of captions on wood
inline constexpr Color grey = Color::hex(0xb2aa9e);
inline constexpr Color greywhite2 = Color::hex(0xede8e1);
inline constexpr Color black = Color::hex(0x000000);
inline constexpr Color tabOff = Color::hex(0xe6cd9f);  // text on what is not chosen
inline constexpr Color link = Color::hex(0x23f58b);
inline constexpr Color veil{0, 0, 0, 150};     // under a dialog that must be answered
inline constexpr Color behind{8, 4, 2, 115};   // under the topmost window
inline constexpr Color beneath{8, 4, 2, 175};  // on a window that another one lies over: no button there looks ready
}  // namespace color

/// By quality 1–9: white, green, blue, purple, orange, red, cyan, pink, gold.
inline constexpr Color kGoodsColor[] = {Color::hex(0xede8e1), Color::hex(0x69d667), Color::hex(0x70b6ff),
                                        Color::hex(0xcb98ff), Color::hex(0xffa045), Color::hex(0xff7274),
                                        Color::hex(0x6ceaec), Color::hex(0xff8ad6), Color::hex(0xffe352)};
inline constexpr const char* color_names[] = {"白色", "绿色", "蓝色", "紫色", "橙色", "红色", "青色", "粉色", "金色"};

/// Qualities from 10 on are the shining forms of 1–9.
constexpr int getIndexByItemColor(int quality) { return quality < 10 ? quality : quality - 9; }
constexpr Color goodsColor(int quality) {
    const int i = getIndexByItemColor(quality);
    return i >= 1 && i <= 9 ? kGoodsColor[i - 1] : Color{237, 232, 225, 255};
}

}  // namespace ui
