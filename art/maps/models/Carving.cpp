/*
 * Turns signs of a brush typeface into geometry or paint. FreeType draws a sign into a square grid
 * of bytes, from 0 for bare to 255 for covered, and the three public functions read that grid: one
 * raises boxes where it is bare, one lays patches where it is inked, one looks up single points.
 * Drawing changes the size and the glyph slot of faces that the whole process shares, so inkAt
 * draws under its lock.
 */
#include "art/maps/models/Carving.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <filesystem>
#include <map>
#include <mutex>
#include <stdexcept>
#include <vector>

#include "art/common/Sun.h"

namespace art {
namespace {

constexpr float deep = 0.02f;  // enough for a shadow

/// The slices of the brush face; each has other signs.
const std::vector<FT_Face>& slices() {
    // Filled once, on first use; the library and its faces stay open until the process ends. If
    // FreeType does not start, the list stays empty and inkOf throws for whatever sign it is
    // given.
    static const std::vector<FT_Face> all = [] {
        std::vector<FT_Face> faces;
        FT_Library library;
        if (FT_Init_FreeType(&library)) return faces;
        for (const auto& entry : std::filesystem::directory_iterator(ART_PACKAGES "/ma-shan-zheng/files"))
            if (FT_Face face;
                entry.path().extension() == ".woff" && !FT_New_Face(library, entry.path().c_str(), 0, &face))
                faces.push_back(face);
        return faces;
    }();
    return all;
}

/// How much a sign covers of each cell of its square, row by row.
std::vector<uint8_t> inkOf(char32_t sign, int cells) {
    for (const FT_Face face : slices()) {
        const FT_UInt index = FT_Get_Char_Index(face, sign);
        // Index 0 means that this face lacks the sign. FreeType returns 0 for success, so a
        // failure also moves on to the next face. A grid of 56 cells asks for 60 pixels.
        if (!index || FT_Set_Pixel_Sizes(face, 0, FT_UInt(cells * 15 / 14)) ||
            FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING))
            continue;
        // a chisel is broader than the tip of a brush
        FT_Outline_Embolden(&face->glyph->outline, 80 * cells / 56);
        if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) continue;
        const FT_Bitmap& ink = face->glyph->bitmap;
        // Centred by its ink, not by the font's baseline. A sign larger than the grid gets a
        // negative offset and is clipped: 60 rows in 56 cells give top -2, so rows 2 to 57 are
        // kept.
        const int wide = int(ink.width), high = int(ink.rows), left = (cells - wide) / 2, top = (cells - high) / 2;
        std::vector<uint8_t> all(size_t(cells) * cells);
        for (int y = std::max(0, -top); y < std::min(high, cells - top); ++y)
            for (int x = std::max(0, -left); x < std::min(wide, cells - left); ++x)
                all[size_t(top + y) * cells + left + x] = ink.buffer[y * ink.pitch + x];
        return all;
    }
    throw std::runtime_error("the brush face lacks sign " + std::to_string(uint32_t(sign)));
}

}  // namespace

void carvedSlab(Mesh& mesh, Vec low, Vec high, const std::u32string& text, const Skin& skin, const Skin& ground) {
    const float back = high.z - deep;
    mesh.box(low, {high.x, high.y, back}, ground);
    const int columns = 1 + int(std::count(text.begin(), text.end(), U' '));
    const float room = (high.x - low.x) / float(columns);
    // "A B C" has 3 columns and 5 characters, and 3 * 2 - 1 = 5, so its signs go from left to
    // right.
    const bool isRow = size_t(columns) * 2 - 1 == text.size();  // one sign in each column: it is read as a line
    size_t first = 0;
    for (int column = 0; column < columns; ++column) {
        const size_t end = std::min(text.find(U' ', first), text.size());
        const float tall = (high.y - low.y) / float(end - first), wide = std::min(room, tall * viewer.z);
        const int fine = tall > 1.2f ? 168 : 56;  // cells along each side of a sign; one shows on the largest
        const float right = high.x - room * float(isRow ? columns - 1 - column : column),
                    left = right - (room + wide) / 2;
        mesh.box({right - room, low.y, back}, {left, high.y, high.z}, skin);
        mesh.box({left + wide, low.y, back}, {right, high.y, high.z}, skin);
        for (size_t i = first; i < end; ++i) {
            const std::vector<uint8_t> ink = inkOf(text[i], fine);
            const float top = high.y - tall * float(i - first);
            for (int y = 0; y < fine; ++y) {
                const auto isInked = [&](int x) { return ink[size_t(y) * fine + x] > 127; };
                for (int x = 0, to; x < fine; x = to) {  // what is left standing between the strokes
                    const bool isCut = isInked(x);
                    // Equal neighbours merge into one run, so a bare row costs one box instead of
                    // 56 or 168. This stands before the `continue` because the outer loop steps on
                    // by `to`.
                    for (to = x + 1; to < fine && isInked(to) == isCut;) ++to;
                    if (isCut) continue;
                    mesh.box({left + wide * float(x) / float(fine), top - tall * float(y + 1) / float(fine), back},
                             {left + wide * float(to) / float(fine), top - tall * float(y) / float(fine), high.z},
                             skin);
                }
            }
        }
        first = end + 1;
    }
}

void signOnCloth(Mesh& mesh, char32_t sign, const std::function<Vec(float, float)>& at, const Skin& skin) {
    constexpr int fine = 72;
    const std::vector<uint8_t> ink = inkOf(sign, fine);
    const auto isInked = [&](int x, int y) { return ink[size_t(y) * fine + x] > 127; };
    for (int y = 0; y < fine; ++y)
        for (int x = 0, to; x < fine; x = to) {
            // A patch gets another part for each full 8 cells of its length, so that long strokes
            // bend with the cloth: 20 cells make 3 parts.
            for (to = x + 1; to < fine && isInked(to, y) == isInked(x, y);) ++to;
            if (isInked(x, y))
                mesh.sheet(
                    1 + (to - x) / 8, 1,
                    [&](float u, float t) {
                        return at(std::lerp(float(x), float(to), u) / fine, (float(y) + t) / fine);
                    },
                    skin);
        }
}

float inkAt(char32_t sign, float x, float y) {
    constexpr int cells = 320;
    static std::mutex door;  // slices of a map are painted side by side
    static std::map<char32_t, std::vector<uint8_t>> known;
    static thread_local std::pair<char32_t, const std::vector<uint8_t>*> last;
    // A thread that stays with one sign skips the lock. Its pointer holds while others add signs,
    // as entries of a map do not move and none is removed here. If inkOf throws, the entry stays
    // empty and the next call tries again.
    if (last.first != sign) {
        const std::lock_guard lock(door);
        auto& ink = known[sign];
        if (ink.empty()) ink = inkOf(sign, cells);
        last = {sign, &ink};
    }
    const int cx = int(x * cells), cy = int(y * cells);
    return x < 0 || y < 0 || cx >= cells || cy >= cells ? 0 : float((*last.second)[size_t(cy) * cells + cx]) / 255;
}

}  // namespace art
