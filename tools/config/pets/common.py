"""The first companions: what lives beside every path."""

from pets.anatomy import Ball, Part, blush, eyes, legs, muzzle


def cat(coat="figure #f5a04a", stripe="figure #d9762c", cream="figure #fff1d8"):
    """Has slept in the grass, and brought a daisy along."""
    pet = Part("Cat")
    body = pet.part("Body", (0, 0.28, 0))
    trunk = Ball(body, coat, (0, 0.03, -0.02), (0.34, 0.32, 0.54))
    body.add("sphere 12", cream, (0, -0.01, 0.15), (0.26, 0.27, 0.24))
    for z in (-0.16, -0.03, 0.1):
        body.add("hoop 0.14", stripe, (0, 0.05, z - 0.01), (0.34 - abs(z + 0.03) * 0.3, 0.3, 0.33 - abs(z + 0.03) * 0.3), (90, 0, 0))
    head = body.part("Head", (0, 0.14, 0.2))
    skull = Ball(head, coat, (0, 0.17, 0.06), (0.56, 0.47, 0.46))
    eyes(head, skull, "#7fd65a", size=0.125)
    muzzle(head, skull, cream, "solid #f0788a")
    blush(skull, "solid #ff9a7a")
    for right, up in ((0, 62), (-16, 56), (16, 56)):
        skull.stick("roundBox 0.4", stripe, right, up, (0.045, 0.14 if right == 0 else 0.1, 0.03), -right * 0.8)
    for up in (-14, -34):
        skull.grow_pair("cone 8", coat, 76, up, (0.13, 0.12, 0.08), 0, -0.03)
    ear = head.both("Ear", (0.17, 0.35, 0.04), (-6, 0, -22))
    ear.add("cone 8", coat, (0, 0.07, 0), (0.2, 0.22, 0.12))
    ear.add("cone 8", "solid #f7a8a0", (0, 0.06, 0.035), (0.11, 0.14, 0.07))
    tail = body.part("Tail", (0, 0.08, -0.25), (52, 0, 0))
    tail.add("capsule 2", coat, (0, 0, -0.11), (0.1, 0.28, 0.1), (90, 0, 0))
    tip = tail.part("TailTip", (0, 0, -0.21), (24, 0, 0))
    tip.add("capsule 2", stripe, (0, 0, -0.05), (0.105, 0.16, 0.105), (90, 0, 0))
    tip.add("sphere 10", cream, (0, 0, -0.13), (0.12, 0.12, 0.15))
    legs(body, 0.28, (0.1, -0.03, 0.15), (0.1, -0.01, -0.17), 0.1, coat, coat, cream)
    daisy(head, (0.19, 0.37, 0.16), 0.16, (-50, 30, 0))
    body.part("Saddle", (0, 0.18, -0.04))
    return pet


def daisy(part, place, size, turn):
    """Eight petals around a yellow heart, seen from above."""
    flower = part.part("Flower", place, (turn[0] + 90, turn[1], turn[2]))
    flower.around("sphere 8", "solid #ffffff", 8, size * 0.36, 0, (size * 0.26, size * 0.1, size * 0.4))
    flower.add("sphere 8", "solid #ffc928", (0, size * 0.06, 0), (size * 0.36, size * 0.22, size * 0.36))
