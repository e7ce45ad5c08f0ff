#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// What one specialization works on and can give, and the choice of it.
class SpecializationDetailView : public BasePanel {
public:
    explicit SpecializationDetailView(const OpenClose& what);

private:
    void choose();
    const int specialization_;
};
