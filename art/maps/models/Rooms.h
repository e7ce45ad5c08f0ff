#pragma once
#include "art/maps/models/Thing.h"

namespace art {

Thing roomWall(int variant);  // the inner side of a hall's wall, 6 long; every second one has windows
Thing column(bool isStone);   // lacquered and gilded, or of grey stone
Thing brokenColumn(int variant);
Thing candles();
Thing throne();
Thing screen();  // painted, behind a throne
Thing campfire();

}  // namespace art
