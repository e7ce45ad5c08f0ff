/*
 * Turns a chat code into an emote's name or into the picture of its animation at a given moment.
 * The order of the table is the numbering, its first entry being "$01". Both lookups check the
 * code with numberOf(), so an unknown one ends in an empty name or no picture.
 */
#include "gamecore/common/Emotes.h"

#include <charconv>
#include <cstdio>

namespace {
struct Emote {
    int frames;
    float seconds;  // of one frame
    const char* name;
};
constexpr float kSlow = 0.2f, kFast = 0.1f;
constexpr Emote kEmotes[] = {{7, kSlow, "坏笑"},  {5, kSlow, "微笑"},  {2, kSlow, "撇嘴"},  {4, kSlow, "色"},
                             {9, kSlow, "得意"},  {39, kFast, "傲慢"}, {7, kSlow, "流泪"},  {9, kSlow, "嘘"},
                             {2, kSlow, "呲牙"},  {2, kSlow, "奋斗"},  {2, kSlow, "可怜"},  {14, kSlow, "委屈"},
                             {7, kSlow, "晕"},    {1, kSlow, "衰"},    {29, kFast, "擦汗"}, {17, kSlow, "惊恐"},
                             {3, kSlow, "可爱"},  {28, kFast, "鼓掌"}, {2, kSlow, "疑问"},  {12, kSlow, "吐"},
                             {13, kSlow, "害羞"}, {2, kSlow, "白眼"},  {2, kSlow, "鄙视"},  {3, kSlow, "敲打"},
                             {31, kFast, "抠鼻"}, {7, kSlow, "折磨"},  {43, kFast, "发怒"}, {13, kSlow, "阴险"},
                             {2, kSlow, "亲亲"},  {2, kSlow, "偷笑"},  {11, kSlow, "难过"}, {9, kSlow, "心碎"},
                             {2, kSlow, "胜利"},  {2, kSlow, "强"},    {3, kSlow, "弱"},    {2, kSlow, "抱拳"}};

/// From 1; 0 for what is no emote.
int numberOf(std::string_view code) {
    // Both digits must be consumed: "$7a" stops after the 7 and gives 0. "$00", "$-1" and "$37"
    // are read but fail the range.
    int number = 0;
    if (code.size() != 3 || code[0] != '$' ||
        std::from_chars(code.data() + 1, code.data() + 3, number).ptr != code.data() + 3)
        return 0;
    return number >= 1 && number <= Emotes::kCount ? number : 0;
}
}  // namespace

// Lookups use any number up to kCount as an index without a further check.
static_assert(std::size(kEmotes) == Emotes::kCount);

PicturePtr Emotes::frame(std::string_view code, double seconds) {
    const int number = numberOf(code);
    if (!number) return nullptr;
    const Emote& emote = kEmotes[number - 1];
    // "$01" has 7 frames of 0.2 s: 0.5 s shows frame 3, and 1.5 s is frame 1 again. Times below
    // zero count as zero, as a negative remainder would name no frame.
    const int frame = int(std::max(seconds, 0.0) / double(emote.seconds)) % emote.frames + 1;
    char path[24];
    std::snprintf(path, sizeof path, "#%d/1%03d.png", number, frame);
    return Pictures::find(path);
}

// The number is not checked here: 40 gives "$40", which the lookups then refuse.
std::string Emotes::code(int number) {
    char text[8];
    std::snprintf(text, sizeof text, "$%02d", number);
    return text;
}
std::string_view Emotes::name(std::string_view code) {
    const int number = numberOf(code);
    return number ? kEmotes[number - 1].name : "";
}
