#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/base/Geometry.h"

/// What appears for a moment while a window is open hides neither its words nor its buttons: strength is told above it,
/// notices below its title, gains over whoever grows there, a payment beside the money. All on the screen.
namespace OverWindow {
Rect above();       // between the uppermost window and the screen's edge
float noticeRow();  // middle of the row below its title, where nothing is read there; else along its lower edge
/// The nearest place to `wanted` for the middle of something so large; `taken` stays free, too.
Vec2 freePlace(Size size, Vec2 wanted, const std::vector<Rect>& taken = {});
/// Whether something there would lie on what he reads.
bool covers(Size size, Vec2 middle, const std::vector<Rect>& taken = {});
/// The stage on which a hero, mount or beast is shown there.
struct Shown : Rect {
    Rect figure;        // empty where only its stage is known
    Rect body() const;  // he himself: what has just grown is to be seen
};
std::optional<Shown> figure();
/// Where he reads one of these numbers, as what he owns; small ones stand anywhere.
std::optional<Rect> numbered(const std::vector<int64_t>& numbers);
}  // namespace OverWindow
