/*
 * Gathers the looks of the women by name and hands them out; measures that an entry leaves out
 * keep the defaults of Lady.
 */
#include "art/sheets/ladies/Sitting.h"

namespace art {

static std::map<std::string, Lady> everybody() {
    using Hair = Lady::Hair;
    using Crown = Lady::Crown;
    std::map<std::string, Lady> all{
        {"granny",
         {.wide = 1.05f,
          .jaw = 1.08f,
          .eyes = 0.84f,
          .open = 0.7f,
          .slant = -0.4f,
          .lips = 0.7f,
          .brow = 0.8f,
          .smile = 0.48f,
          .years = 1,
          .rouge = 0.6f,
          .turn = 0.11f,
          .tilt = -0.07f,
          .hair = Hair::Wound,
          .deep = 0x3c3836,
          .body = 0x8c8682,
          .shine = 0xf0ece8,
          .inner = 0xece4d4,
          .robe = 0x74604c,
          .robeLow = 0x8c7860,
          .band = 0x4c3c2c,
          .pattern = 0xd8c090,
          .ribbon = 0x54463a,
          .gem = 0x58a078,
          .metal = 0xc09850,
          .cape = 0x8c3c34,
          .plain = true,
          .shawl = true,
          .crown = Crown::Band}},
    };
    // `merge` does not overwrite: a name that is already here keeps its entry.
    all.merge(companions());
    return all;
}

// The table is built at the first call and never changed, so the pointer stays good while the
// program runs. An unknown name gives null, which callers must expect.
const Lady* findLady(const std::string& who) {
    static const std::map<std::string, Lady> all = everybody();
    const auto found = all.find(who);
    return found == all.end() ? nullptr : &found->second;
}

}  // namespace art
