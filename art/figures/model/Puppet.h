#pragma once
#include <array>
#include <cmath>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "art/figures/Light.h"
#include "art/figures/model/LavaRhino.h"
#include "art/figures/model/Portrait.h"

namespace art {

/// A model of the art packages with all that a recipe puts on it, acting what figures act.
class Puppet {
public:
    /// `row[from]` names the model; the words after it are explained in creatures.txt.
    Puppet(const std::string& packages, const std::vector<std::string>& row, size_t from);

    /// `moment` runs from 0 to 1 through stand, walk, run, attack, magic, hurt or dead. Some hold themselves otherwise when
    /// one sees them from behind: `away`.
    Portrait pose(const std::string& action, float moment, bool away = false) const;
    /// The same below a rider, whose drawings are the same on all mounts: its back stays where he sits, `higher` than
    /// at rest. Its tail may bend `aside` by so much.
    Portrait carry(const std::string& action, float moment, float higher, float aside = 0) const;
    /// Light that it leaves behind when it moves; it lies under its drawing.
    std::optional<Cel> trail(const std::string& action, float moment, const Portrait::View& view) const;

    /// Puts somebody on its back for good: `rider` makes him for each moment, seated as on a horse `size` times as large.
    void seat(const std::function<Still(const std::string& action, float moment)>& rider, float size);

    /// The lowest and the highest corner of the box in which it stands.
    std::pair<Vec, Vec> box() const;
    /// How far its blow reaches, and how high.
    Vec claws() const;

    const std::string& place() const { return place_; }           // where it stands in windows
    const std::string& shown() const { return shown_; }           // how it moves there
    float onStage() const { return share_; }                      // how much of the stage it fills
    const std::optional<Colour>& mist() const { return trail_; }  // what its hoofs stir up
    float lift() const { return lift_; }                          // how high it flies or swims
    bool flaps() const { return wingBeat_ > 0; }
    /// How high its back is where somebody would sit.
    float seat() const;

private:
    /// A place on the model's skin that goes with it.
    struct Spot {
        uint32_t face;
        float b, c;
    };
    struct Place {
        Vec at, normal;
    };
    /// Adds something of ours to the posed model.
    using Extra = std::function<void(Still& still, const std::string& action, float moment)>;

    static std::optional<Spot> find(const Still& still, Vec from, Vec way);
    static Place placeOf(const Still& still, const Spot& spot);
    /// What lies around its trunk: from one angle to another (0 is up), and how far off the skin.
    struct Wrap {
        Vec middle;
        float from, to, length, off, slant = 0;  // so much farther ahead below than on the back
        float ahead(float angle) const { return slant * (1 - std::cos(angle)) / 2; }
    };
    void wrap(const Still& rest, const Wrap& wrap, const Coat& coat);
    /// Covers the places `under` it, u from one side to the other and v down.
    void lay(const Coat& coat, float off, const std::function<std::optional<Spot>(float u, float v)>& under);
    /// Its skin is darker around what lies on it.
    void shadeAround(const Still& rest, const Wrap& wrap);
    void layBridle();
    void addSaddle(const std::vector<std::string>& words);
    void addHorns(const std::vector<std::string>& words);
    void addAntlers(const std::vector<std::string>& words);
    /// Corners of each foot.
    std::array<std::vector<uint32_t>, 4> feetOf(const Still& rest) const;
    void addHoofs(const std::vector<std::string>& words);
    void addEyes(const std::vector<std::string>& words);
    void addFangs(const std::vector<std::string>& words);
    void addBelly(const std::vector<std::string>& words);
    void addDapples(const std::vector<std::string>& words);
    void addNineColours();
    void addTrunk(const std::vector<std::string>& words);
    void addRegalia(const std::vector<std::string>& words);
    void addTuskRing(Vec place, float thick, const Coat& gold);
    void addLava(const std::vector<std::string>& words);
    void addToes(const Coat& horn);
    void addLavaHead(const LavaRhino& rhino, float size);
    void addCrest(const LavaRhino& rhino, float length);
    void addShades(const std::vector<std::string>& words);
    static Still jaws(const Still& posed, const std::vector<std::vector<Spot>>& mouth, float off);
    static Still glare(const Place& p, float side, float length, const Coat& iris);
    void addGills(const std::vector<std::string>& words);
    void addTails(const std::vector<std::string>& words);
    void addLionHead(const std::vector<std::string>& words);
    void addLoongHead(const std::vector<std::string>& words);
    /// Where wings grow, and how long each is.
    struct WingRoot {
        Spot back;
        float span;
    };
    WingRoot wingRoot(const std::vector<std::string>& words) const;
    void addWings(const std::vector<std::string>& words);
    void addSkinWings(const std::vector<std::string>& words);
    void addFlames(const std::vector<std::string>& words);
    void addIce(const std::vector<std::string>& words);
    void addLoad(const std::vector<std::string>& words);
    Still still(const std::string& motion, float moment) const;
    Still posed(const std::string& action, float moment, bool away = false) const;
    /// Where somebody would sit on it.
    static Spot seatOn(const Still& rest);
    /// A lion never learned to strike: it rears up and comes down with its paws; a goat, with its horns.
    void pounce(Still& still, float moment) const;
    /// What a model without motions of its own does instead.
    void sway(Still& still, const std::string& action, float moment) const;

    std::shared_ptr<const Model> model_;
    bool isOurs_ = false, isLoong_ = false;
    float size_ = 1, lift_ = 0, shift_ = 0, stout_ = 0, glow_ = 0, stained_ = 0, evened_ = 0;
    Vec stain_;
    std::shared_ptr<const Texture> hide_;         // instead of the model's own
    float standing_ = 1;                          // how much of its idle motion it breathes through
    float wingRoot_ = 0, wingBeat_ = 0;           // for dragons that were never made to fly
    std::vector<std::pair<float, float>> seats_;  // from where to where fire would burn whoever sits there
    float broad_ = 1;                             // how much farther apart its sides are
    float legs_ = 0, belly_ = 1;                  // how much longer its legs are, which end at that height
    float neck_ = 0;                              // how far its head is raised
    std::vector<float> bent_;                     // how much of it each corner takes part in
    int rounds_ = 0;                              // how often its triangles are split, so that it looks smooth
    bool pounces_ = false;
    bool shaven_ = false;  // without a tiger's whiskers, painted on a sheet that sticks out like a torn fish
    bool tilts_ = false;   // falls over instead of its own way to die
    std::vector<Extra> extras_;
    std::optional<Colour> trail_;
    std::optional<Vec> fire_;  // the hue of whatever burns on it
    std::string place_, shown_ = "run";
    float share_ = 1;
};

}  // namespace art
