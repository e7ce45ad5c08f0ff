/*
 * Writes TrueType and OpenType files byte by byte, with FreeType only as the reader. joinTitleFont
 * merges the fonts of a folder into one, rebuilds a few signs from strokes of others and makes the
 * tables itself; extractFace copies the tables of one face out of a collection. Both hand their
 * tables to fontFile, which adds the directory. Shapes pass through readOutline in either case,
 * whether they come from a face or from joinStrokes. A face holds just one loaded glyph at a time,
 * so strokes have to be copied before the next is loaded.
 */
#include "art/sheets/fonts/TitleFont.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include FT_TRUETYPE_TABLES_H

#include <algorithm>
#include <filesystem>
#include <map>
#include <type_traits>
#include <vector>

#include "art/common/Work.h"

namespace art {
namespace {

/// Big-endian bytes, as font files have them.
struct Bytes {
    std::string data;
    // Keeps the low eight bits, so negative numbers come out as two's complement. Returning itself
    // lets calls be chained in the order of a table's fields.
    Bytes& u8(int v) { return data += char(v), *this; }
    Bytes& u16(int v) { return u8(v >> 8).u8(v); }
    Bytes& u32(uint32_t v) { return u16(int(v >> 16)).u16(int(v & 0xffff)); }
    // Rounds up to a multiple of four: 5 bytes become 8, while 8 stay 8.
    void pad() { data.resize((data.size() + 3) & ~size_t(3)); }
};

// The outline is a finished entry of the glyf table; it is empty for signs without a shape, such
// as a blank, which still have an advance.
struct Glyph {
    std::string outline;
    int advance = 0, left = 0;
    FT_BBox box{};
    int points = 0, contours = 0;
};

// Lays out a simple glyph as the format orders it: contour count, box, last point of each contour,
// length of the instructions, flags, then all x steps and all y steps. The steps go into separate
// buffers because their bytes may only follow once the flags are complete.
Glyph readOutline(const FT_Outline& outline, int advance) {
    Glyph glyph;
    glyph.advance = advance;
    glyph.points = outline.n_points, glyph.contours = outline.n_contours;
    if (outline.n_points == 0) return glyph;
    FT_Outline_Get_CBox(&outline, &glyph.box);
    glyph.left = int(glyph.box.xMin);
    Bytes out, xs, ys;
    out.u16(outline.n_contours);
    for (const FT_Pos edge : {glyph.box.xMin, glyph.box.yMin, glyph.box.xMax, glyph.box.yMax}) out.u16(int(edge));
    for (int i = 0; i < outline.n_contours; ++i) out.u16(outline.contours[i]);
    out.u16(0);  // no instructions
    // Points are stored as differences from the one before, the first as a difference from the
    // origin.
    FT_Vector last{0, 0};
    // Writes one difference in the shortest form and returns its flag bits. For x, 0 writes
    // nothing and gives 16; 100 writes one byte and gives 2 + 16 = 18; -100 writes the same byte
    // with 2 alone; 300 takes two bytes and gives 0. For y the bits are 4 and 32.
    const auto step = [&](Bytes& to, int delta, int isShort, int isSame) {
        if (delta == 0) return isSame;
        if (std::abs(delta) > 255) return to.u16(delta), 0;
        to.u8(std::abs(delta));
        return isShort | (delta > 0 ? isSame : 0);
    };
    for (int i = 0; i < outline.n_points; ++i) {
        const FT_Vector at = outline.points[i];
        const int x = step(xs, int(at.x - last.x), 2, 16), y = step(ys, int(at.y - last.y), 4, 32);
        // Bit 0 of FreeType's tag marks a point on the curve, as bit 0 of the flag does in the
        // file.
        out.u8((outline.tags[i] & 1) | x | y);
        last = at;
    }
    glyph.outline = out.data + xs.data + ys.data;
    return glyph;
}

Glyph readGlyph(FT_Face face, FT_UInt index) {
    // Unscaled, the numbers stay in font units, which is what the tables store. A glyph that
    // cannot be loaded becomes an empty one.
    if (FT_Load_Glyph(face, index, FT_LOAD_NO_SCALE)) return {};
    return readOutline(face->glyph->outline, int(face->glyph->metrics.horiAdvance));
}

/// One closed line of a sign. Points keep their kind.
struct Stroke {
    std::vector<FT_Vector> points;
    // One tag byte for each point, in the same order; the two must stay equally long.
    std::string kinds;

    // Stretches the stroke to fill the box, each axis by itself, so its proportions may change. A
    // point at x = 150 in a stroke from 100 to 200 goes into 448 to 582 as 448 + 50 * 134 / 100 =
    // 515. The stroke needs some width and height, as both are divisors. With the corners of the
    // box in order nothing is mirrored, so inner contours keep their turn and remain holes.
    void fit(const FT_BBox& into) {
        const auto [left, right] = std::ranges::minmax(points, {}, &FT_Vector::x);
        const auto [low, high] = std::ranges::minmax(points, {}, &FT_Vector::y);
        const FT_Pos x = left.x, wide = right.x - x, y = low.y, tall = high.y - y;
        for (FT_Vector& point : points)
            point = {into.xMin + (point.x - x) * (into.xMax - into.xMin) / wide,
                     into.yMin + (point.y - y) * (into.yMax - into.yMin) / tall};
    }
};

/// The brush writes 料 as 科 and 商 with 古 inside, its 4 reads as a 9, its I as a J, its 1 as a line. They are put
/// together anew from strokes of its other signs.
struct Loan {
    // The stroke is the number of a contour in the lending sign, from 0; the place is xMin, yMin,
    // xMax, yMax in font units.
    char32_t sign, from;
    int stroke;
    FT_BBox place;
};
// The strokes are lent from the signs as the files have them, not as rebuilt here. So 料 can lend
// to itself, and 4 gets its upright from the old 1 although 1 is replaced too.
constexpr Loan kLoans[] = {
    {U'料', U'料', 0, {448, 437, 582, 526}},  {U'料', U'料', 2, {540, 563, 662, 680}},
    {U'料', U'料', 4, {367, -109, 957, 814}}, {U'料', U'粮', 4, {40, -60, 448, 750}},
    {U'商', U'六', 2, {85, 565, 915, 835}},   {U'商', U'兰', 2, {300, 480, 420, 590}},
    {U'商', U'六', 1, {500, 470, 655, 640}},  {U'商', U'同', 3, {160, -20, 280, 440}},
    {U'商', U'同', 4, {270, -115, 850, 505}}, {U'商', U'六', 1, {328, 225, 460, 388}},
    {U'商', U'六', 0, {536, 235, 660, 384}},  {U'商', U'同', 0, {360, 40, 630, 247}},
    {U'商', U'同', 1, {420, 100, 527, 202}},  {U'4', U'丿', 0, {12, 185, 290, 790}},
    {U'4', U'-', 0, {15, 172, 436, 284}},     {U'4', U'1', 0, {222, -15, 372, 520}},
    {U'1', U'1', 0, {58, -5, 205, 775}},      {U'1', U'/', 0, {2, 565, 150, 745}},
    {U'I', U'1', 0, {72, -5, 222, 775}},
};

// An outline keeps all points in one row and gives the index of the last one for each contour, so
// the position runs on from contour to contour. The points are copied because the face reuses
// their memory.
std::vector<Stroke> readStrokes(const FT_Outline& outline) {
    std::vector<Stroke> strokes;
    for (int i = 0, at = 0; i < outline.n_contours; ++i) {
        Stroke& stroke = strokes.emplace_back();
        for (; at <= int(outline.contours[i]); ++at)
            stroke.points.push_back(outline.points[at]), stroke.kinds += char(outline.tags[at]);
    }
    return strokes;
}

Glyph joinStrokes(const std::vector<Stroke>& strokes, int advance) {
    std::vector<FT_Vector> points;
    std::string kinds;
    // Takes the element type from FreeType's own declaration, which is not the same in all its
    // releases.
    std::vector<std::remove_pointer_t<decltype(FT_Outline::contours)>> ends;
    for (const Stroke& stroke : strokes) {
        points.insert(points.end(), stroke.points.begin(), stroke.points.end());
        kinds += stroke.kinds;
        ends.push_back(decltype(ends)::value_type(points.size() - 1));
    }
    // Only borrows the vectors above. That is enough, as readOutline turns them into bytes before
    // they go.
    FT_Outline outline{};
    outline.n_contours = decltype(outline.n_contours)(ends.size());
    outline.n_points = decltype(outline.n_points)(points.size());
    outline.points = points.data(), outline.contours = ends.data();
    outline.tags = reinterpret_cast<decltype(outline.tags)>(kinds.data());
    return readOutline(outline, advance);
}

// Puts the header and the directory before the tables. The directory has to be sorted by tag,
// which the map does by itself.
std::string fontFile(std::map<std::string, std::string> tables, uint32_t kind) {
    const auto sum = [](std::string_view bytes) {
        uint32_t total = 0;
        // Adds the bytes as big-endian 32-bit words. Missing bytes at the end count as zero, so
        // the sum equals that of the padded table.
        for (size_t i = 0; i < bytes.size(); ++i) total += uint32_t(uint8_t(bytes[i])) << (24 - 8 * (i & 3));
        return total;
    };
    // The largest power of two within the number of tables, for the search fields of the header: 9
    // tables give log 3, then 16 << 3 = 128 and (9 - 8) * 16 = 16.
    int log = 0;
    while ((2 << log) <= int(tables.size())) ++log;
    Bytes head, body;
    head.u32(kind).u16(int(tables.size())).u16(16 << log).u16(log).u16((int(tables.size()) - (1 << log)) * 16);
    // The header has 12 bytes and each directory entry 16, always a multiple of four, so padded
    // tables begin on such a boundary too.
    size_t offset = 12 + 16 * tables.size();
    for (const auto& [name, data] : tables) {
        head.data += name;
        // The directory names the length without the padding.
        head.u32(sum(data)).u32(uint32_t(offset + body.data.size())).u32(uint32_t(data.size()));
        body.data += data;
        body.pad();
    }
    return head.data + body.data;
}

}  // namespace

bool joinTitleFont(const std::string& folder, const std::string& target) {
    FT_Library library;
    if (FT_Init_FreeType(&library)) return false;
    std::vector<std::string> files;
    std::error_code none;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (entry.path().extension() == ".woff") files.push_back(entry.path().string());
    // The first file that has a sign provides it, so the order must not depend on how the folder
    // is listed.
    std::sort(files.begin(), files.end());

    std::map<char32_t, Glyph> glyphs;
    std::map<char32_t, std::vector<Stroke>> lenders;
    // Makes an empty entry for each lending sign, by which the loop below knows whose strokes to
    // keep.
    for (const Loan& loan : kLoans) lenders[loan.from];
    int em = 0, ascent = 0, descent = 0;
    for (const std::string& file : files) {
        FT_Face face;
        if (FT_New_Face(library, file.c_str(), 0, &face)) continue;
        // The last font opened sets the measures for the whole. Outlines are taken over unscaled,
        // which relies on all files having the same em.
        em = face->units_per_EM, ascent = face->ascender, descent = face->descender;
        FT_UInt index = 0;
        for (FT_ULong code = FT_Get_First_Char(face, &index); index; code = FT_Get_Next_Char(face, code, &index))
            if (!glyphs.contains(char32_t(code))) {
                glyphs[char32_t(code)] = readGlyph(face, index);
                // The slot still holds the outline that readGlyph has just loaded.
                if (const auto it = lenders.find(char32_t(code)); it != lenders.end())
                    it->second = readStrokes(face->glyph->outline);
            }
        FT_Done_Face(face);
    }
    std::map<char32_t, std::vector<Stroke>> anew;
    for (const auto& [sign, from, index, place] : kLoans)
        if (size_t(index) < lenders[from].size()) {
            anew[sign].push_back(lenders[from][size_t(index)]);
            anew[sign].back().fit(place);
        }
    // A rebuilt sign keeps the advance of the old one, so the spacing of text does not change.
    for (const auto& [sign, strokes] : anew) glyphs[sign] = joinStrokes(strokes, glyphs[sign].advance);
    for (char32_t code = '!'; code <= '~'; ++code) glyphs[code].advance += em / 25;  // else outlined ones touch
    FT_Done_FreeType(library);
    // Glyph numbers have 16 bits, and one more is needed for the missing glyph. Too few signs, as
    // from an empty or absent folder, give no font.
    if (glyphs.size() < 2000 || glyphs.size() > 65000) return false;

    // The three per-glyph tables grow together: the map's order gives the numbers from 1 on, and
    // position n in loca and hmtx must belong to the number n that cmap names.
    Bytes glyf, loca, hmtx, cmap;
    int widest = 0, points = 0, contours = 0, number = 1;
    // Each entry is the start of a glyph and the end of the one before, so there is one more than
    // there are glyphs.
    loca.u32(0).u32(0);  // glyph 0, the missing one, is empty
    hmtx.u16(em).u16(0);
    cmap.u16(0).u16(1).u16(3).u16(10).u32(12);
    // Format 12 holds 32-bit codes, so signs beyond the first 65536 fit too. Each sign is a group
    // of its own with 12 bytes, and the groups must ascend, as the map's keys do.
    cmap.u16(12).u16(0).u32(uint32_t(16 + 12 * glyphs.size())).u32(0).u32(uint32_t(glyphs.size()));
    for (const auto& [code, glyph] : glyphs) {
        glyf.data += glyph.outline;
        glyf.pad();
        loca.u32(uint32_t(glyf.data.size()));
        hmtx.u16(glyph.advance).u16(glyph.left);
        cmap.u32(code).u32(code).u32(uint32_t(number++));
        widest = std::max(widest, glyph.advance);
        points = std::max(points, glyph.points), contours = std::max(contours, glyph.contours);
    }
    Bytes head, hhea, maxp, name, post;
    // The two dates are left at zero, so the same sources give the same bytes whenever they are
    // joined.
    head.u32(0x10000).u32(0x10000).u32(0).u32(0x5f0f3cf5).u16(3).u16(em).u32(0).u32(0).u32(0).u32(0);
    // The 1 before the last field says that loca has 32-bit offsets, as written above.
    head.u16(0).u16(descent).u16(em).u16(ascent).u16(0).u16(8).u16(2).u16(1).u16(0);
    hhea.u32(0x10000).u16(ascent).u16(descent).u16(0).u16(widest);
    // The fourth of these is the rise of the caret; with a run of 0 it stands upright.
    for (int i = 0; i < 11; ++i) hhea.u16(i == 3 ? 1 : 0);
    // By now number has passed the last sign and equals the count of glyphs with the missing one.
    // Here it says that each of them has its own pair in hmtx.
    hhea.u16(number);
    maxp.u32(0x10000).u16(number).u16(points).u16(contours);
    for (const int value : {0, 0, 2, 0, 0, 0, 0, 0, 0, 0, 0}) maxp.u16(value);
    const std::string family = "Title";
    // The texts begin behind 6 bytes of header and four records of 12, at 54. Their offsets count
    // from there: "Title" takes 10 bytes, so "Regular" starts at 10 and the next at 24.
    name.u16(0).u16(4).u16(6 + 4 * 12);
    Bytes text;
    for (const int id : {1, 2, 4, 6}) {
        const std::string value = id == 2 ? "Regular" : family;
        name.u16(3).u16(1).u16(0x409).u16(id).u16(int(value.size()) * 2).u16(int(text.data.size()));
        // Two bytes a letter, as this platform's names are UTF-16; that works for plain ASCII like
        // these.
        for (const char c : value) text.u16(c);
    }
    name.data += text.data;
    // Version 3 carries no glyph names.
    post.u32(0x30000).u32(0).u32(0).u32(0).u32(0).u32(0).u32(0).u32(0);
    return writeIfChanged(target, fontFile({{"cmap", cmap.data},
                                            {"glyf", glyf.data},
                                            {"head", head.data},
                                            {"hhea", hhea.data},
                                            {"hmtx", hmtx.data},
                                            {"loca", loca.data},
                                            {"maxp", maxp.data},
                                            {"name", name.data},
                                            {"post", post.data}},
                                           0x10000));
}

bool extractFace(const std::string& collection, const std::string& family, const std::string& target) {
    FT_Library library;
    if (FT_Init_FreeType(&library)) return false;
    bool done = false;
    // The number of faces is known only once one is open, so the loop starts with a count of 1 and
    // corrects it inside. A plain font file works as a collection of one.
    for (int i = 0, count = 1; i < count && !done; ++i) {
        FT_Face face;
        if (FT_New_Face(library, collection.c_str(), i, &face)) break;
        count = int(face->num_faces);
        if (face->family_name && family == face->family_name) {
            std::map<std::string, std::string> tables;
            FT_ULong tableCount = 0;
            // Asked without a tag, FreeType returns the number of tables in place of a length.
            FT_Sfnt_Table_Info(face, 0, nullptr, &tableCount);
            for (FT_UInt t = 0; t < tableCount; ++t) {
                FT_ULong tag = 0, length = 0;
                if (FT_Sfnt_Table_Info(face, t, &tag, &length)) continue;
                std::string data(length, '\0');
                FT_Load_Sfnt_Table(face, tag, 0, reinterpret_cast<FT_Byte*>(data.data()), &length);
                Bytes name;
                // Turns the tag back into its four letters, the form in which fontFile writes the
                // names.
                name.u32(uint32_t(tag));
                tables[name.data] = std::move(data);
            }
            // The blank belongs to the tag. Fonts with CFF outlines begin with the letters OTTO,
            // those with TrueType outlines with 0x10000. This has to be asked before the tables
            // are moved away.
            const uint32_t kind = tables.contains("CFF ") ? 0x4f54544f : 0x10000;
            done = !tables.empty() && writeIfChanged(target, fontFile(std::move(tables), kind));
        }
        FT_Done_Face(face);
    }
    FT_Done_FreeType(library);
    return done;
}

}  // namespace art
