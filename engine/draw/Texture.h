#pragma once
#include <atomic>
#include <memory>
#include <string>

struct SDL_Surface;
struct SDL_Texture;

/// Pixels of one file on the graphics side. Decoded on a worker, uploaded at a fixed point of the frame.
class Texture : public std::enable_shared_from_this<Texture> {
public:
    enum class State : uint8_t { New, Decoding, Decoded, Ready, Failed };

    explicit Texture(std::string file, int width, int height);
    /// Made by the client itself: glyphs, blurred screens.
    Texture(SDL_Texture* made, int width, int height);
    ~Texture();
    Texture(const Texture&) = delete;
    Texture& operator=(const Texture&) = delete;

    /// What to draw with, or nothing while its pixels are on their way; asking starts them off.
    SDL_Texture* get();
    SDL_Texture* getGrey();
    void startDecoding();
    bool isSettled() const { return state == State::Ready || state == State::Failed; }

    const std::string file;
    const int width, height;
    std::atomic<State> state{State::New};

    static double megabytes();       // of all living textures
    static void uploadDecoded(double budgetSeconds);
    static void finishAll();         // waits for everything on its way

private:
    friend struct TextureWork;
    SDL_Surface* decoded_ = nullptr;
    SDL_Texture* texture_ = nullptr;
    int device_ = 0;  // generation of the device that has it
    std::shared_ptr<Texture> grey_;
    bool makeGrey_ = false;
};
