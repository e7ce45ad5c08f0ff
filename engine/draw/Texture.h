#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Device.h"

struct SDL_Surface;

/// A little darker than it was, so that silver looks switched off, too.
int greyOf(Color c);

/// Pixels of one file on the graphics side. Decoded on a worker, uploaded at a fixed point of the frame.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    enum class State : uint8_t { New, Decoding, Ready, Failed };

    Texture(std::string file, int width, int height);
    /// Made by the client itself: glyphs, blurred screens.
    explicit Texture(Device::ImagePtr made, int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// What to draw with, or nothing while its pixels are on their way; asking starts them off.
    Device::Image* get();
    /// The same for a grey copy of just this part, in pixels. A likeness stays light and keeps a trace of its colours,
    /// or nobody would know whom or what it shows.
    Device::Image* getGrey(const Rect& part, bool isLikeness);
    void startDecoding();
    /// It will be drawn soon.
    void prepare();
    bool isSettled() const { return state == State::Ready || state == State::Failed; }

    const std::string file;
    const int width, height;
    bool isWhite = false;  // only its alpha counts: glyphs
    std::atomic<State> state{State::New};

    static inline bool onlyWhenDrawn = false;  // nobody watches: pixels are read for pictures that are taken alone
    static double megabytes();                 // of all files in use
    static int decodedFiles();                 // so far
    static void uploadDecoded(double budgetSeconds);
    static void finishAll();  // waits for everything on its way

private:
    friend struct TextureWork;
    struct Grey {
        Rect part;
        Device::ImagePtr image;
    };
    SDL_Surface* decoded_ = nullptr;
    Device::ImagePtr image_;
    std::vector<Grey> greys_;
};
