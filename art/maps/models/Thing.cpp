/*
 * Turns names into models: a table maps each name to a count of variants and a function that
 * builds one, makeThing calls the function and variantsOf reads the count from the same row. A
 * prefix for snow is taken off first and the rest looked up again, and a name with a slash goes to
 * the packaged actors instead of the table. The table is filled on its first use and only read
 * afterwards. It holds functions, so no mesh is built until somebody asks for it. Beside it stand
 * helpers with which models describe blocked ground and flames and are resized.
 */
#include "art/maps/models/Thing.h"

#include <functional>
#include <map>

#include "art/maps/models/Arena.h"
#include "art/maps/models/Bronzes.h"
#include "art/maps/models/Ceremony.h"
#include "art/maps/models/Colossi.h"
#include "art/maps/models/Depths.h"
#include "art/maps/models/Feasts.h"
#include "art/maps/models/FeltHut.h"
#include "art/maps/models/Gates.h"
#include "art/maps/models/Giants.h"
#include "art/maps/models/Hearths.h"
#include "art/maps/models/House.h"
#include "art/maps/models/Landmarks.h"
#include "art/maps/models/Legends.h"
#include "art/maps/models/Packaged.h"
#include "art/maps/models/Props.h"
#include "art/maps/models/Realms.h"
#include "art/maps/models/Rooms.h"
#include "art/maps/models/Ruins.h"
#include "art/maps/models/Snow.h"
#include "art/maps/models/Stone.h"
#include "art/maps/models/Tales.h"
#include "art/maps/models/Towers.h"
#include "art/maps/models/Trees.h"
#include "art/maps/models/Wilds.h"
#include "art/maps/models/Wonders.h"

namespace art {

// The corners go round the edge: back left, back right, front right, front left. Back is the
// smaller z, since a front faces the viewer. Left must be below right and back below front, as
// nothing here swaps them.
Patch rectangle(float left, float back, float right, float front) {
    return {{left, 0, back}, {right, 0, back}, {right, 0, front}, {left, 0, front}};
}

// Eight corners on the rim, 0.7854 being an eighth of a turn in radians, keep the patch convex as
// Patch demands. Its straight sides cut inside the circle: for a radius of 2.5 their middles lie
// about 2.31 from the centre.
Patch circle(float x, float z, float radius) {
    Patch patch;
    // Goes from +x toward +z, the same way round as rectangle; the first corner is not repeated at
    // the end.
    for (int i = 0; i < 8; ++i)
        patch.push_back({x + radius * std::cos(float(i) * 0.7854f), 0, z + radius * std::sin(float(i) * 0.7854f)});
    return patch;
}

namespace {

// One row of the table. The count is kept by hand beside the function and nothing here compares
// the two, so a model that gains a variant offers it through variantsOf only once the count is
// raised.
struct Maker {
    // Variants are numbered from 0, so a count of 4 stands for 0 to 3.
    int variants;
    std::function<Thing(int)> make;
};

/// gravel, boulder, crag, cliff and peak of grey rock, and each of another kind: "snowcliff".
void addStones(std::map<std::string, Maker>& named) {
    // Each kind is a prefix for names and the two colours of its stone. The empty prefix gives the
    // plain names, so the five kinds and the five shapes below make 25 rows, from "boulder" to
    // "icepeak".
    static const std::pair<std::string, Stone> kinds[] = {{"", {Rgb(0x8b867a), Rgb(0x505f35)}},
                                                          {"snow", {Rgb(0x77808c), Rgb(0xd3dde8)}},
                                                          {"sand", {Rgb(0xa97f52), Rgb(0xc7a56c)}},
                                                          {"dark", {Rgb(0x5c5049), Rgb(0x6e625a)}},
                                                          {"ice", {Rgb(0x6fa3c0), Rgb(0xd8e9f4)}}};
    for (const auto& [kind, stone] : kinds) {
        // The functions hold copies of the stone, as they are stored and run after the loop has
        // moved on. Assigning by key would replace a row of the same name, so a new kind must not
        // form a name that is taken.
        named[kind + "boulder"] = {4, [stone](int v) { return boulder(v, 0.8f, stone); }};
        named[kind + "crag"] = {4, [stone](int v) { return boulder(v, 2.2f, stone); }};
        named[kind + "gravel"] = {4, [stone](int v) { return gravel(v, stone); }};
        named[kind + "cliff"] = {4, [stone](int v) { return cliff(v, stone); }};
        // Three variants here, not four. The kind is captured as well because it decides which
        // trees the peak gets; they are built anew at each call.
        named[kind + "peak"] = {3, [kind, stone](int v) {
                                    std::vector<Mesh> trees;
                                    // Grey peaks get a pine and a leaf tree of the same variant
                                    // number, those of the kind "snow" a packaged fir. For sand,
                                    // dark and ice the list stays empty.
                                    if (kind.empty())
                                        trees = {pine(v).mesh, leafTree({.leaves = 4000, .leaf = 0.2f}, v).mesh};
                                    if (kind == "snow") trees = {packaged("flora/trees/fir_tree_winter", 0.38f).mesh};
                                    return peak(v, stone, trees);
                                }};
    }
}

// makeThing and variantsOf both look here, so they agree on which names the table has. The map is
// static and const, so the reference and iterators into it stay valid until the program ends.
const std::map<std::string, Maker>& makers() {
    // The lambda runs once, on the first call, and the language makes other threads wait for it
    // meanwhile. It works on a map that can still be changed, which lets addStones add its rows.
    // Some rows name a function directly; others wrap it to drop the variant or to turn it into
    // arguments: "pagoda" passes 5 + v storeys, so variant 1 has six.
    static const std::map<std::string, Maker> all = [] {
        std::map<std::string, Maker> named = {
            {"house", {4, townHouse}},
            {"inn", {2, inn}},
            {"hall",
             {3,
              [](int v) {
                  // Only the glaze changes between the three halls: 1 is golden, 2 blue, and 0 or
                  // a number out of range green, since that is the last branch.
                  return house({.length = 10,
                                .depth = 6.2f,
                                .wall = 2.6f,
                                .base = 0.6f,
                                .rise = 2.5f,
                                .eaves = 1.1f,
                                .bays = 5,
                                .tiles = v == 1   ? palette::goldenGlaze
                                         : v == 2 ? palette::blueGlaze
                                                  : palette::greenGlaze,
                                .wood = palette::lacquer,
                                .plaster = palette::redWall,
                                .hall = true});
              }}},
            {"palace", {1, [](int) { return greatHall(palette::goldenGlaze); }}},
            {"wall", {1, [](int) { return cityWall(); }}},
            {"tower", {1, [](int) { return wallTower(); }}},
            {"bastion", {1, [](int) { return bastion(); }}},
            {"posterntower", {1, [](int) { return posternTower(); }}},
            {"gate", {1, [](int) { return cityGate(); }}},
            {"pagoda", {2, [](int v) { return pagoda(5 + v, palette::slate); }}},
            {"pavilion", {2, [](int v) { return pavilion(v ? 8 : 6, v ? palette::greenGlaze : palette::blueGlaze); }}},
            {"lamppavilion", {1, [](int) { return lampPavilion(); }}},
            {"archway", {1, [](int) { return archway(); }}},
            {"reedgate", {1, [](int) { return reedGate(); }}},
            {"firegate", {1, [](int) { return fireGate(); }}},
            {"mudgate", {1, [](int) { return mudGate(); }}},
            {"outpost", {1, [](int) { return outpost(); }}},
            {"tree", {4, [](int v) { return leafTree({}, v); }}},
            {"peach",
             {3,
              [](int v) {
                  // Fields that are left out keep the defaults of the struct, as for "tree", which
                  // leaves out all of them. The named ones must stay in the order in which the
                  // struct declares them, or this does not compile.
                  return leafTree({.height = 4.3f,
                                   .spread = 1.8f,
                                   .dark = Rgb(0xb4304a),
                                   .light = Rgb(0xe2687e),
                                   .trunk = Rgb(0x4a3630),
                                   .leaf = 0.13f,
                                   .sprouts = 3400},
                                  v);
              }}},
            {"maple", {3, [](int v) { return leafTree({.dark = Rgb(0x8e4224), .light = Rgb(0xb96f36)}, v); }}},
            {"pine", {4, [](int v) { return pine(v); }}},
            {"bamboo", {3, bamboo}},
            {"willow", {3, willow}},
            {"bush", {3, [](int v) { return bush(v, Rgb(0x3d6a2b), Rgb(0x6d9240)); }}},
            {"litter", {3, litter}},
            {"lavagiant", {2, lavaGiant}},
            {"lavadragon", {1, [](int) { return lavaDragon(); }}},
            {"icedragon", {1, [](int) { return iceDragon(); }}},
            {"jadedragon", {1, [](int) { return jadeDragon(); }}},
            {"golddragon", {1, [](int) { return sized(goldenDragon(), 0.7f); }}},
            {"goldheap", {3, treasure}},
            {"tortoise", {1, [](int) { return stoneTortoise(); }}},
            {"firebird", {1, [](int) { return firebird(); }}},
            {"dancingdragon", {1, [](int) { return dancingDragon(); }}},
            {"serpent", {1, [](int) { return serpentIdol(); }}},
            {"demon", {1, [](int) { return boundDemon(); }}},
            {"thunderlord", {1, [](int) { return thunderLord(); }}},
            {"crystaldragon", {1, [](int) { return crystalDragon(); }}},
            {"parapet", {1, [](int) { return parapet(); }}},
            {"buriedwall", {2, buriedWall}},
            {"sanddrift", {3, sandDrift}},
            {"beacon", {1, [](int) { return beacon(); }}},
            {"mazegate", {1, [](int) { return mazeGate(); }}},
            {"mazewall", {6, mazeWall}},
            {"yewelder", {1, [](int) { return yewElder(); }}},
            {"bladehill", {1, [](int) { return bladeHill(); }}},
            {"maneater", {1, [](int) { return manEater(); }}},
            {"antqueen", {1, [](int) { return antQueen(); }}},
            {"ninetails", {1, [](int) { return foxSpirit(); }}},
            {"emperor", {1, [](int) { return goldenEmperor(); }}},
            {"oxcart", {1, [](int) { return oxCart(); }}},
            {"camel", {2, camel}},
            {"skyglobe", {1, [](int) { return skyGlobe(); }}},
            {"goldtower",
             {3,
              [](int v) { return v == 2 ? sized(towerOfHeaven(3), 0.79f) : sized(towerOfHeaven(7), v ? 0.84f : 1); }}},
            {"soulgate", {1, [](int) { return soulGate(); }}},
            {"steppedtemple", {2, steppedTemple}},
            {"yew", {4, yew}},
            {"petals", {3, petals}},
            {"redpaper", {3, [](int v) { return petals(6 + v); }}},
            {"peachpetals", {3, [](int v) { return petals(3 + v); }}},
            {"coins", {3, coins}},
            {"hammer", {1, [](int) { return greatHammer(); }}},
            {"zither", {1, [](int) { return zither(); }}},
            {"mooring", {1, [](int) { return mooring(); }}},
            {"ferry", {1, [](int) { return ferry(); }}},
            {"lanterns", {1, [](int) { return lanternString(); }}},
            {"lantern", {1, [](int) { return lantern(); }}},
            {"lion", {1, [](int) { return stoneLion(); }}},
            {"lionsden", {1, [](int) { return lionsDen(); }}},
            {"stall", {4, stall}},
            {"jars", {3, jars}},
            {"crates", {2, crates}},
            {"banner", {2, [](int v) { return banner(v ? Rgb(0x2c5a86) : Rgb(0xa82c20)); }}},
            {"tripod", {1, [](int) { return tripod(); }}},
            {"well", {1, [](int) { return well(); }}},
            {"soulwell", {1, [](int) { return well(true); }}},
            {"cart", {1, [](int) { return cart(); }}},
            {"stalagmite", {4, stalagmites}},
            {"basalt", {4, [](int v) { return basalt(v, 5.2f); }}},
            {"basaltstep", {4, [](int v) { return basalt(v, 1.3f); }}},
            {"volcano", {1, [](int) { return volcano(); }}},
            {"lavastream", {4, lavaStream}},
            {"vent", {1, [](int) { return vent(); }}},
            {"crystal", {5, [](int v) { return crystals(v, 1); }}},
            {"shard", {5, [](int v) { return crystals(v, 0.45f); }}},
            {"giant", {5, [](int v) { return crystals(v, 2); }}},
            {"room", {2, roomWall}},
            {"pillar", {2, [](int v) { return column(v); }}},
            {"stump", {3, brokenColumn}},
            {"candles", {1, [](int) { return candles(); }}},
            {"throne", {1, [](int) { return throne(); }}},
            {"screen", {1, [](int) { return screen(); }}},
            {"dragonpillar", {2, dragonPillar}},
            {"sword", {3, plantedSword}},
            {"fabledsword", {3, fabledSword}},
            {"boundsword", {1, [](int) { return boundSword(); }}},
            {"bell", {1, [](int) { return bronzeBell(); }}},
            {"drum", {1, [](int) { return warDrum(); }}},
            {"rack", {1, [](int) { return weaponRack(); }}},
            {"ward", {4, wardPost}},
            {"chain", {3, chain}},
            {"firebowl", {5, [](int v) { return hearth(Fuel::Wood, v); }}},
            {"soulbowl", {5, [](int v) { return hearth(Fuel::Soul, v); }}},
            {"crane", {1, [](int) { return bronzeCrane(); }}},
            {"goosepillar", {1, [](int) { return goosePillar(); }}},
            {"general", {4, stoneGeneral}},
            {"guardian", {2, [](int v) { return sized(stoneGeneral(v), 0.36f); }}},
            {"clayrank", {4, clayRank}},
            {"taotie", {3, taotie}},
            {"bronzes", {4, bronzes}},
            {"toppled", {3, toppled}},
            {"brokenarms", {4, brokenArms}},
            {"ingot", {1, [](int) { return goldenIngot(); }}},
            {"spirit", {1, [](int) { return treeSpirit(); }}},
            {"greattoad", {1, [](int) { return greatToad(); }}},
            {"greatlotus", {4, greatLotus}},
            {"benches", {1, [](int) { return benches(); }}},
            {"tribune", {1, [](int) { return tribune(); }}},
            {"catapult", {1, [](int) { return catapult(); }}},
            {"postern", {5, postern}},
            {"cornertower", {1, [](int) { return cornerTower(); }}},
            {"posternwall", {1, [](int) { return posternWall(); }}},
            {"posternend", {1, [](int) { return posternEnd(); }}},
            {"dragonthrone", {1, [](int) { return dragonThrone(); }}},
            {"bridgearch", {1, [](int) { return bridgeArch(); }}},
            {"lanternarch", {3, lanternArch}},
            {"lanterntower", {1, [](int) { return lanternTower(); }}},
            {"magpies", {4, magpies}},
            {"flowergate", {1, [](int) { return flowerGate(); }}},
            {"drumtower", {1, [](int) { return drumTower(); }}},
            {"standard", {2, standard}},
            {"dragongate", {2, dragonGate}},
            {"beastthrone", {1, [](int) { return beastThrone(); }}},
            {"flagstage", {8, flagStage}},
            {"hideflag", {1, [](int) { return hideFlag(); }}},
            {"cauldron", {1, [](int) { return greatCauldron(); }}},
            {"bronzehorse", {1, [](int) { return bronzeHorse(); }}},
            {"chimebells", {1, [](int) { return chimeBells(); }}},
            {"greatbow", {1, [](int) { return greatBow(); }}},
            {"gong", {1, [](int) { return battleGong(); }}},
            {"guildhall", {1, [](int) { return guildHall(); }}},
            {"armour", {1, [](int) { return divineArmour(); }}},
            {"runestone", {8, runeStone}},
            {"suntree", {1, [](int) { return sunTree(); }}},
            {"mask", {2, mask}},
            {"hoard", {1, [](int) { return hoard(); }}},
            {"beast", {2, beastStatue}},
            {"greatshield", {1, [](int) { return greatShield(); }}},
            {"ram", {1, [](int) { return batteringRam(); }}},
            {"frozenram", {1, [](int) { return frozenRam(); }}},
            {"firealtar", {2, [](int v) { return sized(fireAltar(), v ? 0.8f : 1); }}},
            {"fallenaltar", {1, [](int) { return fallenAltar(); }}},
            {"wreck", {1, [](int) { return wreck(); }}},
            {"offerings", {1, [](int) { return offerings(); }}},
            {"chariot", {1, [](int) { return bronzeChariot(); }}},
            {"icefall", {1, [](int) { return iceFall(); }}},
            {"witchpot", {1, [](int) { return witchPot(); }}},
            {"target", {3, target}},
            {"stakes", {2, stakes}},
            {"spikes", {1, [](int) { return spikes(); }}},
            {"sealedbell", {2, [](int v) { return sized(sealedBell(), v ? 0.7f : 1); }}},
            {"sparringpost", {1, [](int) { return sparringPost(); }}},
            {"soulpool", {1, [](int) { return soulPool(); }}},
            {"goldendeer", {1, [](int) { return goldenDeer(); }}},
            {"lanternelephant", {1, [](int) { return lanternElephant(); }}},
            {"shieldwall", {3, shieldWall}},
            {"trough", {1, [](int) { return trough(); }}},
            {"starmap", {1, [](int) { return starMap(); }}},
            {"goboard", {1, [](int) { return goBoard(); }}},
            {"roots", {3, roots}},
            {"volley", {2, volley}},
            {"mazegiant", {1, [](int) { return mazeGiant(); }}},
            {"hoofprints", {2, hoofprints}},
            {"strike", {1, [](int) { return strike(); }}},
            {"rift", {4, rift}},
            {"cracks", {2, cracks}},
            {"cinders", {1, [](int) { return cinders(); }}},
            {"anthill", {1, [](int) { return antHill(); }}},
            {"ants", {2, ants}},
            {"deathgate", {1, [](int) { return deathGate(); }}},
            {"skylanterns", {6, skyLanterns}},
            {"firework", {3, firework}},
            {"chainedbook", {1, [](int) { return chainedBook(); }}},
            {"burningtower", {1, [](int) { return burningTower(); }}},
            {"fallenrune", {8, fallenRune}},
            {"sunkengate", {1, [](int) { return sunkenGate(); }}},
            {"dragonnest", {1, [](int) { return dragonNest(); }}},
            {"school", {1, [](int) { return school(); }}},
            {"study", {1, [](int) { return scholarsTable(); }}},
            {"nian", {1, [](int) { return nianHead(); }}},
            {"campfire", {1, [](int) { return campfire(); }}},
            {"rock", {3, gardenRock}},
            {"flowers", {4, flowers}},
            {"moonbells", {3, moonbells}},
            {"garden", {1, [](int) { return gardenWall(3); }}},
            {"railing", {1, [](int) { return railing(3); }}},
            {"hay", {1, [](int) { return haystack(); }}},
            {"boat", {1, [](int) { return boat(); }}},
            {"lotus", {3, lotus}},
            {"pier", {4, pier}},
            {"reeds", {2, [](int v) { return reeds(v, Rgb(0x3b5229), Rgb(0x67773f)); }}},
            {"rushes", {2, [](int v) { return reeds(v, Rgb(0x1d2c18), Rgb(0x4a5a30)); }}},
            {"stele", {5, stele}},
            {"lowstele", {8, lowStele}},
            {"signboard", {1, [](int) { return signboard(); }}},
            {"brazier", {1, [](int) { return brazier(); }}},
            {"tent", {2, tent}},
            {"felthut", {1, [](int) { return feltHut(); }}},
            {"ruin", {3, ruin}},
            {"palisade", {1, [](int) { return palisade(3); }}},
            {"bare", {3, bareTree}},
            {"fence", {1, [](int) { return fence(3); }}},
        };
        addStones(named);
        return named;
    }();
    return all;
}

/// What a thing is called that lies under snow: "snowy-cart".
constexpr std::string_view snowy = "snowy-";

}  // namespace

// Two flames share one spot. The first keeps the default white and goes 0.8 tiles, so share dims
// only the second, which carries the light out to reach: a share of 0.4 gives it the colour {0.4,
// 0.4, 0.4}.
void addTorch(Thing& thing, Vec at, float reach, float share) {
    thing.flames.push_back({at, 0.8f});
    thing.flames.push_back({at, reach, {share, share, share}});
}

// The values follow the order of Flame's fields: false is isLarge, true is isUnseen. Swapping
// these two would still compile, since both are bool.
Flame unseen(Vec at, float reach, Rgb colour) { return {at, reach, colour, false, true}; }

// Grows or shrinks about the origin, so what stands on the floor stays on it. Patches and flames
// have to follow the mesh, or people would bump into air and fire would hang beside its bowl. With
// 0.7, as for the beacon, a blocked edge at 2.5 comes to lie at 1.75.
Thing sized(const Thing& thing, float size) {
    Thing result;
    result.mesh.add(thing.mesh, {}, 0, size);
    result.blocked = thing.blocked, result.flames = thing.flames;
    for (Patch& patch : result.blocked)
        for (Vec& corner : patch) corner = corner * size;
    // Only the place moves; reach and colour stay. The beacon's fire at a height of 3.45 comes
    // down to about 2.4 but still reaches 9 tiles.
    for (Flame& flame : result.flames) flame.at = flame.at * size;
    return result;
}

// Names are tried in a fixed order: the prefix for snow, the slash, then the table. The variant is
// handed on unchecked, so it should stay below variantsOf(name); for a packaged actor it is
// ignored. An unknown name is no error but gives a thing without mesh, patches or flames.
Thing makeThing(const std::string& name, int variant) {
    // Must come before the test for a slash, so that a packaged name can lie under snow too.
    // "snowy-cart" builds "cart" by a call to itself and lays snow on the result; the name gets
    // shorter each time, so the calls end.
    if (name.starts_with(snowy)) return snowedIn(makeThing(name.substr(snowy.size()), variant));
    if (name.find('/') != name.npos) return packaged(name, buildingScale);
    const auto it = makers().find(name);
    // The iterator of a missing name must not be read, hence the test against end. The search uses
    // find because [] would want to add a row, which a const map does not allow.
    return it == makers().end() ? Thing{} : it->second.make(variant);
}

// Takes the same path as makeThing, in the same order, and the two have to change together.
// "snowy-pine" gives 4, the count of "pine".
int variantsOf(const std::string& name) {
    if (name.starts_with(snowy)) return variantsOf(name.substr(snowy.size()));
    // Says 1 whether or not such an actor exists, so 0 tells only of unknown names without a
    // slash.
    if (name.find('/') != name.npos) return 1;
    const auto it = makers().find(name);
    // Whoever picks a variant with % has to look for the 0 first, as dividing by it is undefined.
    return it == makers().end() ? 0 : it->second.variants;
}

}  // namespace art
