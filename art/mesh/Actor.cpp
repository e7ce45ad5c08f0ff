/*
 * Builds a posable model from the XML, mesh and motion files of an actor, then bends it for one
 * moment of a motion. Loading first settles variants and the caller's words in a Choice, and reads
 * mesh, textures, motions and props from what that adds up to. Posing moves the bones away from
 * their rest pose, lets the vertices follow by weight, and goes on into the props with the place
 * where each hangs. Positions stay in the coordinates of the files until `at` mirrors the finished
 * still.
 */
#include "art/mesh/Actor.h"

#include <algorithm>
#include <cctype>
#include <filesystem>
#include <mutex>
#include <pugixml.hpp>
#include <set>
#include <stdexcept>

#include "art/common/Work.h"
#include "art/mesh/Bytes.h"

namespace art {
namespace {

// Holds for quaternions of length 1, so `mix` has to scale its result back. A half turn around y
// (y = 1, w = 0) takes (1, 1, -3) to (-1, 1, 3).
Vec turned(const Joint& q, Vec v) {
    const Vec axis{q.x, q.y, q.z}, t = axis.cross(v) * 2;
    return v + t * q.w + axis.cross(t);
}

/// First `b`, then `a`.
Joint operator*(const Joint& a, const Joint& b) {
    return {a.at + turned(a, b.at), a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y,
            a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x, a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w,
            a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

// The conjugate undoes the turn of a unit quaternion; the move has to be turned back with it, so
// that undone(j) * j leaves a point where it was.
Joint undone(const Joint& j) {
    const Joint back{{}, -j.x, -j.y, -j.z, j.w};
    return {-turned(back, j.at), back.x, back.y, back.z, back.w};
}

Joint mix(const Joint& a, const Joint& b, float t) {
    // q and -q are the same turn, so a negative product flips `b`: the blend takes the shorter
    // way, and equal turns of opposite sign don't cancel out.
    const float same = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w < 0 ? -t : t, s = 1 - t;
    Joint j{mix(a.at, b.at, t), a.x * s + b.x * same, a.y * s + b.y * same, a.z * s + b.z * same, a.w * s + b.w * same};
    // A straight blend comes out too short: halfway between two turns a quarter apart it is about
    // 0.92 long.
    const float length = std::sqrt(j.x * j.x + j.y * j.y + j.z * j.z + j.w * j.w);
    j.x /= length, j.y /= length, j.z /= length, j.w /= length;
    return j;
}

// Takes 28 bytes: place, x, y, z, w. Braces are evaluated from left to right, so w is read last.
Joint readJoint(Bytes& in) {
    const Vec at = in.vec(), axis = in.vec();
    return {at, axis.x, axis.y, axis.z, in.get<float>()};
}

std::string lower(std::string text) {
    for (char& c : text) c = char(std::tolower(c));
    return text;
}

Vec colourOf(uint32_t rgb) {
    return {float(rgb >> 16 & 255) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255};
}

pugi::xml_document readXml(const std::string& path) {
    pugi::xml_document document;
    if (!document.load_file(path.c_str())) throw std::runtime_error("no actor " + path);
    return document;
}

/// Our names for what the package calls in several ways.
const std::map<std::string, std::vector<std::string>> otherNames = {
    {"attack", {"attack_melee", "attack_ranged", "attack_capture"}}, {"run", {"walk"}}, {"walk", {"run"}}};

}  // namespace

// `load` takes one variant of each group in the document's order: a later group replaces mesh,
// colour, textures and motions of the same name, while its props are added.
struct Actor::Choice {
    std::string mesh, material;
    std::map<std::string, std::string> textures, motions;
    std::vector<std::pair<std::string, std::string>> props;  // point, actor
    Vec colour{1, 1, 1};

    void take(const std::string& folder, const pugi::xml_node& variant) {
        // The file goes first so that the variant's own entries below overrule it. The document
        // lives until the end of this statement, as long as the nodes that point into it are used.
        if (const std::string file = variant.attribute("file").value(); !file.empty())
            take(folder, readXml(folder + "/variants/" + file).first_child());
        if (const std::string name = variant.child("mesh").text().get(); !name.empty()) mesh = name;
        if (const pugi::xml_node node = variant.child("color")) {
            std::istringstream in(node.text().get());
            in >> colour.x >> colour.y >> colour.z;
            colour = colour * (1.f / 255);
        }
        for (const auto& t : variant.child("textures"))
            textures[t.attribute("name").value()] = t.attribute("file").value();
        takeMotions(variant, true);
        for (const auto& p : variant.child("props")) {
            // An empty actor clears the point of what earlier entries hung there; a named one
            // joins them, so several can share a point.
            const std::string point = p.attribute("attachpoint").value(), actor = p.attribute("actor").value();
            if (actor.empty()) std::erase_if(props, [&](const auto& old) { return old.first == point; });
            else if (!actor.starts_with("particle/")) props.emplace_back(point, actor);
        }
    }
    /// The first of several with one name; `anew` replaces what earlier groups said.
    void takeMotions(const pugi::xml_node& variant, bool anew) {
        std::set<std::string> taken;
        for (const auto& a : variant.child("animations")) {
            const std::string name = lower(a.attribute("name").value()), file = a.attribute("file").value();
            // An entry without a file doesn't use up its name. A plain "attack" from a variant
            // that wasn't chosen is passed over, because `motion` tries the exact name first and
            // it would hide the chosen "attack_melee".
            if (file.empty() || (!anew && name == "attack") || !taken.insert(name).second) continue;
            if (anew) motions[name] = file;
            else motions.try_emplace(name, file);
        }
    }
};

// Words without `=` pick variants by name; those with one overrule what the variants said. Throws
// when an actor's XML can't be read or a value names nothing.
std::shared_ptr<const Actor> Actor::load(const std::string& folder, const std::string& name,
                                         const std::vector<std::string>& words) {
    const pugi::xml_document document = readXml(folder + "/actors/" + name + ".xml");
    pugi::xml_node root = document.first_child();
    if (std::string_view(root.name()) == "qualitylevels") root = root.child("inline");

    Choice choice;
    std::vector<pugi::xml_node> others;
    for (const auto& group : root.children("group")) {
        pugi::xml_node chosen;
        for (const auto& variant : group.children("variant")) {
            const std::string called = variant.attribute("name").value();
            if (std::find(words.begin(), words.end(), called) != words.end()) {
                chosen = variant;
                break;
            }
            // Without a matching word the first variant with a frequency other than 0 wins, or
            // else the first of all. Of the frequencies 0, 1 and 5 it is the second: they are not
            // used as chances.
            if (!chosen || (chosen.attribute("frequency").as_int() == 0 && variant.attribute("frequency").as_int()))
                chosen = variant;
        }
        choice.take(folder, chosen);
        for (const auto& variant : group.children("variant"))
            if (variant != chosen) others.push_back(variant);
    }
    // what it does in other states: running, falling
    for (const pugi::xml_node& variant : others) {
        // These run after all groups and fill gaps only. The variant goes before its file here,
        // the reverse of `take`, because the first to claim a name keeps it.
        choice.takeMotions(variant, false);
        if (const std::string file = variant.attribute("file").value(); !file.empty())
            choice.takeMotions(readXml(folder + "/variants/" + file).first_child(), false);
    }
    choice.material = root.child("material").text().get();

    auto actor = std::make_shared<Actor>();
    std::vector<std::string> dyes;  // what is put on shares the cloth's colour
    Vec dye = actor->coat_.dye;
    for (const std::string& word : words) {
        const size_t equals = word.find('=');
        if (equals == std::string::npos) continue;
        // "back=fauna/beast" gives the key "back", a point to hang that actor on. If no such actor
        // exists, the key is taken as the name of a motion and the value as its file.
        const std::string key = word.substr(0, equals), value = word.substr(equals + 1);
        if (key == "skin") choice.textures["baseTex"] = value;
        else if (key == "dye") dye = colourOf(uint32_t(std::stoul(value, nullptr, 16))), dyes.push_back(word);
        else if (key == "mesh") choice.mesh = value + ".dae";
        else if (value.empty() || value == "none")
            std::erase_if(choice.props, [&](const auto& old) { return old.first == key; });
        else if (std::filesystem::exists(folder + "/actors/" + value + ".xml"))
            choice.props.emplace_back(key, value + ".xml");
        else if (std::filesystem::exists(folder + "/animation/" + value + ".dae.cached.psa"))
            choice.motions[key] = value + ".dae";
        else throw std::runtime_error("nothing is called " + value);
    }

    // An actor may have no mesh: it then has no bones, and its props sit at its own place.
    if (!choice.mesh.empty()) actor->body_ = readBody(folder + "/meshes/" + choice.mesh + ".cached.pmd");
    const auto texture = [&](const char* kind) -> std::shared_ptr<const Texture> {
        const auto it = choice.textures.find(kind);
        if (it == choice.textures.end()) return nullptr;
        return Texture::load(folder + "/textures/skins/" + it->second + ".cached.dds");
    };
    if (!choice.mesh.empty()) actor->coat_.colour = texture("baseTex"), actor->coat_.shade = texture("aoTex");
    const std::string& material = choice.material;
    // The "dye" word reaches "player" materials; "objectcolor" keeps the colour of the variants
    // whatever the words say.
    if (material.starts_with("player")) actor->coat_.alpha = Coat::Alpha::Dye, actor->coat_.dye = dye;
    else if (material.starts_with("objectcolor"))
        actor->coat_.alpha = Coat::Alpha::Dye, actor->coat_.dye = choice.colour;
    else if (material.starts_with("basic_trans")) actor->coat_.alpha = Coat::Alpha::Holes;

    for (const auto& [motion, file] : choice.motions)
        if (const std::string path = folder + "/animation/" + file + ".cached.psa"; std::filesystem::exists(path))
            actor->motions_[motion] = readMotion(path);
    // Props get the dye but no other words: with all of them, "back=fauna/beast" would hang beast
    // on beast without end.
    for (const auto& [point, prop] : choice.props)
        actor->props_.push_back({point, load(folder, prop.substr(0, prop.rfind('.')), dyes)});
    return actor;
}

Actor::Body Actor::readBody(const std::string& path) {
    const std::string data = readText(path);
    if (data.empty()) throw std::runtime_error("no mesh " + path);
    Bytes in(data, path);
    in.expect("PSMD");
    in.get<uint32_t>(), in.get<uint32_t>();
    Body body;
    // A vertex with one texture set takes 52 bytes: 24 for place and normal, 8 for the set, 20 for
    // bones and weights. `count` holds the number against the bytes left before the loop fills
    // memory.
    const size_t vertices = in.count(24 + 8 + 20), sets = in.get<uint32_t>();
    for (size_t i = 0; i < vertices; ++i) {
        Vertex v{in.vec(), in.vec()};
        for (size_t set = 0; set < sets; ++set) {
            const float x = in.get<float>(), y = 1 - in.get<float>();
            // The first set fills both pairs, so a mesh with one set still has a second. Sets
            // beyond two are read just to keep the position in the file.
            if (set == 0) v.u = v.u2 = x, v.v = v.v2 = y;
            if (set == 1) v.u2 = x, v.v2 = y;
        }
        for (uint8_t& bone : v.bones) bone = in.get<uint8_t>();
        for (float& weight : v.weights) weight = in.get<float>();
        body.vertices.push_back(v);
    }
    for (size_t i = in.count(6); i > 0; --i) {
        Still::Face face{{}, 0};
        for (uint32_t& corner : face.corners)
            if ((corner = in.get<uint16_t>()) >= vertices) in.fail();
        std::swap(face.corners[1], face.corners[2]);  // a mirrored model turns its faces inside out
        body.faces.push_back(face);
    }
    for (size_t i = in.count(28); i > 0; --i) body.rest.push_back(readJoint(in));
    for (size_t i = in.count(4); i > 0; --i) {
        Point point{in.text(in.count(1)), readJoint(in), in.get<uint8_t>()};
        // `pose` looks this bone up without a check of its own, so a number out of range has to
        // fail here.
        if (point.bone == 255) point.bone = -1;
        else if (size_t(point.bone) >= body.rest.size()) in.fail();
        body.points.push_back(std::move(point));
    }
    return body;
}

// Actors share a motion once it is read. The lock is held while reading, so a second thread waits
// instead of reading the same file. If reading throws, the entry stays null and the next call
// tries again.
std::shared_ptr<const Actor::Motion> Actor::readMotion(const std::string& path) {
    static std::mutex lock;
    static std::map<std::string, std::shared_ptr<const Motion>> known;
    const std::scoped_lock hold(lock);
    auto& result = known[path];
    if (result) return result;
    const std::string data = readText(path);
    Bytes in(data, path);
    in.expect("PSSA");
    in.get<uint32_t>(), in.get<uint32_t>();
    in.text(in.count(1));
    const float step = in.get<float>() / 1000;
    Motion motion{.bones = in.get<uint32_t>()};
    const size_t frames = in.get<uint32_t>();
    motion.seconds = step * float(frames);
    // `pose` divides by the number of bones and clamps to frames - 1, so neither may be 0.
    if (!motion.bones || !frames) in.fail();
    for (size_t i = 0; i < frames * motion.bones; ++i) motion.frames.push_back(readJoint(in));
    return result = std::make_shared<Motion>(std::move(motion));
}

// Other names are tried in their order and one step deep, so "run" and "walk" can stand in for
// each other without going in circles.
const Actor::Motion* Actor::motion(const std::string& name) const {
    if (const auto it = motions_.find(name); it != motions_.end()) return it->second.get();
    if (const auto it = otherNames.find(name); it != otherNames.end())
        for (const std::string& other : it->second)
            if (const auto found = motions_.find(other); found != motions_.end()) return found->second.get();
    return nullptr;
}

bool Actor::moves(const std::string& name) const { return motion(name); }

// An unknown motion lasts 1 second, even where `pose` shows "idle" in its place.
float Actor::seconds(const std::string& name) const {
    const Motion* moves = motion(name);
    return moves ? moves->seconds : 1;
}

Still Actor::at(const std::string& name, float moment) const {
    Still still;
    pose(still, {}, name, moment, nullptr);
    // Mirrored once, after the props are in; `readBody` has already swapped the corners to match.
    for (auto& corner : still.corners) corner.at.z = -corner.at.z, corner.normal.z = -corner.normal.z;
    return still;
}

/// `carrier` is the motion of who wears this: harness and mane hang on the same bones.
void Actor::pose(Still& still, const Joint& place, const std::string& name, float moment, const Motion* carrier) const {
    const size_t bones = body_.rest.size();
    const Motion* moves = carrier && carrier->bones == bones ? carrier : motion(name);
    if (!moves) moves = motion("idle");
    // A motion for another number of bones gives way to the rest pose. A body without bones ends
    // here too, as `readMotion` refuses motions with none, so the division below is never by zero.
    if (moves && moves->bones != bones) moves = nullptr;

    std::vector<Joint> now = body_.rest;
    if (moves) {
        const bool loops = name == "idle" || name == "walk" || name == "run";
        const int frames = int(moves->frames.size() / bones);
        // A loop has one more step, from the last frame back to the first: with 4 frames, 0.875
        // gives 3.5, halfway between frames 3 and 0. Other motions reach their last frame at
        // moment 1.
        const float at = moment * float(loops ? frames : frames - 1);
        const int first = std::clamp(int(at), 0, frames - 1),
                  next = loops ? (first + 1) % frames : std::min(first + 1, frames - 1);
        for (size_t i = 0; i < bones; ++i)
            now[i] = mix(moves->frames[first * bones + i], moves->frames[next * bones + i], at - float(first));
    }
    // Undoing the rest pose takes a vertex into its bone's space, and the new pose takes it out
    // again. A bone that rests at height 1 and is now at 3 lifts its vertices by 2. Frames place
    // bones in the model itself, so no parent is multiplied in.
    std::vector<Joint> change;
    for (size_t i = 0; i < bones; ++i) change.push_back(now[i] * undone(body_.rest[i]));

    Still part;
    part.faces = body_.faces;
    part.coats = {coat_};
    for (const Vertex& v : body_.vertices) {
        Vec at, normal;
        float sum = 0;
        for (int i = 0; i < 4; ++i) {
            if (v.bones[i] >= bones || v.weights[i] <= 0) continue;
            const Joint& bone = change[v.bones[i]];
            at = at + (turned(bone, v.at) + bone.at) * v.weights[i];
            normal = normal + turned(bone, v.normal) * v.weights[i];
            sum += v.weights[i];
        }
        // Weights that were skipped or don't add up to 1 would pull the vertex toward the origin.
        // The normal needs no division, since it is made a unit below; a vertex without a usable
        // bone keeps its rest place.
        if (sum > 0) at = at * (1 / sum);
        else at = v.at, normal = v.normal;
        part.corners.push_back({turned(place, at) + place.at, turned(place, normal).unit(), v.u, v.v, v.u2, v.v2});
    }
    still.add(part);

    for (const Prop& prop : props_) {
        const auto point = std::find_if(body_.points.begin(), body_.points.end(), [&](const Point& p) {
            return lower(p.name) == lower("prop-" + prop.point) || lower(p.name) == lower(prop.point);
        });
        Joint at = place;
        // Uses `now`, not `change`, because a point is given relative to its bone. Without a
        // matching point the prop stays at the carrier's own place.
        if (point != body_.points.end())
            at = place * (point->bone < 0 ? point->place : now[point->bone] * point->place);
        prop.actor->pose(still, at, name, moment, moves);
    }
}

}  // namespace art
