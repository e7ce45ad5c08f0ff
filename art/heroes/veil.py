"""A veil of gauze: a string of pearls holds it over her nose, below it falls free."""
import os
import tempfile

import numpy as np
from mathutils import Vector
from PIL import Image, ImageDraw, ImageFilter

import cloth
import forge
import human as H
import robes
from ways import smoothly

WIDE, ROWS, STEP = 111, 80, 0.0012


def _sewn(dye, hem):
    """Its pictures: dyed deeper toward the hem, where a golden vine runs along."""
    w, h = 2048, 1024
    v = np.linspace(0, 1, h)[:, None]
    colour = np.array(dye) + (np.array(hem) - dye) * v[..., None] ** 1.6
    gold = Image.new("L", (w, h))
    d = ImageDraw.Draw(gold)
    dot = lambda x, y, r: d.ellipse([x - r, y - r, x + r, y + r], fill=240)
    for y, wide in ((0.80, 4), (0.965, 14)):
        d.line([(0, y * h), (w, y * h)], fill=255, width=wide)
    x = np.arange(0, w, 4)
    d.line(list(zip(x, h * (0.882 + 0.035 * np.sin(x * 2 * np.pi / 128)))), fill=255, width=5)
    for k in range(0, w, 64):
        for a in np.linspace(0, 2 * np.pi, 6)[:5]:
            dot(k + 32 + 9 * np.cos(a), h * (0.882 + (0.012 if k % 128 else -0.012)) + 9 * np.sin(a), 6)
    for row in range(5):
        for k in range(32 + 64 * (row % 2), w, 128):
            dot(k, h * (0.20 + 0.125 * row), 4)
    gold = np.asarray(gold.filter(ImageFilter.GaussianBlur(0.8)), float)
    beside = smoothly(0.35, 0.95, np.abs(np.linspace(-1, 1, w)))
    dense = np.maximum(gold, 150 * beside + 95 * smoothly(0.45, 0.80, v) + 90 * smoothly(0.79, 0.81, v))
    paths = [os.path.join(tempfile.mkdtemp(), f"{name}.png") for name in ("dye", "thread")]
    Image.fromarray(np.broadcast_to(colour, (h, w, 3)).astype("u1")).save(paths[0])
    Image.fromarray(np.stack([gold, dense.clip(0, 255), gold], -1).astype("u1")).save(paths[1])
    return paths


def _taut(far, ways):
    """Cloth spans what lies between a nose and its cheeks: the hull of one slice, told as it is seen from its middle."""
    p, hull, out = ways * far[:, None], [], far.copy()
    for i, q in enumerate(p):
        while len(hull) > 1 and np.cross(p[hull[-1]] - p[hull[-2]], q - p[hull[-2]]) <= 0:
            hull.pop()
        hull.append(i)
    for i, j in zip(hull, hull[1:]):
        across = np.array((p[j, 1] - p[i, 1], p[i, 0] - p[j, 0]))
        out[i:j + 1] = across @ p[i] / (ways[i:j + 1] @ across)
    return out


def _laid(person, turn, top, bottom):
    """Places in front of the resting face, in rows from `top` to `bottom`, told from her eyes up."""
    skin = H.surface(person.rest)
    axis = (person.at_rest("eye.L") + person.at_rest("eye.R")) / 2 + (0, 0.075, 0)
    ways, z = np.stack([np.sin(turn), -np.cos(turn)], 1), np.arange(0.03, bottom.min() - 0.02, -STEP)
    far = np.zeros((len(z), len(turn)))
    for i, k in np.ndindex(far.shape):
        at = axis + (*(0.2 * ways[k]), z[i])
        hit = z[i] <= top[k] + 0.002 and skin.ray_cast(Vector(at), Vector((*-ways[k], 0)), 0.2)[0]
        far[i, k] = 0.2 - np.linalg.norm(np.array(hit) - at) if hit else 0
    far = np.maximum.accumulate(far, 0)  # it hangs
    for row in far:
        if row.min() > 0:
            row += 0.75 * (_taut(row, ways) - row)
    high = top + (bottom - top) * np.linspace(0, 1, ROWS)[:, None]
    far = np.stack([np.interp(-high[:, k], -z, far[:, k]) for k in range(len(turn))], 1)
    far += 0.0030 + 0.012 * smoothly(-0.040, -0.105, high)
    return np.stack([*(axis[i] + far * ways[:, i] for i in (0, 1)), axis[2] + high], -1)


def _fallen(person, p, full, wind, frames=36):
    """Held along its upper edge it falls; below it is wider than the place it has: that makes folds."""
    rows, wide = p.shape[:2]
    x, quads = forge.grid(p)
    down = np.repeat(np.linspace(0, 1, rows), wide)
    sheet = cloth.Cloth(x, np.concatenate([quads[:, :3], quads[:, [0, 2, 3]]]), x, x, 1e-7, (down < 0.5 / rows).astype(float))
    a, b = sheet.held[3].T
    sheet.held[4] *= 1 + full * smoothly(0.0, 0.25, (down[a] + down[b]) / 2) * (a % wide != b % wide)
    sheet.x += np.random.default_rng(2).normal(0, 0.0003, x.shape) * (down > 0.05)[:, None]
    body = np.array([f[0] for f in H.FACES if f[2] == H.PARTS.index("body")])
    middle = person.v[body].mean(1)
    for f in range(frames):
        sheet.frame([(middle, middle, cloth.outward(person.v, body))], x, np.array(wind) * (0.75 + 0.25 * np.sin(0.7 * f)),
                    thick=0.0016, gap=0.0024, still=0.002, drag=2.0)
    return sheet.x.reshape(p.shape)


def veil(person, dye, hem, gauze, span=(-58, 58), long=0.134):
    """`span`: how far around her head, in degrees; `long`: below her eyes, in metres."""
    turn = np.radians(np.linspace(*span, WIDE))
    top = -0.017 + 0.006 * np.exp(-(turn / 0.16) ** 2) - 0.006 * np.exp(-((np.abs(turn) - 0.62) / 0.30) ** 2)
    top += 0.022 * smoothly(0.75, 1.4, np.abs(turn))
    p = _laid(person, turn, top, -long * (0.56 + 0.44 * np.cos(turn) ** 2))
    p = _fallen(person, p @ person.head[:3, :3].T + person.head[:3, 3], 0.26, (-3, 0.3, 0))
    places, faces = forge.grid(p)
    uv = np.stack(np.meshgrid(np.linspace(0, 1, WIDE), np.linspace(1, 0, ROWS)), -1).reshape(-1, 2)
    stuff = robes.silk("veil", _sewn(dye, hem), gauze=gauze, creased=0.10, rough=0.5)
    silk = robes.thing("veil", places, faces, uv[faces], stuff)
    out = (robes.calm(p.copy(), 14) - p) @ person.head[:3, 1]
    fold = silk.data.attributes.new("fold", "FLOAT", "POINT")
    fold.data.foreach_set("value", (0.6 * np.tanh(out / 0.0018)).astype("f4").ravel())
    smooth = silk.modifiers.new("smooth", "SUBSURF")
    smooth.levels = smooth.render_levels = 1
    pearls = forge.Work("veil's pearls").add(forge.tube(forge.curve(p[0], 300), 0.00085, 8), "gold")
    for edge, number, size, below in ((p[0], 72, np.full(3, 0.0016), 0), (p[-1], 44, (0.0016, 0.0016, 0.0026), 0.0035)):
        pearl = forge.Work("pearl").add(forge.ball((0, 0, -below), size, 10), "pearl")
        pearls.many(pearl, [forge.frame(at, *np.eye(3)) for at in forge.curve(edge, number + 2)[1:-1]])
    return [silk, pearls.done()]
