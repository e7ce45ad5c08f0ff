#pragma once
#include "engine/app/Screen.h"

/// The visible area in design points and its places.
namespace VisibleRect {
inline Rect getVisibleRect() { return {0, 0, Screen::size().width, Screen::size().height}; }
inline Vec2 center() { return getVisibleRect().center(); }
inline Vec2 leftTop() { return {0, Screen::size().height}; }
inline Vec2 rightTop() { return {Screen::size().width, Screen::size().height}; }
}  // namespace VisibleRect
