#pragma once
#include "engine/base/Signal.h"
#include "gamecore/modules/guaJiPractice/GuajiStore.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/guaji.h"

/// The store as the server last told it.
class GuajiModel : public BaseModel<GuajiModel> {
public:
    GuajiStore told;
    int64_t toldAt = 0;  // server seconds
    Signal<> changed;
    m_lixianguaji_info_toc offline;  // what was gained while he was away

    GuajiStore now() const;
    static int64_t getMax();                       // that can be stored
    static int64_t price(int64_t exp, int times);  // in gold, of taking it several times over
};
