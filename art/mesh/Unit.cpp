/*
 * Loads models stored as whole shapes for each frame and blends two neighbouring frames for a
 * given moment. load finds the files for a name, derives motions from the file names and has
 * read() unpack each into parts. read() checks counts and indices once, so that at() can use them
 * without checking again. at() builds one Still for each part and merges them with Still::add.
 */
#include "art/mesh/Unit.h"

#include <algorithm>
#include <filesystem>

#include "art/common/Work.h"
#include "art/mesh/Bytes.h"

namespace art {

std::shared_ptr<const Unit> Unit::load(const std::string& folder, const std::string& name,
                                       const std::vector<std::string>& words) {
    // Without a slash, both halves become the whole name, since npos + 1 wraps round to 0.
    const size_t slash = name.find('/');
    const std::string people = name.substr(0, slash), who = name.substr(slash + 1);
    std::string place = folder + "/techs/megapack/factions/" + people + "/units/" + who + "/models";
    const std::string thing = folder + "/tilesets/" + people + "/models/" + who + ".g3d";
    Vec dye{0.55f, 0.05f, 0.04f};
    for (const std::string& word : words)
        if (word.starts_with("dye=")) {
            // "dye=8C0D0A" gives 140, 13 and 10, or about 0.55, 0.05 and 0.04. std::stoul throws
            // when no hexadecimal digit starts the value; the last such word wins.
            const auto rgb = uint32_t(std::stoul(word.substr(4), nullptr, 16));
            dye = {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255};
        }
    auto unit = std::make_shared<Unit>();
    // A single tileset model has no motions of its own, so it stands as "idle" and the faction's
    // folder is not looked at.
    if (std::filesystem::exists(thing)) return unit->motions_["idle"] = read(thing, dye), unit;
    if (!std::filesystem::is_directory(place)) return nullptr;
    // files are called after what is done in them, more or less
    static const std::pair<const char*, const char*> endings[] = {
        {"stand", "idle"}, {"idle", "idle"},     {"walk", "walk"},   {"fly", "walk"},
        {"charg", "run"},  {"attack", "attack"}, {"dying", "death"}, {"die", "death"}};
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(place)) files.push_back(entry.path().filename());
    // The directory comes in no fixed order. Sorting makes the same file win each time when
    // several fit one motion, as the first one found is kept.
    std::sort(files.begin(), files.end());
    for (const std::string& file : files) {
        if (!file.ends_with(".g3d")) continue;
        // Only what directly follows the last underscore counts: "x_big_walking.g3d" is a walk,
        // "x_walk_big.g3d" is not.
        const size_t last = file.rfind('_');
        for (const auto& [ending, motion] : endings)
            if (last != std::string::npos && file.find(ending, last) == last + 1 && !unit->motions_.contains(motion))
                unit->motions_[motion] = read(place + "/" + file, dye);
    }
    // Reached when no file name told of a motion. Each file that fits replaces the one before, so
    // the last in sorted order stays.
    if (unit->motions_.empty())  // a building
        for (const std::string& file : files)
            if (file == who + ".g3d" || (file.ends_with(".g3d") && file.find('_') == std::string::npos))
                unit->motions_["idle"] = read(place + "/" + file, dye);
    if (unit->motions_.empty()) return nullptr;
    return unit;
}

std::vector<Unit::Part> Unit::read(const std::string& path, Vec dye) {
    const std::string data = readText(path);
    Bytes in(data, path);
    in.expect("G3D");
    if (in.get<uint8_t>() != 4) in.fail();
    const size_t count = in.get<uint16_t>();
    in.get<uint8_t>();
    std::vector<Part> parts;
    for (size_t i = 0; i < count; ++i) {
        Part part;
        // Read only to move on: the fields follow each other without gaps, and skipping one would
        // shift all later ones.
        in.text(64);
        part.frames = in.get<uint32_t>(), part.vertices = in.get<uint32_t>();
        const size_t indices = in.get<uint32_t>();
        for (int k = 0; k < 8; ++k) in.get<float>();
        const auto flags = in.get<uint32_t>(), textures = in.get<uint32_t>();
        // A place and a normal take 24 bytes for each vertex in each frame, so a count beyond the
        // file's size is refused before the lists grow. No frames at all would leave at() nothing
        // to show.
        if (!part.frames || part.frames * part.vertices > data.size() / 24) in.fail();
        std::string picture;
        // Each set bit brings a name of 64 bytes that must be read, though only that of bit 0 is
        // used.
        for (uint32_t bit = 0; bit < 32; ++bit)
            if (textures >> bit & 1)
                if (const std::string name = in.text(64); bit == 0) picture = name;
        for (size_t k = 0; k < part.frames * part.vertices; ++k) part.places.push_back(in.vec());
        for (size_t k = 0; k < part.frames * part.vertices; ++k) part.normals.push_back(in.vec());
        if (textures)
            for (size_t k = 0; k < part.vertices * 2; ++k) part.uv.push_back(in.get<float>());
        // Fills up with zeros when the part has no texture, so that at() finds two numbers for
        // every vertex.
        part.uv.resize(part.vertices * 2);
        for (size_t k = 0; k + 2 < indices; k += 3) {
            Still::Face face{{}, 0};
            for (uint32_t& corner : face.corners)
                if ((corner = in.get<uint32_t>()) >= part.vertices) in.fail();
            part.faces.push_back(face);
        }
        // The picture is looked for beside the model file; Texture::load throws if it cannot be
        // read.
        if (!picture.empty()) part.coat.colour = Texture::load(path.substr(0, path.rfind('/') + 1) + picture);
        part.coat.alpha = flags & 1 ? Coat::Alpha::Dye : Coat::Alpha::Holes;
        part.coat.dye = dye;
        parts.push_back(std::move(part));
    }
    return parts;
}

Still Unit::at(const std::string& name, float moment) const {
    // A missing run falls back to walk, then to idle, then to whichever motion comes first. There
    // is at least one, as load returns no unit without motions.
    auto motion = motions_.find(name);
    if (motion == motions_.end() && name == "run") motion = motions_.find("walk");
    if (motion == motions_.end()) motion = motions_.find("idle");
    if (motion == motions_.end()) motion = motions_.begin();
    const bool loops = name == "idle" || name == "walk" || name == "run";
    Still still;
    for (const Part& part : motion->second) {
        const int frames = int(part.frames);
        // With 10 frames, 0.95 of a walk is 9.5: halfway from frame 9 back to frame 0. For an
        // attack it is 8.55, between 8 and 9, and moment 1 rests on the last frame.
        const float at = moment * float(loops ? frames : frames - 1);
        // At moment 1 a loop reaches `frames` itself; clamped to the last frame with a weight of
        // 1, it lands on frame 0 again.
        const int first = std::clamp(int(at), 0, frames - 1);
        const int next = loops ? (first + 1) % frames : std::min(first + 1, frames - 1);
        Still piece{{}, part.faces, {part.coat}};
        for (size_t i = 0; i < part.vertices; ++i) {
            const size_t a = first * part.vertices + i, b = next * part.vertices + i;
            // Turned over because v runs down the picture in Texture::at, but upwards in these
            // files.
            const float u = part.uv[2 * i], v = 1 - part.uv[2 * i + 1];
            piece.corners.push_back({mix(part.places[a], part.places[b], at - float(first)),
                                     mix(part.normals[a], part.normals[b], at - float(first)).unit(), u, v, u, v});
        }
        still.add(piece);
    }
    return still;
}

}  // namespace art
