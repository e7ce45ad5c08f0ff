#pragma once
#include "art/figures/Light.h"
#include "art/mesh/Model.h"

namespace art {

/// Rows of round scales with bright rims, and broad plates across the belly.
std::shared_ptr<const Texture> dragonScales(Colour deep, Colour bright, Colour rim, Colour belly);

/// The head of a dragon of the east: antlers, whiskers, and a burning mane that streams back.
class LoongHead {
public:
    struct Colours {
        Colour deep, bright, rim, belly, mane, tips;
    };
    struct Look {
        Vec skull;
        float yaw, pitch, gape, moment;
    };
    explicit LoongHead(const Colours& colours);
    void addTo(Still& still, const Look& look) const;

    const Coat skin, mane, horn;
};

/// A dragon of the east: a long scaled body that swims through the air, with antlers, whiskers and a burning mane.
class Loong : public Model {
public:
    /// Who `bears` somebody winds only before and behind him; at a run so many times as wide.
    explicit Loong(bool bears = false, float winds = 1) : bears_(bears), winds_(winds) {}
    bool moves(const std::string&) const override { return true; }
    /// Seen from behind, a raised neck would stand up like a giraffe's: in "idle low", "run low"… it stretches ahead.
    Still at(const std::string& motion, float moment) const override;
    float seconds(const std::string&) const override { return 1.6f; }

private:
    bool bears_;
    float winds_;
};

}  // namespace art
