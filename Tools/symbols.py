#!/usr/bin/python3
"""Makes the interface symbols: white 128 x 128 pictures, to be tinted where they are used.

    apt-get install librsvg2-bin
    npm install --ignore-scripts @phosphor-icons/core@2.1.1
    Tools/symbols.py node_modules/@phosphor-icons/core/assets Content/Interface/Symbols
"""
import os
import subprocess
import sys

Fatten = {'bold': 16, 'light': 4, 'fill': 3}    # round line all around, in 1/256 of the picture: matches the typeface

Symbols = {
    'Close': 'bold/x', 'Plus': 'bold/plus', 'Check': 'fill/check-fat', 'Lock': 'fill/lock-key',
    'Arrow': 'fill/arrow-fat-right', 'Question': 'bold/question-mark',
    'Crew': 'fill/users-three', 'Cards': 'fill/cards-three', 'Map': 'fill/map-trifold', 'Shop': 'fill/storefront',
    'TownHall': 'fill/scroll', 'Settings': 'fill/gear-six', 'Rucksack': 'fill/backpack', 'Warehouse': 'fill/warehouse',
    'Here': 'fill/map-pin', 'Ship': 'fill/sailboat', 'Home': 'fill/house',
    'Hand': 'fill/hand-pointing', 'HandLine': 'light/hand-pointing',
    'Energy': 'fill/lightning', 'Clock': 'fill/clock', 'Star': 'fill/star', 'Film': 'fill/play',
    'Build': 'fill/hammer', 'Cook': 'fill/cooking-pot',
    'Perk': 'fill/sparkle', 'Building': 'fill/house-line', 'Meal': 'fill/bowl-food',
    'Sound': 'fill/speaker-high', 'Vibration': 'fill/vibrate', 'Picture': 'fill/image',
}

assets, folder = sys.argv[1:]
os.makedirs(folder, exist_ok=True)
for name, source in Symbols.items():
    style = source.split('/')[0]
    svg = open(f'{assets}/{source}-{style}.svg', encoding='utf-8').read()
    pen = f'<svg stroke="white" stroke-width="{Fatten[style]}" stroke-linejoin="round" stroke-linecap="round" '
    svg = svg.replace('<svg ', pen, 1).replace('currentColor', 'white').replace('viewBox="0 0 256 256"', 'viewBox="2 2 252 252"')
    subprocess.run(['rsvg-convert', '-w', '128', '-h', '128', '-o', f'{folder}/{name}.png'], input=svg.encode(), check=True)
print(len(Symbols), 'symbols')
