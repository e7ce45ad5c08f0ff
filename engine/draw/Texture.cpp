#include "engine/draw/Texture.h"

#include <SDL.h>
#include <SDL_image.h>
#include <unistd.h>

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
    std::mutex mutex;
    std::condition_variable wake, finished;
    std::deque<std::shared_ptr<Texture>> waiting, decoded;
    int running = 0;

    static TextureWork& get() {
        static TextureWork* work = [] {
            auto* w = new TextureWork;
            for (int i = 0; i < 3; ++i) std::thread([w] { w->run(); }).detach();
            return w;
        }();
        return *work;
    }

    static SDL_Surface* decode(const std::string& file) {
        SDL_Surface* read = IMG_Load(file.c_str());
        SDL_Surface* rgba = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
        SDL_FreeSurface(read);
        if (!rgba) return nullptr;
        // colours by alpha, red and blue together: four times as fast as one after the other
        auto* const pixels = static_cast<uint32_t*>(rgba->pixels);
        for (ptrdiff_t i = 0, end = ptrdiff_t(rgba->h) * (rgba->pitch / 4); i < end; ++i) {
            const uint32_t pixel = pixels[i], alpha = pixel >> 24;
            uint32_t others = (pixel & 0xff00ff) * alpha + 0x800080, green = (pixel >> 8 & 0xff) * alpha + 0x80;
            others = (others + (others >> 8 & 0xff00ff)) >> 8 & 0xff00ff;
            green = (green + (green >> 8)) & 0xff00;
            pixels[i] = alpha << 24 | others | green;
        }
        return rgba;
    }

    void run() {
        std::unique_lock lock(mutex);
        for (;;) {
            wake.wait(lock, [this] { return !waiting.empty(); });
            auto texture = std::move(waiting.front());
            waiting.pop_front();
            ++running;
            lock.unlock();
            // nobody wants it any more when the queue alone holds it
            SDL_Surface* surface = texture.use_count() > 1 ? decode(texture->file) : nullptr;
            lock.lock();
            texture->decoded_ = surface;
            decoded.push_back(std::move(texture));  // the last to let go must be the main thread
            --running;
            finished.notify_all();
        }
    }

    static void upload(Texture& t) {
        SDL_Surface* surface = std::exchange(t.decoded_, nullptr);
        const bool good = surface && surface->w == t.width && surface->h == t.height;
        decodedFiles += surface != nullptr;
        if (good)
            t.image_ = Renderer::isRehearsal
                           ? Device::make(1, 1)
                           : Device::make(t.width, t.height, static_cast<const uint32_t*>(surface->pixels));
        if (t.image_) allBytes += bytesOf(t);
        SDL_FreeSurface(surface);
        t.state = good ? Texture::State::Ready : Texture::State::Failed;
    }
};

Texture::Texture(std::string f, int w, int h) : file(std::move(f)), width(w), height(h) {}
Texture::Texture(Device::ImagePtr made, int w, int h)
    : width(w), height(h), state(State::Ready), image_(std::move(made)) {}
Texture::~Texture() {
    SDL_FreeSurface(decoded_);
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

Device::Image* Texture::getGrey(const Rect& part, bool isLikeness) {
    Device::Image* all = get();
    if (!all) return nullptr;
    for (const Grey& g : greys_)
        if (g.part == part) return g.image.get();

    // what the device has is copied, so it is grey in the same frame
    const int w = int(part.width), h = int(part.height);
    const Device::ImagePtr copy = Device::make(w, h);
    if (!copy) return nullptr;
    Device::Image* before = Device::aim(copy.get());
    const float u0 = part.x / float(width), v0 = part.y / float(height), u1 = part.right() / float(width),
                v1 = (part.y + part.height) / float(height);
    const Device::Corner corners[4] = {{{0, 0}, {}, {u0, v0}},
                                       {{float(w), 0}, {}, {u1, v0}},
                                       {{float(w), float(h)}, {}, {u1, v1}},
                                       {{0, float(h)}, {}, {u0, v1}}};
    constexpr int kOrder[] = {0, 1, 2, 0, 2, 3};
    Device::draw(all, corners, kOrder);
    std::vector<uint32_t> pixels = Device::read(w, h);
    Device::aim(before);
    for (uint32_t& pixel : pixels) {
        auto* p = reinterpret_cast<uint8_t*>(&pixel);
        const int grey = greyOf({p[0], p[1], p[2]});
        for (int i = 0; i < 3; ++i) p[i] = uint8_t(isLikeness ? faded(p[i], grey, p[3]) : grey);
    }
    return greys_.emplace_back(part, Device::make(w, h, pixels.data())).image.get();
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
            next = std::move(work.decoded.front());
            work.decoded.pop_front();
        }
        TextureWork::upload(*next);
    } while (double(SDL_GetPerformanceCounter() - start) / double(SDL_GetPerformanceFrequency()) < budgetSeconds);
}

void Texture::finishAll() {
    auto& work = TextureWork::get();
    {
        std::unique_lock lock(work.mutex);
        work.finished.wait(lock, [&] { return work.waiting.empty() && work.running == 0; });
    }
    uploadDecoded(1e9);
}
