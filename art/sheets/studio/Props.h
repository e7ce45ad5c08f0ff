#pragma once
#include "art/sheets/studio/Studio.h"

/// What stands in still lives. Each is about one unit large, its foot at 0.
namespace art::studio {

/// What pillars, drums and feet of lacquer have.
inline const Stuff kRedLacquer{{0.72f, 0.07f, 0.05f}, 0.14f};

Body ingot();
Body coin();
/// So many ingots and coins poured onto the table, at most `wide` to each side.
Body hoard(int ingots, int coins, float wide, uint32_t seed = 1);
/// A lacquered box with painted clouds, tied with silk.
Body casket(Colour lacquer, Colour silk);
/// An emperor's crown on a cushion: a board over a cap of gauze, strings of jade before and behind.
Body crown();
/// A rose as one looks into it, `open` from 0 to 1.
Body rose(Colour petal, float open = 1, bool leaves = true);
Body petal(Colour colour);
/// Rings of roses in a vessel of lacquer, tied with a bow; they look up and toward whoever looks.
Body bouquet(int rings, Colour petal, Colour lacquer);
/// Far more of them, in a box as a heart.
Body heartOfRoses(Colour petal);
/// A sword of shadows: two more blades grow out of its guard.
Body shadowBlade();

/// On three feet, as whoever rules has them; also steaming among dishes.
Body cauldron(Colour metal);
Body feast();
/// A hare of paper on wheels with a light in it.
Body hareLantern();
/// A round one of red silk, as doors have them at new year, and crackers on a string, so long.
Body doorLantern();
Body crackers(float length);

/// What is written on a thing: whether there is ink at a place from 0 to 1, v upward.
using Writing = std::function<bool(float u, float v)>;

/// The city's gate, open: light and a carpet come out of it. Its wall goes on to both sides as far as `wide`.
Body cityGate(float wide, const Writing& name);
/// With lit windows, to be seen across a river; its roofs lie above each other.
Body townHouse(int floors);
/// One that a whole square hears, on its stand, with its sticks; cymbals for it.
Body greatDrum(const Writing& sign);
Body cymbal();
/// High enough for boats, with a lamp on each post.
Body archBridge();
/// Six panes of silk in gold and lacquer; its middle at 0, its cord goes up out of the picture.
Body palaceLantern();
/// A lotus of paper around a candle, to float on a river.
Body riverLamp(Colour petal);
/// Of paper, carried by its own fire; its middle at 0.
Body skyLantern();
/// A sealed jar, and a cup for it.
Body wine(const Writing& label);
Body wineCup();
/// Upright, its middle at 0.
Body abacus();
/// A basin of bronze that never empties; gold lies in it from half of its height on.
Body treasureBowl();
/// An old scroll, its ends rolled up, with this painted on the paper between them; and a key.
Body openScroll(const Picture& ink);
Body key();
/// An upright scroll, its foot at 0, with one letter in ink.
Body notice(const Writing& letter);
/// Straight, its point down at 0.
Body sword();
/// Of bronze, as it stood in graves of the rich: coins for leaves. `ripe`: all of them, and new.
Body moneyTree(bool ripe);
/// Three pillars, each higher than the last, and a pearl that grows with them.
Body steps();
/// A round foot of lacquer for what is shown, 0.26 high.
Body plinth();

}  // namespace art::studio
