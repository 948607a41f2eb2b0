#!/usr/bin/env python3
"""The game's music: one theme, which each place plays on its own instruments, in its own key and time.

    apt-get install fluidsynth fluid-soundfont-gm vorbis-tools python3-numpy
    Tools/music.py [PLACE...]            makes Content/Sounds/MusicFernshore.ogg and so on: these, or all
    Tools/music.py --check [PLACE...]    tells where voices rub against each other or their chord

Voices are written in numbers: 1 is the first note of the key, 1' the same an octave higher, 1, an octave lower,
#4 half a tone above 4; - holds a note and . is silence. What stands between two | shares one bar evenly.
Chords are numbers too: 4 stands on the fourth note, 47 has a seventh, 5/7 has 7 in the bass, 2! a raised third and
4~ a lowered one.
"""
import random
import re
import sys
from collections import namedtuple

import numpy

from instruments import Drums, Note, Player, Rate, loudness, play, save, soft

Part = namedtuple('Part', 'chords melody answer')

# The theme: a call that climbs and holds, a tumble down, and a way home.
Four = {
    'call': Part(
        "1                | 6                | 4                | 5                |"
        "1                | 3                | 4 27             | 5               ",
        "5, - 1 - 2 3 - - | 6 - 5 3 - - - .  | 1 - 2 1 6, - - - | 2 - - - - . . .  |"
        "5, - 1 - 2 3 - - | 5 - 6 5 7 - - 5  | 6 - 5 4 2 - 4 -  | 3 - 2 - - - . . ",
        "3 - - - 1 - 2 3  | 1 - - - 3 - 2 1  | 6, - - - 1 - 2 3 | 2 - 3 4 5 - 4 -  |"
        "3 - - - 1 - - -  | 7, - - - 3 - - - | 1 - - - 6, - - - | 7, - - - 2 - 3 4"),
    'home': Part(
        "1                 | 6                 | 4                 | 5/7               |"
        "1                 | 6                 | 4 5               | 1                ",
        "5, - 1 - 2 3 - 5  | 6 - 5 3 - - 2 3   | 1 - 2 1 6, - 1 -  | 2 - - - - . 3 4   |"
        "5 - 3 - 2 3 - -   | 6 - 5 6 1' - - 6  | 6 - 5 4 2 - 7, -  | 1 - - - - . . .  ",
        "3 - - - - - 1 -   | 1 - - - 6, - 7, 1 | 4 - - 3 1 - - -   | 7, - 2 - 5 - - 2  |"
        "3 - - - 5 - - -   | 3 - - - 1 - 2 3   | 4 - - - 5 - 4 -   | 3 - - 2 3 - 5 -  "),
    'sky': Part(
        "47               | 3                | 27               | 5                |"
        "47               | 3 6              | 2!               | 5               ",
        "1' - - 7 6 - - - | 5 - - 6 7 - - -  | 6 - - 5 4 - - -  | 2 - - 3 5 - - -  |"
        "1' - - 7 6 - - 4 | 5 - 7 - 6 - 1' - | 7 - 6 - - - 2 -  | 5 - - 4 2 - - . ",
        "6, - - - 1 - 3 - | 3 - - - 7, - - - | 1 - - - 2 - - -  | 5 - 4 - 2 - 7, - |"
        "6, - - - 1 - - - | 3 - 7, - 1 - 3 - | 2 - - - #4 - - - | 5 - 2 - 5, - 2 -"),
    'rest': Part(
        "1                | 4                | 1                | 4~ 5            ",
        ". . . . . . 5 6  | 1' - - - - - . . | . . . . . . 3 2  | 1 - - - 2 - - . ",
        "1 - 3 - 5 - - .  | . . 6 - 5 4 - -  | 5 - 3 - 1 - - -  | 1 - - - 7, - 2 -"),
}
Three = {
    'call': Part(
        "1             | 1             | 6             | 6             |"
        "4             | 4             | 5             | 5             |"
        "1             | 1             | 3             | 3             |"
        "4             | 27            | 5             | 5            ",
        "5, - 1 - 2 -  | 3 - - - - -   | 6 - - - 5 -   | 3 - - - - -   |"
        "1 - - - 2 -   | 1 - - - 6, -  | 2 - - - - -   | - - - - . .   |"
        "5, - 1 - 2 -  | 3 - - - 5 -   | 7 - - - 6 -   | 5 - - - - -   |"
        "6 - - - 5 -   | 4 - - - 2 -   | 3 - - - 2 -   | - - - - . .  ",
        "3 - - - - -   | 1 - 2 - 3 -   | 3 - - - - -   | 1 - - - 3 -   |"
        "4 - - - - -   | 4 - 3 - 1 -   | 7, - - - - -  | 2 - 4 - 5 -   |"
        "3 - - - - -   | 1 - - - - -   | 5 - - - - -   | 3 - 2 - 7, -  |"
        "1 - - - - -   | 6, - - - 1 -  | 7, - - - - -  | 5, - 7, - 2 -"),
    'home': Part(
        "1            | 1            | 6            | 6            |"
        "4            | 4            | 5/7          | 5            |"
        "1            | 3            | 6            | 6            |"
        "4            | 5            | 1            | 1           ",
        "5, - 1 - 2 - | 3 - - - 5 -  | 6 - - - 5 -  | 3 - - - 2 3  |"
        "1 - - - 2 -  | 1 - - - 6, - | 2 - - - - -  | - - 3 - 4 -  |"
        "5 - - - 3 -  | 7 - - - 5 -  | 6 - 5 - 6 -  | 1' - - - - - |"
        "6 - 5 - 4 -  | 2 - - - 7, - | 1 - - - - -  | - - - - . . ",
        "3 - - - - -  | 1 - - - 3 -  | 3 - - - - -  | 1 - 6, - - - |"
        "6, - - - - - | 4 - 3 - 1 -  | 7, - - - - - | 2 - - - - -  |"
        "3 - - - - -  | 3 - - - 2 -  | 1 - - - - -  | 3 - - - 2 -  |"
        "1 - - - - -  | 5 - 4 - 2 -  | 3 - - - - -  | 5 - 3 - 1 - "),
    'sky': Part(
        "47           | 47           | 3            | 3            |"
        "27           | 27           | 5            | 5            |"
        "47           | 4            | 3            | 6            |"
        "2!           | 2!           | 5            | 5           ",
        "1' - - - 7 - | 6 - - - - -  | 5 - - - 6 -  | 7 - - - - -  |"
        "6 - - - 5 -  | 4 - - - - -  | 2 - - - 3 -  | 5 - - - - -  |"
        "1' - - - 7 - | 6 - - - 4 -  | 5 - - - 7 -  | 1' - - - - - |"
        "7 - - - 6 -  | 2 - - - - -  | 5 - - - - -  | - - - - . . ",
        "6, - - - - - | 1 - 3 - 4 -  | 3 - - - - -  | 7, - - - - - |"
        "1 - - - - -  | 2 - 1 - 6, - | 7, - - - - - | 2 - - - - -  |"
        "6, - - - - - | 1 - - - - -  | 3 - - - - -  | 3 - 2 - 1 -  |"
        "2 - - - - -  | #4 - - - 6 - | 5 - - - - -  | 4 - 2 - 7, -"),
    'rest': Part(
        "1            | 1            | 4            | 4            |"
        "1            | 1            | 4~           | 5           ",
        ". . . . . .  | . . . . 5 6  | 1' - - - - - | - - - - . .  |"
        ". . . . . .  | . . . . 3 2  | 1 - - - - -  | 2 - - - . . ",
        "1 - 3 - 5 -  | - - - - . .  | . . 6 - 5 -  | 4 - - - - -  |"
        "5 - 3 - 1 -  | - - - - - -  | 1 - - - - -  | 7, - - - 2 -"),
}

# What only one place sings.
Sand = Part(
    "1                 | 4                 | 1                 | 5                 |"
    "1                 | 4                 | 5                 | 1                ",
    "3 3 . 5 - 3 . .   | 4 4 . 6 - 4 . .   | 3 3 . 5 - 1' . .  | 7 - 6 5 - - . .   |"
    "3 3 . 5 - 3 . .   | 6 6 . 1' - 6 . .  | 5 - 4 2 - - 7, -  | 1 - - - . . . .  ",
    "1 - - - . . 5 3   | 1 - - - . . 6 4   | 5 - - - . . 3 5   | 2 - - - . . 7, 2  |"
    "1 - - - . . 5 3   | 4 - - - . . 4 6   | 7, - - - 5, - - - | 3 - 5 - 3 - 1 -  ")
Clay = Part(
    "1                | 7                | 4                | 1                |"
    "1                | 7                | 4 7              | 1               ",
    "1' - 7 5 6 - 5 - | 4 - 5 4 2 - - -  | 4 - 6 - 1' - 6 - | 5 - - 4 3 - - -  |"
    "1' - 7 5 6 - 5 - | 4 - 5 4 2 - 4 -  | 6 - 4 - 2 - 7, - | 1 - - - - . . . ",
    "3 - - - 1 - - -  | 2 - - - 7, - - - | 1 - - - 4 - - -  | 3 - - - 1 - 3 -  |"
    "3 - - - 1 - - -  | 2 - - - 4 - 2 -  | 1 - - - 4 - - -  | 3 - 5 - 3 - 1 - ")
Dusk = Part(
    "6                | 4                | 1                | 7                |"
    "6                | 4                | 5!               | 5!              ",
    "3 - - 1 6, - - - | 1 - 2 3 4 - - -  | 5 - - 3 1 - - -  | 2 - - - - . . .  |"
    "3 - - 1 6, - - - | 1 - 2 3 4 - 6 -  | 5 - - 4 2 - 4 -  | 5 - - - - . . . ",
    "1 - - - 3 - 1 -  | 6, - - - 1 - - - | 3 - - - 5 - 3 -  | 4 - 2 - 7, - - - |"
    "6, - - - 1 - 3 - | 4 - - - 1 - - -  | 2 - - - 5, - - - | 2 - 5 - 2 - 5, -")
Brook = Part(
    "6                | 4                | 1                | 5                |"
    "6                | 4                | 2 5              | 1               ",
    "6 - - 5 3 - 1 -  | 1 2 3 4 6 - - -  | 5 - - 3 1 - 5, - | 5, 6, 7, 1 2 - - . |"
    "3 - - 2 1 - 3 -  | 4 5 6 1' 6 - - 4 | 4 - 2 - 7, - 2 - | 1 - - - - - . . ",
    "1 - - - 3 - 1 -  | 6, - - - 4 - - - | 3 - - - 5 - 3 -  | 2 - - - 7, - 5, - |"
    "1 - - - 6, - 1 - | 1 - - - 4 - 6 -  | 6, - - - 2 - 5 - | 3 - 5 - 3 - 1 -")
Drift = Part(
    "4                | 3                | 2                | 1                |"
    "4                | 3                | 2 5              | 1               ",
    "1' - - 6 - - 4 - | 7 - - 5 - - 3 -  | 6 - - 4 - - 2 3  | 5 - - - - 3 5 -  |"
    "1' - - 6 - - 4 5 | 7 - - 5 - - 3 -  | 6 - - 4 2 - 7, - | 1 - - - - - . . ",
    "4 - - - 1 - - -  | 5 - - - 3 - - -  | 4 - - - 6, - 1 - | 3 - - - 1 - - -  |"
    "6, - - - 4 - - - | 5 - - - 7, - - - | 4 - - - 5, - 2 - | 3 - 5 - 3 - 1 - ")
Hearth = Part(
    "27               | 5                | 1                | 6                |"
    "27               | 5                | 1 4~             | 1               ",
    "4 - 3 4 6 - - -  | 5 - 4 5 2 - - -  | 3 - 2 3 5 - - -  | 3 - - 2 1 - - .  |"
    "4 - 3 4 6 - 1' - | 7 - 6 5 2 - 4 -  | 3 - - 5 4 - - 2  | 1 - - - - - . . ",
    "6, - - - 1 - 2 - | 7, - - - 5, - 7, - | 1 - - - 3 - 1 - | 1 - - - 6, - 3 - |"
    "6, - - - 4 - 3 - | 2 - - - 7, - 2 - | 5, - - - #5, - - - | 5, - 1 - 3 - 1 -")
# Above the clouds, where the fourth note is high.
Peak = Part(
    "1            | 1            | 2!           | 2!           |"
    "4            | 4            | 1            | 5            |"
    "1            | 1            | 2!           | 2!           |"
    "4            | 5            | 1            | 1           ",
    "3 - - - 5 -  | 1' - - - 7 - | 6 - - - #4 - | 2 - - - - -  |"
    "4 - - - 6 -  | 1' - - - 6 - | 5 - - - - -  | - - - - . .  |"
    "3 - - - 5 -  | 1' - - - 3' - | 2' - - - 1' - | 6 - - - #4 - |"
    "4 - - - 6 -  | 5 - - - 2 -  | 1 - - - - -  | - - - - . . ",
    "1 - - - - -  | 3 - - - 5 -  | #4 - - - - - | 6, - - - #4 - |"
    "6, - - - - - | 4 - - - - -  | 3 - - - 1 -  | 2 - 4 - 2 -  |"
    "1 - - - - -  | 3 - - - 5 -  | #4 - - - - - | 2 - - - - -  |"
    "1 - - - - -  | 7, - - - - - | 3 - - - - -  | 5 - 3 - 1 - ")
# Redstep's seventh note is low, and its chords heed that.
Clayey = {
    'call': '1 | 6 | 4 | 7 | 1 | 5 | 4 2 | 5', 'home': '1 | 6 | 4 | 7 | 1 | 6 | 4 7 | 1', 'rest': '1 | 4 | 1 | 4 7',
}

# How a player uses what is written. Patterns share a bar evenly: for chords 1 is the lowest note, V and A are strokes
# down and up, and C is all at once; for the bass the numbers count from the chord's own; for drums x is strong, o soft.
Voice = namedtuple('Voice', 'instrument does octave level pan pattern', defaults=('',))
Place = namedtuple('Place', 'key scale tempo swing beats parts voices form')

Major, LowSeventh = (0, 2, 4, 5, 7, 9, 11), (0, 2, 4, 5, 7, 9, 10)

Places = {
    # A wood by the sea: marimba and recorder over a guitar.
    'Fernshore': Place('D', Major, 96, 0.54, 4, {**Four, 'brook': Brook}, {
        'marimba': Voice('marimba', 'melody', 5, 0, 0.45),
        'recorder': Voice('recorder', 'melody', 5, -1, 0.58),
        'thirds': Voice('kalimba', 'thirds', 5, -8, 0.7),
        'clarinet': Voice('clarinet', 'answer', 4, -7, 0.3),
        'pluck': Voice('pizzicato', 'answer', 4, -5, 0.3),
        'guitar': Voice('guitar', 'chords', 3, -7, 0.66, '1 3 4 3 2 4 3 4'),
        'bass': Voice('bass', 'bass', 2, -7, 0.5, '1 - - . 5 - 1 -'),
        'shaker': Voice('drums', 'shaker', 0, -17, 0.62, '. . o . x . o . . . o . x . o o'),
        'block': Voice('drums', 'low block', 0, -17, 0.36, '. . . . . . x . . . . . o . . .'),
    }, (
        ('rest', 'recorder guitar pluck'),
        ('call', 'marimba guitar bass pluck'),
        ('home', 'marimba thirds guitar bass clarinet shaker'),
        ('brook', 'recorder guitar bass pluck shaker'),
        ('sky', 'recorder guitar bass clarinet shaker block'),
        ('rest', 'marimba guitar bass pluck shaker'),
        ('brook', 'marimba thirds guitar bass clarinet shaker block'),
        ('home', 'recorder thirds guitar bass clarinet shaker block'),
        ('rest', 'guitar pluck'),
    )),
    # Sand and palms: steel drum and ukulele, and a bass that skips.
    'Palmreach': Place('G', Major, 108, 0.5, 4, {**Four, 'sand': Sand, 'drift': Drift}, {
        'steel': Voice('steel drum', 'melody', 4, 0, 0.46),
        'ocarina': Voice('ocarina', 'melody', 4, -1, 0.58),
        'thirds': Voice('marimba', 'thirds', 4, -6, 0.7),
        'vibraphone': Voice('vibraphone', 'answer', 3, -8, 0.3),
        'pluck': Voice('pizzicato', 'answer', 3, -6, 0.3),
        'ukulele': Voice('ukulele', 'chords', 3, -8, 0.66, 'V . . A . A V A'),
        'bass': Voice('bass', 'bass', 2, -6, 0.5, '1 - - 5 - - 8 -'),
        'conga': Voice('drums', 'high conga', 0, -15, 0.4, '. . . o . . x . . . . o . . x x'),
        'lowConga': Voice('drums', 'low conga', 0, -15, 0.36, 'o . . . . . . . x . . . . . . .'),
        'shaker': Voice('drums', 'maracas', 0, -19, 0.64, 'x . o . x . o . x . o . x . o o'),
    }, (
        ('rest', 'steel ukulele pluck shaker'),
        ('call', 'steel ukulele bass pluck shaker'),
        ('home', 'steel thirds ukulele bass vibraphone shaker conga'),
        ('drift', 'ocarina ukulele bass vibraphone shaker'),
        ('sand', 'ocarina ukulele bass pluck shaker conga lowConga'),
        ('rest', 'ocarina ukulele pluck shaker'),
        ('drift', 'steel thirds ukulele bass pluck shaker conga'),
        ('sky', 'ocarina thirds bass vibraphone ukulele conga'),
        ('home', 'steel thirds ukulele bass pluck shaker conga lowConga'),
        ('rest', 'ukulele pluck'),
    )),
    # Red terraces in autumn: a dance for mandolin, clarinet and a hand drum.
    'Redstep': Place('A', LowSeventh, 108, 0.5, 4, {
        **{name: Four[name]._replace(chords=chords) for name, chords in Clayey.items()}, 'clay': Clay, 'dusk': Dusk,
    }, {
        'mandolin': Voice('mandolin', 'melody', 4, 0, 0.44),
        'clarinet': Voice('clarinet', 'melody', 4, -1, 0.58),
        'thirds': Voice('dulcimer', 'thirds', 4, -8, 0.7),
        'bassoon': Voice('bassoon', 'answer', 3, -6, 0.32),
        'cello': Voice('cello', 'answer', 3, -7, 0.32),
        'guitar': Voice('guitar', 'chords', 3, -7, 0.68, '1 . V . 2 . V A'),
        'bass': Voice('bass', 'bass', 2, -7, 0.5, '1 - . . 5 - . 5'),
        'drum': Voice('drums', 'low bongo', 0, -15, 0.42, 'x . . . . . o . x . . o . . o .'),
        'highDrum': Voice('drums', 'high bongo', 0, -18, 0.46, '. . . . x . . . . . . . x . . o'),
        'tambourine': Voice('drums', 'tambourine', 0, -22, 0.64, '. . . . o . . . . . . . o . . .'),
    }, (
        ('rest', 'clarinet guitar bassoon drum'),
        ('call', 'mandolin guitar bass bassoon drum'),
        ('clay', 'clarinet guitar bass cello drum highDrum'),
        ('home', 'mandolin thirds guitar bass cello drum highDrum tambourine'),
        ('dusk', 'clarinet thirds guitar bass cello'),
        ('rest', 'mandolin guitar bassoon drum'),
        ('clay', 'mandolin thirds guitar bass bassoon drum highDrum tambourine'),
        ('home', 'clarinet thirds guitar bass bassoon drum highDrum tambourine'),
        ('rest', 'guitar cello'),
    )),
    # Cliffs and snow: a slow waltz with much air, for flute and harp.
    'Tallwind': Place('D', Major, 126, 0.5, 3, {**Three, 'peak': Peak}, {
        'flute': Voice('flute', 'melody', 5, 0, 0.55),
        'celesta': Voice('celesta', 'melody', 5, -2, 0.42),
        'horn': Voice('horn', 'answer', 4, -8, 0.34),
        'cello': Voice('cello', 'answer', 4, -6, 0.34),
        'harp': Voice('harp', 'chords', 3, -6, 0.66, '1 2 3 4 3 2'),
        'strings': Voice('strings', 'chords', 3, -12, 0.5, 'C - - - - -'),
        'bass': Voice('bass', 'bass', 2, -8, 0.5, '1 - - - - -'),
        'walk': Voice('bass', 'bass', 2, -8, 0.5, '1 - - - 5 -'),
        'triangle': Voice('drums', 'triangle', 0, -23, 0.62, 'o . . . . . . . . . . .'),
        'shaker': Voice('drums', 'cabasa', 0, -21, 0.4, '. . . . x . . . o . . .'),
    }, (
        ('rest', 'flute harp horn'),
        ('call', 'celesta harp bass cello'),
        ('peak', 'flute harp strings bass horn'),
        ('sky', 'flute harp strings walk horn shaker'),
        ('rest', 'celesta harp cello'),
        ('peak', 'celesta harp strings walk cello shaker triangle'),
        ('home', 'flute harp strings walk cello shaker triangle'),
        ('rest', 'harp horn'),
    )),
    # Home at lantern light: clarinet and accordion, and everybody sways.
    'LanternCove': Place('A', Major, 88, 0.62, 4, {**Four, 'hearth': Hearth}, {
        'clarinet': Voice('clarinet', 'melody', 4, 0, 0.46),
        'vibraphone': Voice('vibraphone', 'melody', 4, -1, 0.56),
        'thirds': Voice('accordion', 'thirds', 4, -10, 0.7),
        'accordion': Voice('accordion', 'answer', 3, -9, 0.7),
        'pluck': Voice('pizzicato', 'answer', 3, -6, 0.32),
        'guitar': Voice('guitar', 'chords', 3, -7, 0.34, '. . V . . . V A'),
        'picked': Voice('guitar', 'chords', 3, -7, 0.34, '1 3 4 3 2 4 3 4'),
        'bass': Voice('bass', 'bass', 2, -6, 0.5, '1 - - . 5 - - .'),
        'brush': Voice('drums', 'cabasa', 0, -18, 0.62, '. . o x . . o x'),
        'block': Voice('drums', 'high block', 0, -22, 0.4, '. . . . . . . o'),
    }, (
        ('rest', 'vibraphone picked pluck'),
        ('call', 'clarinet guitar bass pluck'),
        ('home', 'clarinet guitar bass accordion brush'),
        ('hearth', 'vibraphone guitar bass accordion brush'),
        ('sky', 'vibraphone picked bass accordion brush'),
        ('rest', 'clarinet picked pluck'),
        ('hearth', 'clarinet thirds guitar bass pluck brush block'),
        ('home', 'vibraphone thirds guitar bass pluck brush block'),
        ('rest', 'picked accordion'),
    )),
}

# Seconds from the start of a note until it speaks.
Slowness = {'cello': 0.07, 'strings': 0.12, 'flute': 0.03, 'accordion': 0.02, 'clarinet': 0.02, 'horn': 0.02}
Blown = {'recorder', 'clarinet', 'ocarina', 'bassoon', 'cello', 'flute', 'horn', 'strings', 'accordion', 'oboe'}

Sung = namedtuple('Sung', 'start length key')    # in bars


def written(text):
    """Yields start and length in bars of each sign, with what is held."""
    entries = []
    for bar, signs in enumerate(text.split('|')):
        signs = signs.split()
        for i, sign in enumerate(signs):
            if sign == '-' and entries:
                entries[-1][1] += 1 / len(signs)
            else:
                entries.append([bar + i / len(signs), 1 / len(signs), sign])
    return [entry for entry in entries if entry[2] not in '.-']


class Band:
    """Knows the key."""

    def __init__(self, place):
        self.place = place
        self.key = 'C C#D D#E F F#G G#A A#B '.index(place.key.ljust(2)) // 2

    def step(self, number, octave):
        """The number-th note of the scale, from 0."""
        return 12 * (octave + 1) + self.key + 12 * (number // 7) + self.place.scale[number % 7]

    def line(self, text, octave):
        for start, length, sign in written(text):
            sharp, number, marks = re.fullmatch(r"(#?)([1-7])([',]*)", sign).groups()
            key = self.step(int(number) - 1, octave + marks.count("'") - marks.count(',')) + len(sharp)
            yield Sung(start, length, key)

    def chords(self, text):
        """Start, length, pitch classes from the root, and the one in the bass."""
        for start, length, sign in written(text):
            root, seventh, colour, low = re.fullmatch(r'([1-7])(7?)([!~]?)(?:/([1-7]))?', sign).groups()
            notes = [self.step(int(root) - 1 + i, 0) % 12 for i in ((0, 2, 4, 6) if seventh else (0, 2, 4))]
            notes[1] = (notes[1] + {'!': 1, '~': -1, '': 0}[colour]) % 12
            yield start, length, notes, self.step(int(low or root) - 1, 0) % 12

    def chord_at(self, part, time):
        return [chord for chord in self.chords(part.chords) if chord[0] <= time + 1e-6][-1]

    def sing(self, voice, part):
        """The notes of one voice in one part, in bars, with the strength that a pattern asks for."""
        bars = part.chords.count('|') + 1
        if voice.does in ('melody', 'answer'):
            return [(note, 1) for note in self.line(getattr(part, voice.does), voice.octave)]
        if voice.does == 'thirds':    # the nearest note of the chord that leaves the melody room
            found = []
            for note in self.line(part.melody, voice.octave):
                notes = self.chord_at(part, note.start)[2]
                notes = notes[1:3] if len(notes) == 4 else notes    # a seventh and its root are others' business
                low = next(key for key in range(note.key - 3, 0, -1) if key % 12 in notes)
                if note.length > 0.13:
                    found.append((note._replace(key=low), 1))
            return found
        if voice.does == 'bass':
            return [entry for bar in range(bars) for entry in self.bass(voice, part, bar)]
        if voice.does == 'chords':
            return [entry for bar in range(bars) for entry in self.accompany(voice, part, bar)]
        return [(Sung(bar + start, 0.05, Drums[voice.does]), 1 if sign == 'x' else 0.65)
                for bar in range(bars) for start, _, sign in written(voice.pattern)]

    def bass(self, voice, part, bar):
        lowest = 12 * (voice.octave + 1) + 4    # a double bass has no lower E
        for start, length, sign in written(voice.pattern):
            chord = self.chord_at(part, bar + start)
            fresh = abs(chord[0] - bar - start) < 1e-6
            tone = chord[3] if sign in '18' or fresh else chord[2][2]
            key = lowest + (tone - lowest) % 12
            key += 12 if sign == '8' and key < lowest + 7 else 0
            yield Sung(bar + start, length, key), 1 if start == 0 else 0.85

    def accompany(self, voice, part, bar):
        """Each chord lies as near to the last as it can: within the same octave or so."""
        lowest = 12 * (voice.octave + 1) + 9
        for start, length, sign in written(voice.pattern):
            since, lasts, notes, _ = self.chord_at(part, bar + start)
            if (notes[0] - notes[-1]) % 12 == 1:
                notes = notes[1:]    # the bass has the root, and half a tone would rub
            keys = [key for key in range(lowest, lowest + 17) if key % 12 in notes][:5]
            left = since + lasts - bar - start
            if sign.isdigit():
                key = keys[min(int(sign), len(keys)) - 1]
                yield Sung(bar + start, min(max(length, 0.4), left), key), 1 if start == 0 else 0.8
                continue
            strokes = keys[:4] if sign in 'VC' else keys[:0:-1][:3]
            for i, key in enumerate(strokes):
                delay = 0 if sign == 'C' else i * 0.006
                lasting = length if sign == 'C' else min(0.22, left)
                yield Sung(bar + start + delay, lasting, key), 0.9 if sign == 'V' else 0.65

    def perform(self, name):
        """All notes of one voice in seconds, as people play: nearly together, and with a breath to every phrase."""
        place, voice = self.place, self.place.voices[name]
        chance = random.Random(name)
        bar_length = 60 / place.tempo * place.beats
        notes, first = [], 0
        for part_name, present in place.form:
            part = place.parts[part_name]
            bars = part.chords.count('|') + 1
            if name in present.split():
                for note, stress in self.sing(voice, part):
                    beat = (note.start * place.beats) % 1
                    swung = beat * 2 * place.swing if beat <= 0.5 else 1 - (1 - beat) * 2 * (1 - place.swing)
                    at = (first + note.start + (swung - beat) / place.beats) * bar_length
                    phrase = (note.start % 4) / 4
                    strength = 0.5 + 0.1 * numpy.sin(numpy.pi * phrase) + (0.06 if beat < 0.01 else 0)
                    length = note.length * bar_length
                    length -= 0.03 if voice.instrument in Blown else 0
                    at += chance.gauss(0.012, 0.006) - Slowness.get(voice.instrument, 0)
                    notes.append(Note(at, length, note.key, strength * stress * chance.uniform(0.9, 1.08)))
            first += bars
        return notes, first * bar_length


def record(place, name):
    """One voice alone. What rings on at the end is heard at the start, so it goes round without a seam."""
    voice = place.voices[name]
    notes, length = Band(place).perform(name)
    early, ringing = 0.5, 5
    notes = [note._replace(at=note.at + early) for note in notes]
    sound = play([Player(voice.instrument, notes, 0.8, voice.pan, 0.35)], early + length + ringing)
    loud = loudness(sound)
    heard = loud[loud > loud.max() - 20]
    sound *= 10 ** ((voice.level - 24 - mean(heard)) / 20)

    count, start = int(length * Rate), int(early * Rate)
    loop = sound[start:start + count].copy()
    tail = sound[start + count:]
    loop[:len(tail)] += tail
    loop[-start:] += sound[:start]
    return loop


def mean(decibels):
    return 10 * numpy.log10(numpy.mean(10 ** (decibels / 10)))


def make(name):
    sound = sum(record(Places[name], voice) for voice in Places[name].voices)
    sound *= 10 ** ((-18 - mean(loudness(sound))) / 20)
    save('Music' + name, soft(sound))


def check(name):
    place = Places[name]
    band = Band(place)
    strong = 1 if place.beats == 3 else 0.5    # there, notes of the chord must stand
    for part_name in sorted({name for name, _ in place.form}):
        part = place.parts[part_name]
        lines = {does: list(band.line(getattr(part, does), 4)) for does in ('melody', 'answer')}
        for does, notes in lines.items():
            text = getattr(part, does)
            assert text.count('|') == part.chords.count('|'), (name, part_name, does)
            for note in notes:
                if note.start % strong > 0.01:
                    continue
                tones = {key % 12 for key in band.chord_at(part, note.start)[2]}
                rubs = [tone for tone in tones if (note.key - tone) % 12 in (1, 11)]
                if note.key % 12 not in tones and rubs:
                    print(f'{name} {part_name} bar {note.start + 1:.2f}: the {does} rubs with the chord')
        low = list(band.line(part.answer, 3))
        before = None
        for step in range((part.chords.count('|') + 1) * 2 * place.beats):
            time = step / 2 / place.beats
            both = [next((n for n in notes if n.start <= time + 1e-6 < n.start + n.length - 1e-6), None)
                    for notes in (lines['melody'], low)]
            if None in both:
                before = None
                continue
            gap = (both[0].key - both[1].key) % 12
            if gap in (1, 11) and time % strong < 0.01:
                print(f'{name} {part_name} bar {time + 1:.2f}: melody and answer are {gap} apart')
            hasMoved = before and before[0].key != both[0].key and before[1].key != both[1].key
            if hasMoved and gap in (0, 7) and (before[0].key - before[1].key) % 12 == gap:
                print(f'{name} {part_name} bar {time + 1:.2f}: melody and answer run in parallel, {gap} apart')
            before = both


if __name__ == '__main__':
    names = [name for name in sys.argv[1:] if name != '--check'] or Places
    for name in names:
        check(name) if '--check' in sys.argv else make(name)
