#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

/// Something to load: what it is called, and how to know it again.
struct Package {
    std::string name;
    int64_t size = 0;
    std::string sha256;
};

/// What the update page says: the newest version of the game and all that can be loaded for it. The page is a line with
/// the signature of those who make the game, and what they signed:
///     {"version": "1.0.0.7541",
///      "packages": [{"name": "1.0.0.7541", "size": 12345, "sha256": "…"}],   each leads from the one before to its
///      version "segments": [{"name": "1", …}, …], "app": {"version": 1001, "name": "release", …}} an older app has to
///      be installed anew
struct Manifest {
    enum class Answer { Good, Forged, NotOurs };

    std::string version;
    std::vector<Package> packages, segments;
    int appVersion = 0;
    Package app;

    /// Changes it only when the answer is good. What is no manifest at all came from somebody on the way: a portal that
    /// wants a login first.
    Answer read(std::string_view page, std::string_view publicKey);
    /// What a client of that version lacks, in order. Never anything for a newer one.
    std::vector<Package> missingFor(std::string_view version) const;
    const Package* segment(int number) const;
};
