#pragma once
#include "engine/base/Geometry.h"
#include "vuzivu/MCAstar.h"

using vuzivu::Tile;

/// Between tiles (rows counted downward) and pixels of the current map (y up).
int getGridDistance(int x1, int y1, int x2, int y2);  // exactly the eight neighbours are at 1
inline int getGridDistance(Tile a, Tile b) { return getGridDistance(a.x, a.y, b.x, b.y); }
Tile pixelToGrid_22(Vec2 pixel);
Vec2 gridToPixel_22(int tx, int ty);  // the tile's centre
inline Vec2 gridToPixel_22(Tile t) { return gridToPixel_22(t.x, t.y); }
Vec2 getPosByDirAndDis(int tx, int ty, int dir, int distance);
int getDiretionByGrid(Tile from, Tile to);  // 0 up, clockwise
int getDirectionByPixel(Vec2 from, Vec2 to);
