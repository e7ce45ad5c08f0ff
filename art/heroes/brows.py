"""Brows and lashes, and the beard of who has one: single hairs on the face."""
import numpy as np
from mathutils import Vector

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


def opening(who, side, columns=44):
    """The upper lid's edge as it is posed, from the inner corner outwards."""
    skin, eye = H.surface(who.v), who.joint("eye.L" if side > 0 else "eye.R")
    aside, back, up = who.head[:3, :3].T
    edge, last = [], None
    for x in np.linspace(-0.020, 0.024, columns):
        for z in np.arange(0.018, -0.012, -0.0002):
            start = eye + side * x * aside + z * up
            hit = skin.ray_cast(Vector(start - 0.06 * back), Vector(back))[0]
            if hit is None or (np.array(hit) - eye) @ back > -0.002:
                if z < 0.0175:
                    edge.append(last)
                break
            last = np.array(hit)
    edge = np.array(edge)
    apart = np.flatnonzero(np.linalg.norm(np.diff(edge, axis=0), axis=1) > 0.0025)  # beyond a corner rays find other folds
    middle = len(edge) // 2
    first, last = max([0, *(apart[apart < middle] + 1)]), min([len(edge), *(apart[apart >= middle] + 1)])
    return forge.curve(edge[first:last:2], 80)


def lashes(who, long=0.008, n=60, line=0.0015, seed=7):
    """A lady's upper lids end in a dark line, and lashes fan out from there and bend up."""
    rng, strands, work = np.random.default_rng(seed), [], forge.Work("liner")
    aside, back, up = who.head[:3, :3].T
    t = np.linspace(0, 1, 8)[:, None]
    for side, eye in ((1, "eye.L"), (-1, "eye.R")):
        way, centre = opening(who, side), who.joint(eye)
        way = way + 0.0003 * unit(way - centre)
        share = np.linspace(0, 1, len(way))
        work.add(forge.tube(way, line * smoothly(-0.1, 0.6, share) * smoothly(1.1, 0.9, share) + 1e-5, 8), "ink")
        for s in np.sort(rng.uniform(0.1, 1, n)):
            root = way[int(79 * s)]
            out = unit(unit(root - centre) + side * aside * (1.6 * (s - 0.42)) + rng.normal(0, 0.05, 3))
            far = long * (0.55 + 0.45 * smoothly(0, 0.75, s)) * rng.uniform(0.85, 1.1)
            strands.append(root + far * (out * t + up * (0.75 * t * t - 0.2 * t)))
    return work.done(), hair.grow("lashes", [(np.array(strands), 0.00020)], hair.material("lash", (0.006, 0.004, 0.004), 0.5))
