"""A serpent of living jade that lies on a shoulder."""
import os
import tempfile

import bpy
import numpy as np
from PIL import Image

from forge import Work, ball, curve, frame, special, tube
from ways import smoothly, unit

AROUND = 28


@special
def scales(m):
    """Rows of scales, each paler at its rim; broad pale ones below."""
    wide, high = 1024, 512  # once around it, and as long
    y, x = np.mgrid[:high, :wide].astype(float)
    rows, across = 16, 30
    row = np.floor(y / high * rows)
    u, v = x / wide * across + 0.5 * (row % 2), y / high * rows % 1
    rim = np.hypot((u % 1 - 0.5) * 1.9, (1 - v) * 0.95)
    light = smoothly(0.35, 0.95, rim)
    belly = smoothly(0.17, 0.12, np.minimum(x / wide, 1 - x / wide))
    back = smoothly(0.10, 0.04, np.abs(x / wide - 0.5)) * (0.6 + 0.4 * np.sin(2 * np.pi * y / high * 2))
    jade = np.array((10, 84, 60)) + light[..., None] * (62, 106, 78)
    jade = jade + back[..., None] * (np.array((8, 52, 44)) - 0.5 * jade)
    jade = jade + belly[..., None] * (np.array((196, 214, 160)) * (0.82 + 0.18 * smoothly(0, 0.25, v))[..., None] - jade)
    path = os.path.join(tempfile.mkdtemp(), "scales.png")
    Image.fromarray(jade.clip(0, 255).astype("u1")).save(path)
    nodes, links = m.node_tree.nodes, m.node_tree.links
    shader = nodes["Principled BSDF"]
    picture, bump, grey = (nodes.new("ShaderNode" + n) for n in ("TexImage", "Bump", "RGBToBW"))
    picture.image = bpy.data.images.load(path)
    links.new(picture.outputs["Color"], shader.inputs["Base Color"])
    links.new(picture.outputs["Color"], shader.inputs["Emission"])
    links.new(picture.outputs["Color"], grey.inputs[0])
    links.new(grey.outputs[0], bump.inputs["Height"])
    bump.inputs["Strength"].default_value, bump.inputs["Distance"].default_value = 0.5, 0.0006
    links.new(bump.outputs[0], shader.inputs["Normal"])
    for name, value in (("Roughness", 0.24), ("Clearcoat", 0.7), ("Clearcoat Roughness", 0.12), ("Emission Strength", 0.10)):
        shader.inputs[name].default_value = value


def _laid(eyes, way):
    """Places beside the eyes and above them, so far before whatever is there."""
    scene, seen = bpy.context.scene, bpy.context.evaluated_depsgraph_get()
    out = []
    for x, z, lift in way:
        start = eyes + (x, -0.6, z)
        hit, place = scene.ray_cast(seen, start, (0, 1, 0))[:2]
        out.append((start[0], (place[1] if hit else eyes[1] + 0.06) - lift, start[2]))
    return np.array(out)


def serpent(person, way, looks, thick):
    """`way`: from its tail to its neck over what she wears; `looks`: where its head turns."""
    n = 260
    p = curve(_laid((person.joint("eye.L") + person.joint("eye.R")) / 2, way), n)
    t = np.linspace(0, 1, n)
    radius = thick * np.interp(t, (0, 0.10, 0.30, 0.55, 0.74, 0.90, 1), (0.06, 0.42, 0.85, 1.10, 1.00, 0.62, 0.52))
    along = unit(np.gradient(p, axis=0))
    back = np.array((0, -0.86, 0.5))  # what one sees of it; its belly lies on cloth
    up = unit(back - along * (along @ back)[:, None])
    side = np.cross(along, up)
    a = np.linspace(0, 2 * np.pi, AROUND + 1)
    places = p[:, None] + radius[:, None, None] * (-np.cos(a)[:, None] * up[:, None] * 0.92 + np.sin(a)[:, None] * side[:, None])
    i = np.arange(n * (AROUND + 1)).reshape(n, AROUND + 1)
    faces = np.stack([i[:-1, :-1], i[:-1, 1:], i[1:, 1:], i[1:, :-1]], -1).reshape(-1, 4)
    far = np.concatenate([[0], np.cumsum(np.linalg.norm(np.diff(p, axis=0), axis=1))]) / (2 * np.pi * thick) * 2
    uv = np.stack([np.broadcast_to(a / 2 / np.pi, (n, AROUND + 1)), np.broadcast_to(far[:, None], (n, AROUND + 1))], -1)
    w = Work("serpent").add((places.reshape(-1, 3), faces), "scales", uv.reshape(-1, 2))
    w.put(_head(), _turned(p[-1], looks), thick / 0.0105)
    return [w.done()]


def _turned(at, looks):
    y = unit(looks)
    x = unit(np.cross(y, (0, 0, 1.0)))
    return frame(at, x, y, np.cross(x, y))


def _head():
    """Looks to y; broad behind its eyes."""
    v, b = np.linspace(0, 1, 40)[:, None], np.linspace(0, 2 * np.pi, AROUND + 1)[None]
    y = -0.006 + 0.046 * v
    half = np.interp(v, (0, 0.12, 0.32, 0.55, 0.80, 0.94, 1), (0.0078, 0.0110, 0.0150, 0.0118, 0.0092, 0.0062, 0.0002))
    high = np.interp(v, (0, 0.15, 0.36, 0.60, 0.84, 0.95, 1), (0.0076, 0.0092, 0.0104, 0.0088, 0.0058, 0.0038, 0.0001))
    for _ in range(3):
        half[1:-1], high[1:-1] = (half[:-2] + 2 * half[1:-1] + half[2:]) / 4, (high[:-2] + 2 * high[1:-1] + high[2:]) / 4
    lip = 1 - 0.10 * np.exp(-((np.cos(b) - 0.25) / 0.07) ** 2) * smoothly(0.25, 0.4, v)
    p = np.stack([half * np.sin(b) * lip, y + 0 * b, -high * np.cos(b) * lip * np.where(np.cos(b) > 0, 0.8, 1) + 0.002 * v], -1)
    i = np.arange(p[..., 0].size).reshape(p.shape[:2])
    faces = np.stack([i[:-1, :-1], i[:-1, 1:], i[1:, 1:], i[1:, :-1]], -1).reshape(-1, 4)
    uv = np.stack([b / 2 / np.pi + 0 * v, 1.0 * v + 0 * b], -1)
    w = Work("head").add((p.reshape(-1, 3), faces), "scales", uv.reshape(-1, 2))
    for out in (-1, 1):
        eye = np.array((0.0105 * out, 0.0175, 0.0042))
        w.add(ball(eye, np.full(3, 0.0036), 16), "amber")
        w.add(ball(eye + (0.0022 * out, 0.0014, 0.0008), (0.0010, 0.0016, 0.0026), 12), "ink")
        brow = curve(np.array([(0.0085 * out, 0.009, 0.0088), (0.0118 * out, 0.017, 0.0085), (0.0086 * out, 0.026, 0.0068)]), 24)
        w.add(tube(brow, 0.0016 * np.sin(np.linspace(0.3, 2.8, 24)), 8), "gold")
        w.add(ball((0.0030 * out, 0.0372, 0.0036), np.full(3, 0.0007), 6), "ink")
        w.add(tube(curve(np.array([(0, 0.038, -0.001), (0, 0.046, -0.002), (0.0026 * out, 0.053, 0.0)]), 20), 0.0005, 6), "rouge")
    return w
