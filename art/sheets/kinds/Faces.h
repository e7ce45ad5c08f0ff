#pragma once
#include <string>

#include "art/common/Picture.h"

namespace art {

/// The head of anybody dressed in people.txt or players.txt, from the very model that walks about; companions are painted
/// (ladies/). `span` is how much is seen, in the measure of figures: 0.37 a face with its crown. Empty
/// when nobody has that name.
Picture faceOf(const std::string& who, int side, float span);

/// The head of a monster, by its number in creatures.txt; empty when it has no model. `head` tells where it is, in
/// hundredths of the whole creature: "82:36:42" lies to the right, a third down, and fills 42 of its longer side. A
/// fourth number is the direction in which it looks: 4 to the viewer, without it half aside. With a fifth it is seen
/// from the height of its eyes, as in windows, so that neck and back stand behind it; turned so much further aside. A sixth
/// shows it at that moment of its blow, with its jaws open. A seventh leaves out the body: only so many hundredths of its
/// length are drawn, from the muzzle back, and the other numbers measure these.
Picture beastOf(const std::string& id, int side, const std::string& head = {});

/// What `../heroes` photographed; empty when it has no such picture.
Picture photographOf(const std::string& name);

/// One of our own heads of beasts (model/BeastHead).
Picture headOf(const std::string& beast, int side);

}  // namespace art
