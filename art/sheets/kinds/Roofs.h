#pragma once

typedef struct _cairo cairo_t;

/// Outlines of buildings, for whoever paints a land.
namespace art::look {
/// Upswept roofs in tiers on a pillared base, its foot in the middle of (x, y); filled at once.
void tower(cairo_t* cairo, float x, float y, float width, int tiers);
/// A path: an upswept roof, its eaves' middle at (x, y).
void roofAt(cairo_t* cairo, float x, float y, float width, float height);
}  // namespace art::look
