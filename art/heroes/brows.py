"""Brows, and the beard of who has one: single hairs on the face."""
import numpy as np

import forge
import hair
import human as H
import skin as S
from ways import smoothly, unit


def draw(who, line, thick, blunt=0.0, n=480, colour=(0.026, 0.015, 0.011), seed=5):
    """`line`: places from the nose outwards, in metres beside the left eye and above it; `thick` where it is widest;
    `blunt`: how far it is so already at its inner end."""
    rng = np.random.default_rng(seed)
    way = forge.curve(np.array(line, float), 80)
    along = unit(np.gradient(way, axis=0))
    up = np.stack([-along[:, 1], along[:, 0]], 1)
    share = np.linspace(0, 1, 80)
    shape = thick * smoothly(-0.10 - blunt, 0.38 - blunt, share) * smoothly(1.12, 0.45, share) ** 0.8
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
        strands.append(H.onto(skin, p, 0.0006))
    posed = np.concatenate(strands) @ who.head[:3, :3].T + who.head[:3, 3]
    return hair.grow("brows", [(posed, 0.00016)], hair.material("brow", colour, 0.5))


def trimmed(who, long=0.006, wide=0.90, colour=(0.010, 0.008, 0.008), n=12000, seed=3):
    """A beard cut short: hair beside hair, thinner toward its edges."""
    rng = np.random.default_rng(seed)
    faces = np.array([f[0] for f in H.FACES if f[2] == H.PARTS.index("body")])
    middle, grows = H.BASE[faces].mean(1), S.shaved()[faces].min(1)
    aside = np.abs(middle[:, 0])
    cheek = smoothly(0.16, -0.02, middle[:, 1] - 6.40 - 0.5 * np.clip(aside - 0.30, 0, 1)) + (aside < 0.32)
    at = who.v[faces]
    size = np.linalg.norm(np.cross(at[:, 2] - at[:, 0], at[:, 3] - at[:, 1]), axis=1)
    size *= smoothly(-0.10, 0.06, middle[:, 1] - 6.15 - 0.7 * (1.39 - middle[:, 2])) * (1 + 1.2 * (middle[:, 1] > 6.62))
    size = size * grows * np.minimum(cheek, 1) * smoothly(wide, 0.6 * wide, aside) * (middle[:, 2] > 0.2)
    k = rng.choice(len(faces), n, p=size / size.sum())
    u, v = rng.uniform(0, 1, (2, n, 1))
    a, b, c, d = at[k].transpose(1, 0, 2)
    root = (a * (1 - u) + b * u) * (1 - v) + (d * (1 - u) + c * u) * v
    side = np.stack([0.5 * np.sign(middle[k, 0]), 0 * aside[k], 0 * aside[k] - 1], 1) @ who.head[:3, :3].T
    way = unit(unit(np.cross(c - a, d - b)) * 0.45 + side + rng.normal(0, 0.22, (n, 3)))
    t = np.linspace(0, 1, 5)[None, :, None]
    p = root[:, None] + (long * rng.uniform(0.5, 1.15, n))[:, None, None] * (way[:, None] * t + side[:, None] * 0.25 * t * t)
    return hair.grow("beard", [(p, 0.00011)], hair.material("beard", colour, 0.42))


def beard(who, long, wide=0.22, lip=0.024, colour=(0.010, 0.008, 0.008), n=900, seed=3):
    """`long`: metres below the chin; `wide`: how far up the jaw it grows (0.2 the chin alone); `lip`: how long over the mouth."""
    rng = np.random.default_rng(seed)
    faces = np.array([f[0] for f in H.FACES if f[2] == H.PARTS.index("body")])
    middle = H.BASE[faces].mean(1)
    grows = S.shaved()[faces].min(1) > 0.3
    aside, over = np.abs(middle[:, 0]), middle[:, 1] > 6.62
    grows &= np.where(over & (aside < 0.34), (lip > 0) & (aside > 0.04), (aside < wide) & (middle[:, 2] > 1.27))
    at = who.v[faces]
    size = np.linalg.norm(np.cross(at[:, 2] - at[:, 0], at[:, 3] - at[:, 1]), axis=1) * grows
    k = rng.choice(len(faces), n, p=size / size.sum())
    u, v = rng.uniform(0, 1, (2, n, 1))
    a, b, c, d = at[k].transpose(1, 0, 2)
    root = (a * (1 - u) + b * u) * (1 - v) + (d * (1 - u) + c * u) * v
    out = unit(np.cross(c - a, d - b))
    x, above = middle[k, 0], over[k] & (aside[k] < 0.34)
    length = np.where(above, lip * (0.35 + 1.6 * np.abs(x)), 0.012 + long * smoothly(wide, 0.0, np.abs(x)) ** 1.5)
    turn = who.head[:3, :3].T
    beside = np.stack([np.sign(x) * np.where(above, 0.8, 0), np.where(above, 0.10, -0.25), np.where(above, -0.6, -1.0)], 1) @ turn
    tip = root[np.argmin(np.abs(x) + 9 * above)]

    def field(p, gone):
        g = smoothly(0.0, 0.035, gone)[:, None]
        to = (tip - p) * (9, 3, 0) * ~above[:, None]  # it runs together
        return unit(beside) * (1 - g) + (np.array([0, 0, -1.0]) + to + hair.drift(p, 0.05, 6) * 0.16) * g

    air = hair.Air(who)
    p = air.flow(root + out * 0.0005, out * 0.15 + beside, field, length * rng.uniform(0.75, 1.1, n), 26, 0.0035, 0.022, 0.3)
    p = hair.clump(p, rng, n // 12, 0.45)
    p = [hair.frizz(hair.locks(p[where], rng, each, wide, flat=0.7, root=0.9, tip=0.10, uneven=0.3), rng, 0.0003)
         for where, each, wide in ((above, 12, 0.0016), (~above, 26, 0.0030)) if where.any()]
    return hair.grow("beard", [(q, 0.00013) for q in p], hair.material("beard", colour, 0.42))
