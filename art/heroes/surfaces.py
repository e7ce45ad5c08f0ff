"""What lands and their buildings are made of."""
import forge


def surface(name, dark, light, size=1.0, flat=(1, 1, 1), rough=0.8, bump=0.4, metal=0, top=None, glow=None, lamps=None):
    """A material, in metres: two colours in patches; `top`: what lies where it is level, and from which slope on; `lamps`:
    what falls on it from lanterns all around."""
    def make(m):
        nodes, links = m.node_tree.nodes, m.node_tree.links
        shader = nodes["Principled BSDF"]
        where, scaled = nodes.new("ShaderNodeTexCoord"), nodes.new("ShaderNodeMapping")
        links.new(where.outputs["Object"], scaled.inputs[0])
        scaled.inputs["Scale"].default_value = tuple(f / size for f in flat)

        def noise(scale, detail):
            n = nodes.new("ShaderNodeTexNoise")
            n.inputs["Scale"].default_value, n.inputs["Detail"].default_value = scale, detail
            links.new(scaled.outputs[0], n.inputs["Vector"])
            return n.outputs["Fac"]

        def ramp(value, low, high):
            r = nodes.new("ShaderNodeMapRange")
            r.interpolation_type = "SMOOTHSTEP"
            r.inputs[1].default_value, r.inputs[2].default_value = low, high
            links.new(value, r.inputs[0])
            return r.outputs[0]

        def mix(share, a, b):
            node = nodes.new("ShaderNodeMixRGB")
            links.new(share, node.inputs[0])
            for i, c in ((1, a), (2, b)):
                if isinstance(c, tuple):
                    node.inputs[i].default_value = (*c, 1)
                else:
                    links.new(c, node.inputs[i])
            return node.outputs[0]

        grain = noise(1, 9)
        colour = mix(ramp(grain, 0.35, 0.65), dark, light)
        if top:
            cover, low, high = top
            way, parts, level = (nodes.new("ShaderNode" + n) for n in ("NewGeometry", "SeparateXYZ", "Math"))
            links.new(way.outputs["Normal"], parts.inputs[0])
            level.operation, level.inputs[1].default_value = "MULTIPLY_ADD", 0.7
            links.new(noise(2.7, 6), level.inputs[0])
            links.new(parts.outputs["Z"], level.inputs[2])
            colour = mix(ramp(level.outputs[0], low + 0.35, high + 0.35), colour, cover)
        links.new(colour, shader.inputs["Base Color"])
        shader.inputs["Roughness"].default_value, shader.inputs["Metallic"].default_value = rough, metal
        shader.inputs["Specular"].default_value = 0.5 if rough < 0.6 else 0.1
        m.cycles.sample_as_light = False  # light that is seen, and lights little
        if bump:
            b = nodes.new("ShaderNodeBump")
            b.inputs["Strength"].default_value, b.inputs["Distance"].default_value = bump, 0.25 * size
            links.new(noise(3, 12), b.inputs["Height"])
            links.new(b.outputs[0], shader.inputs["Normal"])
        if lamps:
            both = nodes.new("ShaderNodeMixRGB")
            both.blend_type, both.inputs[0].default_value, both.inputs[2].default_value = "MULTIPLY", 1, (*lamps[:3], 1)
            links.new(colour, both.inputs[1])
            links.new(both.outputs[0], shader.inputs["Emission"])
            shader.inputs["Emission Strength"].default_value = lamps[3]
        if glow:
            shader.inputs["Emission"].default_value = (*glow[:3], 1)
            shader.inputs["Emission Strength"].default_value = glow[3]
            if name == "window":  # not in all rooms is somebody awake
                links.new(mix(ramp(noise(0.25, 0), 0.36, 0.62), (0, 0, 0), glow[:3]), shader.inputs["Emission"])
    forge.SPECIAL[name] = make


def buildings(tiles, window, wood=((0.12, 0.014, 0.009), (0.22, 0.032, 0.02)), lamps=(1, 0.5, 0.2, 0.35)):
    surface("tiles", *tiles, size=3, rough=0.4, bump=0.1)
    surface("ridge", *[tuple(1.4 * c for c in t) for t in tiles], size=3, rough=0.4, bump=0)
    surface("eaves", (0.08, 0.04, 0.025), (0.13, 0.07, 0.04), size=2, bump=0, lamps=lamps)
    surface("column", *wood, size=2, rough=0.5, bump=0, lamps=lamps)
    surface("lacquerwall", *wood, size=2, rough=0.5, bump=0, lamps=lamps)
    surface("beam", (0.02, 0.10, 0.14), (0.05, 0.18, 0.15), size=0.8, bump=0, lamps=lamps)
    surface("bracket", (0.04, 0.10, 0.11), (0.26, 0.12, 0.04), size=0.5, bump=0, lamps=lamps)
    surface("lattice", (0.03, 0.008, 0.005), (0.05, 0.01, 0.008), bump=0)
    surface("window", (0.10, 0.05, 0.02), (0.16, 0.08, 0.03), size=1.6, bump=0, glow=window)
    surface("gilt", (0.8, 0.45, 0.14), (0.9, 0.55, 0.2), rough=0.3, metal=1, bump=0)
    surface("whitestone", (0.42, 0.42, 0.42), (0.60, 0.60, 0.58), size=4, bump=0.2)


surface("place", (0, 0, 0), (0, 0, 0))  # marks where something stands; nobody sees it
surface("post", (0.100, 0.100, 0.104), (0.125, 0.124, 0.126), size=0.25, bump=0,  # the sun grazes it: bumps would be noise
        top=((0.052, 0.050, 0.049), 0.3, 0.6))
surface("coal", (0.01, 0.008, 0.008), (0.03, 0.02, 0.02), size=0.1, bump=0)
forge.STUFF["bronze"] = dict(colour=(0.42, 0.20, 0.07), metal=1, rough=0.30, deep=(0.05, 0.035, 0.02),
                             spots=(0.16, 0.11, 0.055), grain=0.12)
