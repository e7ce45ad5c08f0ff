#pragma once

/// Whoever observes a model of any feature looks at it again.
void tellObserversAnew();
