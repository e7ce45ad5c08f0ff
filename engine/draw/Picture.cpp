#include "engine/draw/Picture.h"

#include <algorithm>
#include <charconv>
#include <cstring>
#include <fstream>
#include <map>
#include <set>
#include <unordered_map>
#include <vector>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/base/Words.h"
#include "engine/draw/Texture.h"
#include "engine/files/Files.h"

namespace {

struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view t) const { return std::hash<std::string_view>{}(t); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

struct Sheet {
    ByName<Picture> frames;
};
using SheetPtr = std::shared_ptr<Sheet>;
struct NamedSheet {
    std::weak_ptr<Sheet> sheet;  // lives as long as somebody shows a picture of it
    SheetPtr kept;               // or until removeSheet
    double lookAgain = 0;        // there was no such file
};
struct FolderSheet {
    SheetPtr sheet;  // null: there is none, or nobody has shown anything of it for long
    double lookAgain = 0, shown = 0;
};
struct Request {
    PicturePtr picture;  // kept until he who is told looks for it, or it would be decoded once more
    std::function<void(bool)> done;
    bool cancelled = false;
};
struct Cache {
    ByName<FolderSheet> folders;                 // of loose pictures, by atlas path
    ByName<NamedSheet> sheets;                   // what "#…" finds, by atlas path
    ByName<std::weak_ptr<const Picture>> files;  // single files live as long as somebody shows them
    double tidyAt = 0;
    std::vector<std::shared_ptr<Request>> requests;
    std::set<std::string> missing;
};
Cache& cache() { return singleton<Cache>(); }

/// The words of one line.
struct Words {
    std::string_view rest;
    bool good = true;  // every number so far was one

    std::string_view word() { return takeWord(rest); }
    float number() {
        const std::string_view w = word();
        int value = 0;
        const auto [end, error] = std::from_chars(w.data(), w.data() + w.size(), value);
        good &= error == std::errc{} && end == w.data() + w.size() && value >= 0;
        return float(value);
    }
};

SheetPtr readSheet(const std::string& path) {
    const std::string text = Files::readText(path);
    if (text.empty()) return nullptr;
    auto sheet = std::make_shared<Sheet>();
    const std::string folder = path.substr(0, path.rfind('/') + 1);
    std::vector<std::shared_ptr<Texture>> pages;
    int number = 0;
    for (std::string_view rest = text; !rest.empty();) {
        Words line{takeLine(rest)};
        ++number;
        const std::string_view name = line.word();
        if (name.empty() || name[0] == '#') continue;
        if (name == "page") {
            const std::string file(line.word());
            const int w = int(line.number()), h = int(line.number());
            pages.push_back(std::make_shared<Texture>(Files::find(folder + file), w, h));
        } else {
            Picture picture;
            const size_t page = size_t(line.number());
            Rect& r = picture.pixels;
            r.x = line.number(), r.y = line.number(), r.width = line.number(), r.height = line.number();
            picture.offset.x = line.number(), picture.offset.y = line.number();
            picture.size.width = line.number(), picture.size.height = line.number();
            picture.caps.left = line.number(), picture.caps.top = line.number();
            picture.caps.right = line.number(), picture.caps.bottom = line.number();
            if (line.rest.find_first_not_of(" \t\r") != line.rest.npos) {  // written finer than a pixel for each point
                picture.density = std::max(1.f, line.number()) / 100;
                picture.offset = picture.offset * (1 / picture.density);
            }
            line.good &=
                page < pages.size() && r.right() <= float(pages[page]->width) && r.top() <= float(pages[page]->height);
            if (line.good) {
                picture.texture = pages[page];
                sheet->frames.emplace(name, std::move(picture));
            }
        }
        if (!line.good) cache().missing.insert(path + ":" + std::to_string(number));
    }
    return sheet;
}

/// Nothing without such a frame. The picture keeps its whole sheet.
PicturePtr frameOf(const SheetPtr& sheet, std::string_view name) {
    if (!sheet) return nullptr;
    const auto it = sheet->frames.find(name);
    return it == sheet->frames.end() ? nullptr : PicturePtr(sheet, &it->second);
}

/// A sheet that was missing may have been painted or loaded since.
SheetPtr readAgain(const std::string& atlas, double& lookAgain) {
    constexpr double kRest = 3;
    if (Clock::seconds() < lookAgain) return nullptr;
    lookAgain = Clock::seconds() + kRest;
    return readSheet(atlas);
}

const SheetPtr& folderSheet(const std::string& atlas) {
    FolderSheet& folder = cache().folders[atlas];
    if (!folder.sheet) folder.sheet = readAgain(atlas, folder.lookAgain), folder.shown = Clock::seconds();
    return folder.sheet;
}

SheetPtr namedSheet(const std::string& atlas) {
    NamedSheet& named = cache().sheets[atlas];
    SheetPtr sheet = named.sheet.lock();
    if (!sheet) named.sheet = sheet = readAgain(atlas, named.lookAgain);
    if (sheet) named.lookAgain = 0;  // it may go and come back at any time
    return sheet;
}

std::string atlasOf(std::string_view sheet) {
    if (const size_t slash = sheet.rfind('/'); slash != sheet.npos) sheet.remove_prefix(slash + 1);
    if (const size_t dot = sheet.rfind('.'); dot != sheet.npos) sheet = sheet.substr(0, dot);
    return "allPlist/" + std::string(sheet) + ".atlas";
}

/// Width and height from the head of a PNG, JPEG or WebP file, without decoding it.
bool readSize(const std::string& file, int& width, int& height) {
    std::ifstream in;
    in.rdbuf()->pubsetbuf(nullptr, 0);  // it would read a hundred times as much
    in.open(file, std::ios::binary);
    uint8_t head[30] = {};
    if (!in.read(reinterpret_cast<char*>(head), sizeof head)) return false;
    const auto u16 = [](const uint8_t* p) { return p[0] << 8 | p[1]; };
    if (std::memcmp(head, "\x89PNG", 4) == 0) {
        width = u16(head + 16) << 16 | u16(head + 18);
        height = u16(head + 20) << 16 | u16(head + 22);
        return true;
    }
    if (std::memcmp(head + 8, "WEBPVP8 ", 8) == 0) {  // nothing transparent
        width = (head[26] | head[27] << 8) & 0x3fff;
        height = (head[28] | head[29] << 8) & 0x3fff;
        return true;
    }
    if (std::memcmp(head + 8, "WEBPVP8X", 8) == 0) {  // sheets of figures
        width = 1 + (head[24] | head[25] << 8 | head[26] << 16);
        height = 1 + (head[27] | head[28] << 8 | head[29] << 16);
        return true;
    }
    if (head[0] != 0xff || head[1] != 0xd8) return false;
    for (int64_t at = 2;;) {
        uint8_t mark[9];
        if (!in.seekg(at) || !in.read(reinterpret_cast<char*>(mark), sizeof mark) || mark[0] != 0xff) return false;
        const bool frame = mark[1] >= 0xc0 && mark[1] <= 0xcf && mark[1] != 0xc4 && mark[1] != 0xc8 && mark[1] != 0xcc;
        if (frame) return height = u16(mark + 5), width = u16(mark + 7), true;
        at += 2 + u16(mark + 2);
    }
}

PicturePtr findFile(std::string_view path) {
    auto& files = cache().files;
    if (const auto it = files.find(path); it != files.end())
        if (auto alive = it->second.lock()) return alive;
    const std::string file = Files::find(path);
    int width = 0, height = 0;
    if (file.empty() || !readSize(file, width, height)) return nullptr;
    auto picture = std::make_shared<Picture>();
    picture->texture = std::make_shared<Texture>(file, width, height);
    picture->size = {float(width), float(height)};
    picture->pixels = {0, 0, float(width), float(height)};
    files[std::string(path)] = picture;
    return picture;
}

PicturePtr lookUp(std::string_view path) {
    if (path.empty()) return nullptr;
    if (path[0] == '#') {
        path.remove_prefix(1);
        if (auto frame = frameOf(namedSheet(atlasOf(path.substr(0, path.find('/')))), path)) return frame;
        for (const auto& [atlas, named] : cache().sheets)  // some sheets hold frames of other names
            if (auto frame = frameOf(named.kept, path)) return frame;
        return nullptr;
    }
    // packed with its folder, or the folder above it
    for (size_t slash = path.rfind('/'); slash != path.npos && slash > 0; slash = path.rfind('/', slash - 1)) {
        if (auto frame = frameOf(folderSheet(std::string(path.substr(0, slash)) + ".atlas"), path)) return frame;
    }
    return findFile(path);
}

}  // namespace

PicturePtr Pictures::find(std::string_view path) {
    auto picture = lookUp(path);
    if (!picture && !path.empty()) cache().missing.emplace(path);
    return picture;
}
bool Pictures::exists(std::string_view path) { return lookUp(path) != nullptr; }

bool Pictures::addSheet(std::string_view path) {
    const std::string atlas = atlasOf(path);
    SheetPtr sheet = namedSheet(atlas);
    if (!sheet) return false;
    cache().sheets[atlas].kept = std::move(sheet);
    return true;
}
void Pictures::removeSheet(std::string_view path) { cache().sheets[atlasOf(path)].kept = nullptr; }
bool Pictures::hasSheet(std::string_view path) {
    const auto it = cache().sheets.find(atlasOf(path));
    return it != cache().sheets.end() && !it->second.sheet.expired();
}

void Pictures::load(Scope& scope, std::string path, std::function<void(bool)> done) {
    auto request = std::make_shared<Request>();
    request->picture = lookUp(path);
    if (request->picture) prefetch(*request->picture);
    request->done = std::move(done);
    cache().requests.push_back(request);
    scope.add(Subscription([weak = std::weak_ptr(request)] {
        if (const auto r = weak.lock()) r->cancelled = true;
    }));
}

void Pictures::prefetch(const Picture& picture) {
    if (picture.texture) picture.texture->prepare();
}
bool Pictures::isReady(const Picture& picture) { return picture.texture && picture.texture->isSettled(); }

/// The things of a land that he has left need as much memory as the land itself.
static void tidyFolders() {
    constexpr double kEvery = 10, kKept = 40;  // who comes back soon finds them ready
    const double now = Clock::seconds();
    if (now < cache().tidyAt) return;
    cache().tidyAt = now + kEvery;
    for (auto& [atlas, folder] : cache().folders) {
        if (folder.sheet.use_count() > 1) folder.shown = now;
        else if (now - folder.shown > kKept) folder.sheet.reset();
    }
}

void Pictures::deliver() {
    tidyFolders();
    auto& requests = cache().requests;
    for (size_t i = 0; i < requests.size();) {
        const auto r = requests[i];
        const Texture* texture = r->picture ? r->picture->texture.get() : nullptr;
        const bool settled = !texture || texture->isSettled();
        if (!settled && !r->cancelled) {
            ++i;
            continue;
        }
        requests.erase(requests.begin() + ptrdiff_t(i));
        if (!r->cancelled) r->done(texture && texture->state == Texture::State::Ready);
    }
}

int Pictures::users(std::string_view path) {
    const auto it = cache().files.find(path);
    return it == cache().files.end() ? 0 : int(it->second.use_count());
}
void Pictures::forget(std::string_view path) { cache().files.erase(std::string(path)); }
void Pictures::forgetAll() {
    cache().folders.clear();
    cache().sheets.clear();
    cache().files.clear();
}
double Pictures::cachedMegabytes() { return Texture::megabytes(); }

std::vector<std::string> Pictures::takeMissing() {
    auto missing = std::exchange(cache().missing, {});
    return {missing.begin(), missing.end()};
}
