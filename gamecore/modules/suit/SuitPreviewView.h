#pragma once
#include "gamecore/ui/BasePanel.h"

/// How a hero looks in the finest gear of his class.
class SuitPreviewView : public BasePanel {
public:
    SuitPreviewView();
};
