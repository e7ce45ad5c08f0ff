/*
 * Reads and writes small named texts through the phone's bridge, and turns to a file of that name
 * under secrets/ when the bridge gives no answer.
 */
#include "gamecore/platform/Secrets.h"

#include <fcntl.h>
#include <unistd.h>

#include <cstdio>
#include <fstream>

#include "engine/files/Files.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/platform/Bridge.h"

namespace {
std::string_view phone() { return GameGlobal().targetPlatform == Platform::Ios ? Bridge::kIosApp : Bridge::kActivity; }
std::string fileOf(std::string_view name) { return Files::writable("secrets/" + std::string(name)); }
}  // namespace

std::string Secrets::get(std::string_view name) {
    if (const auto kept = Bridge::call(phone(), "getSecret", {{"name", std::string(name)}})) return *kept;
    std::ifstream in(fileOf(name), std::ios::binary);
    return {std::istreambuf_iterator(in), {}};
}

void Secrets::set(std::string_view name, const std::string& value) {
    if (Bridge::call(phone(), "setSecret", {{"name", std::string(name)}, {"value", value}})) return;
    const std::string file = fileOf(name);
    // O_EXCL refuses a file that exists, so the old one goes first; the new one is then created
    // with mode 0600 and cannot keep wider rights from before.
    std::remove(file.c_str());
    if (value.empty()) return;
    const int fd = ::open(file.c_str(), O_WRONLY | O_CREAT | O_EXCL | O_CLOEXEC, 0600);
    if (fd < 0) return;
    const bool whole = ::write(fd, value.data(), value.size()) == ssize_t(value.size());
    ::close(fd);
    // A text cut short would later be read as a whole one; none at all is better.
    if (!whole) std::remove(file.c_str());
}
