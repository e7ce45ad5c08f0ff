#include "art/maps/models/Carving.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <filesystem>
#include <stdexcept>
#include <vector>

#include "art/common/Sun.h"

namespace art {
namespace {

constexpr int fine = 56;       // cells along each side of a sign
constexpr float deep = 0.02f;  // enough for a shadow

/// The slices of the brush face; each has other signs.
const std::vector<FT_Face>& slices() {
    static const std::vector<FT_Face> all = [] {
        std::vector<FT_Face> faces;
        FT_Library library;
        if (FT_Init_FreeType(&library)) return faces;
        for (const auto& entry : std::filesystem::directory_iterator(ART_PACKAGES "/ma-shan-zheng/files"))
            if (FT_Face face; entry.path().extension() == ".woff" &&
                              !FT_New_Face(library, entry.path().c_str(), 0, &face) &&
                              !FT_Set_Pixel_Sizes(face, 0, fine * 15 / 14))
                faces.push_back(face);
        return faces;
    }();
    return all;
}

/// Which cells of its square a sign takes up, row by row.
std::vector<bool> cellsOf(char32_t sign) {
    for (const FT_Face face : slices()) {
        const FT_UInt index = FT_Get_Char_Index(face, sign);
        if (!index || FT_Load_Glyph(face, index, FT_LOAD_NO_HINTING)) continue;
        FT_Outline_Embolden(&face->glyph->outline, 80);  // a chisel is broader than the tip of a brush
        if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL)) continue;
        const FT_Bitmap& ink = face->glyph->bitmap;
        const int wide = int(ink.width), high = int(ink.rows), left = (fine - wide) / 2, top = (fine - high) / 2;
        std::vector<bool> cells(size_t(fine) * fine);
        for (int y = std::max(0, -top); y < std::min(high, fine - top); ++y)
            for (int x = std::max(0, -left); x < std::min(wide, fine - left); ++x)
                cells[size_t(top + y) * fine + left + x] = ink.buffer[y * ink.pitch + x] > 127;
        return cells;
    }
    throw std::runtime_error("the brush face lacks sign " + std::to_string(uint32_t(sign)));
}

}  // namespace

void carvedSlab(Mesh& mesh, Vec low, Vec high, const std::u32string& text, const Skin& skin, const Skin& ground) {
    const float back = high.z - deep;
    mesh.box(low, {high.x, high.y, back}, ground);
    const int columns = 1 + int(std::count(text.begin(), text.end(), U' '));
    const float room = (high.x - low.x) / float(columns);
    size_t first = 0;
    for (int column = 0; column < columns; ++column) {
        const size_t end = std::min(text.find(U' ', first), text.size());
        const float tall = (high.y - low.y) / float(end - first), wide = std::min(room, tall * viewer.z);
        const float right = high.x - room * float(column), left = right - (room + wide) / 2;
        mesh.box({right - room, low.y, back}, {left, high.y, high.z}, skin);
        mesh.box({left + wide, low.y, back}, {right, high.y, high.z}, skin);
        for (size_t i = first; i < end; ++i) {
            const std::vector<bool> cells = cellsOf(text[i]);
            const float top = high.y - tall * float(i - first);
            for (int y = 0; y < fine; ++y)
                for (int x = 0, to; x < fine; x = to) {  // what is left standing between the strokes
                    const bool isCut = cells[size_t(y) * fine + x];
                    for (to = x + 1; to < fine && cells[size_t(y) * fine + to] == isCut;) ++to;
                    if (isCut) continue;
                    mesh.box({left + wide * float(x) / fine, top - tall * float(y + 1) / fine, back},
                             {left + wide * float(to) / fine, top - tall * float(y) / fine, high.z}, skin);
                }
        }
        first = end + 1;
    }
}

}  // namespace art
