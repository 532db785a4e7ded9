#!/usr/bin/env python3
"""Makes the sounds and the music of content/sounds, all from arithmetic:

    tools/make_sounds.py content/sounds [NAME ...]

Needs the Debian packages python3-numpy and vorbis-tools.
"""
import os
import subprocess
import sys
import wave

import numpy as np

RATE = 44100
chance = np.random.default_rng(1)


# ---- sound

def seconds(length):
    return np.arange(int(length * RATE)) / RATE


def noise(length):
    return chance.uniform(-1, 1, int(length * RATE))


def band(signal, low, high):
    """Keeps what lies between two frequencies, with soft edges."""
    spectrum = np.fft.rfft(signal)
    frequency = np.fft.rfftfreq(len(signal), 1 / RATE)
    keep = 1 / (1 + (low / np.maximum(frequency, 1e-3)) ** 4) / (1 + (frequency / high) ** 4)
    return np.fft.irfft(spectrum * keep, len(signal))


def fade(length, half_life, attack=0.002):
    t = seconds(length)
    return np.minimum(t / attack, 1) * 0.5 ** (t / half_life)


def sweep(length, start, end, half_life):
    """A tone that slides down to its end."""
    t = seconds(length)
    frequency = end + (start - end) * 0.5 ** (t / half_life)
    return np.sin(2 * np.pi * np.cumsum(frequency) / RATE)


def mix(length, *parts):
    """Parts are (start in seconds, volume, signal)."""
    out = np.zeros(int(length * RATE))
    for start, volume, signal in parts:
        at = int(start * RATE)
        end = min(len(out), at + len(signal))
        if end > at:
            out[at:end] += volume * signal[: end - at]
    return out


def room(signal, length=1.2, amount=0.25, dark=3500):
    """The echo of a place; darker ones sound further away."""
    echo = band(noise(length) * 0.5 ** (seconds(length) / (length / 7)), 80, dark)
    echo /= np.sqrt(np.sum(echo**2))
    size = len(signal) + len(echo)
    wet = np.fft.irfft(np.fft.rfft(signal, size) * np.fft.rfft(echo, size), size)
    out = np.zeros(size)
    out[: len(signal)] = signal
    return out + amount * wet


def loop(signal, overlap=1.0):
    """Lets the end run into the beginning."""
    count = int(overlap * RATE)
    ramp = np.linspace(0, 1, count) ** 0.5
    out = signal[: len(signal) - count].copy()
    out[:count] = out[:count] * ramp + signal[len(signal) - count:] * ramp[::-1]
    return out


# ---- a ship's sounds

def cannon(pitch=1.0, far=False):
    blast = sweep(1.6, 190 * pitch, 38 * pitch, 0.05) * fade(1.6, 0.16)
    crack = band(noise(0.5), 400, 7000) * fade(0.5, 0.03, 0.0005)
    roar = band(noise(1.8), 40, 900 * pitch) * fade(1.8, 0.22, 0.004)
    shot = np.tanh(2.2 * mix(1.9, (0, 1.1, blast), (0, 0.0 if far else 0.9, crack), (0.004, 1.8, roar)))
    return room(shot, 2.2, 0.5 if far else 0.3, 700 if far else 2500)


def splash(size=1.0):
    body = band(noise(1.1), 300, 3800 / size) * fade(1.1, 0.14 * size, 0.02)
    drops = mix(1.4, *[(chance.uniform(0.12, 0.9), chance.uniform(0.03, 0.14),
                        sweep(0.06, chance.uniform(700, 1900), chance.uniform(1500, 2800), 0.02) * fade(0.06, 0.012))
                       for _ in range(int(34 * size))])
    thump = sweep(0.4, 120, 50, 0.05) * fade(0.4, 0.07)
    return mix(1.6, (0, 1.6, body), (0, 0.5 * size, thump), (0, 1, drops))


def knock(frequency, half_life=0.03):
    """Wood that is struck: a few tones that are no harmonics."""
    parts = [(0, 1 / (i + 1), np.sin(2 * np.pi * frequency * ratio * seconds(0.35)) * fade(0.35, half_life / (1 + 0.6 * i), 0.0005))
             for i, ratio in enumerate((1, 1.58, 2.24, 2.92))]
    return mix(0.35, *parts)


def wood_hit():
    planks = [(chance.uniform(0, 0.16), chance.uniform(0.3, 1), knock(chance.uniform(130, 700))) for _ in range(12)]
    splinters = band(noise(0.5), 900, 7000) * fade(0.5, 0.06, 0.001)
    thump = sweep(0.5, 150, 45, 0.04) * fade(0.5, 0.09)
    return room(np.tanh(1.5 * mix(0.9, (0, 0.8, splinters), (0, 1.3, thump), *planks)), 0.6, 0.2)


def sail_hit():
    rip = band(noise(0.5), 1200, 6500) * fade(0.5, 0.09, 0.01) * (0.6 + 0.4 * np.sign(np.sin(2 * np.pi * 62 * seconds(0.5))))
    flap = band(noise(0.3), 80, 500) * fade(0.3, 0.05, 0.01)
    return mix(0.6, (0, 1, rip), (0.02, 2.2, flap))


def shell():
    """It howls down, louder and deeper, until it is there."""
    t = seconds(0.55)
    howl = sweep(0.55, 2300, 620, 0.3) + 0.5 * sweep(0.55, 2390, 660, 0.3)
    air = band(noise(0.55), 900, 4200)
    return (howl * 0.6 + air) * (t / 0.42) ** 2 * np.clip((0.55 - t) / 0.08, 0, 1)


def cage():
    """A bolt is drawn, and an iron door swings on hinges that nobody has oiled."""
    t = seconds(1.3)
    squeal = sweep(1.3, 520, 830, 0.5) * (0.5 + 0.5 * np.sign(np.sin(2 * np.pi * (34 + 20 * t) * t)))
    squeal = band(squeal, 400, 4000) * np.sin(np.pi * t / 1.3) ** 2
    return room(mix(1.9, (0, 0.9, clash(0.6)), (0.12, 0.7, knock(210, 0.05)), (0.25, 0.5, squeal), (1.35, 1, clash(0.45, 0.4))), 0.9, 0.2)


def explosion():
    boom = sweep(2.5, 130, 26, 0.12) * fade(2.5, 0.35)
    roar = band(noise(3.0), 30, 1100) * fade(3.0, 0.45, 0.01)
    debris = [(chance.uniform(0.25, 2.0), chance.uniform(0.05, 0.3), knock(chance.uniform(120, 900))) for _ in range(26)]
    return room(np.tanh(2.4 * mix(3.2, (0, 1.2, boom), (0, 2, roar), *debris)), 2.4, 0.35, 2000)


def creak(length=1.6, frequency=150):
    t = seconds(length)
    # A rope or beam slips and catches: a train of small knocks whose pace wanders.
    pace = frequency * (0.25 + 0.12 * np.sin(2 * np.pi * t / length * 1.3) + 0.05 * np.sin(2 * np.pi * 5 * t))
    phase = np.cumsum(pace) / RATE
    train = np.diff(np.floor(phase), prepend=0) * chance.uniform(0.5, 1, len(t))
    body = band(train, 250, 2200) + 0.7 * band(train, 500, 900)
    return body * np.sin(np.pi * t / length) ** 0.7


def mast_breaks():
    cracks = [(start, volume, np.tanh(3 * band(noise(0.25), 500, 8000) * fade(0.25, 0.02, 0.0005)))
              for start, volume in ((0, 0.8), (0.12, 0.5), (0.3, 1), (0.37, 0.7))]
    return room(mix(2.4, (0, 3, creak(0.9, 320)), *cracks, (0.5, 6, creak(1.4, 110)), (1.7, 1.3, wood_hit())), 1, 0.2)


def sinking():
    groan = sum(creak(5, f) for f in (70, 95, 130)) * 5
    bubbles = mix(5, *[(chance.uniform(0.5, 4.8), chance.uniform(0.05, 0.2),
                        sweep(0.12, chance.uniform(180, 420), chance.uniform(380, 900), 0.03) * fade(0.12, 0.03, 0.01)) for _ in range(130)])
    rush = band(noise(5), 120, 1400) * np.sin(np.pi * seconds(5) / 5) * 0.8
    return mix(5, (0, 1, groan), (0, 1, bubbles), (0, 1, rush))


def sea():
    length = 13
    t = seconds(length)
    swell = band(noise(length), 60, 700) * (0.55 + 0.35 * np.sin(2 * np.pi * t / 6) + 0.1 * np.sin(2 * np.pi * t / 2.4))
    hiss = band(noise(length), 1200, 6000) * np.clip(np.sin(2 * np.pi * t / 6 - 0.9), 0, 1) ** 2
    return loop(swell * 1.6 + hiss * 0.35)


def wind():
    length = 13
    t = seconds(length)
    low = band(noise(length), 90, 420) * (0.6 + 0.4 * np.sin(2 * np.pi * t / 6))
    whistle = band(noise(length), 620, 860) * np.clip(np.sin(2 * np.pi * t / 4 + 1), 0, 1) ** 2
    return loop(low * 1.8 + whistle * 0.7)


def rain():
    length = 9
    drops = mix(length, *[(chance.uniform(0, 8.9), chance.uniform(0.05, 0.25), band(noise(0.02), 2000, 9000) * fade(0.02, 0.004)) for _ in range(1500)])
    return loop(band(noise(length), 900, 9000) * 0.35 + drops)


def thunder():
    length = 5
    rolls = [(start, volume, band(noise(2.5), 25, 260) * fade(2.5, 0.4, 0.05)) for start, volume in ((0, 2.4), (0.7, 1.5), (1.5, 1.9), (2.3, 1))]
    return room(np.tanh(1.8 * mix(length, (0, 0.5, band(noise(0.6), 300, 5000) * fade(0.6, 0.05)), *rolls)), 3, 0.5, 500)


def tornado():
    """A roar that comes round and round, and voices of wind that climb over it."""
    length = 13
    t = seconds(length)
    roar = band(noise(length), 35, 260) * (1 + 0.25 * np.sin(2 * np.pi * t / 1.5))
    rush = band(noise(length), 500, 3500) * (0.6 + 0.4 * np.sin(2 * np.pi * t / 3 + 1))
    howls = 0
    for height, period in ((310, 6), (470, 4), (720, 3), (1050, 12)):
        swell = np.sin(2 * np.pi * t / period + height)
        breath = band(noise(length), 1, 28)
        howls = howls + breath / breath.std() * (0.6 + 0.4 * swell) * np.sin(2 * np.pi * np.cumsum(height * (1 + 0.22 * swell)) / RATE) * (310 / height)
    return loop(np.tanh(5 * roar + 0.5 * rush + 0.16 * howls))


def meteor():
    """It tears through the air, lower and louder the nearer it comes."""
    length = 5.4
    t = seconds(length)
    roar = band(noise(length), 45, 700) * (1 + 0.35 * np.sin(2 * np.pi * 13 * t)) + 0.12 * band(noise(length), 1500, 6000)
    breath = band(noise(length), 1, 60)
    scream = breath / breath.std() * sweep(length, 1500, 260, 1.9)
    return np.tanh(4 * roar + 0.14 * scream) * np.minimum(t / 3.2, 1) ** 1.5 * np.minimum((length - t) / 0.2, 1)


def ice_rain():
    """Hail on water, and icicles that shatter."""
    length = 5.8
    t = seconds(length)
    hail = [(chance.uniform(0.2, 5.2), chance.uniform(0.1, 0.7) ** 2, knock(chance.uniform(900, 2400), 0.006)) for _ in range(330)]
    glass = [(chance.uniform(0.2, 5.1), chance.uniform(0.04, 0.2), bell(chance.uniform(2600, 5200), 0.4) * fade(0.4, 0.05)) for _ in range(90)]
    cold = (0.3 * band(noise(length), 2500, 9000) + band(noise(length), 500, 900)) * np.sin(np.pi * t / length) ** 0.6
    return room(mix(length, (0, 0.6, cold), *hail, *glass), 0.8, 0.25, 7000)


def fire():
    length = 7
    crackle = mix(length, *[(chance.uniform(0, 6.9), chance.uniform(0.1, 0.9) ** 2, band(noise(0.03), 900, 8000) * fade(0.03, 0.004, 0.0003)) for _ in range(260)])
    return loop(band(noise(length), 70, 600) * 0.7 + crackle)


def gull():
    cries = []
    for start, height in ((0, 1), (0.42, 1.08), (0.78, 1.02), (1.1, 0.94)):
        t = seconds(0.3)
        frequency = height * (900 + 700 * np.sin(np.pi * t / 0.3) ** 0.7)
        phase = 2 * np.pi * np.cumsum(frequency) / RATE
        cries.append((start, 1, (np.sin(phase) + 0.5 * np.sin(2 * phase) + 0.25 * np.sin(3 * phase)) * np.sin(np.pi * t / 0.3)))
    return room(mix(1.6, *cries), 1.5, 0.5, 3000)


def flap():
    beats = [(start, volume, band(noise(0.2), 90, 900) * fade(0.2, 0.03, 0.01)) for start, volume in ((0, 1), (0.13, 0.7), (0.29, 0.9), (0.4, 0.5))]
    return mix(0.7, *beats)


def blast(pitch):
    """A keg of powder: shorter and sharper than a ship that blows up."""
    crack = band(noise(0.4), 500, 8000) * fade(0.4, 0.035, 0.0005)
    boom = sweep(1.5, 170 * pitch, 34 * pitch, 0.07) * fade(1.5, 0.18)
    roar = band(noise(1.8), 40, 1500 * pitch) * fade(1.8, 0.2, 0.005)
    debris = [(chance.uniform(0.15, 1.1), chance.uniform(0.05, 0.3), knock(chance.uniform(180, 1100))) for _ in range(14)]
    return room(np.tanh(2.3 * mix(2, (0, 1, crack), (0, 1.2, boom), (0, 1.8, roar), *debris)), 1.6, 0.3, 2400)


def geyser():
    """A blast under water, and all of it coming down again."""
    thud = sweep(1.2, 95, 28, 0.09) * fade(1.2, 0.2)
    rush = band(noise(2.4), 200, 4200) * fade(2.4, 0.35, 0.08)
    return room(np.tanh(1.4 * mix(3.2, (0, 1.4, thud), (0.03, 1.8, rush), (0.9, 0.5, splash(1.6)), (1.3, 0.35, splash(1.1)))), 1.2, 0.2)


def collision():
    thud = sweep(0.8, 110, 36, 0.05) * fade(0.8, 0.14)
    return mix(2, (0, 1.2, thud), (0, 0.7, wood_hit()), (0.1, 5, creak(1.3, 190)), (0.35, 0.3, wood_hit()))


def thunderclap():
    """Lightning that strikes close by."""
    cracks = [(start, 1 - 2 * start, np.tanh(4 * band(noise(0.5), 250, 9000) * fade(0.5, 0.04, 0.0003))) for start in (0, *chance.uniform(0.03, 0.25, 3))]
    return mix(5.5, *cracks, (0.05, 0.9, thunder() * fade(8, 1.3)))


VOWELS = {"a": (760, 1200, 2600), "e": (520, 1800, 2500), "o": (470, 820, 2600), "u": (340, 740, 2400)}


def voice(vowel, length, frequency, bend, mouths=1):
    """Somebody who calls out: a rough buzz, through the resonances of a mouth. `bend` is where its pitch ends. Those of a woman lie higher."""
    t = seconds(length)
    along = t / length
    tremble = band(noise(length), 3, 30)
    height = frequency * (0.85 + 0.15 * np.minimum(along * 6, 1)) * (1 + (bend - 1) * along**2) * (1 + 0.012 * tremble / tremble.std())
    buzz = np.cumsum(height) / RATE % 1 - 0.5 + 0.22 * noise(length) + 1.2 * noise(length) * fade(length, 0.02)
    throat = mouths * chance.uniform(0.93, 1.08)
    mouth = sum(volume * band(buzz, f * throat * 0.9, f * throat * 1.1) for f, volume in zip(VOWELS[vowel], (1, 1.1, 0.6)))
    return mouth * np.minimum(t / 0.04, 1) * np.minimum((length - t) / (0.4 * length), 1)


def crew(*calls):
    """A dozen men, not quite together. A call is (start, vowel, length, pitch, bend)."""
    men = [(chance.uniform(0, 0.07), chance.uniform(125, 205)) for _ in range(12)]
    parts = [(start + late, chance.uniform(0.5, 1), voice(vowel, length * chance.uniform(0.85, 1.1), own * height, bend))
             for late, own in men for start, vowel, length, height, bend in calls]
    return room(mix(1.6, *parts), 0.9, 0.3, 2500)


def flesh_hit():
    slap = band(noise(0.3), 250, 2400) * fade(0.3, 0.025, 0.001)
    thud = sweep(0.6, 130, 42, 0.05) * fade(0.6, 0.11)
    return room(np.tanh(1.6 * mix(0.9, (0, 1.4, slap), (0, 1.5, thud), (0.04, 0.35, splash(0.6)))), 0.5, 0.2, 1200)


def bubbling(length, count):
    return mix(length, *[(chance.uniform(0, length - 0.2), chance.uniform(0.2, 1),
                          sweep(0.16, chance.uniform(90, 260), chance.uniform(260, 640), 0.04) * fade(0.16, 0.035, 0.01)) for _ in range(count)])


def bellow(length, *pitches):
    """A throat as wide as a hatch and half full of water; its pitch goes through these frequencies."""
    t = seconds(length)
    pitch = np.interp(t, np.linspace(0, length, len(pitches)), pitches) * (1 + 0.025 * np.sin(2 * np.pi * 6.3 * t))
    turns = np.cumsum(pitch) / RATE
    throat = sum(share * (2 * (turns * ratio % 1) - 1) for ratio, share in ((0.5, 0.8), (1, 1), (1.49, 0.5)))
    gargle = band(noise(length), 8, 34)
    throat = (throat + 0.7 * noise(length)) * (1 + 0.45 * gargle / gargle.std())
    heard = band(throat, 35, 330) + 0.9 * band(throat, 420, 640) + 0.35 * band(throat, 1000, 1500)
    return np.tanh(1.4 * heard) * np.sin(np.pi * (t / length) ** 0.6) ** 0.8


def kraken_roar():
    return room(mix(3.6, (0, 0.5, splash(1.6)), (0.15, 1, bellow(3.2, 58, 112, 124, 104, 62)), (0, 0.2, bubbling(3.5, 50))), 2, 0.45, 1500)


def kraken_breath():
    return loop(mix(9, (0.4, 0.7, bellow(3.6, 40, 50, 38)), (4.6, 0.55, bellow(3.2, 46, 43, 33)), (0, 0.2, bubbling(9, 110)),
                    (0, 0.7, band(noise(9), 60, 700))))


def kraken_death():
    cries = (0, 1, bellow(2.2, 95, 205, 180, 130)), (1.7, 0.9, bellow(4.2, 150, 118, 76, 46, 30))
    return room(mix(7.5, *cries, (3, 0.35, bubbling(4.5, 150))), 2.2, 0.5, 1500)


def dragon_breath():
    """It draws breath with a snarl; the fire runs from half a second to three and a half."""
    t = seconds(3.5)
    flutter = band(noise(3.5), 6, 22)
    blaze = band(noise(3.5), 50, 1200) * (1 + 0.25 * flutter / flutter.std()) + 0.22 * band(noise(3.5), 2000, 7500)
    blaze = np.tanh(4 * blaze) * np.minimum(t / 0.1, 1) * np.minimum((3.5 - t) / 0.6, 1)
    gasp = band(noise(0.5), 500, 3000) * (seconds(0.5) / 0.5) ** 2
    return room(mix(4.1, (0, 0.9, gasp), (0.3, 0.8, bellow(2, 120, 250, 215, 150)), (0.5, 1, blaze), (0.5, 0.5, blast(0.7))), 1.2, 0.3, 2200)


def dragon_death():
    cries = (0, 1, bellow(2.4, 170, 390, 410, 330, 190)), (0, 0.6, bellow(2.6, 70, 130, 120, 80)), (2.2, 0.7, bellow(2.6, 160, 110, 60, 38))
    return room(mix(7.5, *cries, (3.1, 1.2, splash(2)), (3.6, 0.3, bubbling(3.8, 120))), 2.2, 0.5, 2200)


def crab_death():
    """Its jaws rattle, its shell cracks, and the wreck on its back groans."""
    rattle = [(2.8 * (i / 44) ** 1.4, 1 - i / 60, knock(chance.uniform(500, 1100), 0.012)) for i in range(44)]
    screech = band(bellow(1.9, 420, 760, 690, 380), 600, 5000)
    return room(mix(7.5, *rattle, (0.1, 1.3, screech), (2.3, 0.9, mast_breaks()), (3.1, 1.3, splash(2)), (3.7, 0.35, bubbling(3.6, 120))), 1.6, 0.35, 2500)


def shore_crab_death():
    """Its jaws rattle, and it falls on its shell."""
    rattle = [(1.5 * (i / 26) ** 1.4, 0.7 - i / 60, knock(chance.uniform(700, 1500), 0.01)) for i in range(26)]
    screech = band(bellow(0.9, 620, 980, 840, 420), 700, 6000)
    return room(mix(2.6, *rattle, (0, 1.1, screech), (0.85, 2.2, claw(0.7))), 0.5, 0.15, 3500)


def claw(pitch):
    """It comes down on planks or sand, and snaps."""
    thud = sweep(0.4, 190 * pitch, 52 * pitch, 0.04) * fade(0.4, 0.07, 0.002) + band(noise(0.4), 90, 900) * fade(0.4, 0.05, 0.002)
    snap = mix(0.3, (0, 1, knock(820 * pitch, 0.016)), (0.035, 0.8, knock(1150 * pitch, 0.012)))
    return room(np.tanh(1.3 * mix(0.8, (0, 1.5, thud), (0.02, 0.7, snap))), 0.4, 0.12, 3500)


def emerge(pitch):
    """The ground breaks open, and something breathes."""
    length = 1.6
    t = seconds(length)
    earth = band(noise(length), 45, 420) * np.sin(np.pi * np.clip(t / length, 0, 1) ** 0.5) ** 2
    stones = [(0.15 + chance.uniform(0, 0.9), chance.uniform(0.1, 0.35), knock(chance.uniform(260, 900), 0.012)) for _ in range(16)]
    return room(mix(2, (0, 2.2, earth), *stones, (0.3, 0.5, voice("o", 1.1, 74 * pitch, 0.7))), 1.1, 0.3, 2000)


def totem_hum():
    """Old men who sing behind closed lips. It has no beginning and no end."""
    length = 8
    t = seconds(length)
    tones = ((58, 1, 1), (87.25, 0.7, 2), (116, 0.5, 3), (174.5, 0.22, 5), (232.25, 0.12, 4))
    return sum(volume * (0.65 + 0.35 * np.sin(2 * np.pi * t * beat / length + beat)) * np.sin(2 * np.pi * frequency * t + 0.5 * np.sin(2 * np.pi * t * 40 / length))
               for frequency, volume, beat in tones)


def totem_wakes():
    """One more of its faces opens its eyes."""
    drums = [(start, 1, sweep(0.7, 120, 58, 0.05) * fade(0.7, 0.11)) for start in (0, 0.16, 0.48)]
    return room(mix(3, *drums, (0.48, 0.5, bell(116, 2.2)), (0.5, 0.4, bell(174.5, 2)), (0.1, 0.35, voice("o", 1.6, 116, 0.9))), 1.6, 0.4, 3000)


def totem_breaks():
    """Old wood that splits, and falls on stone."""
    falls = [(0.35 + 1.2 * chance.uniform(0, 1) ** 0.7, chance.uniform(0.3, 1), knock(chance.uniform(90, 380), 0.03)) for _ in range(26)]
    return room(mix(3.4, (0, 1.1, mast_breaks()[: 2 * RATE]), (0.1, 0.9, sweep(1.6, 90, 28, 0.15) * fade(1.6, 0.35)), *falls), 1.6, 0.35, 2200)


def canvas(length):
    """Ropes run through their blocks, and the wind fills the sail."""
    rustle = band(noise(length), 500, 4500) * np.sin(np.pi * seconds(length) / length) ** 2
    filled = band(noise(0.6), 45, 320) * fade(0.6, 0.09, 0.02)
    return mix(length + 0.7, (0, 0.35, rustle), (0, 1.5, creak(length * 0.7, 260)), (length * 0.35, 1.3, flap()), (length * 0.85, 4, filled))


def serpent_death():
    hiss = band(noise(3), 2500, 8000) * fade(3, 0.7, 0.15)
    cries = (0, 1, bellow(1.5, 330, 620, 540, 410)), (1.2, 0.8, bellow(3.2, 480, 390, 230, 110))
    return room(mix(5.5, *cries, (0, 0.6, hiss), (2.6, 0.3, bubbling(2.8, 80))), 1.8, 0.4, 2500)


def colossus_roar():
    """In step with its flight: it breaks out, roars, snaps, and falls back."""
    quake = band(noise(6), 22, 110) * np.sin(np.pi * seconds(6) / 6)
    throats = (0.3, 1, bellow(2.6, 44, 72, 80, 66)), (0.45, 0.55, bellow(2.3, 120, 196, 214, 160))
    return room(mix(6.5, (0, 7, quake), (0.4, 0.5, splash(2)), *throats, (2.5, 0.9, knock(70, 0.09)), (2.55, 0.7, geyser()),
                    (3.3, 0.7, geyser())), 2.4, 0.45, 1200)
def mortar(pitch):
    """A deep cough, and the shell that whistles away upwards."""
    cough = sweep(1.2, 150 * pitch, 44 * pitch, 0.035) * fade(1.2, 0.13) + 1.6 * band(noise(1.2), 60, 520) * fade(1.2, 0.1)
    whistle = sweep(1.7, 700 * pitch, 2100 * pitch, 0.7) * fade(1.7, 0.35, 0.2)
    return room(mix(1.9, (0, 1, np.tanh(2.6 * cough)), (0, 0.5, knock(210 * pitch, 0.08)), (0.1, 0.1, whistle)), 1.6, 0.3, 1500)


def organ_gun():
    def barrel(pitch):
        return np.tanh(2.5 * (band(noise(0.3), 300, 6000) * fade(0.3, 0.018, 0.0005) + sweep(0.3, pitch, 80, 0.02) * fade(0.3, 0.035)))
    return room(mix(0.7, *[(0.052 * i, chance.uniform(0.7, 1), barrel(260 + 22 * i)) for i in range(7)]), 0.9, 0.25)


def swell(length):
    return np.sin(np.pi * seconds(length) / length) ** 0.8


def mending():
    hammers = [(0.15 + 0.17 * i + chance.uniform(0, 0.04), chance.uniform(0.5, 1), knock(chance.uniform(380, 720), 0.018)) for i in range(13)]
    return room(mix(2.7, (0, 0.6, chime("G5 B5 D6 G6".split(), 0.14, 0.4)), *hammers), 1.2, 0.4, 6000)


def clockwork():
    ticks = [(2.1 * (i / 40) ** 0.7, 1 if i % 2 else 0.6, knock(1250 if i % 2 else 930, 0.007)) for i in range(40)]
    return room(mix(2.9, *ticks, (2.15, 0.35, bell(1568, 0.7) * fade(0.7, 0.2))), 0.5, 0.2, 7000)


def ward():
    chord = sum(sweep(2, f * 0.75, f, 0.08) + sweep(2, f * 0.75, f * 1.006, 0.08) for f in (294, 440, 587, 880))
    return room(mix(2.1, (0, 0.2, chord * fade(2, 0.4, 0.15)), (0.12, 0.4, bell(1175))), 1.6, 0.5, 7000)


def gale():
    cork = sweep(0.12, 250, 900, 0.015) * fade(0.12, 0.02)
    rush = (band(noise(2.4), 150, 1500) + 1.5 * band(noise(2.4), 800, 1000)) * fade(2.4, 0.8, 0.25) * swell(2.4)
    return mix(2.5, (0, 0.6, cork), (0.05, 2, rush))


def hum():
    t = seconds(2.6)
    return np.tanh(2 * (sweep(2.6, 50, 110, 0.15) + 0.5 * sweep(2.6, 100, 223, 0.15))) * (0.7 + 0.3 * np.sin(2 * np.pi * 7 * t)) * swell(2.6)


def whirr():
    blades = (0.5 + 0.5 * sweep(2.8, 4, 19, 0.3)) ** 3
    return (band(noise(2.8), 120, 1600) * 3 + 0.3 * sweep(2.8, 90, 260, 0.4)) * blades * swell(2.8)


def conch(pitch, length):
    tone = sum(sweep(length, pitch * n * 0.88, pitch * n, 0.06) / n for n in range(1, 7))
    return room((tone + 0.6 * band(noise(length), pitch, pitch * 5)) * swell(length) ** 0.6, 2, 0.45)


def fumes():
    bubbles = [(chance.uniform(0, 1.5), chance.uniform(0.3, 0.8), sweep(0.12, chance.uniform(120, 300), chance.uniform(350, 700), 0.03) * fade(0.12, 0.03, 0.01))
               for _ in range(24)]
    return mix(1.8, (0, 0.5, band(noise(1.8), 2500, 8000) * swell(1.8)), *bubbles)


def flamethrower():
    t = seconds(1.8)
    roar = band(noise(1.8), 60, 1300) * (1 + 0.3 * np.sin(2 * np.pi * 17 * t)) + 0.25 * band(noise(1.8), 2000, 7000)
    return np.tanh(3 * roar) * np.minimum(t / 0.08, 1) * np.minimum((1.8 - t) / 0.7, 1)


def shield():
    hum = sum(sweep(1, f * 1.5, f, 0.04) * fade(1, 0.13) / (i + 1) for i, f in enumerate((196, 297, 587, 893)))
    return room(mix(1.1, (0, 1, hum), (0, 0.25, bell(1760, 1) * fade(1, 0.15))), 1, 0.35, 6000)


# ---- fights on deck

def shout(vowel, length, frequency, bend, mouths=1):
    """One voice, from near."""
    return room(voice(vowel, length, frequency, bend, mouths), 0.35, 0.12, 2600 * mouths)


def clash(pitch, weight=0.0):
    """Steel on steel: it rings, grates for a moment, and falls dull when there is a body behind it."""
    ring = sum(np.sin(2 * np.pi * f * pitch * seconds(0.7)) * fade(0.7, life, 0.0004) / (i + 1)
               for i, (f, life) in enumerate(((1480, 0.07), (2130, 0.1), (3370, 0.06), (4890, 0.045), (6910, 0.03))))
    grate = band(noise(0.2), 3000, 11000) * fade(0.2, 0.03, 0.002)
    body = sweep(0.3, 210, 70, 0.03) * fade(0.3, 0.05) + 0.7 * band(noise(0.3), 200, 1500) * fade(0.3, 0.03)
    return room(np.tanh(1.4 * mix(0.8, (0, 0.7 * (1 - 0.6 * weight), ring), (0.004, 0.8, grate), (0, 1.6 * weight, body))), 0.4, 0.12, 4000)


def slash(pitch):
    """A blade that finds only air."""
    length = 0.34
    t = seconds(length)
    rush = np.sin(np.pi * np.clip(t / length, 0, 1) ** 0.7) ** 3
    return band(noise(length), 700 * pitch, 2600 * pitch) * rush + 0.3 * band(noise(length), 3000, 9000) * rush**2


def step(pitch):
    """A boot on planks."""
    heel = mix(0.35, (0, 1, knock(118 * pitch, 0.022)), (0.03, 0.4, knock(165 * pitch, 0.012)))
    return mix(0.35, (0, 1, heel), (0, 0.5, band(noise(0.1), 150, 1400) * fade(0.1, 0.014)))


def soft_step(low, high, half_life, crunch):
    """A boot on what gives way: heel and toe, and what crunches below them."""
    tread = lambda volume: volume * band(noise(0.22), low, high) * fade(0.22, half_life, 0.012)
    grains = [(chance.uniform(0.0, 0.17), crunch * chance.uniform(0.2, 1), band(noise(0.02), 1500, 8000) * fade(0.02, 0.003)) for _ in range(26)]
    return mix(0.42, (0, 1, tread(1.0)), (0.075, 1, tread(0.7)), (0, 0.35, sweep(0.1, 95, 60, 0.03) * fade(0.1, 0.02)), *grains)


def stone_step(pitch):
    heel = band(noise(0.08), 500 * pitch, 4200 * pitch) * fade(0.08, 0.007, 0.0005)
    return room(mix(0.3, (0, 1, heel), (0, 0.5, knock(260 * pitch, 0.008)), (0.06, 0.35, heel)), 0.5, 0.14, 3000)


def plank_step(pitch):
    """On a bridge of planks, which swings and creaks a little."""
    return mix(0.6, (0, 1, knock(205 * pitch, 0.05)), (0.045, 0.5, knock(290 * pitch, 0.025)), (0.03, 0.25, creak(0.5, 210 * pitch)))


def oars():
    """Three strokes of a boat that pulls away."""
    strokes = [part for i in range(3) for part in
               ((1.15 * i, 0.5 - 0.1 * i, creak(0.6, 120 + 9 * i)), (0.3 + 1.15 * i, 0.9 - 0.2 * i, splash(0.5)[: int(0.7 * RATE)]))]
    return room(mix(4.0, *strokes), 0.6, 0.12, 2500)


def bones(count, length):
    return mix(length + 0.4, *[(length * chance.uniform(0, 1) ** 1.6, chance.uniform(0.3, 1), knock(chance.uniform(620, 1900), 0.011)) for _ in range(count)])


def hiss(length, frequency):
    """Of a throat that has none."""
    t = seconds(length)
    return room(mix(length, (0, 1, voice("o", length, frequency, 0.7)), (0, 0.5, band(noise(length), 900, 3200) * np.sin(np.pi * t / length))), 0.4, 0.2, 2000)


# ---- what lies in wait ashore

def knives(pitch):
    """A latch clicks. Half a second later, blades shoot up."""
    click = mix(0.2, (0, 1, knock(1700 * pitch, 0.006)), (0.045, 0.8, knock(1150 * pitch, 0.01)))
    rush = band(noise(0.3), 900, 5000) * np.sin(np.pi * seconds(0.3) / 0.3) ** 2
    blades = mix(1.0, (0, 0.5, rush), *[(0.12 + chance.uniform(0, 0.05), 0.5, clash(pitch * chance.uniform(0.9, 1.3))) for _ in range(4)])
    return room(mix(1.7, (0, 0.9, click), (0.5, 1, blades)), 0.4, 0.12, 4500)


def saw(pitch):
    """A latch, a spring that lets go, and teeth that run for two seconds and a half."""
    t = seconds(2.7)
    pace = np.minimum(t / 0.35, 1) * np.minimum((2.7 - t) / 0.5, 1) ** 0.6
    teeth = np.sin(2 * np.pi * np.cumsum(95 * pitch * (0.3 + 0.7 * pace)) / RATE)
    rasp = (band(noise(2.7), 900, 6500) * (0.5 + 0.5 * teeth) ** 3 + 0.22 * sum(
        np.sin(2 * np.pi * np.cumsum(f * pitch * (0.6 + 0.4 * pace)) / RATE) for f in (840, 1320, 2450))) * pace
    latch = mix(0.4, (0, 1, knock(900 * pitch, 0.012)), (0.06, 0.8, knock(420 * pitch, 0.03)))
    return room(mix(3.3, (0, 1.2, latch), (0.5, 0.8, rasp)), 0.5, 0.15, 4500)


def fire_burst(pitch):
    """Pitch that catches fire all at once."""
    whoomp = sweep(0.9, 150 * pitch, 42 * pitch, 0.09) * fade(0.9, 0.16, 0.03)
    blaze = band(noise(1.6), 80, 1600 * pitch) * fade(1.6, 0.3, 0.05)
    return np.tanh(2 * mix(1.8, (0, 1, whoomp), (0, 1.5, blaze), (0.1, 0.3, fire()[: int(1.6 * RATE)] * fade(1.6, 0.5, 0.1))))


def fuse():
    """Fire that runs along the ground, past whoever hears it."""
    length = 3.2
    t = seconds(length)
    near = np.sin(np.pi * t / length) ** 1.5
    sparks = mix(length, *[(chance.uniform(0, length - 0.1), chance.uniform(0.1, 0.8) ** 2, band(noise(0.03), 1500, 9000) * fade(0.03, 0.004, 0.0003)) for _ in range(160)])
    breath = band(noise(length), 1800, 8000) * 0.5 + band(noise(length), 150, 900) * 0.9
    return (breath + sparks) * (0.25 + near) * np.minimum(t / 0.1, 1) * np.minimum((length - t) / 0.6, 1)


def swish(pitch):
    """A blade goes through leaves and twigs."""
    twigs = [(0.06 + chance.uniform(0, 0.16), chance.uniform(0.2, 0.6), knock(chance.uniform(900, 2200) * pitch, 0.007)) for _ in range(9)]
    rustle = band(noise(0.7), 1600, 7500) * fade(0.7, 0.1, 0.05) * (0.6 + 0.4 * np.sign(band(noise(0.7), 20, 60)))
    return mix(0.8, (0, 0.7, slash(pitch)), (0.07, 0.9, rustle), *twigs)


# ---- the interface, coins and steel

def bell(frequency=880, length=1.8):
    partials = ((0.5, 0.5, 1.2), (1, 1, 1), (1.19, 0.5, 0.7), (1.5, 0.35, 0.5), (2, 0.5, 0.45), (2.74, 0.25, 0.25), (3.76, 0.15, 0.15))
    return sum(volume * np.sin(2 * np.pi * frequency * ratio * seconds(length)) * fade(length, 0.35 * life, 0.001) for ratio, volume, life in partials)


def coins(count):
    return mix(0.9, *[(chance.uniform(0, 0.06) + 0.06 * i, chance.uniform(0.4, 1), bell(chance.uniform(2300, 3600), 0.4) * fade(0.4, 0.06)) for i in range(count)])


def chime(notes, step, half_life):
    return room(mix(step * len(notes) + 0.7, *[(i * step, 1, bell(pitch(n), 0.7) * fade(0.7, half_life)) for i, n in enumerate(notes)]), 0.6, 0.2)


def blade():
    ring = sum(np.sin(2 * np.pi * f * seconds(0.8)) * fade(0.8, 0.09, 0.0005) / (i + 1) for i, f in enumerate((1830, 2710, 4120, 5630)))
    return mix(0.8, (0, 0.6, ring), (0, 0.9, band(noise(0.08), 2500, 11000) * fade(0.08, 0.012, 0.0003)))


def melee():
    """Two crews at each other's throats, heard from the tops: shouts, steel, and feet on planks."""
    length = 13
    shouts = [(chance.uniform(0, length - 1), chance.uniform(0.1, 0.45),
               voice("aeo"[chance.integers(3)], chance.uniform(0.3, 0.8), chance.uniform(130, 270), chance.uniform(0.7, 1.05))) for _ in range(70)]
    steel = [(chance.uniform(0, length - 1), chance.uniform(0.1, 0.4), blade()) for _ in range(45)]
    feet = [(chance.uniform(0, length - 1), chance.uniform(0.2, 0.5), knock(chance.uniform(90, 170), 0.03)) for _ in range(110)]
    return loop(room(mix(length, *shouts, *steel, *feet), 1.1, 0.4, 3000)[: length * RATE])


def cheers():
    """Hip, hip, hurrah: three times, each a little higher."""
    calls = [[(0, "e", 0.16, 1.1 + 0.08 * i, 1), (0.24, "u", 0.16, 1.0 + 0.08 * i, 1), (0.42, "a", 0.75, 1.3 + 0.08 * i, 0.85)] for i in range(3)]
    return mix(5.2, *[(1.35 * i, 0.8 + 0.1 * i, crew(*call)) for i, call in enumerate(calls)])


def pistol():
    return room(np.tanh(2 * mix(0.8, (0, 1, band(noise(0.4), 300, 8000) * fade(0.4, 0.03, 0.0004)), (0, 0.9, sweep(0.3, 320, 80, 0.02) * fade(0.3, 0.04)))), 0.9, 0.25, 2500)


def fanfare(notes, step=0.13):
    return room(mix(step * len(notes) + 1.2, *[(i * step, 0.8, horn(pitch(n), step if i + 1 < len(notes) else 0.8)) for i, n in enumerate(notes)]), 1.2, 0.25)


# ---- instruments

def pitch(name):
    steps = {"C": 0, "D": 2, "E": 4, "F": 5, "G": 7, "A": 9, "B": 11}
    half = steps[name[0]] + name.count("#") - name.count("b")
    return 440 * 2 ** ((half - 9) / 12 + int(name[-1]) - 4)


def string(frequency, length, bright=0.55):
    """A plucked string: a burst of noise that goes round and is smoothed each time."""
    period = max(int(RATE / frequency), 2)
    length += 0.6
    rounds = int(length * RATE / period) + 2
    wave_form = band(chance.uniform(-1, 1, 8 * period), 60, frequency * 14 * bright)[:period]
    wave_form -= wave_form.mean()
    out = np.empty(rounds * period)
    # The lower the string, the longer it sounds.
    loss = 0.5 ** (1 / (frequency * (0.35 + 60 / frequency)))
    for i in range(rounds):
        out[i * period:(i + 1) * period] = wave_form
        wave_form = loss * ((1 - 0.25 * bright) * wave_form + 0.25 * bright * np.roll(wave_form, 1))
    out = out[: int(length * RATE)]
    return out / (np.abs(out).max() + 1e-9) * np.minimum(1, (length - seconds(length)[: len(out)]) / 0.2)


def held(frequency, length, partials, attack, release, vibrato=0.0, detune=0.0):
    """A tone that lasts: reeds, fiddles, horns."""
    t = seconds(length + release)
    bend = 1 + vibrato * np.sin(2 * np.pi * 5.2 * t) * np.clip((t - 0.15) / 0.3, 0, 1)
    envelope = np.clip(t / attack, 0, 1) * np.clip((length + release - t) / release, 0, 1)
    out = 0
    for side in ((1 - detune, 1 + detune) if detune else (1,)):
        phase = 2 * np.pi * np.cumsum(frequency * side * bend) / RATE
        out = out + sum(volume * np.sin((i + 1) * phase) for i, volume in enumerate(partials) if (i + 1) * frequency < 9000)
    return out * envelope / sum(partials)


def whistle(f, length):
    breath = band(noise(length + 0.06), f * 0.9, f * 2.5) * 0.05
    tone = held(f, length, (1, 0.12, 0.05), 0.03, 0.06, 0.006)
    return tone + breath[: len(tone)] * np.abs(tone)


def squeezebox(f, length):
    return held(f, length, (1, 0.7, 0.6, 0.35, 0.3, 0.16, 0.12, 0.07), 0.04, 0.07, 0.001, 0.0022)


def fiddle(f, length):
    return held(f, length, (1, 0.75, 0.5, 0.42, 0.3, 0.22, 0.12, 0.1, 0.06), 0.07, 0.12, 0.007, 0.0008)


def horn(f, length):
    return held(f, length, (1, 0.85, 0.65, 0.4, 0.25, 0.12, 0.06), 0.04, 0.12, 0.003, 0.001)


def choir(f, length):
    return band(held(f, length, [1 / (i + 1) for i in range(16)], 0.35, 0.5, 0.006, 0.003), 200, 1500)


def drum(low=62, length=0.5):
    return mix(length, (0, 1, sweep(length, low * 2.4, low, 0.025) * fade(length, 0.08)), (0, 0.25, band(noise(0.06), 300, 3000) * fade(0.06, 0.01)))


def rim():
    return knock(620, 0.012)


def shaker():
    return band(noise(0.09), 4500, 11000) * fade(0.09, 0.018, 0.012)


# ---- music: a tune is a line of NOTE/LENGTH, "-" is a rest

class Piece:
    def __init__(self, beat, bars, beats_in_bar):
        self.beat, self.length = beat, beat * bars * beats_in_bar
        self.left, self.right = (np.zeros(int((self.length + 4) * RATE)) for _ in range(2))

    def add(self, at, signal, volume, side=0.0):
        """`at` in beats; side -1 is left, 1 right."""
        start = int(at * self.beat * RATE)
        end = min(len(self.left), start + len(signal))
        self.left[start:end] += signal[: end - start] * volume * np.sqrt((1 - side) / 2)
        self.right[start:end] += signal[: end - start] * volume * np.sqrt((1 + side) / 2)

    def tune(self, at, line, instrument, volume, side=0.0, shift=1.0, slur=0.94):
        for word in line.split():
            if word == "|":
                continue
            name, length = word.split("/")
            beats = float(length)
            if name != "-":
                # Nobody plays every note alike.
                self.add(at + chance.uniform(0, 0.012), instrument(pitch(name) * shift, beats * self.beat * slur), volume * chance.uniform(0.9, 1.05), side)
            at += beats
        return at

    def finish(self, echo):
        """Two channels; what rings on after the end sounds at the beginning, so that the piece can go round."""
        sides = []
        for side in (self.left, self.right):
            wet = room(side, 2.0, echo, 4200)
            count = int(self.length * RATE)
            out = wet[:count].copy()
            rest = wet[count:2 * count]
            out[: len(rest)] += rest
            sides.append(out)
        return np.stack(sides, axis=1)


CHORDS = {
    "G": "G2 D3 G3 B3", "C": "C3 G3 C4 E4", "D": "D3 A3 D4 F#4", "Em": "E3 B3 E4 G4", "Am": "A2 E3 A3 C4", "Bm": "B2 F#3 B3 D4",
    "Dm": "D3 A3 D4 F4", "F": "F2 C3 F3 A3", "Bb": "Bb2 F3 Bb3 D4", "A": "A2 E3 A3 C#4", "Gm": "G2 D3 G3 Bb3", "Csus": "C3 G3 C4 D4",
}


def harbour():
    """A slow waltz for towns and evenings."""
    chords = "G C G D Em C D G  G C G D Em C D G  C G Am Em C G D D  G C G D Em C D G".split()
    piece = Piece(0.52, len(chords), 3)
    first = "D4/1 G4/1 B4/1 | C5/2 B4/1 | B4/1.5 A4/.5 G4/1 | A4/3 | G4/1 B4/1 E5/1 | E5/1.5 D5/.5 C5/1 | D5/1 C5/1 A4/1 | G4/3"
    second = "D4/1 G4/1 B4/1 | E5/2 C5/1 | D5/1.5 C5/.5 B4/1 | A4/3 | G4/1 B4/1 E5/1 | G5/1.5 E5/.5 C5/1 | B4/1 A4/1 F#4/1 | G4/3"
    middle = "E5/2 G5/1 | D5/2 B4/1 | C5/1 B4/1 A4/1 | B4/3 | E5/2 G5/1 | D5/2 G4/1 | A4/1 B4/1 C5/1 | D5/3"
    for at, line in ((24, second), (48, middle), (72, second)):
        piece.tune(at, line, squeezebox, 0.20, -0.25)
    piece.tune(0, first, whistle, 0.20, 0.2)
    piece.tune(48, middle, fiddle, 0.09, 0.4, 0.5)
    piece.tune(72, first, whistle, 0.10, 0.35)
    for bar, chord in enumerate(chords):
        notes = CHORDS[chord].split()
        piece.tune(bar * 3, f"{notes[0]}/1", string, 0.42, -0.1)
        for beat in (1, 2):
            for i, note in enumerate(notes[1:]):
                piece.add(bar * 3 + beat + 0.03 * i, string(pitch(note), 0.5), 0.13, 0.3)
    return piece.finish(0.22)


def voyage():
    """Six-eight under full sail."""
    chords = "Dm C Dm Am Dm C Am Dm  Dm C Dm Am F C Am Dm  F C Dm Am F C Gm A  Dm C Dm Am F C Am Dm".split()
    piece = Piece(0.185, len(chords), 6)
    first = ("D5/2 E5/1 F5/2 E5/1 | C5/2 D5/1 E5/3 | D5/2 E5/1 F5/2 A5/1 | E5/6 | "
             "D5/2 E5/1 F5/2 E5/1 | G5/2 E5/1 C5/3 | A4/2 C5/1 E5/2 C5/1 | D5/6")
    second = ("A5/2 G5/1 F5/2 E5/1 | G5/2 E5/1 C5/3 | F5/2 E5/1 D5/2 F5/1 | E5/6 | "
              "A5/2 A5/1 C6/2 A5/1 | G5/2 E5/1 C5/3 | E5/2 D5/1 C5/2 A4/1 | D5/6")
    middle = ("C5/3 F5/3 | E5/3 G5/3 | F5/2 E5/1 D5/3 | C5/2 B4/1 A4/3 | "
              "C5/3 F5/3 | G5/2 F5/1 E5/3 | D5/2 Bb4/1 G4/2 Bb4/1 | C#5/3 E5/3")
    piece.tune(0, first, whistle, 0.2, 0.15)
    piece.tune(48, second, fiddle, 0.2, -0.2)
    piece.tune(96, middle, horn, 0.16, 0.1)
    piece.tune(96, middle, fiddle, 0.10, -0.3)
    piece.tune(144, second, fiddle, 0.17, -0.2)
    piece.tune(144, second, whistle, 0.12, 0.3)
    for bar, chord in enumerate(chords):
        notes = CHORDS[chord].split()
        at = bar * 6
        for beat, note in enumerate((notes[0], notes[2], notes[3], notes[1], notes[2], notes[3])):
            piece.add(at + beat, string(pitch(note), 0.35), 0.34 if beat in (0, 3) else 0.15, 0.25 if beat % 2 else -0.25)
        piece.add(at, drum(), 0.55)
        piece.add(at + 3, drum(82, 0.35), 0.34, 0.1)
        if bar >= 8:
            for beat in range(6):
                piece.add(at + beat, shaker(), 0.13 if beat % 3 else 0.22, 0.5)
        if bar >= 16:
            piece.add(at + 5, drum(96, 0.3), 0.25, -0.2)
            piece.add(at, choir(pitch(notes[1]), 6 * piece.beat), 0.10, -0.5)
            piece.add(at, choir(pitch(notes[2]), 6 * piece.beat), 0.10, 0.5)
    return piece.finish(0.24)


def battle():
    """Drums and low strings: guns are run out."""
    chords = "Dm Dm Bb A  Dm Dm Gm A  Dm F C Gm  Bb Bb A A  Dm Dm Bb A  Dm F Gm A".split()
    piece = Piece(0.205, len(chords), 8)
    theme = ("D4/3 F4/1 A4/3 F4/1 | D5/4 C5/2 A4/2 | Bb4/3 A4/1 G4/3 F4/1 | E4/4 C#4/4 | "
             "D4/3 F4/1 A4/3 F4/1 | D5/4 F5/2 D5/2 | Bb4/3 D5/1 G5/3 F5/1 | E5/8")
    answer = ("A4/3 D5/1 F5/4 | C5/3 F5/1 A5/4 | G5/3 E5/1 C5/4 | Bb4/2 C5/2 D5/4 | "
              "F5/3 D5/1 Bb4/4 | D5/2 C5/2 Bb4/4 | A4/3 C#5/1 E5/4 | A5/8")
    piece.tune(0, theme, horn, 0.20, -0.1)
    piece.tune(64, answer, fiddle, 0.17, 0.2)
    piece.tune(64, answer, horn, 0.11, -0.3, 0.5)
    piece.tune(128, theme, horn, 0.18, -0.1)
    piece.tune(128, theme, fiddle, 0.12, 0.3, 2)
    for bar, chord in enumerate(chords):
        notes, at = CHORDS[chord].split(), bar * 8
        for beat in range(8):
            # The strings hammer the root, and lift before each new bar.
            note = notes[1] if beat == 7 else notes[0]
            piece.add(at + beat, held(pitch(note), 0.13, (1, 0.8, 0.7, 0.5, 0.4, 0.3, 0.2), 0.012, 0.05, 0, 0.002), 0.27 if beat in (0, 3, 6) else 0.15, -0.35)
            piece.add(at + beat, shaker(), 0.10 if beat % 2 else 0.17, 0.5)
        for beat, volume in ((0, 0.8), (3, 0.6), (6, 0.7)):
            piece.add(at + beat, drum(48, 0.7), volume)
        for beat in (2, 4, 5, 7) if bar % 2 else (4, 7, 7.5):
            piece.add(at + beat, drum(104, 0.3), 0.3, 0.35)
        piece.add(at, choir(pitch(notes[2]), 8 * piece.beat), 0.13, 0.5)
        piece.add(at, choir(pitch(notes[3]), 8 * piece.beat), 0.11, -0.5)
    return piece.finish(0.2)


# ---- on a shore

def flute():
    """A jig that goes round and round."""
    tune = ("D5/1 F#5/1 A5/1 F#5/1 G5/1 E5/1 | F#5/2 D5/1 D5/2 A4/1 | B4/1 D5/1 G5/1 B5/1 G5/1 D5/1 | E5/2 C#5/1 A4/3 | "
            "D5/1 F#5/1 A5/1 F#5/1 G5/1 E5/1 | F#5/1 G5/1 A5/1 D6/2 A5/1 | B5/1 G5/1 E5/1 C#5/1 E5/1 A5/1 | D5/3 D5/2 -/1")
    piece = Piece(0.17, 8, 6)
    piece.tune(0, tune, whistle, 0.4)
    return piece.finish(0.2).mean(axis=1)


def chirp(pitch, length, rise):
    return sweep(length, pitch, pitch * rise, length / 2) * swell(length)


def shore_day():
    """Songbirds in the trees, over a low surf."""
    length = 15
    t = seconds(length)
    songs = []
    for _ in range(13):
        start, height, volume = chance.uniform(0, length - 2), chance.uniform(1900, 4200), chance.uniform(0.15, 0.6)
        rise, pace = chance.uniform(0.75, 1.4), chance.uniform(0.09, 0.2)
        songs += [(start + i * pace, volume, chirp(height * chance.uniform(0.94, 1.06), pace * 0.7, rise)) for i in range(chance.integers(2, 8))]
    surf = band(noise(length), 80, 900) * (0.6 + 0.4 * np.sin(2 * np.pi * t / 7))
    return loop(mix(length, (0, 0.5, room(mix(length, *songs), 1.2, 0.3, 6000)), (0, 0.7, surf)))


def shore_night():
    """Crickets, two frogs that answer each other, and the surf."""
    length = 13
    t = seconds(length)
    crickets = sum(volume * np.sin(2 * np.pi * height * t) * np.clip(np.sin(2 * np.pi * pace * t), 0, 1) * np.clip(np.sin(2 * np.pi * beat * t + height), 0, 1) ** 0.5
                   for height, pace, beat, volume in ((4300, 32, 1.1, 0.16), (4750, 29, 0.8, 0.12), (3900, 36, 0.6, 0.08)))
    frogs = [(start + 0.11 * i, volume, np.tanh(3 * band(noise(0.09), height, height * 1.8)) * swell(0.09))
             for start, height, volume in ((0.8, 330, 0.5), (2.2, 260, 0.6), (5.3, 330, 0.5), (6.6, 260, 0.5), (9.9, 330, 0.6)) for i in range(4)]
    surf = band(noise(length), 60, 700) * (0.6 + 0.4 * np.sin(2 * np.pi * t / 6))
    return loop(mix(length, (0, 1, crickets), (0, 0.7, surf), *frogs))


def jungle_day():
    """Cicadas all around, whistles that answer each other, a parrot, and something that knocks on wood."""
    length = 17
    t = seconds(length)
    cicadas = sum(volume * np.sin(2 * np.pi * height * t + 3 * np.sin(2 * np.pi * pace * t)) * (0.55 + 0.45 * np.sin(2 * np.pi * beat * t / length))
                  for height, pace, beat, volume in ((5200, 61, 3, 0.035), (6100, 74, 2, 0.025), (4600, 53, 5, 0.03)))
    whistles = [(start + i * 0.42, volume, chirp(height, 0.34, rise)) for start, height, rise, volume in
                ((0.6, 1250, 1.6, 0.55), (3.1, 1420, 1.5, 0.3), (7.4, 1250, 1.6, 0.5), (10.2, 1420, 1.5, 0.35), (13.6, 1100, 1.7, 0.45)) for i in range(2)]
    trills = [(start + i * 0.065, chance.uniform(0.1, 0.3), chirp(height * (1 - 0.02 * i), 0.05, 1.25))
              for start, height in ((2.0, 3300), (5.6, 2700), (9.1, 3800), (12.3, 3000), (15.2, 3500)) for i in range(chance.integers(6, 14))]
    parrot = [(start + i * 0.23, 0.3, np.tanh(4 * band(noise(0.16), 1100, 2600)) * swell(0.16)) for start in (6.3, 14.6) for i in range(3)]
    knocks = [(4.4 + i * 0.085, 0.22, knock(620)) for i in range(9)] + [(11.5 + i * 0.085, 0.14, knock(560)) for i in range(7)]
    leaves = band(noise(length), 500, 3800) * (0.5 + 0.5 * np.sin(2 * np.pi * t * 2 / length))
    return loop(mix(length, (0, 1, cicadas), (0, 0.05, leaves), (0, 0.6, room(mix(length, *whistles, *trills, *parrot, *knocks), 1.6, 0.4, 5000))))


def jungle_night():
    """A chorus of small frogs, crickets, and an owl far away."""
    length = 15
    t = seconds(length)
    crickets = sum(volume * np.sin(2 * np.pi * height * t) * np.clip(np.sin(2 * np.pi * pace * t), 0, 1) * np.clip(np.sin(2 * np.pi * beat * t + height), 0, 1) ** 0.5
                   for height, pace, beat, volume in ((4100, 30, 1.2, 0.08), (4800, 34, 0.8, 0.07), (3500, 27, 1.6, 0.05)))
    frogs = []
    for height, pace, volume in ((1850, 0.61, 0.25), (2150, 0.83, 0.18), (1500, 1.07, 0.22)):
        frogs += [(start, volume * chance.uniform(0.6, 1), chirp(height, 0.07, 1.3)) for start in np.arange(chance.uniform(0, 0.5), length - 0.2, pace)]
    deep = [(start + 0.13 * i, 0.5, np.tanh(3 * band(noise(0.11), 190, 420)) * swell(0.11)) for start in (1.7, 6.2, 11.9) for i in range(5)]
    owl = [(start + late, 0.4, sweep(long, 420, 370, 0.2) * swell(long)) for start in (4.1, 12.4) for late, long in ((0, 0.25), (0.5, 0.22), (0.8, 0.7))]
    return loop(mix(length, (0, 1, crickets), (0, 0.7, room(mix(length, *frogs, *deep, *owl), 1.4, 0.35, 4000))))


def turtle_breath():
    length = 2.4
    rush = band(noise(length), 200, 1500) * fade(length, 0.5, 0.12) + 0.4 * band(noise(length), 1500, 5000) * fade(length, 0.2, 0.05)
    return room(mix(length, (0, 1, rush), (0, 0.7, sweep(1.2, 95, 60, 0.4) * swell(1.2))), 1, 0.3, 2500)


def gate():
    """Stone on stone, chains over a winch, and water that is pushed aside."""
    length = 9
    t = seconds(length)
    grind = band(noise(length), 40, 420) * (0.7 + 0.3 * np.sin(2 * np.pi * 3.1 * t)) * np.clip((length - t) / 0.5, 0, 1) * np.clip(t / 0.3, 0, 1)
    links = [(0.3 + i * 0.27, chance.uniform(0.3, 0.6), bell(chance.uniform(310, 420), 0.4) * fade(0.4, 0.04)) for i in range(29)]
    return room(mix(length, (0, 2.4, grind), (0, 0.35, band(noise(length), 700, 3000) * np.clip((length - t) / 1, 0, 1)), *links, (length - 0.6, 2, explosion()[: int(0.6 * RATE)])), 1.5, 0.3, 2200)


def aground():
    """A keel runs into sand and gravel."""
    length = 2.2
    scrape = band(noise(length), 90, 1100) * fade(length, 0.55, 0.05)
    gravel = [(chance.uniform(0.02, 1.5), chance.uniform(0.1, 0.4), knock(chance.uniform(400, 1300), 0.008)) for _ in range(60)]
    return room(mix(length, (0, 2, scrape), (0.05, 3, creak(1.5, 90)), (0, 0.9, sweep(0.6, 90, 42, 0.08) * fade(0.6, 0.12)), *gravel), 0.8, 0.2, 1800)


SOUNDS = {
    "flute": flute, "jungle_day": jungle_day, "jungle_night": jungle_night, "shore_day": shore_day, "shore_night": shore_night, "turtle_breath": turtle_breath, "gate": gate, "aground": aground,
    "cannon1": lambda: cannon(1.0), "cannon2": lambda: cannon(0.88), "cannon3": lambda: cannon(1.14), "cannon_far": lambda: cannon(0.8, True),
    "splash1": lambda: splash(1.0), "splash2": lambda: splash(1.4), "wood_hit1": wood_hit, "wood_hit2": wood_hit, "sail_hit": sail_hit,
    "explosion": explosion, "mast_breaks": mast_breaks, "sinking": sinking, "creak1": lambda: creak(1.6, 150), "creak2": lambda: creak(2.2, 105),
    "sea": sea, "wind": wind, "rain": rain, "thunder": thunder, "fire": fire, "gull": gull, "sail_flap": flap,
    "click": lambda: mix(0.12, (0, 1, knock(780, 0.010)[:5292]), (0, 0.3, band(noise(0.02), 2000, 8000) * fade(0.02, 0.003))),
    "open": lambda: mix(0.5, (0, 0.8, knock(300)), (0.07, 0.6, knock(420)), (0, 0.5, band(noise(0.25), 900, 5000) * np.sin(np.pi * seconds(0.25) / 0.25))),
    "close": lambda: mix(0.5, (0, 0.6, knock(420)), (0.06, 0.8, knock(280))),
    "refused": lambda: mix(0.4, (0, 1, knock(170, 0.05)), (0.11, 1, knock(140, 0.05))),
    "coins": lambda: coins(6), "buy": lambda: mix(1.0, (0, 1, knock(240)), (0.08, 1, coins(4))),
    "bell": lambda: room(bell(740), 1.2, 0.2), "blade1": blade, "blade2": blade, "pistol": pistol,
    "melee": melee, "cheers": cheers,
    "victory": lambda: fanfare("D4 F#4 A4 D5 A4 D5".split()), "defeat": lambda: fanfare("D4 C4 Bb3 A3".split(), 0.3),
    "cannon4": lambda: cannon(0.95), "explosion2": explosion, "blast1": lambda: blast(1.0), "blast2": lambda: blast(0.84),
    "wood_hit3": wood_hit, "wood_hit4": wood_hit, "wood_hit5": wood_hit, "collision": collision, "geyser": geyser,
    "thunderclap1": thunderclap, "thunderclap2": thunderclap, "flamethrower": flamethrower, "shield": shield,
    "flesh_hit": flesh_hit, "kraken_roar": kraken_roar, "kraken_breath": kraken_breath, "kraken_death": kraken_death,
    "tornado": tornado, "meteor": meteor, "ice_rain": ice_rain,
    "dragon_breath": dragon_breath, "dragon_death": dragon_death, "crab_death": crab_death,
    "mortar1": lambda: mortar(1.0), "mortar2": lambda: mortar(0.9), "mortar3": lambda: mortar(1.1), "mortar4": lambda: mortar(0.82),
    "organ_gun": organ_gun, "mending": mending, "clockwork": clockwork, "ward": ward, "gale": gale, "hum": hum, "whirr": whirr,
    "whistle": lambda: conch(660, 0.7), "horn": lambda: conch(73, 1.8), "fumes": fumes,
    "star_call": lambda: chime("E6 B5 G5 E5 B4".split(), 0.08, 0.3), "frost_call": lambda: chime("A5 E6 A6 B6 E7".split(), 0.05, 0.2),
    "sails_set": lambda: canvas(1.0),
    "crew1": lambda: crew((0, "e", 0.55, 1.15, 0.8)), "crew2": lambda: crew((0, "o", 0.25, 1, 1), (0.33, "o", 0.6, 1.2, 0.8)),
    "crew3": lambda: crew((0, "u", 0.2, 1, 1.1), (0.22, "a", 0.8, 1.3, 0.85)), "crew4": lambda: crew((0, "a", 0.7, 1.1, 0.75)),
    "crew5": lambda: crew((0, "e", 0.35, 1.25, 1), (0.48, "o", 0.5, 1, 0.8)),
    "cry1": lambda: shout("a", 0.42, 165, 1.25), "cry2": lambda: shout("o", 0.5, 140, 0.85), "cry3": lambda: shout("e", 0.38, 190, 1.15),
    "cry4": lambda: mix(0.9, (0, 0.8, shout("u", 0.16, 150, 1.1)), (0.17, 1, shout("a", 0.45, 185, 0.9))),
    "hurt1": lambda: shout("u", 0.24, 175, 0.7), "hurt2": lambda: shout("a", 0.3, 200, 0.65), "hurt3": lambda: shout("o", 0.36, 150, 0.6),
    "cry5": lambda: shout("a", 0.4, 300, 1.2, 1.18), "cry6": lambda: shout("e", 0.46, 335, 0.88, 1.18),
    "cry7": lambda: mix(0.85, (0, 0.8, shout("e", 0.15, 280, 1.1, 1.18)), (0.16, 1, shout("a", 0.42, 330, 0.92, 1.18))),
    "hurt4": lambda: shout("u", 0.22, 320, 0.75, 1.18), "hurt5": lambda: shout("a", 0.28, 350, 0.7, 1.18), "hurt6": lambda: shout("e", 0.32, 300, 0.66, 1.18),
    "clash1": lambda: clash(1.0), "clash2": lambda: clash(1.17), "clash3": lambda: clash(0.86),
    "cut1": lambda: clash(0.95, 1.0), "cut2": lambda: clash(1.1, 0.8), "cut3": lambda: clash(0.82, 0.9),
    "slash1": lambda: slash(1.0), "slash2": lambda: slash(1.25), "slash3": lambda: slash(0.8),
    "step1": lambda: step(1.0), "step2": lambda: step(1.14), "step3": lambda: step(0.9), "step4": lambda: step(1.06),
    "sand1": lambda: soft_step(250, 2300, 0.035, 0.10), "sand2": lambda: soft_step(220, 2000, 0.04, 0.12), "sand3": lambda: soft_step(280, 2600, 0.032, 0.09),
    "grass1": lambda: soft_step(700, 5200, 0.028, 0.35), "grass2": lambda: soft_step(620, 4600, 0.033, 0.4), "grass3": lambda: soft_step(800, 5800, 0.026, 0.3),
    "stone1": lambda: stone_step(1.0), "stone2": lambda: stone_step(1.12), "stone3": lambda: stone_step(0.9),
    "plank1": lambda: plank_step(1.0), "plank2": lambda: plank_step(1.1), "plank3": lambda: plank_step(0.92),
    "oars": oars, "pistol2": pistol, "pistol3": pistol, "bullet1": lambda: mix(0.5, (0, 1, knock(340)), (0, 0.8, band(noise(0.2), 900, 7000) * fade(0.2, 0.02))),
    "rattle1": lambda: bones(14, 0.5), "rattle2": lambda: bones(9, 0.35), "bones_fall": lambda: bones(70, 0.9),
    "shore_crab_death": shore_crab_death, "claw1": lambda: claw(1.0), "claw2": lambda: claw(1.15), "claw3": lambda: claw(0.88),
    "claw4": lambda: claw(1.06), "emerge1": lambda: emerge(1.0), "emerge2": lambda: emerge(1.2),
    "hiss1": lambda: hiss(0.6, 85), "hiss2": lambda: hiss(0.8, 70), "hiss3": lambda: hiss(0.5, 105),
    "knives1": lambda: knives(1.0), "knives2": lambda: knives(1.12), "saw1": lambda: saw(1.0), "saw2": lambda: saw(1.1), "saw3": lambda: saw(0.9),
    "fire_burst1": lambda: fire_burst(1.0), "fire_burst2": lambda: fire_burst(1.2), "fire_burst3": lambda: fire_burst(0.85), "fuse": fuse,
    "swish1": lambda: swish(1.0), "swish2": lambda: swish(1.15), "swish3": lambda: swish(0.88), "swish4": lambda: swish(1.06),
    "totem_hum": totem_hum, "totem_wakes": totem_wakes, "totem_breaks": totem_breaks,
    "serpent_death": serpent_death, "colossus_roar": colossus_roar,
    "notice": lambda: mix(1.0, (0, 1, knock(520)), (0.02, 0.3, chime(["D6"], 0, 0.09))),
    "shell": shell, "cage": cage,
    "treasure": lambda: mix(1.7, (0, 1, coins(9)), (0.1, 0.7, chime("D5 F#5 A5 D6".split(), 0.09, 0.25))),
    "music/harbour": harbour, "music/voyage": voyage, "music/battle": battle,
}


def save(folder, name, samples):
    loudest = np.abs(samples).max()
    samples = samples / loudest * 0.89
    target = os.path.join(folder, name + ".ogg")
    os.makedirs(os.path.dirname(target), exist_ok=True)
    with wave.open(target + ".wav", "wb") as file:
        file.setnchannels(samples.ndim)
        file.setsampwidth(2)
        file.setframerate(RATE)
        file.writeframes((samples * 32767).astype("<i2").tobytes())
    # The same serial number each time, so that an unchanged sound is an unchanged file.
    subprocess.run(["oggenc", "-Q", "-q", "3" if samples.ndim == 2 else "4", "--serial", "1", "-o", target, target + ".wav"], check=True)
    os.remove(target + ".wav")


def main():
    folder, names = sys.argv[1], sys.argv[2:] or list(SOUNDS)
    for name in names:
        # Each sound has a chance of its own: making one alone gives the same as making all.
        global chance
        chance = np.random.default_rng([ord(letter) for letter in name])
        save(folder, name, SOUNDS[name]())


if __name__ == "__main__":
    main()
