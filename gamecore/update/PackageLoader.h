#pragma once
#include <filesystem>
#include <functional>
#include <memory>
#include <string>

#include "gamecore/update/Manifest.h"

/// The way of everything large that a server sends: packages of an update, the app itself, segments. Nothing of it is
/// used before it is whole and the manifest knows it; that, and what is made of it, happens beside the game. What lies
/// there whole is not loaded again.
class PackageLoader {
public:
    enum class Outcome { Done, File, Network, Address, Damaged };  // `Damaged`: not what was announced, or not usable
    struct Order {
        std::string url;
        std::filesystem::path file;  // stays when all went well and nothing was made of it
        Package package;
        /// Makes something of the file, on a worker; tells why it could not.
        std::function<std::string(const std::filesystem::path& file)> use;
    };
    /// On the game thread; why it failed is for the log.
    using Done = std::function<void(Outcome outcome, const std::string& why)>;

    PackageLoader() = default;
    PackageLoader(Order order, Done done);
    /// `done` is not called any more.
    void cancel();
    int64_t received() const;

private:
    struct Job;
    std::shared_ptr<Job> job_;
};
