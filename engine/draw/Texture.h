#pragma once
#include <atomic>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Device.h"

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
    /// or nobody would know whom or what it shows. New ones are among `wanted`, to be made before the frame goes out.
    struct Grey {
        Rect part;
        bool isLikeness = false, isMade = false;
        Device::ImagePtr image;
    };
    struct GreyWish {
        std::shared_ptr<Texture> of;
        std::shared_ptr<Grey> grey;
    };
    Device::Image* getGrey(const Rect& part, bool isLikeness, std::vector<GreyWish>& wanted);
    static void make(std::vector<GreyWish>& wanted);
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
    struct Pixels {
        std::unique_ptr<uint32_t[]> rgba;
        size_t room = 0;
    };
    Pixels decoded_;  // none: it could not be read
    Device::ImagePtr image_;
    std::vector<std::shared_ptr<Grey>> greys_;
};
