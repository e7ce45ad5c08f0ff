/*
 * Turns png, jpg and webp files into straight RGBA pixels and back, and paints, cuts, scales,
 * mirrors and measures such pictures in memory. Loading reads the whole file and goes by its first
 * bytes, then a decoder writes straight into the picture's own memory. The codecs and pixel loops
 * rely on rows lying one after another without padding, so px must hold w * h pixels. Saving goes
 * through writeWhole, so an old file is replaced only once the new one is complete.
 */
#include "art/common/Picture.h"

#include <png.h>
#include <turbojpeg.h>
#include <webp/decode.h>
#include <webp/encode.h>

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <memory>

#include "art/common/Work.h"

namespace art {
namespace {

// The format has to be set between the two calls: the first fills in the size and the file's own
// format, the second converts to what is asked for then.
std::optional<Picture> loadPng(const std::string& bytes) {
    png_image png{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_memory(&png, bytes.data(), bytes.size())) return {};
    png.format = PNG_FORMAT_RGBA;
    Picture picture(int(png.width), int(png.height));
    // A row stride of 0 means rows without gaps, as Picture keeps them.
    if (!png_image_finish_read(&png, nullptr, picture.px.data(), 0, nullptr)) return {};
    return picture;
}

// TurboJPEG answers 0 for success, so any other number counts as failure. A jpg has no
// transparency: TJPF_RGBA fills alpha with 255.
std::optional<Picture> loadJpg(const std::string& bytes) {
    std::unique_ptr<void, int (*)(tjhandle)> reader(tjInitDecompress(), tjDestroy);
    const auto* data = reinterpret_cast<const unsigned char*>(bytes.data());
    int w = 0, h = 0, sampling = 0, space = 0;
    if (tjDecompressHeader3(reader.get(), data, bytes.size(), &w, &h, &sampling, &space)) return {};
    Picture picture(w, h);
    auto* out = reinterpret_cast<unsigned char*>(picture.px.data());
    if (tjDecompress2(reader.get(), data, bytes.size(), out, w, 0, h, TJPF_RGBA, 0)) return {};
    return picture;
}

std::optional<Picture> loadWebp(const std::string& bytes) {
    const auto* data = reinterpret_cast<const uint8_t*>(bytes.data());
    int w = 0, h = 0;
    if (!WebPGetInfo(data, bytes.size(), &w, &h)) return {};
    Picture picture(w, h);
    auto* out = reinterpret_cast<uint8_t*>(picture.px.data());
    // WebP wants the size of the memory and of a row in bytes, four for each pixel, where px
    // counts pixels.
    if (!WebPDecodeRGBAInto(data, bytes.size(), out, picture.px.size() * 4, w * 4)) return {};
    return picture;
}

bool writeBytes(const std::string& path, const void* bytes, size_t size) {
    return writeWhole(path, [&](const std::string& fresh) {
        const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(fresh.c_str(), "wb"), std::fclose);
        // Flushing brings out errors that fwrite left in the buffer, such as a full disk, while
        // the result can still stop the renaming.
        return file && std::fwrite(bytes, 1, size, file.get()) == size && std::fflush(file.get()) == 0;
    });
}

// Writes to the path directly; savePng hands it the temporary name, so a file left half-written by
// a failure is removed by writeWhole.
bool writePng(const Picture& picture, const std::string& path) {
    const auto& [w, h, px] = picture;
    const std::unique_ptr<FILE, int (*)(FILE*)> file(std::fopen(path.c_str(), "wb"), std::fclose);
    if (!file || w <= 0 || h <= 0) return false;
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    // libpng reports errors by jumping back here, past any destructors. The file is opened before
    // this point and is still closed; nothing that owns memory may be created between here and the
    // last png call.
    if (setjmp(png_jmpbuf(png))) {
        png_destroy_write_struct(&png, &info);
        return false;
    }
    // A picture without any transparency is stored as RGB, which spares a channel.
    const bool solid = std::all_of(px.begin(), px.end(), [](Pixel p) { return p.a == 255; });
    png_init_io(png, file.get());
    png_set_IHDR(png, info, w, h, 8, solid ? PNG_COLOR_TYPE_RGB : PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE,
                 PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_set_compression_level(png, 3);  // the build waits for it
    png_set_filter(png, PNG_FILTER_TYPE_BASE, PNG_FILTER_SUB | PNG_FILTER_UP);
    png_write_info(png, info);
    // The rows still hold four bytes for each pixel; this makes libpng drop the fourth. It has to
    // follow png_write_info, as writing the header sets the channels anew.
    if (solid) png_set_filler(png, 0, PNG_FILLER_AFTER);
    for (int y = 0; y < h; ++y) png_write_row(png, reinterpret_cast<png_const_bytep>(px.data() + size_t(y) * w));
    png_write_end(png, info);
    png_destroy_write_struct(&png, &info);
    return std::fflush(file.get()) == 0;
}

/// Weights of the source pixels that make up one pixel of the result, along one axis.
struct Mix {
    // Source index that weights[0] belongs to; weights[k] belongs to first + k, and the last of
    // them is still inside the source.
    int first = 0;
    std::vector<float> weights;
};

// Shrinking weighs each source pixel by how much of it the result pixel covers: from 3 to 2, pixel
// 0 covers 0 to 1.5 and gets 1 and 0.5, divided by their sum 2/3 and 1/3. Otherwise four
// neighbours are weighed by the cubic curve. Both sizes must be above 0.
std::vector<Mix> mixes(int from, int to) {
    const auto cubic = [](float x) {  // Catmull-Rom
        x = std::abs(x);
        if (x < 1) return 1.5f * x * x * x - 2.5f * x * x + 1;
        return x < 2 ? -0.5f * x * x * x + 2.5f * x * x - 4 * x + 2 : 0.f;
    };
    std::vector<Mix> result(to);
    const float step = float(from) / float(to);
    for (int i = 0; i < to; ++i) {
        // `middle` counts from the centres of source pixels, hence the half taken off: from 2 to
        // 4, pixel 0 lies at 0.25 - 0.5 = -0.25.
        const float begin = float(i) * step, end = begin + step, middle = begin + step / 2 - 0.5f;
        const int first = step > 1 ? int(begin) : int(std::floor(middle)) - 1;
        const int last = step > 1 ? std::min(from - 1, int(std::ceil(end)) - 1) : first + 3;
        Mix& mix = result[i];
        mix.first = std::clamp(first, 0, from - 1);
        mix.weights.assign(std::clamp(last, 0, from - 1) - mix.first + 1, 0);
        float sum = 0;
        for (int s = first; s <= last; ++s) {
            const float weight =
                step > 1 ? std::min(end, float(s + 1)) - std::max(begin, float(s)) : cubic(middle - float(s));
            // Neighbours beyond the border count as the border pixel, so several weights may add
            // up in one place. From 2 to 4, pixel 0 asks for -2 to 1; the first three fall on
            // source pixel 0, giving about 1.07 and -0.07.
            mix.weights[std::clamp(s, 0, from - 1) - mix.first] += weight;
            sum += weight;
        }
        // With a sum of 1 an even area keeps its colour.
        for (float& weight : mix.weights) weight /= sum;
    }
    return result;
}

}  // namespace

// The ending of the name plays no part. A missing file reads as empty, goes to loadPng and fails
// there.
std::optional<Picture> Picture::load(const std::string& path) {
    const std::string bytes = readText(path);
    if (bytes.starts_with("RIFF")) return loadWebp(bytes);
    return bytes.starts_with("\xff\xd8") ? loadJpg(bytes) : loadPng(bytes);
}

bool Picture::savePng(const std::string& path) const {
    return writeWhole(path, [this](const std::string& fresh) { return writePng(*this, fresh); });
}

// Alpha is ignored, so transparent pixels show whatever colour they hold. Below quality 90, as
// with the default 88, colour is kept at half the resolution both ways.
bool Picture::saveJpg(const std::string& path, int quality) const {
    std::unique_ptr<void, int (*)(tjhandle)> writer(tjInitCompress(), tjDestroy);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    const int failed = tjCompress2(writer.get(), reinterpret_cast<const unsigned char*>(px.data()), w, 0, h, TJPF_RGBX,
                                   &bytes, &size, quality >= 90 ? TJSAMP_444 : TJSAMP_420, quality, 0);
    // TurboJPEG allocated the memory during the call, so it can be taken over only now, and must
    // go back through tjFree.
    const std::unique_ptr<unsigned char, void (*)(unsigned char*)> owner(bytes, tjFree);
    return !failed && writeBytes(path, bytes, size);
}

bool Picture::saveWebp(const std::string& path, int quality, int alphaQuality) const {
    WebPConfig config;
    WebPPicture webp;
    if (!WebPConfigInit(&config) || !WebPPictureInit(&webp)) return false;
    config.quality = float(quality), config.alpha_quality = alphaQuality, config.method = 6;
    config.use_sharp_yuv = 1;  // thin red lines stay red
    // With use_argb the import keeps the full colours, and the encoder turns them into YUV later,
    // when it knows the config and thus use_sharp_yuv.
    webp.width = w, webp.height = h, webp.use_argb = 1;
    WebPMemoryWriter bytes;
    WebPMemoryWriterInit(&bytes);
    webp.writer = WebPMemoryWrite, webp.custom_ptr = &bytes;
    const bool encoded =
        WebPPictureImportRGBA(&webp, reinterpret_cast<const uint8_t*>(px.data()), w * 4) && WebPEncode(&config, &webp);
    // This frees the imported pixels only. The encoded bytes belong to the memory writer and are
    // needed until they are written.
    WebPPictureFree(&webp);
    const bool written = encoded && writeBytes(path, bytes.mem, bytes.size);
    WebPMemoryWriterClear(&bytes);
    return written;
}

void Picture::draw(const Picture& other, int x, int y) { draw(other, {0, 0, other.w, other.h}, x, y); }

void Picture::draw(const Picture& other, Box part, int x, int y) {
    // The bounds count within the part, clipped by both pictures at once. A part 10 wide drawn at
    // x = -3 uses its columns 3 to 9, which land on 0 to 6. Without overlap the loops don't run.
    const int left = std::max({0, -x, -part.x}), top = std::max({0, -y, -part.y});
    const int right = std::min({part.w, w - x, other.w - part.x});
    const int bottom = std::min({part.h, h - y, other.h - part.y});
    for (int row = top; row < bottom; ++row) {
        for (int column = left; column < right; ++column) {
            const Pixel over = other.at(part.x + column, part.y + row);
            Pixel& under = at(x + column, y + row);
            // Leaving here when nothing is drawn also keeps `whole` above 0 for the division
            // below.
            if (over.a == 0) continue;
            if (over.a == 255 || under.a == 0) {
                under = over;
                continue;
            }
            // straight alpha: colours count by their share of the resulting opacity
            const int rest = under.a * (255 - over.a), whole = over.a * 255 + rest;
            // `whole` is the resulting opacity times 255. Alpha 128 over an opaque pixel gives
            // 32640 + 32385 = 65025, so opacity 255; colour 200 over 100 becomes 150. Half of the
            // divisor is added to round.
            const auto mix = [&](int a, int b) { return uint8_t((a * over.a * 255 + b * rest + whole / 2) / whole); };
            under = {mix(over.r, under.r), mix(over.g, under.g), mix(over.b, under.b), uint8_t((whole + 127) / 255)};
        }
    }
}

// The box may reach beyond the picture: what lies outside stays transparent. Its size must not be
// negative.
Picture Picture::cut(Box box) const {
    Picture result(box.w, box.h);
    // A box 5 wide at x = -2 copies the picture's columns 0 to 2 into 2 to 4.
    const int left = std::max(0, -box.x), right = std::min(box.w, w - box.x);
    for (int y = std::max(0, -box.y); y < std::min(box.h, h - box.y) && left < right; ++y)
        std::copy_n(&at(box.x + left, box.y + y), right - left, &result.at(left, y));
    return result;
}

// Works in two passes, first along the rows into `wide`, which has the new width but the old
// height, then down the columns.
Picture Picture::scaled(int width, int height) const {
    if (width == w && height == h) return *this;
    Picture result(width, height);
    // mixes needs at least one pixel on both sides.
    if (px.empty() || result.px.empty()) return result;
    // colours weighted by alpha, so that invisible pixels don't darken the edges
    struct Sum {
        // The colours are sums of colour times alpha, and stay so through both passes; only the
        // last step divides them by a.
        float r = 0, g = 0, b = 0, a = 0;
    };
    const auto columns = mixes(w, width), rows = mixes(h, height);
    std::vector<Sum> wide(size_t(width) * h);
    for (int y = 0; y < h; ++y) {
        for (int x = 0; x < width; ++x) {
            Sum sum;
            const Pixel* from = &at(columns[x].first, y);
            for (const float weight : columns[x].weights) {
                const float alpha = weight * float(from->a);
                sum.r += alpha * float(from->r), sum.g += alpha * float(from->g), sum.b += alpha * float(from->b);
                sum.a += alpha;
                ++from;
            }
            wide[size_t(y) * width + x] = sum;
        }
    }
    std::vector<Sum> line(width);
    for (int y = 0; y < height; ++y) {
        std::fill(line.begin(), line.end(), Sum{});
        for (size_t i = 0; i < rows[y].weights.size(); ++i) {
            const float weight = rows[y].weights[i];
            const Sum* from = &wide[(rows[y].first + i) * width];
            for (int x = 0; x < width; ++x, ++from) {
                line[x].r += weight * from->r, line[x].g += weight * from->g, line[x].b += weight * from->b;
                line[x].a += weight * from->a;
            }
        }
        for (int x = 0; x < width; ++x) {
            const Sum& s = line[x];
            // Would round to alpha 0 anyway, and the division needs an opacity clearly above 0.
            if (s.a < 0.5f) continue;
            // The cubic curve has negative weights, so values can leave 0 to 255 near hard edges.
            const auto byte = [](float v) { return uint8_t(std::clamp(v + 0.5f, 0.f, 255.f)); };
            result.at(x, y) = {byte(s.r / s.a), byte(s.g / s.a), byte(s.b / s.a), byte(s.a)};
        }
    }
    return result;
}

Picture Picture::mirrored() const {
    Picture result = *this;
    for (int y = 0; y < h; ++y) std::reverse(&result.px[size_t(y) * w], &result.px[size_t(y) * w] + w);
    return result;
}

// Right and bottom are exclusive: visible columns 2 to 5 in rows 1 to 3 give {2, 1, 4, 3}.
Box Picture::opaqueBox() const {
    int left = w, top = h, right = 0, bottom = 0;
    for (int y = 0; y < h; ++y) {
        const Pixel* row = px.data() + size_t(y) * w;
        int first = 0, last = w;
        while (first < w && row[first].a == 0) ++first;
        // An empty row ends here, so the search from the right needs no bound: it meets a visible
        // pixel.
        if (first == w) continue;
        while (row[last - 1].a == 0) --last;
        left = std::min(left, first), right = std::max(right, last);
        top = std::min(top, y), bottom = y + 1;
    }
    return right > left ? Box{left, top, right - left, bottom - top} : Box{};
}

}  // namespace art
