#pragma once

/// Calls of `new` so far; under the address sanitizer, which watches these itself, none. A program that wants to know
/// compiles Allocations.cpp.
long allocations();
