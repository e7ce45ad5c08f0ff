#pragma once

/// The story in which a new hero's life begins: talks at four points of a fight, automatic fighting between them, a few
/// closing words, and out.
namespace PlotGuideModule {
void init();
}
