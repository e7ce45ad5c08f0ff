/*
 * Converts between pixels, whose y grows upward, and tiles, whose rows count downward from the top
 * of the current map, and turns differences into one of eight directions.
 */
#include "gamecore/scene/map/Coordinate.h"

#include "gamecore/GameGlobal.h"

static constexpr float kWidth = MapRecord::TILE_WIDTH, kHeight = MapRecord::TILE_HEIGHT;

int getGridDistance(int x1, int y1, int x2, int y2) { return std::max(std::abs(x1 - x2), std::abs(y1 - y2)); }

Tile pixelToGrid_22(Vec2 p) {
    // Rounded down, not cut off: x −1 belongs to column −1, not 0.
    return {int(std::floor(p.x / kWidth)), int(std::floor((float(GameGlobal().map.height) - p.y) / kHeight))};
}
Vec2 gridToPixel_22(int tx, int ty) {
    return {(float(tx) + 0.5f) * kWidth, float(GameGlobal().map.height) - (float(ty) + 0.5f) * kHeight};
}
Vec2 getPosByDirAndDis(int tx, int ty, int dir, int distance) {
    return gridToPixel_22(tx + DIR_OFFSET1_X[dir & 7] * distance, ty + DIR_OFFSET1_Y[dir & 7] * distance);
}

static int direction(float right, float up) {
    if (right == 0 && up == 0) return 4;
    // Eighths of a turn, clockwise from up: straight left gives −2, and adding 8 makes it 6 before
    // the mask.
    return int(std::lround(std::atan2(right, up) / 0.78539816f) + 8) & 7;
}
int getDiretionByGrid(Tile from, Tile to) { return direction(float(to.x - from.x), float(from.y - to.y)); }
int getDirectionByPixel(Vec2 from, Vec2 to) {
    // a tile is twice as wide as it is high, and yet a square of ground
    return direction((to.x - from.x) / kWidth, (to.y - from.y) / kHeight);
}
