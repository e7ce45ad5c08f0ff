#pragma once
#include <random>
#include <string>

/// What comes in from outside may be anything: the same text with some bytes changed, lost, repeated or cut off, in
/// another way for each number.
inline std::string damaged(std::string text, uint32_t number) {
    std::mt19937 dice(number);
    const auto below = [&](size_t end) { return size_t(dice()) % std::max<size_t>(end, 1); };
    for (size_t faults = 1 + below(4); faults > 0 && !text.empty(); --faults) {
        const size_t at = below(text.size()), length = below(std::min<size_t>(text.size() - at, 16)) + 1;
        switch (below(6)) {
            case 0:
                text[at] = char(dice());
                break;
            case 1:
                text[at] = char(text[at] ^ (1 << below(8)));
                break;
            case 2:
                text.erase(at, length);
                break;
            case 3:
                text.insert(below(text.size()), text.substr(at, length));
                break;
            case 4:
                text.replace(at, std::min(text.size() - at, length), length, below(2) ? '\xff' : '\0');
                break;
            default:
                if (below(4) == 0) text.resize(at);
        }
    }
    return text;
}
