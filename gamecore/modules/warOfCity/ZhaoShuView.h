#pragma once
#include "gamecore/ui/BasePanel.h"

struct ZhaoShu;

/// The edict that names a new lord of the city.
class ZhaoShuView : public BasePanel {
public:
    explicit ZhaoShuView(const ZhaoShu& edict);
    void onEnter() override;

private:
    bool hasLord_ = false;  // he stands beside it
};
