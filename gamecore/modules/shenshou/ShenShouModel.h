#pragma once
#include <optional>
#include <vector>

#include "gamecore/ui/BaseModel.h"

struct shenshouRow;

/// Divine beasts: one level for all of them, which wakes one after the other.
class ShenShouModel : public BaseModel<ShenShouModel> {
public:
    struct Info {
        int level = 0, type = 1, ride_type = 0;
        bool operator==(const Info&) const = default;
    };
    std::optional<Info> info;  // observed; nothing until the server told it

    static const std::vector<const shenshouRow*>& getBeasts();  // the first row of each
    static const shenshouRow* getRow(int level);
    bool isActive(const shenshouRow& beast) const;
    bool canRide(const shenshouRow& beast) const;
};
