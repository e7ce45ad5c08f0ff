#pragma once
#include <cstddef>

/// The largest message there is: the whole sight of a place with a hundred players and fifty monsters.
struct CodecTiming {
    size_t bytes = 0;
    double encodeMilliseconds = 0, decodeMilliseconds = 0;  // the best of several runs
    double floorMilliseconds = 0;                           // a copy of the same bytes, in the same run
};
CodecTiming benchCodec();
