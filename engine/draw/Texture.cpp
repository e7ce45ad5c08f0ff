#include "engine/draw/Texture.h"

#include <SDL.h>
#include <SDL_image.h>

#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/draw/Device.h"

namespace {
std::atomic<int64_t> allBytes{0};
int64_t bytesOf(const Texture& t) { return int64_t(t.width) * t.height * 4; }
}  // namespace

/// The decoding threads and what they have finished. Lives until the program ends: a texture may be on its way then.
struct TextureWork {
    std::mutex mutex;
    std::condition_variable wake, finished;
    std::deque<std::shared_ptr<Texture>> waiting;
    std::vector<std::shared_ptr<Texture>> decoded;
    int running = 0;

    static TextureWork& get() {
        static TextureWork* work = [] {
            auto* w = new TextureWork;
            for (int i = 0; i < 3; ++i) std::thread([w] { w->run(); }).detach();
            return w;
        }();
        return *work;
    }

    static SDL_Surface* decode(const Texture& t) {
        SDL_Surface* read = IMG_Load(t.file.c_str());
        SDL_Surface* rgba = read ? SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0) : nullptr;
        SDL_FreeSurface(read);
        if (rgba && t.makeGrey_) {
            for (int y = 0; y < rgba->h; ++y) {
                auto* p = static_cast<uint8_t*>(rgba->pixels) + ptrdiff_t(y) * rgba->pitch;
                for (int x = 0; x < rgba->w; ++x, p += 4) p[0] = p[1] = p[2] = uint8_t((p[0] * 3 + p[1] * 6 + p[2]) / 12);
            }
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
            // nobody wants it any more: the queue alone holds it
            SDL_Surface* surface = texture.use_count() > 1 ? decode(*texture) : nullptr;
            lock.lock();
            texture->decoded_ = surface;
            decoded.push_back(std::move(texture));  // the last to let go must be the main thread
            --running;
            finished.notify_all();
        }
    }

    static void upload(Texture& t) {
        SDL_Surface* surface = std::exchange(t.decoded_, nullptr);
        SDL_Renderer* device = Device::renderer();
        if (surface && device) {
            t.texture_ = SDL_CreateTextureFromSurface(device, surface);
            t.device_ = Device::generation();
            SDL_SetTextureBlendMode(t.texture_, SDL_BLENDMODE_BLEND);
            SDL_SetTextureScaleMode(t.texture_, SDL_ScaleModeLinear);
            if (t.texture_) allBytes += bytesOf(t);
        }
        SDL_FreeSurface(surface);
        t.state = t.texture_ ? Texture::State::Ready : Texture::State::Failed;
    }
};

Texture::Texture(std::string f, int w, int h) : file(std::move(f)), width(w), height(h) {}
Texture::Texture(SDL_Texture* made, int w, int h) : width(w), height(h), state(State::Ready), texture_(made), device_(Device::generation()) {
    allBytes += bytesOf(*this);
}
Texture::~Texture() {
    if (decoded_) SDL_FreeSurface(decoded_);
    if (!texture_) return;
    allBytes -= bytesOf(*this);
    if (Device::renderer() && device_ == Device::generation()) SDL_DestroyTexture(texture_);
}

void Texture::startDecoding() {
    if (state != State::New) return;
    state = State::Decoding;
    auto& work = TextureWork::get();
    const std::lock_guard lock(work.mutex);
    work.waiting.push_back(shared_from_this());
    work.wake.notify_one();
}

SDL_Texture* Texture::get() {
    if (state == State::New) startDecoding();
    return texture_;
}

SDL_Texture* Texture::getGrey() {
    if (file.empty()) return get();
    if (!grey_) {
        grey_ = std::make_shared<Texture>(file, width, height);
        grey_->makeGrey_ = true;
    }
    return grey_->get();
}

double Texture::megabytes() { return double(allBytes) / (1 << 20); }

void Texture::uploadDecoded(double budgetSeconds) {
    auto& work = TextureWork::get();
    const uint64_t start = SDL_GetPerformanceCounter();
    for (;;) {
        std::shared_ptr<Texture> next;
        {
            const std::lock_guard lock(work.mutex);
            if (work.decoded.empty()) return;
            next = std::move(work.decoded.back());
            work.decoded.pop_back();
        }
        TextureWork::upload(*next);
        if (double(SDL_GetPerformanceCounter() - start) / double(SDL_GetPerformanceFrequency()) > budgetSeconds) return;
    }
}

void Texture::finishAll() {
    auto& work = TextureWork::get();
    {
        std::unique_lock lock(work.mutex);
        work.finished.wait(lock, [&] { return work.waiting.empty() && work.running == 0; });
    }
    uploadDecoded(1e9);
}
