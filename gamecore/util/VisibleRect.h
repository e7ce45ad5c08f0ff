#pragma once
#include "engine/app/Screen.h"

/// The visible area in design points and its places.
namespace VisibleRect {
inline Rect getVisibleRect() { return {0, 0, Screen::size().width, Screen::size().height}; }
/// What stays free at the left and right of a phone much longer than 16 : 9, for its round corners and its camera.
inline float side() { return Screen::size().width > Screen::size().height * 1.9f ? 40.f : 0.f; }
inline Vec2 center() { return getVisibleRect().center(); }
inline Vec2 leftTop() { return {0, Screen::size().height}; }
inline Vec2 rightTop() { return {Screen::size().width, Screen::size().height}; }
/// Here panels at the edges reach into the fight.
inline bool isNarrow() { return Screen::size().width < 1100; }
/// Where panels beside the game begin.
inline float panelLeft() { return side() + 8; }
inline float panelRight() { return Screen::size().width - panelLeft(); }
}  // namespace VisibleRect
