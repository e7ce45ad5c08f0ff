#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "gamecore/GameGlobal.h"

/// A build as one publisher brings it to the players. What editions differ in stands in one table, Edition.cpp.
struct Edition {
    enum class Login : uint8_t {
        Publisher,   // the publisher's SDK knows the player, the screen has a button for it
        AsksItself,  // the same, but the SDK asks again by itself
        Splash,      // the store shows its picture first
        Portal,      // accounts of the maker's own portal: there is nothing to switch to
        QqWechat,
        None,  // an account name that is typed, or scanned
    };

    std::string_view id;  // <publisher>_<store>_<edition>
    Platform platform = Platform::Android;
    Login login = Login::Publisher;
    std::string_view silentErrors;  // codes of failed logins that say nothing to the player, joined by blanks
    std::string_view product;       // in the App Store; "元" stands for the price
    bool jailbreak = false;         // an iPhone's edition out of another store
    bool countsFen = false;         // its SDK is told of paid prices in 分

    bool isSilent(std::string_view code) const;
    std::string productFor(int64_t gold) const;  // empty: the store knows none of that size
};

/// That of this build. An id without a row is a plain edition of its platform.
const Edition& edition();
