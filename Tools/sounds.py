#!/usr/bin/env python3
"""Makes all sounds of the game but its music into Content/Sounds: soft and wooden, from knocks, noise and breath.

    apt-get install flite fluidsynth fluid-soundfont-gm vorbis-tools python3-numpy
    Tools/sounds.py [NAME...]         only these, or all

What has a tune is played on the instruments of the music, and only with D, E, F#, A and B, which fit the key of every
place. A sound with variants gets numbers: Chop becomes Chop1, Chop2, Chop3. What it is to the game, such as how loud,
stands in the .json beside it, which is written only if it is missing.
"""
import math
import random
import re
import subprocess
import sys
import tempfile
from collections import namedtuple

import numpy

import instruments
from instruments import Note, Player

Rate = 22050


# Sources. A sound is a list of numbers, at best between -1 and 1.

def silence(seconds):
    return [0.0] * int(seconds * Rate)


def noise(seconds):
    return [random.uniform(-1, 1) for _ in range(int(seconds * Rate))]


def tone(frequency, seconds, decay, glide=1.0, attack=0.002):
    """A sine that dies away by 60 dB in `decay` seconds, and glides to `glide` times its pitch."""
    sound, phase = [], 0.0
    count = int(seconds * Rate)
    for i in range(count):
        time = i / Rate
        phase += 2 * math.pi * frequency * glide ** (i / count) / Rate
        sound.append(math.sin(phase) * 10 ** (-3 * time / decay) * min(1, time / attack))
    return sound


def block(frequency, decay=0.12, knock=0.5):
    """A hollow piece of wood: its tones are no chord."""
    sound = tone(frequency, decay * 1.5, decay, 0.96)
    add(sound, tone(frequency * 1.62, decay, decay * 0.6), 0, 0.5)
    add(sound, tone(frequency * 2.73, decay, decay * 0.35), 0, 0.28)
    add(sound, shape(low(noise(0.03), 1800), 0.01), 0, knock)
    return fade(sound)


def tune(instrument, notes, gap=0.1, ring=0.9, strength=0.6):
    """A recorded instrument; notes such as 'D5 F#5+A5' follow each other, those with a + sound together."""
    played = [Note(0.02 + i * gap, ring, key(name), strength + 0.05 * i)
              for i, names in enumerate(notes.split()) for name in names.split('+')]
    length = played[-1].at + ring + 0.5
    sound = instruments.play([Player(instrument, played, 0.8, 0.5, 0.25)], length, 0.4).mean(1)
    spectrum = numpy.fft.rfft(sound[int(0.02 * instruments.Rate):])
    half = len(spectrum) // 2
    return fade(level(numpy.fft.irfft(spectrum[:half]).tolist(), 1), 0.3)


def key(name):
    return 'C C#D D#E F F#G G#A A#B '.index(name[:-1].ljust(2)) // 2 + 12 * int(name[-1]) + 12


# Changes.

def low(sound, frequency):
    """Takes away what is higher."""
    keep = math.exp(-2 * math.pi * frequency / Rate)
    first = second = 0.0
    out = []
    for value in sound:
        first = value + (first - value) * keep
        second = first + (second - first) * keep
        out.append(second)
    return out


def high(sound, frequency):
    return [value - lower for value, lower in zip(sound, low(sound, frequency))]


def light(sound):
    """A phone's loudspeaker has no depths, so what one should hear there lies higher."""
    depths = low(sound + sound, 420)[len(sound):]    # twice, as what goes round must not get a seam
    return [value - 0.75 * lower for value, lower in zip(sound, depths)]


def shape(sound, decay, attack=0.001):
    return [value * 10 ** (-3 * i / Rate / decay / 3) * min(1, i / Rate / attack) for i, value in enumerate(sound)]


def swell(sound, power=1.0):
    """Comes and goes."""
    count = len(sound)
    return [value * math.sin(math.pi * i / count) ** power for i, value in enumerate(sound)]


def fade(sound, seconds=0.01):
    count = min(len(sound), int(seconds * Rate))
    for i in range(count):
        sound[-1 - i] *= i / count
    return sound


def level(sound, peak):
    loudest = max(map(abs, sound)) or 1
    return [value * peak / loudest for value in sound]


def add(sound, other, at=0.0, volume=1.0):
    start = int(at * Rate)
    sound.extend([0.0] * (start + len(other) - len(sound)))
    for i, value in enumerate(other, start):
        sound[i] += value * volume
    return sound


def together(*parts):
    """Parts are (seconds, volume, sound)."""
    sound = []
    for at, volume, part in parts:
        add(sound, part, at, volume)
    return sound


def loop(sound, overlap):
    """Blends the end into the start, so that it can go round without a seam."""
    count = int(overlap * Rate)
    body, tail = sound[:-count], sound[-count:]
    for i, value in enumerate(tail):
        part = i / count
        body[i] = body[i] * math.sqrt(part) + value * math.sqrt(1 - part)
    return body


# The sounds.

def cork(frequency):
    return together((0, 1, tone(frequency, 0.07, 0.09, 2.1)), (0, 0.25, shape(low(noise(0.02), 3000), 0.006)))


def item():
    """A cork, and a small bar of wood that it falls on: an A, as the game makes melodies of it."""
    return fade(together((0, 0.5, cork(random.uniform(380, 460))), (0.004, 1, tone(440, 0.17, 0.2)),
                         (0.004, 0.14, tone(1760, 0.05, 0.06))))


def grains(seconds, count, lowest, highest, decay):
    """Many tiny crunches, as of leaves or sand."""
    sound = silence(seconds)
    for _ in range(count):
        grain = shape(high(low(noise(0.02), highest), lowest), decay)
        add(sound, grain, random.triangular(0, seconds - 0.02, seconds * 0.25), random.uniform(0.2, 1))
    return fade(sound, 0.03)


def grass_step():
    return together((0, 0.5, shape(low(noise(0.1), 260), 0.035, 0.008)),
                    (0.005, 0.5, grains(0.13, 26, 700, 2600, 0.006)))


def sand_step():
    return together((0, 0.8, shape(low(noise(0.14), 420), 0.045, 0.015)),
                    (0.01, 0.32, grains(0.16, 60, 800, 2900, 0.004)))


def wood_step():
    return together((0, 1, block(random.uniform(150, 180), 0.09, 0.9)), (0, 0.4, block(random.uniform(430, 480), 0.05)),
                    (0, 0.4, shape(low(noise(0.06), 900), 0.02)))


def stone_step():
    return together((0, 0.6, shape(low(noise(0.05), 900), 0.014)),
                    (0, 0.35, tone(random.uniform(900, 1050), 0.04, 0.035)),
                    (0.018, 0.25, grains(0.05, 6, 1500, 5000, 0.004)))


def chop():
    return together((0, 1, block(random.uniform(205, 235), 0.14, 1.1)), (0, 0.5, block(random.uniform(560, 640), 0.07)),
                    (0, 0.7, shape(low(noise(0.08), 1500), 0.025)),
                    (0.03, 0.22, grains(0.12, 9, 800, 3500, 0.008)))


def pick():
    ring = random.uniform(1180, 1320)
    return together((0, 0.55, tone(ring, 0.18, 0.16)), (0, 0.3, tone(ring * 1.51, 0.12, 0.1)),
                    (0, 0.8, shape(low(noise(0.06), 1600), 0.016)), (0, 0.5, block(300, 0.06)),
                    (0.04, 0.25, grains(0.16, 10, 1000, 4500, 0.006)))


def dig():
    return together((0, 1, shape(low(noise(0.16), 1100), 0.03, 0.006)),
                    (0, 0.4, tone(random.uniform(150, 175), 0.12, 0.12, 0.7)),
                    (0.01, 0.5, shape(high(low(noise(0.1), 1800), 600), 0.025, 0.004)),
                    (0.05, 0.45, grains(0.14, 16, 500, 2400, 0.008)))


def cut():
    """Reeds before a blade."""
    return together((0, 0.8, swell(high(low(noise(0.09), 3200), 700), 1.5)),
                    (0.06, 0.6, block(random.uniform(480, 560), 0.05, 0.8)),
                    (0.07, 0.5, grains(0.2, 22, 600, 2800, 0.008)))


def shake():
    """A bush or a palm, with what hangs in it."""
    rustle = [(at, volume, swell(high(low(noise(0.13), 2600), 600), 1.4))
              for at, volume in ((0, 0.6), (0.12, 0.8), (0.25, 0.5))]
    return together(*rustle, (0.05, 0.6, grains(0.36, 40, 600, 2800, 0.008)),
                    (0.1, 0.5, block(random.uniform(250, 300), 0.08)))


def pay():
    """The game raises its pitch from half to double while a tile is paid."""
    return together((0, 1, block(random.uniform(395, 405), 0.09, 0.6)), (0, 0.5, cork(400)))


def unlock():
    """Brambles give way."""
    return together((0, 0.5, grains(0.5, 70, 500, 2600, 0.01)), (0, 0.6, chop()),
                    (0.12, 0.8, tune('marimba', 'A4 D5 F#5', 0.09)),
                    (0.3, 0.4, tune('pizzicato', 'D4+A4')))


def appear():
    return together((0, 0.5, cork(330)), (0.05, 0.8, tune('pizzicato', 'A4 D5', 0.07, 0.4)))


def craft_tool():
    hits = [(at, 0.8, block(frequency * random.uniform(0.94, 1.06), 0.12, 0.6))
            for at, frequency in ((0, 294), (0.13, 294), (0.26, 370))]
    return together(*hits, (0.38, 0.5, tune('marimba', random.choice(['A4', 'B4', 'D5', 'F#4']), ring=0.5)))


def craft_plank():
    strokes = [(i * 0.2, 0.9 if i % 2 else 0.7, swell(high(low(noise(0.19), 1900 + 400 * (i % 2)), 450), 1.2))
               for i in range(4)]
    return together(*strokes, (0.84, 0.9, block(random.uniform(220, 260), 0.12)))


def craft_brick():
    return together((0, 0.8, swell(low(noise(0.7), 600), 1.5)), (0.2, 0.25, grains(0.5, 14, 500, 2200, 0.01)),
                    (0.62, 0.7, block(random.uniform(490, 550), 0.07)),
                    (0.74, 0.8, block(random.uniform(410, 470), 0.09)))


def craft_cloth():
    clacks = [(i * 0.24, 1, together((0, 0.8, block(random.uniform(310, 350), 0.07)), (0.07, 0.6, block(415, 0.06)),
                                     (0.09, 0.25, swell(low(noise(0.12), 1800))))) for i in range(3)]
    return together(*clacks)


def craft_ingot():
    return together((0, 0.35, swell(high(low(noise(0.6), 2600), 700), 1.2)), (0.1, 0.5, tone(90, 0.5, 0.9, 1.2, 0.1)),
                    (0.5, 0.7, tune('vibraphone', random.choice(['D5+A5', 'A4+E5', 'B4+F#5']), ring=0.6)),
                    (0.5, 0.5, block(300, 0.08)))


def build():
    hits = [(at, volume, together((0, 1, block(190, 0.14, 1)), (0, 0.4, block(420, 0.08))))
            for at, volume in ((0, 0.7), (0.16, 0.8), (0.32, 1))]
    return together(*hits, (0.48, 0.8, tune('marimba', 'D5 A5', 0.09)), (0.48, 0.4, tune('pizzicato', 'D4')))


def cook_success():
    """Over bubbles, and short: the next meal may follow at once."""
    bubbles = [(i * 0.07, 0.2, cork(random.uniform(300, 480))) for i in range(4)]
    return together(*bubbles, (0.16, 0.9, tune('marimba', 'F#5 A5 D6', 0.06, 0.35)),
                    (0.16, 0.5, tune('pizzicato', 'D4+A4', ring=0.3)))


def cook_fail():
    """Clumsy, and nobody minds."""
    return together((0, 0.8, tune('bassoon', 'F#3 E3', 0.2, 0.19)), (0.4, 0.9, tune('bassoon', 'B2', ring=0.45)),
                    (0.4, 0.5, tune('pizzicato', 'B3')), (0.72, 0.4, cork(210)))


def stage():
    """A beam or a wall is in its place. Each sounds a step higher than the last."""
    return together((0, 0.6, block(220, 0.12, 0.9)), (0.05, 0.8, tune('marimba', 'A4', ring=0.5)),
                    (0.05, 0.4, tune('pizzicato', 'A3', ring=0.4)))


def lighthouse():
    """It burns: the call of the theme once more, in the key of Lantern Cove, where alone it is heard."""
    call = [(0.6, 'E4', 0.4), (1, 'A4', 0.4), (1.4, 'B4', 0.2), (1.6, 'C#5', 0.6),
            (2.2, 'F#5', 0.4), (2.6, 'E5', 0.2), (2.8, 'C#5', 0.2), (3, 'A5', 2)]
    chords = [(1, 'A3+E4+A4', 1.1), (2.2, 'D4+F#4+A4', 0.75), (3, 'A3+E4+A4+C#5', 2)]
    return fade(together((0, 0.5, tune('harp', 'A3 E4 A4 C#5 E5 A5', 0.08, 1.5)),
                         *[(at, 0.9, tune('horn', note, ring=ring)) for at, note, ring in call],
                         *[(at, 0.5, tune('marimba', note)) for at, note, _ in call],
                         *[(at, 0.5, tune('strings', notes, ring=ring)) for at, notes, ring in chords],
                         (3, 0.5, tune('celesta', 'A5 C#6 E6 A6', 0.1, 1.5))), 1.2)


def chest():
    lid = together((0, 0.7, block(170, 0.12, 1)), (0.05, 0.3, tone(210, 0.22, 0.4, 1.5, 0.05)))
    return together((0, 0.8, lid), (0.24, 0.9, tune('harp', 'D4 A4 D5 F#5 A5 D6', 0.07, 1.2)),
                    (0.6, 0.4, tune('celesta', 'A5+D6')))


def reward():
    """The call that the theme begins with."""
    return together((0, 0.9, tune('marimba', 'A4 D5 E5 F#5', 0.12, 1.1)),
                    (0.36, 0.5, tune('pizzicato', 'D4+A4', ring=0.8)),
                    (0.36, 0.4, tune('vibraphone', 'D5+A5', ring=1)))


def rank_up():
    return together((0, 0.8, tune('kalimba', 'D5 E5 F#5 A5 B5', 0.07)),
                    (0.35, 0.9, tune('marimba', 'D5+F#5+D6', ring=1.1)),
                    (0.35, 0.5, tune('pizzicato', 'D3+A3')))


def splash():
    bubbles = [(random.uniform(0.08, 0.5), random.uniform(0.05, 0.2), tone(random.uniform(350, 900), 0.05, 0.06, 1.7))
               for _ in range(14)]
    return together((0, 1, shape(low(noise(0.7), 1400), 0.13, 0.02)),
                    (0.05, 0.5, shape(high(low(noise(0.6), 4500), 1500), 0.1, 0.05)),
                    (0, 0.5, tone(160, 0.16, 0.16, 0.6)), *bubbles)


def sail():
    """Cloth drops, fills with a thump, and water begins to run along the hull."""
    flaps = [(at, volume, swell(high(low(noise(0.2), 1500), 250), 1.3))
             for at, volume in ((0, 0.4), (0.14, 0.6), (0.27, 0.5))]
    return fade(together(*flaps, (0.4, 0.8, tone(95, 0.25, 0.3, 0.8, 0.015)),
                         (0.4, 0.7, shape(low(noise(0.3), 800), 0.05, 0.01)),
                         (0.5, 0.45, swell(high(low(noise(2.4), 1700), 350), 1.4))), 0.2)


def waves():
    sound = silence(13)
    for start, length, brightness in ((0, 6.5, 900), (3.2, 6, 650), (6.6, 6.4, 1000)):
        wave = low(noise(length), brightness)
        foam = high(low(noise(length), 3800), 1400)
        add(sound, swell(wave, 2.2), start, 1)
        add(sound, swell(foam, 5), start + 0.7 if start + 0.7 + length < 13 else start, 0.16)
    return loop(together((0, 1, sound), (0, 0.22, low(noise(13), 320))), 1.5)


def wind():
    sound, first, second = [], 0.0, 0.0
    for i, value in enumerate(noise(11)):
        time = i / Rate
        frequency = 330 + 130 * math.sin(2 * math.pi * time / 10) + 70 * math.sin(2 * math.pi * time / 3.33)
        edge = 2 * math.sin(math.pi * frequency / Rate)    # a hollow that whistles softly
        second += edge * first
        first += edge * (value - second - 0.35 * first)
        sound.append(first * (0.65 + 0.35 * math.sin(2 * math.pi * time / 5)))
    return loop(low(sound, 1500), 1)


def simmer():
    """Thick soup over a fire that crackles."""
    sound = [value * 0.5 for value in low(noise(4.5), 260)]
    for _ in range(26):
        add(sound, tone(random.uniform(130, 290), 0.12, 0.1, 1.9, 0.01), random.uniform(0, 4.3), random.uniform(0.25, 0.8))
    for _ in range(30):
        add(sound, shape(low(noise(0.02), 4200), 0.005), random.uniform(0, 4.4), random.uniform(0.1, 0.5))
    return loop(sound[:int(4.5 * Rate)], 0.5)


def speech(speaker):
    """The syllables of a sentence that means nothing, each with the melody that it has there, but said faster."""
    speed, breath = 1.3, 0.012
    with tempfile.NamedTemporaryFile(suffix='.wav') as file:
        said = subprocess.run(['flite', '-voice', speaker, '-psdur', '-o', file.name, '-t',
                               'Maybe they mellow, no? We will follow now, away below the lamb.'],
                              check=True, capture_output=True, text=True).stdout
        samples = numpy.frombuffer(file.read()[44:], '<i2') / 32768
    recorded = 16000
    ends = [(sound, float(end)) for sound, end in re.findall(r'(\w+):([\d.]+)', said)]
    spoken = ' '.join(sound for sound, _ in ends)
    for syllable in ('m ey', 'b iy', 'l ow', 'n ow', 'w iy', 'l ae'):
        first = spoken[:spoken.index(syllable)].count(' ')
        begin, end = ends[first - 1][1] - breath, ends[first + 1][1] + breath
        places = numpy.arange(begin * recorded, end * recorded, speed * recorded / Rate)
        sound = numpy.interp(places, numpy.arange(len(samples)), samples)
        yield fade(fade(low(sound, 6000)[::-1], 0.02)[::-1], 0.035)


def card():
    return together((0, 0.6, swell(high(low(noise(0.16), 4200), 900), 1.6)), (0.13, 0.5, block(520, 0.07)),
                    (0.15, 0.9, tune('vibraphone', 'F#5 B5', 0.07, 0.7)))


# How loud each is at its loudest moment, in decibels as the ear weighs them; the busiest are the softest.
Sound = namedtuple('Sound', 'make loudness variants', defaults=(1,))
Sounds = {
    # Under the feet.
    'StepGrass': Sound(grass_step, -23, 4), 'StepSand': Sound(sand_step, -23, 4),
    'StepWood': Sound(wood_step, -22, 4), 'StepStone': Sound(stone_step, -23, 4),
    # Trees, rocks, clay, reeds, and what is shaken from bushes and palms; then each item that lands.
    'Chop': Sound(chop, -14, 3), 'Pick': Sound(pick, -15, 3), 'Dig': Sound(dig, -14, 3), 'Cut': Sound(cut, -16, 3),
    'Shake': Sound(shake, -18, 3), 'Cork': Sound(item, -19, 3),
    # An overgrown tile: while it is paid, when it opens, and for what then stands there.
    'Pay': Sound(pay, -15, 3), 'Unlock': Sound(unlock, -12), 'Appear': Sound(appear, -15),
    # Workshop, sawmill, kiln, loom and smelter.
    'CraftTool': Sound(craft_tool, -14, 3), 'CraftPlank': Sound(craft_plank, -16, 3),
    'CraftBrick': Sound(craft_brick, -15, 3), 'CraftCloth': Sound(craft_cloth, -15, 3),
    'CraftIngot': Sound(craft_ingot, -14, 3),
    # The pot on the fire.
    'Simmer': Sound(simmer, -23),
    # What the player has earned.
    'Stage': Sound(stage, -15), 'Build': Sound(build, -12), 'Lighthouse': Sound(lighthouse, -12),
    'CookSuccess': Sound(cook_success, -12), 'CookFail': Sound(cook_fail, -13),
    'Chest': Sound(chest, -12), 'Reward': Sound(reward, -12), 'RankUp': Sound(rank_up, -12), 'Card': Sound(card, -13),
    'Coin': Sound(lambda: tune('kalimba', 'A5 A6', 0.07, 0.4), -15),
    # What somebody says in a scene.
    'HighVoice': Sound(speech('slt').__next__, -16, 6), 'LowVoice': Sound(speech('rms').__next__, -16, 6),
    # Screens, and the way to another island.
    'Button': Sound(lambda: block(440, 0.07), -19),
    'Knock': Sound(lambda: block(random.uniform(270, 330), 0.1), -16, 3),
    'Splash': Sound(splash, -12), 'Sail': Sound(sail, -13),
    # All the time.
    'Waves': Sound(waves, -17), 'Wind': Sound(wind, -20),
}


for name in sys.argv[1:] or Sounds:
    sound = Sounds[name]
    for number in range(1, sound.variants + 1):
        random.seed(f'{name}{number}')    # the same every time
        samples = numpy.array(light(sound.make()))
        samples *= 10 ** ((sound.loudness - instruments.loudness(samples, Rate, 0.1).max()) / 20)
        instruments.save(name + (str(number) if sound.variants > 1 else ''), instruments.soft(samples), Rate, 3)
