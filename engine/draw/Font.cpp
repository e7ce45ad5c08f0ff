#include "engine/draw/Font.h"

#include <SDL.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_STROKER_H
#include FT_GLYPH_H

#include <cstring>
#include <unordered_map>

#include "engine/app/Screen.h"
#include "engine/draw/Device.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"

namespace {

constexpr int kPage = 1024;  // side of a glyph texture

struct Glyph {
    Picture picture;  // no texture: nothing to see
    Vec2 offset;      // of its upper-left corner from the pen on the baseline, device pixels, y up
};
struct GlyphKey {
    char32_t code;
    uint16_t size;    // device pixels × 4
    uint16_t stroke;  // device pixels × 16
    Face face;
    bool operator==(const GlyphKey&) const = default;
};
struct GlyphHash {
    size_t operator()(const GlyphKey& k) const {
        return size_t(k.code) * 0x9e3779b97f4a7c15ull ^ size_t(k.size) << 20 ^ size_t(k.stroke) << 8 ^ size_t(k.face);
    }
};

/// Glyphs are placed in rows on pages of their own.
struct Page {
    std::shared_ptr<Texture> texture;
    int x = 1, y = 1, rowHeight = 0;
};

struct Fonts {
    FT_Library library = nullptr;
    std::vector<FT_Face> faces[2];  // by Face: the first that has a character draws it
    FT_Stroker stroker = nullptr;
    std::unordered_map<uint64_t, float> advances;  // per em
    std::unordered_map<GlyphKey, Glyph, GlyphHash> glyphs;
    std::vector<Page> pages;
    SDL_Renderer* device = nullptr;
    int generation = 0;

    Fonts() {
        FT_Init_FreeType(&library);
        FT_Stroker_New(library, &stroker);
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
        for (const std::string& path :
             {ours("text"), std::string("/usr/share/fonts/truetype/wqy/wqy-microhei.ttc"),
              std::string("/usr/share/fonts/opentype/noto/NotoSansCJK-Regular.ttc")}) {
            open(Face::Text, path);
            open(Face::Title, path);
        }
    }

    FT_Face faceFor(char32_t code, Face face, FT_UInt& index) {
        for (FT_Face f : faces[size_t(face)])
            if ((index = FT_Get_Char_Index(f, code))) return f;
        index = 0;
        return faces[size_t(face)].empty() ? nullptr : faces[size_t(face)].front();
    }

    const Glyph& glyph(const GlyphKey& key) {
        if (generation != Device::generation()) {  // the old textures went with their device
            generation = Device::generation();
            device = Device::renderer();
            glyphs.clear();
            pages.clear();
        }
        const auto [it, isNew] = glyphs.try_emplace(key);
        if (isNew) render(key, it->second);
        return it->second;
    }

    void render(const GlyphKey& key, Glyph& out) {
        FT_UInt index = 0;
        FT_Face face = faceFor(key.code, key.face, index);
        if (!face) return;
        FT_Set_Char_Size(face, 0, FT_F26Dot6(key.size) * 16, 72, 72);
        if (FT_Load_Glyph(face, index, key.stroke ? FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP : FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
            return;
        FT_Glyph glyph = nullptr;
        FT_Get_Glyph(face->glyph, &glyph);
        if (key.stroke) {
            FT_Stroker_Set(stroker, key.stroke * 4, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            FT_Glyph_StrokeBorder(&glyph, stroker, 0, 1);
        }
        if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, 1) == 0) {
            const auto* bitmap = reinterpret_cast<FT_BitmapGlyph>(glyph);
            out.offset = {float(bitmap->left), float(bitmap->top)};
            store(bitmap->bitmap, out.picture);
        }
        FT_Done_Glyph(glyph);
    }

    void store(const FT_Bitmap& bitmap, Picture& out) {
        const int w = int(bitmap.width), h = int(bitmap.rows);
        if (w == 0 || h == 0 || w + 2 > kPage || h + 2 > kPage || !device) return;
        if (pages.empty() || !place(pages.back(), w, h)) {
            SDL_Texture* t = SDL_CreateTexture(device, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, kPage, kPage);
            const std::vector<uint8_t> clear(size_t(kPage) * kPage * 4);
            SDL_UpdateTexture(t, nullptr, clear.data(), kPage * 4);
            SDL_SetTextureBlendMode(t, SDL_BLENDMODE_BLEND);
            SDL_SetTextureScaleMode(t, SDL_ScaleModeLinear);
            pages.push_back({std::make_shared<Texture>(t, kPage, kPage)});
            place(pages.back(), w, h);
        }
        Page& page = pages.back();
        std::vector<uint8_t> px(size_t(w) * size_t(h) * 4, 255);
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) px[size_t(y * w + x) * 4 + 3] = bitmap.buffer[y * bitmap.pitch + x];
        const SDL_Rect at{page.x, page.y, w, h};
        SDL_UpdateTexture(page.texture->get(), &at, px.data(), w * 4);
        out.texture = page.texture;
        out.pixels = {float(page.x), float(page.y), float(w), float(h)};
        out.size = {float(w), float(h)};
        page.x += w + 2;
        page.rowHeight = std::max(page.rowHeight, h + 2);
    }
    static bool place(Page& page, int w, int h) {
        if (page.x + w + 1 > kPage) page.x = 1, page.y += std::exchange(page.rowHeight, 0);
        return page.y + h + 1 <= kPage;
    }
};

Fonts& fonts() {
    static Fonts* all = new Fonts;  // as long as the program: clients of tests come and go
    return *all;
}

constexpr float kBaseline = 0.27f, kLine = 1.25f;  // of the size, from the bottom of a line

}  // namespace

char32_t Font::next(std::string_view& text) {
    const auto byte = [&](size_t i) { return i < text.size() ? uint8_t(text[i]) : 0; };
    const uint8_t lead = byte(0);
    const size_t length = lead < 0x80 ? 1 : lead >= 0xf0 ? 4 : lead >= 0xe0 ? 3 : lead >= 0xc2 ? 2 : 0;
    char32_t code = lead < 0x80 ? lead : char32_t(lead & (0xff >> (length + 1)));
    bool good = length > 0;
    for (size_t i = 1; i < length; ++i) {
        good &= (byte(i) & 0xc0) == 0x80;
        code = code << 6 | (byte(i) & 0x3f);
    }
    text.remove_prefix(good ? length : 1);
    return good ? code : U'?';
}

float Font::advance(char32_t code, Face face, float size) {
    Fonts& f = fonts();
    const auto [it, isNew] = f.advances.try_emplace(uint64_t(face) << 32 | code);
    if (isNew) {
        FT_UInt index = 0;
        FT_Face font = f.faceFor(code, face, index);
        if (font && FT_Load_Glyph(font, index, FT_LOAD_NO_SCALE) == 0)
            it->second = float(font->glyph->advance.x) / float(font->units_per_EM);
    }
    return it->second * size;
}

float Font::width(std::string_view text, Face face, float size) {
    float width = 0;
    while (!text.empty()) width += advance(next(text), face, size);
    return width;
}

float Font::lineHeight(Face, float size) { return std::ceil(size * kLine); }

void Font::drawLine(Painter& painter, std::string_view text, Vec2 at, const TextStyle& style, Color tint) {
    const float scale = Screen::pixelsPerPoint();
    const Vec2 pen{at.x, at.y + style.size * kBaseline};
    const auto tinted = [&](Color c) {
        return Color{uint8_t(c.r * tint.r / 255), uint8_t(c.g * tint.g / 255), uint8_t(c.b * tint.b / 255), uint8_t(c.a * tint.a / 255)};
    };
    const auto pass = [&](float stroke, Vec2 shift, Color top, Color bottom) {
        GlyphKey key{0, uint16_t(style.size * scale * 4 + 0.5f), uint16_t(stroke * scale * 16 + 0.5f), style.face};
        float x = pen.x + shift.x;
        for (std::string_view rest = text; !rest.empty();) {
            key.code = next(rest);
            const Glyph& g = fonts().glyph(key);
            if (g.picture.texture) {
                // on whole device pixels, where glyphs are sharpest
                const float left = std::round(x * scale) / scale, base = std::round((pen.y + shift.y) * scale) / scale;
                const Size s = g.picture.size;
                const Rect box{left + g.offset.x / scale, base + (g.offset.y - s.height) / scale, s.width / scale, s.height / scale};
                // the colour runs over the whole line, so a flat character takes only its share
                const auto at = [&](float y) {
                    const float t = std::clamp((pen.y + style.size * 0.85f - y) / style.size, 0.f, 1.f);
                    const auto mix = [t](uint8_t a, uint8_t b) { return uint8_t(float(a) + float(b - a) * t); };
                    return Color{mix(top.r, bottom.r), mix(top.g, bottom.g), mix(top.b, bottom.b), mix(top.a, bottom.a)};
                };
                if (top == bottom) painter.gradient(g.picture, box, top, top);
                else painter.gradient(g.picture, box, at(box.top()), at(box.y));
            }
            x += advance(key.code, style.face, style.size);
        }
    };
    if (style.shadow != Vec2{}) pass(style.stroke, style.shadow, tinted(style.shadowColor), tinted(style.shadowColor));
    if (style.stroke > 0) pass(style.stroke, {}, tinted(style.strokeColor), tinted(style.strokeColor));
    pass(0, {}, tinted(style.color), tinted(style.gradientEnd.a ? style.gradientEnd : style.color));
}
