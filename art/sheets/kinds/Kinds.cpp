#include "art/sheets/kinds/Kinds.h"

namespace art {

const std::map<std::string, Kind>& kinds() {
    static const KindTable all = [] {
        KindTable table;
        for (const KindTable& part :
             {frameKinds(), buttonKinds(), itemKinds(), textKinds(), hudKinds(), iconKinds(), goodsKinds(),
              sceneKinds(), backdropKinds(), roomKinds(), pagodaKinds(), ascentKinds(), deviceKinds(), chartKinds(),
              honourKinds(), titleKinds(), duskKinds(), absentKinds()})
            table.insert(part.begin(), part.end());
        return table;
    }();
    return all;
}

}  // namespace art
