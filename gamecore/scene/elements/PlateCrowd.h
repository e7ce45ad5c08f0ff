#pragma once
#include <vector>

#include "engine/base/Geometry.h"

class Node;

/// Where names and bars go when those who wear them stand close together.
namespace PlateCrowd {

struct Plate {
    Vec2 head;              // on the screen; all boxes lie around it
    Rect names, bar;        // a height of 0: none
    bool isShy = false;     // keeps off `figure`
    bool isNoble = false;   // a leader's: it moves, but its name always shows
    bool isPolite = false;  // keeps off faces: of people in a town
    bool isLoot = false;    // named where there is air around, or not at all
    float aside = 0;        // answered: so far to the right,
    float lift = 0;         // up,
    bool isNamed = true;    // and whether there was room for more than the bar,
    bool isBarred = true;   // or for that
    Rect sign;              // over the names of somebody who has something to say: he is always named
    Rect face;              // on which no polite name lies; of the own hero his whole figure
    Rect body;              // with which name and bar go; a height of 0: they stay
    bool isSeen = true;     // answered: no part hides most of it
};
/// The first ones stay where they are, the later ones make room. `figure`: the own hero with his name and the air above
/// it, where another name would seem to be his.
void arrange(std::vector<Plate>& byRank, const Rect& figure = {});

/// A part of the main screen: no name shows through it, nor half from under it.
void keepOff(Node& part);
const std::vector<Rect>& shownParts();  // where they are on the screen
Rect newsStrip();                       // across the upper part, while news run through it
/// How much of a body lies under them or beyond the screen's edge, from 0 to 1.
float hidden(const Rect& body, const std::vector<Rect>& parts);
void hideNamesUnderParts(std::vector<Plate>& plates);

}  // namespace PlateCrowd
