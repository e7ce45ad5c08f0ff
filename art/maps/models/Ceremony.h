#pragma once
#include "art/maps/models/Thing.h"

namespace art {

// What several such things are made of.
/// A round paper lamp below `top`, with its tassel.
void paperLamp(Mesh& mesh, Vec top, float size, const Skin& paper);
const Skin& paper(int i);  // of lamps: red, yellow, pink
/// Of coursed stone, slabs on it. Its two front corners are cut off, or one would see nothing but a bare front.
void addStage(Mesh& mesh, float low, float high, float wide, float back, float front, float cut = 0.75f,
              Rgb tint = {1, 1, 1});
/// Steps to the front, each `high`, a carpet on them.
void addSteps(Mesh& mesh, int count, float high, float wide, float shrink, float back, float front, float tread,
              float carpet);

// One of them is what a player sees first in a land. None is higher than 4.5, so that it fits on his screen as a whole
// when its foot lies 5 tiles above him.
Thing dragonThrone();         // on its steps, the sun behind it
Thing drumTower();            // a drum larger than its drummer, on a stage with steps
Thing standard(int variant);  // a flag as large as a tent: red, blue
Thing beastThrone();          // of black stone, lions beside it
Thing flagStage(
    int variant);  // a great banner between lesser ones: 旗 on blue, 战 on red, 赵, 寇, 燕, 韩, 将 on red, 擂
Thing greatCauldron();           // whoever wins it rules: 武 on its side
Thing runeStone(int variant);    // a sign of the eight shines in it
Thing hideFlag();                // of those who hunt: 旗 on a hide, between spears
Thing hoard();                   // a golden ingot as wide as a cart, on a hill of coins
Thing beastStatue(int variant);  // of a ram, a bull
Thing greatShield();
Mesh towerShield(const Rgb& face);  // with a boss of bronze; it stands on its foot and looks along z, 1.2 high
Thing batteringRam();
Thing frozenRam();
Mesh coldAltar();       // the next one before anybody lit it
Thing fireAltar();      // a cauldron on three rounds of stone, in which souls burn
Thing scholarsTable();  // an open scroll, 书, books and brushes

}  // namespace art
