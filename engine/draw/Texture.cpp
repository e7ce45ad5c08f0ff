#include "engine/draw/Texture.h"

#include <SDL.h>
#include <SDL_image.h>
#include <unistd.h>
#include <webp/decode.h>

#include <chrono>
#include <cmath>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/draw/Renderer.h"

int greyOf(Color c) { return (c.r * 3 + c.g * 6 + c.b) / 12; }

namespace {
/// One of a pixel's colours, multiplied by alpha as it is; dark ones gain most. It has to stay known by its colours.
float faded(uint8_t colour, int grey, uint8_t alpha) {
    constexpr float kTint = 0.6f, kLight = 0.78f;
    const float mixed = std::lerp(float(grey) * 1.2f, float(colour), kTint);
    return std::min(float(alpha), kLight * (mixed + std::sqrt(mixed * float(alpha))) / 2);
}

std::atomic<int64_t> allBytes{0};
int decodedFiles = 0;
int64_t bytesOf(const Texture& t) { return int64_t(t.width) * t.height * 4; }
}  // namespace

/// The decoding threads and what they have finished. Lives until the program ends: a texture may be on its way then.
struct TextureWork {
    using Pixels = Texture::Pixels;
    std::mutex mutex;
    std::condition_variable wake, finished;
    std::deque<std::shared_ptr<Texture>> waiting, decoded;
    int running = 0;
    // fresh memory costs a fifth of what decoding into it does: it goes round
    std::vector<Pixels> spare;
    struct {
        Device::ImagePtr image;
        int rows = 0;
    } arriving;  // of the first one decoded

    static TextureWork& get() {
        static TextureWork* work = [] {
            auto* w = new TextureWork;
            for (int i = 0; i < 3; ++i) std::thread([w] { w->run(); }).detach();
            return w;
        }();
        return *work;
    }

    /// Nothing when there is no memory for so many.
    Pixels take(size_t count) {
        Pixels old;  // makes room for the new one
        {
            const std::lock_guard lock(mutex);
            const auto fits = std::ranges::find_if(spare, [count](const Pixels& p) { return p.room >= count; });
            const auto taken = fits == spare.end() ? spare.begin() : fits;
            if (taken != spare.end()) old = std::move(*taken), spare.erase(taken);
        }
        if (old.room >= count) return old;
        old = {};
        return {std::unique_ptr<uint32_t[]>(new (std::nothrow) uint32_t[count]), count};
    }

    /// Colours come multiplied by alpha.
    Pixels decode(const Texture& t) {
        size_t size = 0;
        const std::unique_ptr<void, void (*)(void*)> file(SDL_LoadFile(t.file.c_str(), &size), SDL_free);
        if (!file) return {};
        const auto* bytes = static_cast<uint8_t*>(file.get());
        const size_t count = size_t(t.width) * size_t(t.height);
        WebPDecoderConfig webp;
        WebPInitDecoderConfig(&webp);
        if (WebPGetFeatures(bytes, size, &webp.input) == VP8_STATUS_OK) {
            if (webp.input.width != t.width || webp.input.height != t.height) return {};
            Pixels all = take(count);
            webp.output.colorspace = MODE_rgbA;
            webp.output.is_external_memory = 1;
            webp.output.u.RGBA = {reinterpret_cast<uint8_t*>(all.rgba.get()), t.width * 4, count * 4};
            return all.rgba && WebPDecode(bytes, size, &webp) == VP8_STATUS_OK ? std::move(all) : Pixels();
        }
        SDL_Surface* read = IMG_Load_RW(SDL_RWFromConstMem(bytes, int(size)), 1);
        if (read && read->format->format != SDL_PIXELFORMAT_RGBA32) {
            SDL_Surface* rgba = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
            SDL_FreeSurface(std::exchange(read, rgba));
        }
        Pixels all;
        if (read && read->w == t.width && read->h == t.height) all = take(count);
        for (int y = 0; all.rgba && y < t.height; ++y) {
            const auto* row =
                reinterpret_cast<uint32_t*>(static_cast<char*>(read->pixels) + ptrdiff_t(y) * read->pitch);
            std::transform(row, row + t.width, &all.rgba[size_t(y) * size_t(t.width)], multiplied);
        }
        SDL_FreeSurface(read);
        return all;
    }
    /// Red and blue together: four times as fast as one after the other.
    static uint32_t multiplied(uint32_t pixel) {
        const uint32_t alpha = pixel >> 24;
        uint32_t others = (pixel & 0xff00ff) * alpha + 0x800080, green = (pixel >> 8 & 0xff) * alpha + 0x80;
        others = (others + (others >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
        green = (green + (green >> 8)) & 0xff00;
        return alpha << 24 | others | green;
    }

    void run() {
        constexpr size_t kMostSpare = 3;
        constexpr std::chrono::seconds kRest{3};
        std::unique_lock lock(mutex);
        for (;;) {
            const auto hasWork = [this] { return !waiting.empty() || spare.size() > kMostSpare; };
            wake.wait(lock, [this] { return !waiting.empty() || !spare.empty(); });
            const bool rests = !wake.wait_for(lock, kRest, hasWork);
            if (!spare.empty() && (rests || spare.size() > kMostSpare)) {  // given back here: that takes its time
                Pixels old = std::move(spare.back());
                spare.pop_back();
                lock.unlock();
                old = {};
                lock.lock();
            }
            if (waiting.empty()) continue;
            auto texture = std::move(waiting.front());
            waiting.pop_front();
            ++running;
            lock.unlock();
            Pixels pixels;
            if (texture.use_count() > 1) pixels = decode(*texture);  // else nobody wants it any more
            lock.lock();
            texture->decoded_ = std::move(pixels);
            decoded.push_back(std::move(texture));  // the last to let go must be the main thread
            --running;
            finished.notify_all();
        }
    }

    /// A strip at a time: all of a large one would cost a phone the frame. True when it is there.
    bool upload(Texture& t) {
        constexpr int kStrip = 256;
        auto& [image, rows] = arriving;
        const bool isRead = bool(t.decoded_.rgba);
        if (isRead && !Renderer::isRehearsal) {
            if (!image || !Device::isCurrent(*image)) image = Device::reserve(t.width, t.height), rows = 0;
            const int more = std::min(kStrip, t.height - rows);
            if (image) Device::change(*image, 0, rows, t.width, more, &t.decoded_.rgba[size_t(rows) * size_t(t.width)]);
            if (image && (rows += more) < t.height) return false;
        }
        t.image_ = Renderer::isRehearsal && isRead ? Device::make(1, 1) : std::move(image);
        image.reset(), rows = 0;
        decodedFiles += isRead;
        if (t.image_) allBytes += bytesOf(t);
        t.state = isRead ? Texture::State::Ready : Texture::State::Failed;
        return true;
    }
};

Texture::Texture(std::string f, int w, int h) : file(std::move(f)), width(w), height(h) {}
Texture::Texture(Device::ImagePtr made, int w, int h)
    : width(w), height(h), state(State::Ready), image_(std::move(made)) {}
Texture::~Texture() {
    if (image_ && !file.empty()) allBytes -= bytesOf(*this);
}

void Texture::startDecoding() {
    if (state != State::New) return;
    state = State::Decoding;
    auto& work = TextureWork::get();
    const std::lock_guard lock(work.mutex);
    work.waiting.push_back(shared_from_this());
    work.wake.notify_one();
}

void Texture::prepare() {
    if (state == State::New && onlyWhenDrawn && ::access(file.c_str(), R_OK) == 0) state = State::Ready;
    else startDecoding();
}

Device::Image* Texture::get() {
    const bool lost = state == State::Ready && (!image_ || !Device::isCurrent(*image_));
    if (lost && !file.empty()) {  // another device since it was made
        if (image_) allBytes -= bytesOf(*this);
        image_.reset();
        greys_.clear();
        state = State::New;
    }
    if (state == State::New) startDecoding();
    return lost ? nullptr : image_.get();
}

Device::Image* Texture::getGrey(const Rect& part, bool isLikeness, std::vector<GreyWish>& wanted) {
    if (!get()) return nullptr;
    const auto known = std::ranges::find(greys_, part, [](const auto& grey) { return grey->part; });
    const auto grey =
        known != greys_.end()
            ? *known
            : greys_.emplace_back(std::make_shared<Grey>(part, isLikeness, Renderer::isRehearsal,
                                                         Device::reserve(int(part.width), int(part.height))));
    if (!grey->isMade && std::ranges::find(wanted, grey, &GreyWish::grey) == wanted.end())
        wanted.push_back({shared_from_this(), grey});
    return grey->image.get();
}

/// What the device has is copied, so they are grey in the same frame. Reading waits for all that it still draws: they are
/// read together.
void Texture::make(std::vector<GreyWish>& wanted) {
    constexpr int kMost = 2048;
    while (!wanted.empty()) {
        int width = 0, height = 0;
        const auto fits = [&](const GreyWish& wish) {
            const int more = int(wish.grey->part.height);
            if (height && height + more > kMost) return false;
            return width = std::max(width, int(wish.grey->part.width)), height += more, true;
        };
        const auto end = std::ranges::find_if_not(wanted, fits);
        const Device::ImagePtr canvas = Device::make(width, height);
        if (!canvas) return;
        Device::Image* before = Device::aim(canvas.get());
        float top = 0;
        for (auto it = wanted.begin(); it != end; ++it) {
            const Rect& part = it->grey->part;
            const Texture& all = *it->of;
            const float w = float(all.width), h = float(all.height), u0 = part.x / w, v0 = part.y / h,
                        u1 = part.right() / w, v1 = part.top() / h, bottom = top + part.height;
            const Device::Corner corners[4] = {{{0, top}, {}, {u0, v0}},
                                               {{part.width, top}, {}, {u1, v0}},
                                               {{part.width, bottom}, {}, {u1, v1}},
                                               {{0, bottom}, {}, {u0, v1}}};
            constexpr int kOrder[] = {0, 1, 2, 0, 2, 3};
            Device::draw(all.image_.get(), corners, kOrder);
            top = bottom;
        }
        const std::vector<uint32_t> pixels = Device::read(width, height);
        Device::aim(before);
        const uint32_t* row = pixels.data();
        for (auto it = wanted.begin(); it != end; ++it) {
            Grey& grey = *it->grey;
            const int w = int(grey.part.width), h = int(grey.part.height);
            std::vector<uint32_t> own;
            for (int y = 0; y < h; ++y, row += width) own.insert(own.end(), row, row + w);
            for (uint32_t& pixel : own) {
                auto* p = reinterpret_cast<uint8_t*>(&pixel);
                const int light = greyOf({p[0], p[1], p[2]});
                for (int i = 0; i < 3; ++i) p[i] = uint8_t(grey.isLikeness ? faded(p[i], light, p[3]) : light);
            }
            if (grey.image) Device::change(*grey.image, 0, 0, w, h, own.data());
            grey.isMade = true;
        }
        wanted.erase(wanted.begin(), end);
    }
}

int Texture::decodedFiles() { return ::decodedFiles; }
double Texture::megabytes() { return double(allBytes) / (1 << 20); }

void Texture::uploadDecoded(double budgetSeconds) {
    auto& work = TextureWork::get();
    const uint64_t start = SDL_GetPerformanceCounter();
    do {
        std::shared_ptr<Texture> next;
        {
            const std::lock_guard lock(work.mutex);
            if (work.decoded.empty()) return;
            next = work.decoded.front();
        }
        if (!work.upload(*next)) continue;
        const std::lock_guard lock(work.mutex);
        work.decoded.pop_front();
        if (next->decoded_.rgba) work.spare.push_back(std::exchange(next->decoded_, {}));
        work.wake.notify_one();
    } while (double(SDL_GetPerformanceCounter() - start) / double(SDL_GetPerformanceFrequency()) < budgetSeconds);
}

bool Renderer::isReading() {
    if (!Device::hasWindow() && !isRehearsal) return false;
    auto& work = TextureWork::get();
    const std::lock_guard lock(work.mutex);
    return work.running > 0 || !work.waiting.empty() || !work.decoded.empty();
}

void Texture::finishAll() {
    auto& work = TextureWork::get();
    {
        std::unique_lock lock(work.mutex);
        work.finished.wait(lock, [&] { return work.waiting.empty() && work.running == 0; });
    }
    uploadDecoded(1e9);
}
