"""Brows, and the beard of who has one: single hairs on the face."""
import numpy as np

import forge
import hair
import human as H
from ways import smoothly, unit


def draw(who, line, thick, n=480, colour=(0.026, 0.015, 0.011), seed=5):
    """`line`: places from the nose outwards, in metres beside the left eye and above it; `thick` where it is widest."""
    rng = np.random.default_rng(seed)
    way = forge.curve(np.array(line, float), 80)
    along = unit(np.gradient(way, axis=0))
    up = np.stack([-along[:, 1], along[:, 0]], 1)
    share = np.linspace(0, 1, 80)
    shape = thick * smoothly(-0.10, 0.38, share) * smoothly(1.12, 0.45, share) ** 0.8
    t = rng.uniform(0, 1, n) ** 1.1
    i = (t * 79).astype(int)
    across = rng.uniform(-0.5, 0.5, n)
    # the first stand up, all others lie outwards; upper ones lean down, lower ones up
    lean = 0.35 * smoothly(0.22, 0, t) - 0.9 * across * smoothly(0, 0.3, t) + rng.normal(0, 0.10, n)
    to = unit(along[i] + up[i] * lean[:, None])
    long = rng.uniform(0.0045, 0.0080, n) * (1 - 0.45 * t)
    root = way[i] + up[i] * (across * shape[i])[:, None]
    s = np.linspace(0, 1, 5)[:, None]
    flat = root[:, None] + (to[:, None] * s + along[i][:, None] * 0.12 * s * s) * long[:, None, None]
    skin, strands = H.surface(who.rest), []
    for side, eye in ((1, "eye.L"), (-1, "eye.R")):
        p = np.stack([side * flat[..., 0], np.zeros(flat.shape[:2]), flat[..., 1]], -1) + who.at_rest(eye)
        strands.append(H.onto(skin, p, 0.0003))
    posed = np.concatenate(strands) @ who.head[:3, :3].T + who.head[:3, 3]
    return hair.grow("brows", [(posed, 0.00016)], hair.material("brow", colour, 0.5))
