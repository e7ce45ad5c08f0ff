#pragma once
#include <optional>

#include "engine/base/Signal.h"
#include "gamecore/modules/guaJiPractice/GuajiStore.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/guaji.h"

/// The store as the server last told it. It tells only when asked; until then the client counts on.
class GuajiModel : public BaseModel<GuajiModel> {
public:
    GuajiStore told;
    std::optional<int64_t> growsSince;  // server second; nothing: he practises nowhere
    Signal<> changed;
    m_lixianguaji_info_toc offline;  // what was gained while he was away; observed

    GuajiStore now() const;
    void settle(GuajiStore store, bool grows);     // from now on, as fast as the present level gains
    static int64_t getMax();                       // that can be stored
    static int64_t price(int64_t exp, int times);  // in gold, of taking it several times over

private:
    int perStep_ = 0;
};
