#include "engine/draw/Glyphs.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_OUTLINE_H

#include <array>
#include <unordered_map>

#include "engine/draw/Texture.h"
#include "engine/files/Files.h"

namespace {

constexpr int kPage = 1024;  // side of a glyph texture
constexpr size_t kMostPages = 12;
constexpr int kSpot = 3;
constexpr int kHinted = FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP;

struct Page {
    std::shared_ptr<Texture> texture;
    int x = kSpot + 1, y = 0, rowHeight = 0;  // glyphs stand in rows

    bool hasRoom(int width, int height) {
        if (x + width > kPage) x = 0, y += std::exchange(rowHeight, 0);
        return y + height <= kPage;
    }
};

/// Moves the edge outward. A stroker does it ten times slower, and a new window draws hundreds of characters at once.
void fatten(FT_Outline& outline, FT_Pos by) {
    const std::vector<FT_Vector> thin(outline.points, outline.points + outline.n_points);
    FT_Outline_Embolden(&outline, 2 * by);
    // corners reach no farther than a square's: the brush would grow thorns
    for (size_t i = 0; i < thin.size(); ++i) {
        FT_Vector& p = outline.points[i];
        const Vec2 way{float(p.x - by - thin[i].x), float(p.y - by - thin[i].y)};
        const float part = std::min(1.f, 1.42f * float(by) / std::max(way.length(), 1.f));
        p = {thin[i].x + FT_Pos(way.x * part), thin[i].y + FT_Pos(way.y * part)};
    }
}

/// What was asked for lately, found without a walk through a large table: a frame asks a thousand times.
template <class Value>
class Lately {
public:
    Value*& operator()(uint64_t key) {
        Place& place = places_[key * 0x9e3779b97f4a7c15u >> 52];
        if (place.key != key) place = {key, nullptr};
        return place.value;
    }
    void clear() { places_.fill({}); }

private:
    struct Place {
        uint64_t key = 0;
        Value* value = nullptr;
    };
    std::array<Place, 4096> places_;
};

struct Fonts {
    FT_Library library = nullptr;
    std::vector<FT_Face> faces[2];  // by Face: the first that has a character draws it
    std::unordered_map<uint64_t, float> advances;
    std::unordered_map<uint64_t, Glyph> glyphs;
    Lately<float> recentAdvances;
    Lately<Glyph> recentGlyphs;
    int left = 0;  // new ones that this frame may still draw
    bool isLate = false;
    std::vector<Page> pages;
    Picture whiteSpot;

    Fonts() {
        FT_Init_FreeType(&library);
        const auto open = [&](Face face, const std::string& path) {
            FT_Face f = nullptr;
            if (!path.empty() && FT_New_Face(library, path.c_str(), 0, &f) == 0) faces[size_t(face)].push_back(f);
        };
        const auto ours = [](const char* name) {
            for (const char* type : {".ttf", ".otf", ".ttc"})
                if (std::string path = Files::find(std::string("fonts/") + name + type); !path.empty()) return path;
            return std::string();
        };
        open(Face::Title, ours("title"));
        // without painted fonts the system's serve, so that text is never missing
        for (const std::string& path : {ours("text"), std::string("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"),
                                        std::string("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc")}) {
            open(Face::Text, path);
            open(Face::Title, path);
        }
        // the first character of a script makes FreeType measure the whole font: the first frame would wait for it
        for (FT_Face f : faces[size_t(Face::Text)]) {
            FT_Set_Char_Size(f, 0, 16 * 64, 72, 72);
            for (const char32_t code : {U'国', U'0'})
                if (const FT_UInt index = FT_Get_Char_Index(f, code)) FT_Load_Glyph(f, index, kHinted);
        }
    }

    FT_Face faceFor(char32_t code, Face face, FT_UInt& index) const {
        for (FT_Face f : faces[size_t(face)])
            if ((index = FT_Get_Char_Index(f, code))) return f;
        index = 0;
        return faces[size_t(face)].empty() ? nullptr : faces[size_t(face)].front();
    }

    void clear() {
        glyphs.clear();
        recentGlyphs.clear();
        pages.clear();
        whiteSpot = {};
    }

    void draw(char32_t code, const Glyphs::Strike& strike, int shift, Glyph& out) {
        FT_UInt index = 0;
        FT_Face face = faceFor(code, strike.face, index);
        if (!face) return;
        FT_Set_Char_Size(face, FT_F26Dot6(strike.size.x * 64), FT_F26Dot6(strike.size.y * 64), 72, 72);
        // the brush has no straight edges that belong on whole pixels
        const int hinting = strike.face == Face::Title ? FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP : kHinted;
        if (FT_Load_Glyph(face, index, hinting)) return;
        const FT_GlyphSlot slot = face->glyph;
        if (slot->format != FT_GLYPH_FORMAT_OUTLINE) return;
        if (strike.stroke > 0) fatten(slot->outline, FT_Pos(strike.stroke * 64));
        FT_Outline_Translate(&slot->outline, shift * 16, 0);
        if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return;
        out.offset = {float(slot->bitmap_left), float(slot->bitmap_top)};
        store(slot->bitmap, out.picture);
    }

    bool addPage() {
        Device::ImagePtr image = Device::reserve(kPage, kPage);
        if (!image) return false;
        const std::vector<uint32_t> spot(kSpot * kSpot, ~0u);
        Device::change(*image, 0, 0, kSpot, kSpot, spot.data());
        pages.push_back({std::make_shared<Texture>(std::move(image), kPage, kPage)});
        pages.back().texture->isWhite = true;
        whiteSpot.texture = pages.back().texture;
        whiteSpot.pixels = {0, 0, kSpot, kSpot};
        return true;
    }

    void store(const FT_Bitmap& bitmap, Picture& out) {
        const int w = int(bitmap.width), h = int(bitmap.rows), wide = w + 2, high = h + 2;  // with a clear edge
        if (w == 0 || h == 0 || w > kPage / 2 || h > kPage / 2) return;
        if ((pages.empty() || !pages.back().hasRoom(wide, high)) && !addPage()) return;
        Page& page = pages.back();
        std::vector<uint32_t> pixels(size_t(wide) * size_t(high));
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x)
                pixels[size_t((y + 1) * wide + x + 1)] = bitmap.buffer[y * bitmap.pitch + x] * 0x01010101u;
        Device::change(*page.texture->get(), page.x, page.y, wide, high, pixels.data());
        out.texture = page.texture;
        out.pixels = {float(page.x + 1), float(page.y + 1), float(w), float(h)};
        out.size = {float(w), float(h)};
        page.x += wide;
        page.rowHeight = std::max(page.rowHeight, high);
    }
};

Fonts& fonts() {
    static Fonts* all = new Fonts;  // as long as the program: clients of tests come and go
    return *all;
}

}  // namespace

const Glyph& Glyphs::find(char32_t code, const Strike& s, int shift) {
    const auto part = [](float value, int steps, int bits) {
        return uint64_t(std::clamp(int(value * float(steps) + 0.5f), 0, (1 << bits) - 1));
    };
    const uint64_t key = uint64_t(code) << 43 | part(s.size.x, 8, 14) << 29 | part(s.size.y, 8, 14) << 15 |
                         part(s.stroke, 16, 12) << 3 | uint64_t(shift) << 1 | uint64_t(s.face);
    Fonts& f = fonts();
    Glyph*& recent = f.recentGlyphs(key);
    if (recent) return *recent;
    static const Glyph none;
    if (f.isLate && !f.glyphs.contains(key)) return none;
    const auto [it, isNew] = f.glyphs.try_emplace(key);
    if (isNew) f.draw(code, s, shift, it->second), --f.left;
    return *(recent = &it->second);
}

float Glyphs::advance(char32_t code, Face face) {
    Fonts& f = fonts();
    const uint64_t key = uint64_t(face) << 32 | code;
    float*& recent = f.recentAdvances(key);
    if (recent) return *recent;
    const auto [it, isNew] = f.advances.try_emplace(key);
    if (isNew) {
        FT_UInt index = 0;
        FT_Face font = f.faceFor(code, face, index);
        FT_Fixed units = 0;
        if (font && FT_Get_Advance(font, index, FT_LOAD_NO_SCALE, &units) == 0)
            it->second = float(units) / float(font->units_per_EM);
    }
    return *(recent = &it->second);
}

const Picture& Glyphs::whiteSpot() {
    Fonts& f = fonts();
    if (f.pages.empty()) f.addPage();
    return f.whiteSpot;
}

void Glyphs::beginLine() { fonts().isLate = fonts().left <= 0; }

void Glyphs::tidy(int newOnes) {
    Fonts& f = fonts();
    f.left = newOnes;
    if (f.pages.empty()) return;
    const Device::Image* first = f.pages.front().texture->get();
    if (!first || !Device::isCurrent(*first) || f.pages.size() > kMostPages) f.clear();
}
