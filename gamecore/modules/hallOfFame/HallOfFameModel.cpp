#include "gamecore/modules/hallOfFame/HallOfFameModel.h"

#include "gamecore/modules/role/RoleModel.h"

using gameconfig::hallOfFameVO;

bool HallOfFameModel::isOpen() {
    constexpr int kFromLevel = 80;
    return myRole().attr.level >= kFromLevel;
}
int HallOfFameModel::isNotice() const { return isOpen() ? remain_times : 0; }

int HallOfFameModel::placeOf(int stage) {
    const auto* row = hallOfFameVO[stage];
    return row ? row->arrayOrder : 0;
}
const hallOfFameVORow* HallOfFameModel::next(int stage) { return gameconfig::hallOfFameVO2[placeOf(stage) + 1]; }

int HallOfFameModel::lengthsFor(int place) {
    const int last = int(hallOfFameVO.rows().size());
    return place + 1 >= last ? (place + 1) / 2 : (place + 2) / 2;
}
