/*
 * Draws captions, symbols and packaged pictures with cairo, and notes what it cannot find instead
 * of stopping. `openSupplies` must be done before any thread paints, because the paths and the
 * symbols are read without the lock. Text goes through `letters`, with font faces of each thread's
 * own. Pictures go through `kept`, which shares them among threads, and `takeMissing` tells what
 * was lacking.
 */
#include "art/sheets/paint/Brush.h"

#include <cairo.h>
#include <ft2build.h>
#include <librsvg/rsvg.h>
#include <webp/decode.h>

#include <cmath>
#include <map>
#include <memory>
#include <mutex>
#include <set>

#include "art/common/Work.h"
#include "art/sheets/paint/Signs.h"
#include FT_FREETYPE_H
#include FT_OUTLINE_H

namespace art {
namespace {

Supplies opened;
std::mutex lock;  // guards what follows
std::set<std::string> missed;
std::map<std::string, std::unique_ptr<Picture>> pictures;
std::string symbols;

void miss(const std::string& what) {
    const std::lock_guard guard(lock);
    missed.insert(what);
}

/// A face of its own for every thread: FreeType faces are not shared.
FT_Face face(const std::string& file) {
    thread_local FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    thread_local std::map<std::string, FT_Face> faces;
    // A font that cannot be opened stays in the map as null, so each thread tries and reports it
    // only once.
    const auto [it, isNew] = faces.try_emplace(file, nullptr);
    if (isNew && FT_New_Face(library, file.c_str(), 0, &it->second)) miss("font " + file);
    return it->second;
}

// Carries font units to places on the page. Fonts count y upwards and cairo downwards, hence the
// minus; slant moves a point right by its height, so 0.12 shifts one at 500 by 60 units. `lastX`
// and `lastY` remember where the path stands, which `conic_to` needs.
struct Pen {
    cairo_t* cairo;
    double x, y, scale, slant, lastX = 0, lastY = 0;
    double px(const FT_Vector* p) const { return x + (double(p->x) + slant * double(p->y)) * scale; }
    double py(const FT_Vector* p) const { return y - double(p->y) * scale; }
};

// Adds one glyph to the current path without filling it. The pen is a copy, so each glyph starts
// with its own. Returning 0 tells FreeType to go on.
void outline(FT_Face face, Pen pen) {
    FT_Outline_Funcs funcs{};
    funcs.move_to = [](const FT_Vector* to, void* user) {
        Pen& p = *static_cast<Pen*>(user);
        cairo_move_to(p.cairo, p.lastX = p.px(to), p.lastY = p.py(to));
        return 0;
    };
    funcs.line_to = [](const FT_Vector* to, void* user) {
        Pen& p = *static_cast<Pen*>(user);
        cairo_line_to(p.cairo, p.lastX = p.px(to), p.lastY = p.py(to));
        return 0;
    };
    funcs.conic_to = [](const FT_Vector* by, const FT_Vector* to, void* user) {
        Pen& p = *static_cast<Pen*>(user);
        const double bx = p.px(by), byy = p.py(by), tx = p.px(to), ty = p.py(to);
        // Cairo knows only cubic curves, so each control point is put two thirds of the way from
        // an end to the single one given: from 0 over 30 to 60 gives 20 and 40.
        cairo_curve_to(p.cairo, p.lastX + (bx - p.lastX) * 2 / 3, p.lastY + (byy - p.lastY) * 2 / 3,
                       tx + (bx - tx) * 2 / 3, ty + (byy - ty) * 2 / 3, tx, ty);
        p.lastX = tx, p.lastY = ty;
        return 0;
    };
    funcs.cubic_to = [](const FT_Vector* a, const FT_Vector* b, const FT_Vector* to, void* user) {
        Pen& p = *static_cast<Pen*>(user);
        cairo_curve_to(p.cairo, p.px(a), p.py(a), p.px(b), p.py(b), p.px(to), p.py(to));
        p.lastX = p.px(to), p.lastY = p.py(to);
        return 0;
    };
    FT_Outline_Decompose(&face->glyph->outline, &funcs, &pen);
}

std::u32string decoded(const std::string& utf8) {
    std::u32string result;
    for (size_t i = 0; i < utf8.size();) {
        const auto first = uint8_t(utf8[i++]);
        // The first byte tells how many follow, and the shifted mask keeps its payload: e4 bd a0
        // becomes 0x4f60. A sequence cut short at the end of the text stops there.
        const int more = first < 0x80 ? 0 : first < 0xe0 ? 1 : first < 0xf0 ? 2 : 3;
        char32_t code = more == 0 ? first : first & (0x3f >> more);
        for (int k = 0; k < more && i < utf8.size(); ++k) code = code << 6 | (uint8_t(utf8[i++]) & 0x3f);
        result += code;
    }
    return result;
}

/// Draws a line, unless there is nothing to draw on, and tells its size.
float letters(cairo_t* cairo, const std::string& font, const std::string& utf8, float x, float y, float w, float h,
              float maxSize, double slant) {
    FT_Face f = face(font);
    if (!f) return 0;
    const double em = f->units_per_EM;
    // The first pass measures in font units and remembers glyphs with their places; the second
    // draws them once the scale is known.
    double pen = 0, left = 1e9, right = -1e9, top = -1e9, bottom = 1e9;
    std::vector<std::pair<FT_UInt, double>> line;
    for (const char32_t code : decoded(utf8)) {
        if (code == ' ') {
            pen += em * 0.4;
            continue;
        }
        const FT_UInt index = FT_Get_Char_Index(f, code);
        // A letter the font lacks is left out without a gap and noted with its whole text.
        if (!index) {
            miss("letter " + utf8);
            continue;
        }
        FT_Load_Glyph(f, index, FT_LOAD_NO_SCALE);
        FT_BBox box;
        FT_Outline_Get_CBox(&f->glyph->outline, &box);
        line.emplace_back(index, pen);
        left = std::min(left, pen + double(box.xMin)),
        right = std::max(right, pen + double(box.xMax) + slant * double(box.yMax));
        top = std::max(top, double(box.yMax)), bottom = std::min(bottom, double(box.yMin));
        pen += double(f->glyph->metrics.horiAdvance);
    }
    // Without a glyph, as in a text of spaces, the box has no size to divide by.
    if (line.empty()) return 0;
    // letters of different height must not change the size of a caption
    if (right - left > em * 0.9) top = std::max(top, em * 0.78), bottom = std::min(bottom, -em * 0.06);
    // The tightest of width, height and size limit wins. With 1000 units per em, a text 2000 wide
    // and 840 high in a box of 100 by 50, limit 60, gets 0.05, 0.0595 and 0.06, so its size is 50.
    const double scale = std::min({double(w) / (right - left), double(h) / (top - bottom), double(maxSize) / em});
    const auto size = float(scale * em);
    if (!cairo) return size;
    // Centres the measured box, not the baseline: a top of 780 and a bottom of -60 at scale 0.05
    // put the baseline 18 below the middle.
    const double startX = x + w / 2 - (left + right) / 2 * scale, baseY = y + h / 2 + (top + bottom) / 2 * scale;
    for (const auto& [index, at] : line) {
        // Every load overwrites the face's one glyph slot, so the outlines of the first pass are
        // gone and must be loaded again.
        FT_Load_Glyph(f, index, FT_LOAD_NO_SCALE);
        outline(f, {cairo, startX + at * scale, baseY, scale, slant});
    }
    cairo_fill(cairo);
    return size;
}

std::unique_ptr<Picture> loadWebp(const std::string& path) {
    const std::string bytes = readText(path);
    int w = 0, h = 0;
    uint8_t* data = WebPDecodeRGBA(reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size(), &w, &h);
    if (!data) return nullptr;
    auto picture = std::make_unique<Picture>(w, h);
    std::memcpy(picture->px.data(), data, size_t(w) * h * 4);
    WebPFree(data);
    // without the empty border objects fill their place
    return std::make_unique<Picture>(picture->cut(picture->opaqueBox()));
}

template <class F>
const Picture* kept(const std::string& key, const F& load) {
    {
        const std::lock_guard guard(lock);
        if (const auto it = pictures.find(key); it != pictures.end()) return it->second.get();
    }
    // Loads without the lock so that other threads need not wait. Two may load the same picture;
    // the first one stored stays and the other is dropped. Entries are never removed, so the
    // pointers handed out stay good.
    std::unique_ptr<Picture> picture = load();
    const std::lock_guard guard(lock);
    // Written directly because `miss` would take the lock that is already held. The null is stored
    // too, so a missing picture is not tried again.
    if (!picture) missed.insert(key);
    return pictures.try_emplace(key, std::move(picture)).first->second.get();
}

}  // namespace

void openSupplies(Supplies supplies) {
    opened = std::move(supplies);
    symbols = readText(opened.packages + "/game-icons/icons.json");
    if (symbols.empty()) miss("game-icons/icons.json");
}
const Supplies& supplies() { return opened; }

void brushText(cairo_t* cairo, const std::string& utf8, float x, float y, float w, float h, float maxSize) {
    letters(cairo, opened.brushFont, utf8, x, y, w, h, maxSize, 0);
}
void plainText(cairo_t* cairo, const std::string& utf8, float x, float y, float w, float h, float maxSize,
               double slant) {
    letters(cairo, opened.plainFont, utf8, x, y, w, h, maxSize, slant);
}

// Measures with a slant of 0.12, which widens the text; `plainText` with another slant may arrive
// at another size for the same box.
float plainSize(const std::string& utf8, float w, float h) {
    return letters(nullptr, opened.plainFont, utf8, 0, 0, w, h, 999, 0.12);
}

// `half` runs twice and measures x from the axis: what it draws at 10 lands at axis - 10, then at
// axis + 10.
void mirrored(cairo_t* cairo, double axis, const std::function<void()>& half) {
    for (const double side : {-1., 1.}) {
        cairo_save(cairo), cairo_translate(cairo, axis, 0), cairo_scale(cairo, side, 1);
        half();
        cairo_restore(cairo);
    }
}

// A sign of our own comes first, drawn on a field where 100 units make up `size`. Otherwise the
// symbol is cut out of the text of icons.json and rendered as SVG.
void symbol(cairo_t* cairo, const std::string& name, float x, float y, float size) {
    if (const Sign own = ownSign(name)) {
        cairo_push_group(cairo);  // it may cut gaps into itself, not into what is there
        cairo_translate(cairo, x, y), cairo_scale(cairo, size / 100, size / 100);
        own(cairo);
        // Popping the group also undoes the translation and scale. The group is now cairo's
        // source, so a caller must set its colour anew.
        cairo_pop_group_to_source(cairo);
        return cairo_paint(cairo);
    }
    // This is a search in plain text, not a parser: it relies on the file's exact line break and
    // tabs.
    const size_t at = symbols.find("\"" + name + "\": {\n\t\t\t\"body\": \"");
    if (at == std::string::npos) return miss("symbol " + name);
    const size_t begin = symbols.find("\"body\": \"", at) + 9;
    std::string svg = "<svg xmlns='http://www.w3.org/2000/svg' viewBox='0 0 512 512' color='black'>";
    // The body ends at the first quote without a backslash; a backslash is dropped and the
    // character after it kept, so \" becomes a bare quote.
    for (size_t i = begin; i < symbols.size() && symbols[i] != '"'; ++i) {
        if (symbols[i] == '\\') ++i;
        svg += symbols[i];
    }
    svg += "</svg>";
    RsvgHandle* handle = rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), nullptr);
    if (!handle) return miss("symbol " + name);
    const RsvgRectangle box{x, y, size, size};
    rsvg_handle_render_document(handle, cairo, &box, nullptr);
    g_object_unref(handle);
}

const Picture* object(const std::string& code) {
    return kept("object " + code, [&] {
        const std::string base = opened.packages + "/fluent-3d/assets/" + code;
        auto picture = loadWebp(base + ".webp");
        // Some files carry the suffix -fe0f; only when both names fail is the object noted as
        // missing.
        return picture ? std::move(picture) : loadWebp(base + "-fe0f.webp");
    });
}

const Picture* packaged(const std::string& path) {
    return kept(path, [&]() -> std::unique_ptr<Picture> {
        auto picture = Picture::load(opened.packages + "/" + path);
        return picture ? std::make_unique<Picture>(std::move(*picture)) : nullptr;
    });
}

void missing(const std::string& what) { miss(what); }
// Gives a sorted copy without duplicates and leaves the list as it is, so a later call names the
// same things again.
std::vector<std::string> takeMissing() {
    const std::lock_guard guard(lock);
    return {missed.begin(), missed.end()};
}

}  // namespace art
