#pragma once
#include <map>
#include <string>

/// Features that introduce themselves when the role reaches a level or a grade. None does at present.
namespace SystemOpenGuideConfig {
struct Entry {
    std::string img;                    // of the sheet openSystem
    std::string words;                  // what it gives, a picture of the sheet systemOpen
    void (*actionTo)() = nullptr;       // where its button leads
    void (*mergeActionTo)() = nullptr;  // the same on merged servers, if it is another place
};
inline const std::map<int, Entry> level, grade;
}  // namespace SystemOpenGuideConfig
