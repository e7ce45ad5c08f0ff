#pragma once
#include <vector>

#include "art/figures/model/Cloth.h"
#include "art/sheets/wares/Ware.h"

namespace art {

/// Where wares are made: x to the right, y up, z toward whoever looks.
class Bench {
public:
    explicit Bench(const Ware& ware) : w(ware), trim(ware.trim), crest(mixed(ware.trim, brass, 0.75f)) {}

    /// A ring around `middle` in the plane of two axes; the bar is `out` thick and `deep` broad.
    void wheel(Vec middle, Vec a, Vec b, float out, float deep, const Surface& surface, float from = 0, float to = 1);
    /// Beads on a line, each with its place and size by its number.
    void beads(int count, const std::function<std::pair<Vec, float>(int)>& at,
               const std::function<Surface(int)>& surface);
    /// A cut stone: 1 round, 2 square, 3 drop, 4 hexagon, 5 lozenge. It looks along `front`.
    void jewel(Vec at, Vec front, Vec up, float r, int cut, Colour colour);
    /// A stone in its claws.
    void setting(Vec at, Vec front, Vec up, float r, int cut, Colour colour, Colour metal);
    void box(Vec middle, Vec right, Vec up, Vec front, const Surface& side, const Surface& face);
    void tassel(Vec at, float length, Colour colour);

    Sculpture s;
    const Ware& w;
    const Colour trim, crest;  // beasts' heads are golden: silver ones look like skulls
};

/// Metal with a ridge in its middle and a rim on both sides.
Surface ridged(Colour metal, Colour rim);
/// Cast long ago: bright where hands have touched it, green in its depths. `relief` from 0 to 1.
Finish oldBronze(Colour metal, float relief);
/// The glutton's face that stares from old bronzes: `x` and `y` from -1 to 1 over it, 1 where it stands out.
float glutton(float x, float y);

// by what they are for, one file each
void makeRing(Bench& b);
void makeWeddingRings(Bench& b);
void makeThumbRing(Bench& b);
void makeNecklace(Bench& b);
void makeBangle(Bench& b);
void makeBracer(Bench& b);
void makeEarrings(Bench& b);
void makeEarring(Bench& b);
void makePendant(Bench& b);
void makeBelt(Bench& b);
void makeBoots(Bench& b);
void makeHelmet(Bench& b);
void makeGreave(Bench& b);
void makeBook(Bench& b);
void makeTigerHat(Bench& b);
void makeTigerShoes(Bench& b);
void makeBib(Bench& b);
void makeLocket(Bench& b);
void makeToySword(Bench& b);
void makeSash(Bench& b);
void makeMagicRing(Bench& b);
void makeSpiritFire(Bench& b);
void makeSoul(Bench& b);
void makeSeal(Bench& b);
void makeStar(Bench& b);
void makeFinHat(Bench& b);
void makeCuirass(Bench& b);
void makeAxe(Bench& b);
void makeSpear(Bench& b);
void makeCarver(Bench& b);
void makeShield(Bench& b);
void makeWard(Bench& b);
void makeTrousers(Bench& b);
void makePauldron(Bench& b);
void makeMantle(Bench& b);
void makeClaws(Bench& b);
void makeGirdle(Bench& b);
void makeFeather(Bench& b);
void makeSaddle(Bench& b);
void makeHorseshoe(Bench& b);
void makeReins(Bench& b);
void makeStirrup(Bench& b);
void makeChest(Bench& b);
void makeCoin(Bench& b);
void makeIngot(Bench& b);
void makeLetter(Bench& b);
void makeGift(Bench& b);
void makeTrophy(Bench& b);
void makeMedal(Bench& b);
void makeHammer(Bench& b);
void makeRod(Bench& b);
void makeStarlight(Bench& b);
void makeMoneyTree(Bench& b);
void makeSundial(Bench& b);
void makeCompass(Bench& b);
void makeCenser(Bench& b);
void makeFinder(Bench& b);
void makeGourd(Bench& b);

}  // namespace art
