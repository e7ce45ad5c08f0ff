#pragma once
#include "art/figures/model/Pose.h"
#include "art/figures/model/Sculpture.h"

namespace art {

struct Wings {
    enum class Form {
        Feathers,
        Hawk,
        Butterfly,
        Phoenix,
        Shards,
        Cloud,
        Sun,
        Flames,
        Dragon,
        Roc,
        Seraph
    } form = Form::Feathers;
    Colour feather, tip;
    bool close = false;  // to be seen from near: quills and barbs
};
Sculpture heroWings(const Wings& wings, const Pose& pose);

}  // namespace art
