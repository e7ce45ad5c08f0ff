#pragma once
#include <string>

#include "gamecore/ui/BaseModel.h"

/// What the server told; only the controller changes it.
class TestModel : public BaseModel<TestModel> {
public:
    std::string greeting;
};
