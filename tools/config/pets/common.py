"""The first companions: what lives beside every path."""

import math

from pets.anatomy import Ball, Part, blush, eyes, legs, muzzle


def cat(coat="figure #f5a04a", stripe="figure #d9762c", cream="figure #fff1d8"):
    """Has slept in the grass, and brought a daisy along."""
    pet = Part("Cat")
    body = pet.part("Body", (0, 0.28, 0))
    Ball(body, coat, (0, 0.03, -0.02), (0.34, 0.32, 0.54))
    body.add("sphere 16", cream, (0, -0.01, 0.15), (0.26, 0.27, 0.24))
    for z in (-0.16, -0.03, 0.1):
        body.add("hoop 0.15", stripe, (0, 0.05, z - 0.01), (0.34 - abs(z + 0.03) * 0.3, 0.3, 0.33 - abs(z + 0.03) * 0.3), (90, 0, 0))
    head = body.part("Head", (0, 0.14, 0.2))
    skull = Ball(head, coat, (0, 0.17, 0.06), (0.56, 0.47, 0.46))
    eyes(head, skull, "#7fd65a", size=0.13, up=5)
    muzzle(head, skull, cream, "solid #f0788a")
    blush(skull, "solid #ff9a7a")
    for right, up in ((0, 62), (-16, 56), (16, 56)):
        skull.stick("roundBox 0.3", stripe, right, up, (0.045, 0.14 if right == 0 else 0.1, 0.03), -right * 0.8)
    for up in (-14, -34):
        skull.grow_pair("cone 8", coat, 76, up, (0.13, 0.12, 0.08), 0, -0.03)
    ear = head.both("Ear", (0.17, 0.35, 0.04), (-6, 0, -22))
    ear.add("cone 8", coat, (0, 0.07, 0), (0.2, 0.22, 0.12))
    ear.add("cone 8", "solid #f7a8a0", (0, 0.06, 0.035), (0.11, 0.14, 0.07))
    tail = body.part("Tail", (0, 0.08, -0.25), (52, 0, 0))
    tail.add("capsule 1.5", coat, (0, 0, -0.11), (0.1, 0.28, 0.1), (90, 0, 0))
    tip = tail.part("TailTip", (0, 0, -0.21), (24, 0, 0))
    tip.add("capsule 1.5", stripe, (0, 0, -0.05), (0.105, 0.16, 0.105), (90, 0, 0))
    tip.add("sphere 10", cream, (0, 0, -0.13), (0.12, 0.12, 0.15))
    legs(body, 0.28, (0.1, -0.03, 0.15), (0.1, -0.01, -0.17), 0.1, coat, coat, cream)
    daisy(head, (0.19, 0.37, 0.16), 0.16, (-50, 30, 0))
    body.part("Saddle", (0, 0.18, -0.04))
    return pet


def daisy(part, place, size, turn):
    """Eight petals around a yellow heart, seen from above."""
    flower = part.part("Flower", place, (turn[0] + 90, turn[1], turn[2]))
    flower.around("sphere 10", "solid #ffffff", 8, size * 0.36, 0, (size * 0.26, size * 0.1, size * 0.4))
    flower.add("sphere 10", "solid #ffc928", (0, size * 0.06, 0), (size * 0.36, size * 0.22, size * 0.36))


def pup():
    """Round as what it was found among."""
    coat, dark, light = "figure #92a6bd", "figure #6b7d96", "figure #eef2f6"
    pet = Part("Pup")
    body = pet.part("Body", (0, 0.27, 0))
    trunk = Ball(body, coat, (0, 0.03, -0.02), (0.37, 0.34, 0.52))
    body.add("sphere 16", light, (0, 0, 0.13), (0.29, 0.29, 0.26))
    for i, (right, up, size) in enumerate(((150, 58, 0.17), (-150, 40, 0.14), (60, 66, 0.12), (120, 20, 0.13), (-110, 62, 0.15),
                                           (-70, 30, 0.11))):
        trunk.stick("rock 3" if i % 2 else "rock 3", dark if i % 2 else "figure #c3cedb", right, up, (size, size, size * 0.6),
                    40 * i, 0.005)
    body.add("hoop 0.15", "figure #e2504a", (0, 0.14, 0.15), (0.3, 0.3, 0.3), (-62, 0, 0))
    body.add("sphere 10", "metal #ffcf4a", (0, 0.03, 0.29), (0.085, 0.095, 0.06))
    head = body.part("Head", (0, 0.14, 0.19))
    skull = Ball(head, coat, (0, 0.17, 0.06), (0.54, 0.47, 0.46))
    skull.stick("sphere 16", "solid #eef2f6", 0, 34, (0.15, 0.3, 0.05), 0, -0.01)
    skull.stick("sphere 16", "solid #6b7d96", 30, 8, (0.23, 0.25, 0.06), 0, -0.015)
    eyes(head, skull, "#6fb8ff", size=0.132, right=28, up=7)
    place = muzzle(head, skull, light, "solid #3a3446", size=0.25, nose_size=0.1)
    head.add("sphere 10", "solid #f58a92", (0.03, place[1] - 0.085, place[2] + 0.06), (0.07, 0.1, 0.035), (24, 0, 6))
    blush(skull, "solid #f2a0a4", 50)
    head.add("sphere 10", "figure #7f90a6", (-0.03, 0.435, 0.05), (0.25, 0.13, 0.22), (0, 30, 6))
    head.add("sphere 10", "figure #c8d3de", (-0.035, 0.53, 0.05), (0.18, 0.1, 0.16), (0, 80, -8))
    head.add("sphere 10", "figure #9fb36a", (-0.03, 0.605, 0.05), (0.11, 0.08, 0.1), (0, 0, -8))
    ear = head.both("Ear", (0.235, 0.3, 0.03), (0, 0, 24))
    ear.add("egg 0.35", dark, (0.035, -0.09, 0), (0.16, 0.3, 0.08), (0, 0, 0))
    tail = body.part("Tail", (0, 0.1, -0.25), (58, 0, 0))
    tail.add("capsule 1.5", coat, (0, 0, -0.06), (0.09, 0.18, 0.09), (90, 0, 0))
    tail.part("TailTip", (0, 0, -0.13)).add("egg 0.35", light, (0, 0, -0.03), (0.12, 0.17, 0.12), (-90, 0, 0))
    legs(body, 0.27, (0.11, -0.03, 0.14), (0.11, -0.01, -0.16), 0.11, coat, coat, light)
    body.part("Saddle", (0, 0.2, -0.04))
    return pet


def clover(part, place, size, turn, leaf="figure #4fb84a"):
    """Four leaves, each a heart."""
    lucky = part.part("Clover", place, turn)
    for i in range(4):
        angle = math.radians(90 * i + 45)
        for side in (-0.26, 0.26):
            lucky.add("sphere 10", leaf, (math.sin(angle + side * 1.9) * size * 0.42, math.cos(angle + side * 1.9) * size * 0.42, 0),
                      (size * 0.4, size * 0.52, size * 0.14), (0, 0, -math.degrees(angle + side)))
    lucky.add("sphere 10", "solid #d9f7a0", (0, 0, size * 0.05), (size * 0.2, size * 0.2, size * 0.12))


def hare():
    """Has found the one with four leaves, and does not give it away."""
    coat, shade, pink = "figure #fff6e6", "figure #e8d3b4", "solid #ffb0ae"
    pet = Part("Hare")
    body = pet.part("Body", (0, 0.26, 0))
    Ball(body, coat, (0, 0.03, -0.04), (0.35, 0.35, 0.46))
    body.add("sphere 16", coat, (0, 0.0, -0.13), (0.4, 0.36, 0.34))
    body.add("hoop 0.15", "figure #57b852", (0, 0.14, 0.11), (0.31, 0.34, 0.3), (-58, 0, 0))
    body.add("cone 8", "figure #57b852", (0.03, 0.02, 0.21), (0.2, 0.2, 0.06), (200, 0, 0))
    head = body.part("Head", (0, 0.14, 0.14))
    skull = Ball(head, coat, (0, 0.16, 0.06), (0.52, 0.45, 0.44))
    eyes(head, skull, "#ff7a92", size=0.135, right=29, up=6)
    place = muzzle(head, skull, coat, "solid #f0788a", size=0.18, nose_size=0.06, up=-16)
    for x in (-0.017, 0.017):
        head.add("box", "solid #ffffff", (x, place[1] - 0.045, place[2] + 0.045), (0.026, 0.036, 0.014))
    blush(skull, "solid #ffb0a0", 47, -20)
    ear = head.both("Ear", (0.1, 0.34, 0.03), (-8, 0, -14))
    ear.add("capsule 1.5", coat, (0, 0.2, 0), (0.15, 0.5, 0.1))
    ear.add("capsule 1.5", pink, (0, 0.2, 0.035), (0.075, 0.38, 0.05))
    clover(head, (0.13, 0.39, 0.18), 0.2, (-38, 18, 0))
    tail = body.part("Tail", (0, 0.08, -0.27), (20, 0, 0))
    tail.part("TailTip").add("sphere 10", "figure #ffffff", (0, 0, -0.04), (0.17, 0.17, 0.17))
    legs(body, 0.26, (0.09, -0.03, 0.12), (0.12, -0.01, -0.16), 0.095, coat, coat, shade, thighs=1.7)
    body.part("Saddle", (0, 0.2, -0.04))
    return pet
