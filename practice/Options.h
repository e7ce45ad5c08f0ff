#pragma once
#include <cstdint>
#include <string>
#include <vector>

struct Options {
    int port = 0;  // game; 0: any free one
    int webPort = 0;
    double pace = 0;  // seconds of the world in one; 0: as fast as a driven game without display, else 1
    uint32_t seed = 1;
    int startLevel = 1;
    int others = 6;                   // players who wander about
    int harsh = 1;                    // beasts strike so many times as hard, from the second fight on
    std::string accountsFile;         // empty: forgotten at the end
    std::string assets;               // where the maps' tiles are
    std::vector<std::string> ready;   // accounts with a new role from the start, NAME[:CLASS[:LEVEL[:REBIRTH]]]
    std::vector<std::string> have;    // the same, grown into it; whoever is there already stays as he is
    std::vector<std::string> forget;  // accounts that begin anew
    struct Fault {                    // to see how the client takes it
        int after = 0;                // messages from the client; "load": kilobytes of a web page
        std::string what;             // "cut", "garbage", "delay", "load": a line breaks while something is loaded
        int milliseconds = 0;
    };
    std::vector<Fault> faults;
    std::string update = "none";  // what the update page serves: practice/UpdatePage.h
    int month = 0;                // in which a driven run begins; 0: now
    int storm = 0;                // senseless messages a second to everybody who plays
};
