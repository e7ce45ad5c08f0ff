"""What the heroes hold and wear in metal, jade and light."""
import os
import tempfile

import bpy
import numpy as np
from mathutils import Vector
from mathutils.bvhtree import BVHTree
from PIL import Image, ImageDraw, ImageFont

import beasts
import hair
import human as H
from forge import TAU, Work, ball, curve, frame, grid, horn, lathe, moved, scroll, special, tube
from ways import smoothly, unit

BRUSH = os.path.join(os.path.dirname(os.path.abspath(__file__)), "../../build/assets/fonts/title.ttf")  # the game's own


# --- shapes that several things share; in their own measure they stand along z and look to -y -------------------------
def blade(outline, thick, ridge=0.62, groove=0.26, facets=("steel", "steel", "darksteel")):
    """`outline`: how far along, and half the breadth there. Ground flat to its edge on both sides, with a groove."""
    w = Work("blade")
    o = np.asarray(outline, float)
    z = np.linspace(o[0, 0], o[-1, 0], 140)
    half = np.interp(z, o[:-1, 0], o[:-1, 1])
    half = np.convolve(np.pad(half, 9, mode="edge"), np.hanning(19) / np.hanning(19).sum(), "valid")
    half = half * (1 - np.clip((z - o[-2, 0]) / (o[-1, 0] - o[-2, 0]), 0, 1) ** 1.7) + 1e-5
    deep = thick * np.minimum(1, half / (0.5 * o[:, 1].max()))
    for front in (-1, 1):
        for side in (-1, 1):
            for (x0, y0), (x1, y1), stuff in (((1, 0.03), (ridge, 0.8), facets[0]), ((ridge, 0.8), (groove, 1), facets[1]),
                                              ((groove, 1), (groove * 0.8, 0.55), facets[1]),
                                              ((groove * 0.8, 0.55), (0, 0.5), facets[2])):
                p = [np.stack([side * x * half, front * y * deep, z], 1) for x, y in ((x0, y0), (x1, y1))]
                w.add(grid(np.stack(p, 1)), "dim" if stuff == "bright" and side < 0 else stuff)  # the ridge parts the light
    return w


def feather(points, wide, face, stuff="gold", n=36, barbs=18, inlay=None, eye=None):
    """A flat leaf with a keel, its edge cut into barbs; it may be laid with enamel, and have an eye near its tip."""
    p = curve(points, n)
    along = unit(np.gradient(p, axis=0))
    side = unit(np.cross(along, np.broadcast_to(face, p.shape)))
    up = np.cross(side, along)
    v = np.linspace(0, 1, n)[:, None, None]
    u = np.linspace(-1, 1, 9)[None, :, None]
    half = wide * np.sin(np.pi * (0.06 + 0.94 * v ** 0.8)) ** 0.8
    cut = 1 - 0.05 * np.abs(u) ** 2 * np.mod(v * barbs, 1)
    q = p[:, None] + side[:, None] * (u * half * cut) + up[:, None] * (
        wide * (0.25 * (1 - np.abs(u)) - 0.03 * np.sin(TAU * (v * barbs + 0.8 * np.abs(u)))))
    w = Work("feather")
    if inlay:
        w.add(grid(q), np.tile([stuff] + [inlay] * 6 + [stuff], n - 1))
        for k in (0, -1):
            w.add(tube(q[:, k], wide * 0.07, 6), stuff)
    else:
        w.add(grid(q), stuff)
    if eye:
        k = int(0.72 * n)
        z = up[k] * np.sign(up[k] @ np.asarray(face, float) + 1e-9)
        m = frame(p[k] + z * 0.20 * wide, side[k] * 0.42 * wide, along[k] * 0.75 * wide, z * 0.25 * wide)
        w.add(moved(ball((0, 0, 0), (1.25, 1.2, 0.7), 16), m), stuff).add(moved(ball((0, 0, 0.5), (0.9, 0.9, 0.9), 16), m), eye)
    return w.add(tube(p + up * 0.25 * wide, wide * 0.13 * (1.05 - v[:, 0, 0]), 8), stuff)


def tassel(at, length, silk, aside=(0, 0, 0), bead="jade"):
    """Threads of silk under a knot; the wind blows them to `aside`."""
    w, at, aside = Work("tassel"), np.asarray(at, float), np.asarray(aside, float)
    def hang(t):
        t = np.asarray(t, float)[..., None]
        return at - t * length * np.array([0, 0, 1]) + aside * t ** 2
    w.add(tube(hang(np.linspace(0, 0.30, 8)), 0.0017, 8), silk)
    w.add(ball(hang(0.17), (0.0075, 0.0075, 0.0075), 16), bead)
    w.add(ball(hang(0.25), (0.0065, 0.0065, 0.009), 16), "gold")
    rng = np.random.default_rng(3)
    for i in range(130):
        a, far = 2.39996 * i, np.sqrt((i + 0.5) / 130)
        t = np.linspace(0.25, 0.92 + 0.08 * rng.random(), 12)
        r = far * (0.0045 + 0.0075 * np.sqrt(t - 0.25))
        p = hang(t) + np.stack([r * np.cos(a + 0.6 * t), r * np.sin(a + 0.6 * t), 0 * t], 1)
        p[:, 0] += 0.002 * np.sin(9 * t + 5 * rng.random()) * t
        w.add(tube(p, 0.00055, 5), silk)
    return w


# The sword's name, "burns heaven", in strokes on a field from -1 to 1.
_TREE = [[(-0.42, 0.42), (0.42, 0.42)], [(0, 0.95), (0, -0.10)], [(0, 0.40), (-0.16, 0.10), (-0.42, -0.05)],
         [(0, 0.40), (0.16, 0.10), (0.42, -0.05)]]
SIGNS = [
    [[(0.95 * x + k * 0.48, y) for x, y in stroke] for k in (-1, 1) for stroke in _TREE] +
    [[(0, -0.15), (0, -0.45), (-0.25, -0.80), (-0.70, -1.05)], [(0, -0.45), (0.25, -0.80), (0.70, -1.05)],
     [(-0.55, -0.30), (-0.38, -0.58)], [(0.55, -0.30), (0.38, -0.58)]],
    [[(-0.75, 0.85), (0.75, 0.85)], [(-0.95, 0.20), (0.95, 0.20)], [(0, 0.85), (0, 0.20), (-0.30, -0.45), (-0.95, -0.95)],
     [(0, 0.20), (0.35, -0.45), (0.95, -0.95)]],
]


def signs(top, size, y, stuff):
    """Read from above, on both sides of a blade."""
    w = Work("signs")
    for i, sign in enumerate(SIGNS):
        for stroke in sign:
            s = np.array(stroke) * size
            for front in (-1, 1):
                p = np.stack([-front * s[:, 0], np.full(len(s), front * y), top - 2.7 * size * i + s[:, 1]], 1)
                w.add(tube(np.concatenate([np.linspace(a, b, 4) for a, b in zip(p[:-1], p[1:])]), size * 0.075, 6,
                           (0, 1, 0), 0.5), stuff)
    return w


def great_sword():
    """Its hilt is at the origin, the blade stands along z."""
    w = Work("great sword")
    w.put(blade([(0.085, 0.036), (0.20, 0.0345), (0.55, 0.0350), (0.74, 0.0345), (0.82, 0.0310), (0.92, 0.0002)], 0.0065,
                0.76, 0.26, ("bright", "darkdamask", "steel")))
    w.put(signs(0.262, 0.0165, 0.0066, "ember"))
    for front in (-1, 1):  # an ember runs up the groove
        t = np.linspace(0, 1, 80)
        for k in (-1, 1):
            p = np.stack([k * 0.0042 * np.sin(9.5 * np.pi * t) * (1 - t), np.full(80, front * 0.0036), 0.30 + 0.40 * t], 1)
            w.add(tube(p, 0.0011 * (1.1 - t), 6), "ember")
    lion = beasts.lion(0.0014, mane=False, horns=False, eyes="ember")
    for front in (-1, 1):  # a lion on each side
        m = frame((0, front * 0.003, 0.072), (-front, 0, 0), (0, -front, 0), (0, 0, 1))
        w.put(lion, m @ np.diag([0.66, 0.46, 0.66, 1]))
    for k in (-1, 1):
        w.add(horn([(0, 0, 0.062), (k * 0.045, 0, 0.056), (k * 0.088, 0, 0.068), (k * 0.108, 0, 0.115)], 0.0135, 0.85,
                   (0, 1, 0)), "gold")
        w.add(horn([(k * 0.02, 0, 0.066), (k * 0.056, 0, 0.088), (k * 0.070, 0, 0.120), (k * 0.060, 0, 0.160)], 0.0085,
                   0.85, (0, 1, 0)), "gold")
        w.add(horn([(k * 0.02, 0, 0.056), (k * 0.060, 0, 0.036), (k * 0.082, 0, 0.010)], 0.0085, 0.85, (0, 1, 0)), "gold")
    hilt(w, -0.135, 0.052, 0.0140, "cord")
    w.add(moved(lathe([(0.0001, -0.028), (0.014, -0.024), (0.0215, -0.008), (0.0185, 0.008), (0.013, 0.020)], 32, 24),
                frame((0, 0, -0.150), *np.eye(3))), "gold")
    return w


def slab(low, high, wide, deep, swell=0.0, n=12):
    """Flat, with round edges; `wide` and `deep` are halves, `swell` is how much thicker its middle is."""
    a = np.linspace(0, TAU, 48, endpoint=False)[None]
    z = np.linspace(low, high, n)[:, None]
    more = swell * np.sin(np.pi * np.linspace(0, 1, n))[:, None] ** 0.6
    x, y = (np.sign(f(a)) * np.abs(f(a)) ** power for f, power in ((np.cos, 0.45), (np.sin, 0.60)))
    return grid(np.stack([(wide + more) * x, (deep + more) * y, z + 0 * a], -1), True)


def scabbard():
    """Of the great sword; its mouth is above the origin."""
    w, wide, deep = Work("scabbard"), 0.0275, 0.0085
    w.add(slab(-0.62, 0.090, wide, deep, n=40), "blacklacquer")
    for k in (-1, 1):  # both edges are bound in gold
        w.add(tube([(k * wide, 0, z) for z in np.linspace(-0.62, 0.080, 30)], 0.0036, 12, (0, 1, 0), 1.5), "gold")
    for low, high in ((-0.066, -0.054), (-0.30, -0.29)):
        w.add(slab(low, high, wide + 0.0022, deep + 0.0018, 0.0016), "gold")
    top, rim = 0.106, (wide + 0.0030, deep + 0.0030)
    w.add(slab(0.058, top, *rim), "gold").add(slab(top - 0.009, top, *rim, 0.0014), "gold")
    # into its mouth, a slit as broad as the blade, one looks from above
    mouth = [slab(top, top, *half, n=2)[0][:48] for half in (rim, (wide - 0.0022, deep - 0.0022))]
    w.add(grid(np.stack(mouth), True), "gold")
    w.add(grid(np.stack([mouth[1], mouth[1] - (0, 0, 0.03)]), True), "ink")
    w.add(grid(np.stack([mouth[1], 0 * mouth[1] + (0, 0, top)]) - (0, 0, 0.012), True), "ink")
    for front in (-1, 1):
        w.add(ball((0, front * (deep + 0.0030), 0.078), (0.0062, 0.0034, 0.0080), 20), "ruby")
        for k in (-1, 1):  # clouds of gold, on its mouth and down the lacquer
            for z, aside, size, hand, far in ((0.078, 0.0075, 0.0130, k, deep + 0.0032),
                                              *((-0.092 - 0.034 * i, 0.0035, 0.0200, -k, deep + 0.0004) for i in range(10))):
                x, up = scroll(1.3, 30, size, hand).T
                w.add(tube(np.stack([k * (aside + 1.15 * x), 0 * x + front * far, z + up], 1), 0.0011, 8, (0, 1, 0)), "gold")
    return w


def hilt(w, low, high, r, wound):
    """Cord around wood, with a ring of gold at both ends."""
    z = np.linspace(low, high, 60)
    w.add(tube(np.stack([0 * z, 0 * z, z], 1), r * 0.94, 24), "blacklacquer")
    n = (high - low) / 0.0060
    t = np.linspace(0, 1, int(60 * n))
    for hand in (-1, 1):
        for shift in (0, np.pi):
            a = hand * TAU * n / 2 * t + shift
            w.add(tube(np.stack([r * np.cos(a), r * np.sin(a), low + (high - low) * t], 1), 0.0024, 6), wound)
    for z in (low, high):
        w.add(moved(lathe([(r, -0.005), (r * 1.25, -0.003), (r * 1.3, 0.002), (r, 0.005)], 32), frame((0, 0, z), *np.eye(3))),
              "gold")


def jade_sword():
    w = Work("jade sword")
    w.put(blade([(0.055, 0.0150), (0.40, 0.0138), (0.65, 0.0130), (0.73, 0.0002)], 0.0042, 0.60, 0.06,
                ("bright", "darkdamask", "dawnlight")))
    for k in (-1, 1):
        w.add(horn([(0, 0, 0.046), (k * 0.024, 0, 0.040), (k * 0.044, 0, 0.050), (k * 0.045, 0, 0.070),
                    (k * 0.032, 0, 0.070), (k * 0.034, 0, 0.060)], 0.0075, 0.95, (0, 1, 0), 44), "jade")
        w.add(horn([(k * 0.004, 0, 0.055), (k * 0.022, 0, 0.066), (k * 0.020, 0, 0.096)], 0.0055, 0.9, (0, 1, 0)), "gold")
        w.add(ball((0, k * 0.0125, 0.047), (0.0075, 0.005, 0.0095), 18), "dawnlight")
    w.add(lathe([(0.0001, 0.032), (0.0125, 0.034), (0.0150, 0.046), (0.0120, 0.058), (0.0001, 0.066)], 32, 20), "gold")
    hilt(w, -0.106, 0.034, 0.0112, "greensilk")
    w.add(moved(lathe([(0.0001, -0.018), (0.011, -0.014), (0.0150, -0.002), (0.011, 0.010)], 32, 20),
                frame((0, 0, -0.118), *np.eye(3))), "jade")
    return w


def phoenix_staff():
    """Feathers of gold around a ball of light."""
    w = Work("phoenix staff")
    z = np.linspace(-0.80, 0.40, 40)
    w.add(tube(np.stack([0 * z, 0 * z, z], 1), 0.0105, 24), "blacklacquer")
    t = np.linspace(0, 1, 900)
    for shift in (0, np.pi):
        a = TAU * 13 * t + shift
        w.add(tube(np.stack([0.0108 * np.cos(a), 0.0108 * np.sin(a), -0.80 + 1.2 * t], 1), 0.0011, 6), "gold")
    for z in (-0.42, -0.18, 0.09, 0.24):
        w.add(moved(lathe([(0.0105, -0.014), (0.0135, -0.012), (0.0125, -0.004), (0.0155, 0), (0.0125, 0.004),
                           (0.0135, 0.012), (0.0105, 0.014)], 32), frame((0, 0, z), *np.eye(3))), "gold")
    top = 0.50
    w.add(lathe([(0.0105, 0.36), (0.0200, 0.372), (0.0135, 0.386), (0.0200, 0.402), (0.0300, 0.420), (0.0260, 0.432),
                 (0.0001, 0.436)], 40, 40), "gold")
    w.add(ball((0, 0, top), (0.046, 0.046, 0.046), 48), "orb")
    for i in range(8):
        a = TAU * (i + 0.5) / 8
        c, s = np.cos(a), np.sin(a)
        way = [(r * c, r * s, top + h) for r, h in ((0.014, -0.075), (0.046, -0.046), (0.058, -0.004), (0.044, 0.048))]
        w.put(feather(way, 0.0085, (c, s, 0), n=24, barbs=9))
    for k in (-1, 1):
        for i, enamel in enumerate((None, "kingfisher", None, "violetenamel", None, "kingfisher")):
            way = [(0.018, 0, -0.085 - 0.003 * i), (0.082 - 0.004 * i, 0.004 * i, -0.080 + 0.019 * i),
                   (0.142 - 0.013 * i, 0.006, -0.018 + 0.028 * i), (0.150 - 0.024 * i, 0, 0.060 + 0.026 * i)]
            w.put(feather([(k * x, y, top + z) for x, y, z in way], 0.0125, (0, -1, 0), inlay=enamel))
        w.add(ball((0, k * 0.026, top - 0.079), (0.0085, 0.006, 0.012), 18), "amethyst")
    return w


def flying_sword():
    """Steel that obeys her call: light runs along its edges."""
    w = jade_sword()
    z = np.linspace(0.06, 0.72, 60)
    half = 0.0140 - 0.0012 * z - 0.0130 * np.clip((z - 0.65) / 0.07, 0, 1) ** 1.7
    for k in (-1, 1):
        w.add(tube(np.stack([k * half, 0 * z, z], 1), 0.0017, 6), "dawnlight")
    return w


def _ghost(m, colour, power, least, most):
    """Light that one sees through, brighter where it turns away."""
    nodes, links = m.node_tree.nodes, m.node_tree.links
    nodes.remove(nodes["Principled BSDF"])
    light, clear, mix, edge, share = (nodes.new("ShaderNode" + n) for n in ("Emission", "BsdfTransparent", "MixShader",
                                                                            "LayerWeight", "MapRange"))
    light.inputs["Color"].default_value, light.inputs["Strength"].default_value = (*colour, 1), power
    edge.inputs["Blend"].default_value = 0.45
    links.new(edge.outputs["Facing"], share.inputs[0])
    share.inputs[3].default_value, share.inputs[4].default_value = least, most
    links.new(share.outputs[0], mix.inputs[0])
    links.new(clear.outputs[0], mix.inputs[1])
    links.new(light.outputs[0], mix.inputs[2])
    links.new(mix.outputs[0], nodes["Material Output"].inputs["Surface"])


@special
def petal(m):
    _ghost(m, (0.30, 0.30, 1.0), 0.95, 0.40, 1.0)


@special
def orb(m):
    """Light that turns slowly inside: it is never one colour."""
    nodes, links = m.node_tree.nodes, m.node_tree.links
    shader = nodes["Principled BSDF"]
    where, noise, ramp = (nodes.new("ShaderNode" + n) for n in ("TexCoord", "TexNoise", "ValToRGB"))
    noise.inputs["Scale"].default_value, noise.inputs["Distortion"].default_value = 16, 2.2
    links.new(where.outputs["Object"], noise.inputs["Vector"])
    links.new(noise.outputs["Fac"], ramp.inputs[0])
    e = ramp.color_ramp.elements
    e[0].position, e[0].color = 0.36, (0.10, 0.12, 0.75, 1)
    e[1].position, e[1].color = 0.66, (0.85, 0.90, 1.0, 1)
    links.new(ramp.outputs[0], shader.inputs["Emission"])
    shader.inputs["Emission Strength"].default_value = 1.5
    shader.inputs["Base Color"].default_value, shader.inputs["Roughness"].default_value = (0.2, 0.2, 0.5, 1), 0.05


def _steel(m, tone, rough, pattern, dark):
    nodes, links = m.node_tree.nodes, m.node_tree.links
    shader = nodes["Principled BSDF"]
    shader.inputs["Metallic"].default_value = 0.8  # it catches light even where it mirrors nothing
    shader.inputs["Roughness"].default_value = rough
    where, noise, ramp, far = (nodes.new("ShaderNode" + n) for n in ("TexCoord", "TexNoise", "ValToRGB", "Mapping"))
    far.inputs["Scale"].default_value = pattern
    noise.inputs["Scale"].default_value, noise.inputs["Detail"].default_value = 1, 5
    noise.inputs["Distortion"].default_value = 1.5
    links.new(where.outputs["Generated"], far.inputs["Vector"])
    links.new(far.outputs[0], noise.inputs["Vector"])
    links.new(noise.outputs["Fac"], ramp.inputs[0])
    e = ramp.color_ramp.elements
    e[0].position, e[0].color = 0.38, (*(dark * t for t in tone), 1)
    e[1].position, e[1].color = 0.60, (*tone, 1)
    links.new(ramp.outputs[0], shader.inputs["Base Color"])


@special
def damask(m):
    """Folded many times: its layers show as waves."""
    _steel(m, (0.60, 0.61, 0.66), 0.30, (14, 4, 50), 0.62)


@special
def darkdamask(m):
    _steel(m, (0.24, 0.235, 0.27), 0.22, (14, 4, 50), 0.92)


@special
def bright(m):
    """Fresh from the whetstone."""
    _steel(m, (0.90, 0.91, 0.94), 0.17, (3, 3, 40), 1.0)


@special
def dim(m):
    """The side of a blade that looks away from the light."""
    _steel(m, (0.44, 0.45, 0.50), 0.20, (3, 3, 40), 1.0)


def halo(at, radius, colour, power=1.0, name="halo"):
    """A soft shine in the air, turned to the viewer."""
    m = bpy.data.materials.new(name)
    m.use_nodes = True
    nodes, links = m.node_tree.nodes, m.node_tree.links
    nodes.remove(nodes["Principled BSDF"])
    where, far, fall, light, clear, mix = (nodes.new("ShaderNode" + n) for n in (
        "TexCoord", "VectorMath", "MapRange", "Emission", "BsdfTransparent", "MixShader"))
    far.operation = "LENGTH"
    links.new(where.outputs["Object"], far.inputs[0])
    fall.interpolation_type = "SMOOTHERSTEP"
    fall.inputs[1].default_value, fall.inputs[2].default_value = radius, -0.25 * radius
    fall.inputs[4].default_value = 0.85 * min(1, power)
    links.new(far.outputs["Value"], fall.inputs[0])
    light.inputs["Color"].default_value, light.inputs["Strength"].default_value = (*colour, 1), power
    links.new(fall.outputs[0], mix.inputs[0])
    links.new(clear.outputs[0], mix.inputs[1])
    links.new(light.outputs[0], mix.inputs[2])
    links.new(mix.outputs[0], nodes["Material Output"].inputs["Surface"])
    mesh = bpy.data.meshes.new(name)
    mesh.from_pydata([(-radius, 0, -radius), (radius, 0, -radius), (radius, 0, radius), (-radius, 0, radius)], [],
                     [(0, 1, 2, 3)])
    mesh.materials.append(m)
    o = bpy.data.objects.new(name, mesh)
    bpy.context.scene.collection.objects.link(o)
    o.location = at
    o.visible_diffuse = o.visible_glossy = o.visible_shadow = False
    return o


# --- in their hands ---------------------------------------------------------------------------------------------------
def grip(person, side, toward=None, give=0.35, aside=0.25):
    """What a closed hand holds: its middle, and the way out of it past the thumb. The hand gives way a little `toward`
    where the thing should point; its broad side looks at the viewer, or a little `aside`."""
    tunnel = person.pose.tunnel(side)
    at = np.mean(tunnel, 0)
    z = unit(tunnel[0] - tunnel[-1])
    if toward is not None:
        t = unit(toward)
        angle = np.arccos(np.clip(z @ t, -1, 1))
        share = min(1.0, give / max(angle, 1e-6))
        z = unit(np.sin((1 - share) * angle) * z + np.sin(share * angle) * t) if angle > 1e-3 else z
    y = np.array([aside, 1.0, 0.0])
    y = unit(y - z * (y @ z))
    return frame(at, np.cross(y, z), y, z)


def flying(person):
    """They fly up behind her in one fan: the nearest is the largest."""
    middle = person.joint("spine01") + (0, 0.28, 0.03)
    fan = Work("flying swords")
    for a, far, size in ((0.41, 0.405, 0.175), (0.66, 0.375, 0.230), (0.92, 0.325, 0.300)):
        z = np.array([np.sin(a), 0.05, np.cos(a)])
        y = unit(np.array([0.15 * np.cos(a), 1, 0]) - z * (z @ np.array([0.15 * np.cos(a), 1, 0])))
        fan.put(flying_sword(), frame(middle + far * z, 2.1 * np.cross(y, z), y, z), size)
    return fan.done()


def hold(person, who):
    """The weapon of `who` in the right hand, and what floats around."""
    if who == "champion":
        m = grip(person, "R", (-0.26, 0, 1.0), 0.7) @ np.diag([0.68, 0.68, 0.58, 1]) @ frame((0, 0, 0.046), *np.eye(3))
        end = (m @ (0, 0, -0.172, 1))[:3]
        sheath = Work("sheath").put(scabbard(), grip(person, "L", aside=-0.45)).done()  # lacquer and gold mirror the sun
        return [sheath, Work("sword").put(great_sword(), m).done(), tassel(end, 0.20, "cord", (-0.03, 0.02, 0)).done()]
    if who == "archmage":
        m = grip(person, "R", (0.02, 0.05, 1.0)) @ np.diag([0.77, 0.77, 0.77, 1])
        knot = (m @ (0, -0.016, 0.385, 1))[:3]
        return [Work("staff").put(phoenix_staff(), m).done(),
                tassel(knot, 0.17, "violetsilk", (-0.03, 0, 0), "amethyst").done(), *mantle(person), *gathering(person)]
    m = grip(person, "R", (-0.10, 0.08, 1.0), 0.6) @ np.diag([0.88, 0.88, 0.74, 1]) @ frame((0, 0, 0.022), *np.eye(3))
    end = (m @ (0, 0, -0.135, 1))[:3]
    things = [Work("sword").put(jade_sword(), m).done(), tassel(end, 0.22, "greensilk", (-0.04, 0.01, 0), "whitejade").done()]
    return things + [flying(person), talisman(person)]


def mantle(person):
    """What hangs of her robe behind the arm that holds the staff: between sleeve and waist one would look through a hole. A
    panel with a hem of gold swings before a dark one."""
    inner, outer = person.joint("upperarm01.R") + (0.055, 0.09, 0), person.joint("lowerarm01.R") + (0, 0.075, 0.01)
    u, v = np.linspace(0, 1, 61)[:, None], np.linspace(0, 1, 40)[None]
    w = Work("mantle")
    for stuff, wide, narrow, near in (("lining", 0.80, 0.0, 0.0), ("shawl", 0.86, 0.66, 0.03)):
        fold = 0.55 * np.sin(17 * u + 5 * v) + 0.3 * np.sin(34 * u + 1.1 + 7 * v)
        p = inner + (u * wide * (1 - narrow * v ** 0.8))[..., None] * (outer - inner)
        p[..., 2] -= 0.46 * v - 0.035 * np.sin(np.pi * u) * (1 - v)
        p[..., 1] += 0.024 * fold * (0.35 + 0.65 * v) + 0.02 * v - near
        w.add(grid(p), stuff)
        if near:
            w.add(tube(p[-1], 0.0028, 8), "gold").add(tube(p[-4] - (0, 0.003, 0), 0.0012, 8), "gold")
    return [w.done()]


def shining(at, power, colour, size=0.03):
    """What shines there lights whatever is near."""
    light = bpy.data.lights.new("shining", "POINT")
    light.energy, light.color, light.shadow_soft_size = power, colour, size
    o = bpy.data.objects.new("shining", light)
    bpy.context.scene.collection.objects.link(o)
    o.location = at


def talisman(person):
    """A strip of paper between two straight fingers, written in cinnabar; it shines a little."""
    tips = np.mean([person.joint(f"finger{i}-3.L", "tail") for i in (2, 3)], 0)
    up = unit(tips - np.mean([person.joint(f"finger{i}-1.L") for i in (2, 3)], 0) + (0.01, 0, 0.02))
    across = unit(np.cross(up, (0.2, 1.0, 0.0)))  # its broad side looks at the viewer
    place = frame(tips - 0.038 * up + (0, 0.007, 0), across, np.cross(up, across), up) @ np.diag([0.76, 0.76, 0.76, 1])
    u, z = np.meshgrid(np.linspace(0, 1, 12), np.linspace(0, 1, 50))
    x, y = (u - 0.5) * 0.052, (0.010 * np.sin(3.9 * z) + 0.03 * (u - 0.5) ** 2) * np.clip(3 * z, 0, 1)  # it bends in the air
    y = y - 0.013 * np.tanh((u - 0.5) * 14) * smoothly(0.52, 0.38, z)  # behind one finger, before the other
    sheet = moved(grid(np.stack([x, y, 0.150 * z], -1)), place)
    shining(tips + 0.03 * up + (0, -0.05, 0), 0.25, (1.0, 0.72, 0.30))
    return Work("talisman").add(sheet, "charm", np.stack([1 - u.ravel(), z.ravel()], 1)).done()


@special
def charm(m):
    """Yellow paper: who commands, in the brush's hand; below it what nobody reads, and the seal."""
    wide, high = 520, 1500
    paper, ink = Image.new("RGB", (wide, high), (198, 152, 86)), (150, 14, 6)
    d = ImageDraw.Draw(paper)
    for k in range(0, wide * high // 900):  # fibres
        x, y = (k * 7919) % wide, (k * 104729) % high
        d.line([(x, y), (x + 30, y + (k % 9) - 4)], fill=(182 + k % 24, 136 + k % 24, 74), width=2)
    brush = ImageFont.truetype(BRUSH, 330)
    for sign, top in (("敕", 90), ("令", 420)):
        d.text((wide / 2, top), sign, ink, brush, anchor="mt", stroke_width=4, stroke_fill=ink)
    curl, bow = [(-26, 120), (-125, 115), (-158, 200), (-90, 236), (-72, 172)], [(-20, 300), (-140, 310), (-165, 400), (-70, 410)]
    mirrored = [[(-x, y) for x, y in way] for way in (curl, bow)]
    roof, pole = [(-175, 90), (-70, 20), (0, 0), (70, 20), (175, 90)], [(0, -16), (6, 150), (-5, 300), (0, 450)]
    for way in (roof, pole, curl, bow, *mirrored):
        for (x, y), r in zip(curve(way, 400), 7 + 11 * np.sin(np.linspace(0.3, 2.9, 400))):  # as a brush lands and leaves
            d.ellipse([wide / 2 + x - r, 810 + y - r, wide / 2 + x + r, 810 + y + r], fill=ink)
    d.rectangle([wide / 2 - 75, 1290, wide / 2 + 75, 1440], outline=ink, width=14)
    d.text((wide / 2, 1365), "道", ink, brush.font_variant(size=120), anchor="mm")
    d.rectangle([22, 22, wide - 22, high - 22], outline=ink, width=7)
    path = os.path.join(tempfile.mkdtemp(), "charm.png")
    paper.save(path)
    nodes, links = m.node_tree.nodes, m.node_tree.links
    picture, shader = nodes.new("ShaderNodeTexImage"), nodes["Principled BSDF"]
    picture.image = bpy.data.images.load(path)
    for place in ("Base Color", "Emission"):
        links.new(picture.outputs["Color"], shader.inputs[place])
    shader.inputs["Emission Strength"].default_value, shader.inputs["Roughness"].default_value = 0.08, 0.75


def gathering(person):
    """A lotus of light opens over her hand, and shines on it."""
    palm = np.mean([person.joint(f"finger{i}-1.L") for i in (2, 3, 4, 5)], 0)
    tips = np.mean([person.joint(f"finger{i}-3.L", "tail") for i in (2, 3, 4, 5)], 0)
    at = 0.5 * (palm + tips) + (0, 0, 0.060)
    shining(at + (-0.01, -0.03, 0.015), 9, (0.24, 0.34, 1.0), 0.05)
    w = Work("light").add(ball(at + (0, 0, 0.028), (0.0100, 0.0100, 0.0125), 24), "moonlight")
    v, u = np.linspace(0, 1, 22)[:, None], np.linspace(-1, 1, 11)[None]
    for n, far, low, high, shift in ((8, 0.080, 1.55, 0.85, 0.0), (8, 0.076, 1.30, 0.25, 0.5), (5, 0.060, 0.95, -0.25, 0.2)):
        lean = low + (high - low) * v  # from lying to upright
        half = 0.33 * far * np.sin(np.pi * (0.03 + 0.97 * v ** 0.85)) ** 0.8
        cup = 0.40 * half * u ** 2
        r = 0.004 + np.cumsum(np.sin(lean), 0) * far / 22 - cup * np.cos(lean)
        z = np.cumsum(np.cos(lean), 0) * far / 22 + cup * np.sin(lean)
        for i in range(n):
            a = TAU * (i + shift) / n + 0.2
            q = at + np.stack([r * np.cos(a) - half * u * np.sin(a), r * np.sin(a) + half * u * np.cos(a), z], -1)
            w.add(grid(q), "petal")
            for k in (0, -1):
                w.add(tube(q[:, k], 0.00035, 5), "petalrim")
    rng = np.random.default_rng(5)
    for i in range(46):  # sparks rise
        v = rng.normal(size=3) * (0.045, 0.045, 0.0) + (0, 0, 0.015 + 0.15 * rng.random() ** 1.5)
        w.add(ball(at + v, np.full(3, 0.0004 + 0.0010 * rng.random() ** 3), 6), "moonlight")
    o = w.done()
    o.visible_shadow = False
    return [o, halo(at + np.array([0, 0.05, 0.02]), 0.13, (0.35, 0.42, 1.0), 0.9)]


# --- in their hair and at their ears ----------------------------------------------------------------------------------
def strand(at, length, beads, aside=(0, 0, 0), chain="gold", drop="pearl"):
    """A chain that hangs, with pearls on it and a drop at its end."""
    w, at = Work("strand"), np.asarray(at, float)
    t = np.linspace(0, 1, max(8, int(length / 0.0022)))
    p = at - np.array([0, 0, 1]) * length * t[:, None] + np.asarray(aside) * t[:, None] ** 1.6
    w.many(Work("link").add(ball((0, 0, 0), (0.0008, 0.0008, 0.0012), 6), chain), [frame(q, *np.eye(3)) for q in p])
    for i in range(beads):
        q = p[int((i + 1) / (beads + 1) * (len(t) - 1))]
        w.add(ball(q, np.full(3, 0.0026), 14), "pearl")
    e = p[-1] - (0, 0, 0.005)
    tear = lathe([(0.0001, 0.0075), (0.0018, 0.005), (0.0040, -0.001), (0.0034, -0.0050), (0.0001, -0.0070)], 16, 14)
    return w.add(moved(tear, frame(e, *np.eye(3))), drop)


def blossom(size, petals="whitejade", heart="gold"):
    """It looks to z."""
    w = Work("blossom")
    for ring, (n, far, up) in enumerate(((5, 1.0, 0.0), (5, 0.62, 0.20))):
        for i in range(n):
            a = TAU * (i + 0.5 * ring) / n
            v, u = np.linspace(0, 1, 10)[:, None], np.linspace(-1, 1, 9)[None]
            r = size * far * v
            half = size * far * 0.56 * np.sin(np.pi * (0.10 + 0.74 * v)) ** 0.8 * (1 - 0.10 * (v > 0.99))
            x, y = r + 0 * u, half * u
            z = size * (up + 0.30 * v ** 2 + 0.16 * u ** 2 * v)
            w.add(grid(np.stack([x * np.cos(a) - y * np.sin(a), x * np.sin(a) + y * np.cos(a), z], -1)), petals)
    w.add(ball((0, 0, 0.20 * size), np.full(3, 0.16 * size), 14), heart)
    for i in range(8):
        a = TAU * i / 8
        p = [(0, 0, 0.2 * size), (0.20 * size * np.cos(a), 0.20 * size * np.sin(a), 0.42 * size)]
        w.add(tube(np.linspace(*p, 4), 0.018 * size, 5), heart).add(ball(p[1], np.full(3, 0.045 * size), 8), heart)
    return w


def crown_pin():
    """It holds a crown to the knot; one end is a curl of cloud."""
    w = Work("pin").add(tube([(-0.085, 0.004, 0.022), (0, 0.002, 0.020), (0.070, 0.004, 0.022)], 0.0024, 12), "gold")
    return w.add(horn([(-0.080, 0.004, 0.022), (-0.094, 0.002, 0.025), (-0.106, -0.002, 0.036), (-0.098, -0.004, 0.044)], 0.0062,
                      0.9, (0, -1, 0)), "gold")


def guan():
    """A golden crown around a topknot, held by a pin."""
    w = Work("guan")
    a = np.linspace(0, TAU, 96, endpoint=False)
    v = np.linspace(0, 1, 18)[:, None]
    face = np.mod(a - np.pi / 2, TAU) - np.pi  # 0 in front, where it is highest
    high = 0.030 + 0.020 * np.exp(-(face / 0.55) ** 2)
    r = 0.030 + (0.006 + 0.002 * np.cos(6 * a)) * v
    side = np.stack([r * np.cos(a), r * np.sin(a), high * v], -1)
    w.add(grid(side, True), "gold").add(tube(np.concatenate([side[-1], side[-1, :1]]), 0.0017, 8, (0, 0, 1)), "gold")
    for z, rr in ((0.001, 0.0305), (0.008, 0.0322)):
        w.add(tube(np.stack([rr * np.cos(a), rr * np.sin(a), 0 * a + z], 1), 0.0019, 8, (0, 0, 1)), "gold")
    for k in (-1, 1):
        for i in range(3):
            w.add(horn([(k * 0.006 * (i + 0.4), -0.034, 0.010), (k * (0.012 + 0.008 * i), -0.041, 0.026),
                        (k * (0.012 + 0.013 * i), -0.037, 0.050 - 0.008 * i)], 0.0042, 0.6, (0, -1, 0)), "gold")
    w.add(ball((0, -0.038, 0.022), (0.0065, 0.005, 0.0095), 20), "ruby")
    return w.put(crown_pin())


def tall_crown():
    """The cap of officers: black lacquer over the knot, ridged with gold, and a pin."""
    w = Work("tall crown")
    a = np.linspace(0, TAU, 120, endpoint=False)[None]
    v = np.linspace(0, 1, 30)[:, None]
    top = smoothly(0.80, 1.0, v)
    wide, deep = (r * (1 + 0.14 * v) * (1 - 0.999 * top ** 2) for r in (0.039, 0.041))
    front = 0.5 - 0.5 * np.sin(a)  # y runs to the back
    high = 0.052 + 0.022 * (1 - front)
    z = -0.010 + (high + 0.010) * np.minimum(v / 0.9, 1) + 0.004 * top
    p = np.stack([wide * np.cos(a), deep * np.sin(a) + 0.010 * v, z], -1)
    w.add(grid(p, True), "blacklacquer")
    for k, r in ((1, 0.0026), (4, 0.0014), (24, 0.0022)):
        w.add(tube(np.concatenate([p[k], p[k, :1]]), r, 8, (0, 0, 1)), "gold")
    for x in (-0.020, 0.0, 0.020):  # ridges run over it
        i = int(np.argmin(np.abs(p[12, 60:, 0] - x))) + 60
        w.add(tube(p[4:25, i] * (1.01, 1.01, 1), 0.0013, 8, (0, -1, 0)), "gold")
    plaque = [(0.0001, 0.006), (0.008, 0.0055), (0.0135, 0.0035), (0.0150, 0.004), (0.0165, 0.0022), (0.0168, -0.002)]
    m = frame((0, -0.0415, 0.018), (1, 0, 0), (0, 0, 1.15), (0, -1, 0))
    w.add(moved(lathe(plaque, 40), m), "gold").add(moved(ball((0, 0, 0.006), (0.0060, 0.0075, 0.0035), 18), m), "amethyst")
    return w.put(crown_pin(), frame((0, 0.002, -0.008), *np.eye(3))).add(ball((0.072, 0.006, 0.014), np.full(3, 0.0050), 16), "gold")


def chin_cord(person):
    """It holds a tall crown: from its foot over the hair, close before both ears along the jaw, tied under the chin."""
    scalp, skin, w = hair.scalp_of(person), H.surface(person.rest), Work("chin cord")
    over = 0.0018 + 0.0095 * smoothly(0.42, 0.24, np.linspace(0, 1, 90))  # hair
    for side in (-1, 1):
        keys = np.array([(0.26, 0.46, 0.98), (0.54, 0.46, 0.70), (0.68, 0.50, 0.30), (0.68, 0.48, -0.15), (0.58, 0.34, -0.58),
                         (0.34, 0.02, -0.98), (0.03, -0.22, -1.18)]) * (side, 1, 1)
        p = scalp.eye + curve(keys, 90) * scalp.size
        at, out = np.moveaxis(np.array([skin.find_nearest(Vector(q))[:2] for q in p]), 1, 0)
        p = at + over[:, None] * out
        p = hair.soft(p[None], 8)[0] @ person.head[:3, :3].T + person.head[:3, 3]
        w.add(tube(p, 0.0016, 10), "cord")
        w.put(tassel(p[-1] + (0.004 * side, -0.003, 0), 0.052, "violetsilk", (0.010 * side, 0, 0), bead="gold"))
    return [w.done()]


def headband(person):
    """What a soldier winds around his brow; its ends fly behind him."""
    scalp, w = hair.scalp_of(person), Work("headband")
    a = np.linspace(-np.pi, np.pi, 220, endpoint=False)
    eye = np.interp(np.abs(a), np.radians([0, 30, 60, 90, 125, 180]), [0.40, 0.41, 0.42, 0.38, 0.22, 0.02])
    tilts = np.linspace(0.1, 2.6, 400)
    z = np.stack([scalp.way(tilts, b)[:, 2] * scalp.skull(scalp.way(tilts, b)) for b in a]) + scalp.mid[2]
    edge = tilts[np.argmin(np.abs(z - scalp.eye[2] - eye[:, None] * scalp.size), 1)]
    edge = sum(np.roll(edge, k) for k in range(-4, 5)) / 9
    lift = 0.0015 + 0.0070 * smoothly(0.45, 0.80, np.abs(a))  # over his hair
    posed = lambda p: p @ person.head[:3, :3].T + person.head[:3, 3]
    u = np.linspace(0, 1, 44)[:, None]
    roll = np.sin(np.pi * u) ** 0.4
    fold = np.abs(np.sin(np.pi * (2.5 * u + 0.30 * np.sin(2 * a + 1) + 0.15 * np.sin(5 * a)))) ** 0.7
    p = scalp.place(scalp.way(edge - 0.27 * u, np.broadcast_to(a, (44, 220))), lift + (0.0035 + 0.0022 * fold) * roll)
    w.add(grid(posed(p), True), "kerchief")
    m = frame(posed(p[22, 110]), *person.head[:3, :3].T)
    plaque = [(0.0001, 0.0042), (0.0065, 0.0036), (0.0090, 0.0020), (0.0105, 0.0028), (0.0118, 0.0016), (0.0120, -0.002)]
    w.add(moved(lathe(plaque, 40), m @ frame((0, -0.0012, 0), (1.25, 0, 0), (0, 0, 0.95), (0, -1, 0))), "gold")
    t = np.linspace(0, 1, 70)[:, None]
    for k, (long, droop) in enumerate(((0.19, 0.55), (0.15, 0.95))):
        way = posed(p[22, 4]) + (0.010 * k, 0, 0) + long * (t * unit(hair.WIND * (1, 1, 0) - (0, 0, droop)) +
                                                         np.array([0.02, 0.10, 0.13]) * np.sin(7 * t + 1.5 * k) * t)
        v = np.linspace(-1, 1, 12)
        half = 0.0125 * (0.45 + 0.55 * smoothly(0, 0.3, t))
        q = way[:, None] + (half * v)[..., None] * unit(np.array([0.25, 0.5, 1.0])) + \
            (0.004 * np.sin(2.5 * v + 5 * t + k))[..., None] * (0, 1, 0)
        w.add(grid(q), "kerchief")
    return [w.done()]


def phoenix_crown():
    """A phoenix with spread wings over the brow."""
    w = Work("phoenix crown")
    c = beasts.phoenix()
    w.put(c)
    for k in (-1, 1):
        for i in range(7):
            a = 0.25 + 0.19 * i
            far = 0.074 - 0.004 * i
            tip = np.array([k * (0.016 + far * np.sin(a)), 0.004 + 0.035 * np.sin(a) ** 2, 0.008 + far * np.cos(a)])
            mid = np.array([k * (0.014 + 0.55 * far * np.sin(a + 0.25)), -0.008 + 0.010 * np.sin(a),
                            0.004 + 0.55 * far * np.cos(a + 0.25)])
            w.put(feather([(k * 0.008, -0.004, 0.004), mid, tip], 0.0072, (0, -1, 0.1), n=24, barbs=12, inlay="kingfisher"))
            if i % 2 == 0:
                w.add(ball(tip + (0, -0.002, 0), np.full(3, 0.0030), 14), "pearl")
    t = np.linspace(-1, 1, 60)
    band = np.stack([0.070 * np.sin(1.25 * t), 0.055 - 0.062 * np.cos(1.25 * t), -0.004 - 0.006 * np.cos(2.5 * t)], 1)
    w.add(tube(band, 0.0030, 10, (0, 0, 1)), "gold")
    for p in band[3::6]:
        w.add(ball(p + (0, -0.0025, 0), np.full(3, 0.0027), 14), "pearl")
    return w


def tilted(x, y, z, forward):
    """A place beside the knot, where the hair slopes to the brow."""
    c, s = np.cos(forward), np.sin(forward)
    return frame((x, y, z), (1, 0, 0), (0, c, s), (0, -s, c))


def crown(seat, kind, petals="whitejade", stone="jade"):
    """Ornaments of the hair. `seat` is the foot of the knot: x to the person's left, y to the back, z up through it."""
    seat = np.asarray(seat, float)
    w = Work("crown")
    if kind == "flower":
        return [w.put(blossom(0.012, petals), seat @ tilted(0, -0.033, 0.010, 1.3)).done()]
    if kind in ("pin", "cap"):  # a knot of cloth, or the bare one
        if kind == "cap":
            a = np.linspace(0, TAU, 72, endpoint=False)
            v = np.linspace(0, 1, 24)[:, None]
            r = 0.029 * (0.86 + 0.22 * np.sin(np.pi * v) ** 0.7) * np.cos(0.5 * np.pi * np.clip(v - 0.45, 0, 1) / 0.55) ** 0.6
            r = r * (1 + 0.035 * np.sin(9 * a + 4 * v) * np.sin(np.pi * v)) + 1e-5
            w.add(moved(grid(np.stack([r * np.cos(a), r * np.sin(a), -0.004 + 0.046 * v + 0 * a], -1), True), seat), "kerchief")
            band = np.stack([0.0285 * np.cos(a), 0.0285 * np.sin(a), 0 * a + 0.004], 1)
            w.add(moved(tube(np.concatenate([band, band[:1]]), 0.0032, 10, (0, 0, 1)), seat), "kerchief")
        pin = curve([(-0.062, -0.010, 0.016), (0, 0, 0.014), (0.062, 0.008, 0.017)], 30)
        w.add(moved(tube(pin, 0.0024 * np.linspace(1.3, 0.8, 30), 14), seat), stone)
        return [w.add(moved(ball(pin[0], np.full(3, 0.0052), 16), seat), stone).done()]
    if kind == "guan":
        return [w.put(guan(), seat).done()]
    if kind == "tall":
        return [w.put(tall_crown(), seat).done()]
    if kind == "phoenix":
        m = seat @ tilted(0, -0.048, -0.010, 0.30)
        w.put(phoenix_crown(), m)
        for k in (-1, 1):
            for i in range(3):
                a = 1.25 - 0.10 * i  # on the band
                at = (m @ (0.070 * k * np.sin(a), 0.055 - 0.062 * np.cos(a), -0.005 - 0.006 * np.cos(2 * a), 1))[:3]
                w.put(strand(at, 0.085 - 0.014 * i, 4 - i, (k * 0.016, 0, 0), drop="amethyst"))
        return [w.put(strand((m @ (0, -0.010, -0.010, 1))[:3], 0.009, 0, drop="amethyst")).done()]
    for x, y, z, size, forward in ((-0.016, -0.046, -0.002, 0.024, 1.0), (0.019, -0.045, -0.005, 0.017, 1.0),
                                   (-0.046, -0.028, -0.002, 0.018, 0.8)):
        m = seat @ tilted(x, y, z, forward)
        w.put(blossom(size, petals), m)
        for a in (0.4, 2.5, 4.3):  # gilt leaves behind the petals
            c, s = np.cos(a) * size, np.sin(a) * size
            w.put(feather([(0.3 * c, 0.3 * s, 0), (1.0 * c, 1.0 * s, 0.002), (1.6 * c, 1.5 * s, -0.002)], 0.26 * size,
                          (0, 0, 1), n=16, barbs=6), m)
    pin = np.array([(-0.076, -0.016, 0.017), (0, 0, 0.014), (0.080, 0.012, 0.018)])
    w.add(moved(tube(curve(pin, 30), 0.0029 * np.linspace(1.3, 0.8, 30), 14), seat), stone)
    m = seat @ tilted(*pin[0], 0.5)
    w.put(blossom(0.011, stone), m).add(moved(ball((0, 0, 0), np.full(3, 0.0050), 16), m), "gold")
    for i in range(3):
        at = (seat @ (-0.077 + 0.006 * i, -0.019, 0.012, 1))[:3]
        w.put(strand(at, 0.078 - 0.014 * i, 3 - i, (-0.012, -0.002, 0), drop=stone))
    return [w.done()]


def posy(at, petals, size=0.027, seed=4):
    """Flowers held before the breast, and their leaves."""
    rng, w = np.random.default_rng(seed), Work("posy")
    for i in range(11):
        a, far = 2.4 * i, 0.021 * np.sqrt(i)
        out = unit((far * np.cos(a) * 14, -1.0, 0.45 + far * np.sin(a) * 14))
        right = unit(np.cross((0, 0, 1), out))
        place = np.asarray(at) + (far * np.cos(a), 0.35 * far, 0.8 * far * np.sin(a)) + out * rng.uniform(0, 0.012)
        w.put(blossom(size * rng.uniform(0.75, 1.15), petals[i % len(petals)]), frame(place, right, np.cross(out, right), out))
        b = a + 1.2
        side = np.array((np.cos(b), 0.1, np.sin(b)))
        root = np.asarray(at) + (0, 0.018, 0) + 0.035 * side
        w.put(feather([root, root + 0.03 * side, root + 0.06 * side + (0, -0.004, -0.004)], 0.011, (0, -1, 0), "leaf", 16, 5))
    return [w.done()]


def plum(w):
    """A twig in blossom."""
    twig = curve([(x, -0.0015, z) for x, z in ((-0.055, -0.045), (-0.020, -0.020), (0.012, 0.020), (0.045, 0.040))], 30)
    w.add(tube(twig, 0.0018 * np.linspace(1.3, 0.5, 30), 6), "ink")
    for x, z, size in ((-0.030, -0.022, 0.011), (-0.006, 0.006, 0.013), (0.014, 0.014, 0.009), (0.030, 0.040, 0.012),
                       (0.046, 0.030, 0.007), (-0.018, 0.014, 0.007), (0.010, 0.038, 0.006)):
        w.put(blossom(size, "peony"), frame((x, -0.002, z), (1, 0, 0), (0, 0, 1), (0, -1, 0)))


def joy(w):
    """The sign of weddings: joy, twice."""
    box = lambda x, low, high: [(-x, low), (-x, high), (x, high), (x, low), (-x, low)]
    for side in (1, -1):
        for line in ([(0, 1), (0, 0.60)], [(-0.50, 0.84), (0.50, 0.84)], [(-0.32, 0.60), (0.32, 0.60)], box(0.27, 0.14, 0.40),
                     [(-0.20, 0.02), (-0.12, -0.14)], [(0.20, 0.02), (0.12, -0.14)], [(-0.50, -0.22), (0.50, -0.22)],
                     box(0.30, -0.84, -0.44)):
            way = np.array([(0.041 * x + 0.0205 * side, -0.001, 0.041 * z + 0.008) for x, z in line])
            for a, b in zip(way, way[1:]):
                over = 0.0030 * unit(b - a)  # cut of one piece of paper: lines meet at their corners
                w.add(tube([a - over, b + over], 0.0038, 8, (0, 1, 0), 0.25), "gold")


def fan(at, how):
    """Round, of silk. `how`: how far it leans, what is on it, how large it is, and its silk."""
    lean, picture, size, stuff = how
    w = Work("fan")
    a, r = np.linspace(0, TAU, 72, endpoint=False), np.linspace(0.0001, 1, 12)[:, None]
    disc = np.stack([0.078 * r * np.cos(a), 0 * r * a, 0.074 * r * np.sin(a)], -1)
    w.add(grid(disc, True), stuff).add(tube(np.concatenate([disc[-1], disc[-1, :1]]), 0.0022, 8, (0, 1, 0)), "gold")
    w.add(tube([(0, 0.005, -0.20), (0, 0.005, 0.070)], 0.0030, 10), "wood")
    {"plum": plum, "joy": joy}[picture](w)
    c, s = np.cos(lean), np.sin(lean)
    return [Work("held fan").put(w, frame(at, (c, 0.15, s), (-0.15, 1, 0), (-s, 0, c)), size).done()]


def gourd(at, lean):
    """What healers keep their medicine in, a red cord around its waist."""
    w = Work("gourd")
    outline = curve([(0.0005, 0, 0), (0.024, 0, 0.003), (0.039, 0, 0.030), (0.030, 0, 0.058), (0.0165, 0, 0.073), (0.022, 0, 0.090),
                     (0.021, 0, 0.104), (0.009, 0, 0.120), (0.0065, 0, 0.132)], 60)
    w.add(lathe(outline[:, [0, 2]], 64), "gourd")
    w.add(lathe([(0.0005, 0.146), (0.006, 0.145), (0.0085, 0.138), (0.0085, 0.131), (0.0005, 0.130)], 32), "cord")
    a = np.linspace(0, TAU, 60)
    for z in (0.0705, 0.0750):
        w.add(tube(np.stack([0.0185 * np.cos(a), 0.0185 * np.sin(a), z + 0 * a], 1), 0.0026, 8), "cord")
    for k in (-1, 1):
        w.add(tube(curve([(0, -0.021, 0.073), (0.014 * k, -0.027, 0.084), (0.024 * k, -0.026, 0.076), (0.014 * k, -0.028, 0.069),
                          (0, -0.022, 0.073)], 40), 0.0019, 8), "cord")
    w.add(ball((0, -0.0225, 0.073), np.full(3, 0.0042), 14), "cord")
    w.put(tassel(np.array((0.004, -0.036, 0.062)), 0.05, "cord", bead="jade"))
    c, s = np.cos(lean), np.sin(lean)
    return [Work("held gourd").put(w, frame(at, (c, 0, s), (0, 1, 0), (-s, 0, c))).done()]


def circlet(person, stuff, wide, drop):
    """Around the brow, with a stone over its middle."""
    skin, w = H.surface(person.rest), Work("circlet")
    middle = (person.at_rest("eye.L") + person.at_rest("eye.R")) / 2
    x = np.linspace(-0.052, 0.052, 60)
    m, high = person.head, 0.046 + 0.016 * (x / 0.066) ** 2 - 0.006 * np.exp(-(x / 0.012) ** 2)
    way = H.onto(skin, middle + np.stack([x, 0 * x, high], 1), 0.0012) @ m[:3, :3].T + m[:3, 3]
    w.add(tube(way, wide, 10, m[:3, 1], 0.3), stuff)
    if drop == "ruby":
        for i in range(8, 52, 4):
            w.add(ball(way[i] - 0.0045 * m[:3, 2] - 0.001 * m[:3, 1], np.full(3, 0.0023), 10), "gold")
    at = (way[29] + way[30]) / 2
    w.add(ball(at - 0.0015 * m[:3, 1] - 0.003 * m[:3, 2], (0.0052, 0.0030, 0.0066), 18), drop)
    return [w.done()]


def _lobe(person, side):
    d = np.linalg.norm(H.target(f"ears/{side.lower()}-ear-lobe-max"), axis=1)
    top = np.argsort(d)[-12:]
    p = person.v[top]
    return p[np.argmin(p[:, 2])]


def necklace(person, drop):
    """A fine chain on the skin, from the nape to the breastbone."""
    tree = BVHTree.FromPolygons(person.v.tolist(), [list(map(int, f[0])) for f in H.FACES if f[2] == 0])
    r = person.pose.frame("neck01")[:3, :3]
    at = person.joint("neck01")
    low = r @ unit((0, -1.0, -0.85))
    side = r @ np.array([1.0, 0, 0])
    p = []
    for a in np.linspace(-np.pi, np.pi, 240, endpoint=False):
        way = np.cos(a) * low + np.sin(a) * side
        hit = tree.ray_cast(Vector(at), Vector(way), 0.16)
        if hit[0] is not None:
            p.append(np.array(hit[0]) + 0.0012 * way)
    p = np.array(p)
    for _ in range(6):
        p = (np.roll(p, 1, 0) + 2 * p + np.roll(p, -1, 0)) / 4
    w = Work("necklace").add(tube(np.concatenate([p, p[:1]]), 0.0007, 6), "gold")
    w.many(Work("link").add(ball((0, 0, 0), np.full(3, 0.0013), 8), "gold"), [frame(q, *np.eye(3)) for q in p[::2]])
    front = p[np.argmin(np.abs(np.linspace(-np.pi, np.pi, len(p), endpoint=False)))]
    face = np.array(tree.find_nearest(Vector(front - 0.012 * low))[1])
    face = unit(face * np.sign(face @ low) - side * (face @ side))
    m = frame(front + 0.0035 * face, side, unit(np.cross(face, side)), face)
    if drop == "jade":  # a disc with a hole
        a = np.linspace(0, TAU, 41)
        ring = np.stack([0.0085 * np.sin(a), -0.0115 + 0.0085 * np.cos(a), 0 * a], 1)
        w.add(moved(tube(ring, 0.0044, 14, (0, 0, 1), 0.55), m), "jade")
        return w.add(moved(ball((0, -0.0015, 0.0015), (0.0022, 0.0034, 0.0030), 12), m), "gold")
    for k in (-1, 1):
        w.add(moved(horn([(0, -0.002, 0), (k * 0.009, -0.004, 0), (k * 0.014, 0.002, 0)], 0.0024, 0.7, (0, 0, 1)), m), "gold")
    return w.add(moved(ball((0, -0.010, 0), (0.0052, 0.0080, 0.0042), 18), m), drop)


def jewels(person, stone, chain=True):
    """Earrings, and a fine chain around her neck. Beyond a turned face an earring would be a speck."""
    w = Work("jewels")
    turned = person.head[0, 1]
    for side in "LR" if abs(turned) < 0.4 else "R" if turned < 0 else "L":
        at = _lobe(person, side)
        w.add(ball(at + (0, -0.003, 0.004), np.full(3, 0.0028), 14), "pearl")
        w.put(strand(at - (0, 0.002, 0.001), 0.026, 1, drop=stone))
    return [(w.put(necklace(person, stone)) if chain else w).done()]
