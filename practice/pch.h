#include "cmake/pch.h"
#include "practice/World.h"
