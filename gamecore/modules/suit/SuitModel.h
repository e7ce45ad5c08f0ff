#pragma once
#include <span>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

class GoodsModel;
struct equipShenHuaRow;
struct equipShenHuaTaoRow;

/// Deification of what is worn. Keeps nothing: every answer comes from the worn pieces, the bag and the tables.
class SuitModel {
public:
    static constexpr int kSuitPieces = 10;  // that a suit takes

    static const equipShenHuaRow* getEquipDeifyConfigById(int typeId);
    static std::vector<GoodsModel*> getShenHuaEnableEquips();  // worn; the lowest first
    struct Status {
        enum Code { Eligible = 1, Begun, Top, None } code;
        std::string descStr, lvStr;
        Color color;
    };
    static Status getEquipShenHuaStatus(const GoodsModel& piece);
    static int getNeed(const GoodsModel& piece);        // of its material for the next level; 0 at the top
    static bool isCanShenHua(const GoodsModel& piece);  // worn, below its top, and the material is there
    static bool hasEquipShenHuaEnable();

    /// Ten pieces or more, all of them deified: the level of the lowest; else 0.
    static int getShenHuaSuitLevel(std::span<const GoodsModel* const> pieces);
    static int getShenHuaSuitLevel();
    static int getShenHuaEquipNumByLevel(int level);
    static int getShenHuaEquipNum() { return getShenHuaEquipNumByLevel(1); }
    static const equipShenHuaTaoRow* getSuitConfig(int level);
    static const equipShenHuaTaoRow* getSuitConfig() { return getSuitConfig(getShenHuaSuitLevel()); }

    static bool isNotice();  // the lowest piece can be raised
};
