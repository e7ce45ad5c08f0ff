"""Locks painted over a photograph, strand by strand from root to tip."""
import cv2
import numpy as np

from ways import smoothly, spline, unit

FINE = 4  # strands are drawn so many times larger
STEPS = 44


def painted(photo, ways, colour, shine, edge, ends, kept):
    """`ways`: places from the root on, how far strands spread there, how many, and where along them light lies; `edge`: light
    on the outermost; `ends`: how much later than others a strand may begin, and how much earlier end; `kept`: what lies before
    them."""
    rng, t = np.random.default_rng(2), np.linspace(0, 1, STEPS)
    high, wide = photo.dense.shape
    drawn = np.zeros((high * FINE, wide * FINE, 4), "u1")
    colour, shine, edge = (np.array(c) for c in (colour, shine, edge))
    for places, spread, number, lit in ways:
        way = spline(photo.here(places), STEPS)
        along = unit(np.gradient(way, axis=0))
        across = np.stack([-along[:, 1], along[:, 0]], 1)
        across *= photo.fine * np.interp(t, np.linspace(0, 1, len(spread)), spread)[:, None]
        tones, sways, shifts = rng.uniform(0.62, 1.35, 7), rng.uniform(0, 6.3, 7), rng.normal(0, 0.05, 7)
        for place in rng.uniform(-1, 1, int(number * photo.fine ** 0.8)):
            lock = int((place + 1) * 3.499)  # strands draw together in seven
            middle = (lock - 3) / 3.5
            aside = middle + (place - middle) * (1 - 0.42 * np.sin(np.pi * (0.1 + 0.9 * t)) - 0.25 * t)
            aside += t * (0.085 * np.sin(4.6 * t + sways[lock]) + shifts[lock] +
                          0.05 * np.sin(t * rng.uniform(4, 9) + rng.uniform(0, 6)))
            first, last = int(STEPS * ends[0] * rng.uniform()), int(STEPS * (1 - ends[1] * rng.uniform() ** 0.42)) - 1
            light = tones[lock] * np.exp(-((t - lit - 0.8 * shifts[lock]) / 0.12) ** 2) * rng.uniform(0.2, 1) ** 1.5
            light += 0.35 * np.exp(-((t - lit - 0.42) / 0.10) ** 2) * rng.uniform() ** 2
            own = colour * rng.uniform(0.6, 1.3) * tones[lock] * (1 - 0.25 * abs(place))
            hues = np.clip(own + edge * 0.5 * smoothly(0.82, 1, abs(place)) + shine * light[:, None], 0, 1) * 255
            at = np.round(((way + across * aside[:, None] + 0.5) * FINE - 0.5) * 8).astype(int).tolist()
            for i in range(first, last):
                thick = 0.75 * FINE * min(1, 0.3 + (i - first) / 5, 0.18 + (last - i) / 17)
                cv2.line(drawn, at[i], at[i + 1], (*hues[i], 255), max(1, round(thick)), cv2.LINE_AA, 3)
    drawn = cv2.resize(drawn, (wide, high), interpolation=cv2.INTER_AREA).astype("f4") / 255 * (1 - kept)[..., None]
    below = photo.dense * (1 - drawn[..., 3])
    photo.dense = drawn[..., 3] + below
    photo.colour = (drawn[..., :3] + photo.colour * below[..., None]) / np.maximum(photo.dense, 1e-3)[..., None]
