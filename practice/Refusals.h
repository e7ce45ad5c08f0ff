#pragma once

/// What a player reads when an answer refuses by its number alone: rows of `errorCode`. `World::pay` names the missing
/// money itself.
namespace Refusal {
enum Code : int {
    Failed = 6,
    BagFull = 7,
    ExpFull = 22,
    NothingToFetch = 25,
    NoEntriesLeft = 1107,
    NoSuchItem = 1401,  // only where he chose an item that he does not have
    WrongCode = 3007,   // of a short message
};
}
