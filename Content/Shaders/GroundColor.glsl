// The colours of an island's ground: its material names them.
uniform vec4 _Turf, _TurfLight, _Path, _PathLight, _Sand, _SandLight, _Rock, _RockLight;
#ifdef UPLAND
uniform vec4 _High, _HighLight, _HighFrom;    // other grass grows above this height
#endif
#ifdef SNOW
uniform vec4 _Snow, _SnowLight, _SnowFrom;    // it lies above this height
#endif
#ifdef PAVED
uniform vec4 _Stone, _StoneLight;
#endif

// Broad patches; looked up at vertices.
vec3 TurfPatches(vec3 place) {
    vec2 p = place.xz;
    float a = textureLod(uNoise, p / 70.0, 0.0).r, b = textureLod(uNoise, p / 44.0 + 0.3, 0.0).g;
    vec3 c = mix(Linear(_Turf.rgb), Linear(_TurfLight.rgb), Ramp(0.15, 0.85, a));
#ifdef UPLAND
    vec3 high = mix(Linear(_High.rgb), Linear(_HighLight.rgb), Ramp(0.15, 0.85, a));
    c = mix(c, high, Ramp(-0.3, 0.3, place.y - _HighFrom.x));
#endif
#ifdef SNOW
    vec3 snow = mix(Linear(_Snow.rgb), Linear(_SnowLight.rgb), Ramp(0.25, 0.75, a));
    c = mix(c, snow, Ramp(-0.6, 0.6, place.y - _SnowFrom.x));
#endif
    return c * mix(vec3(1.0), vec3(1.10, 1.07, 0.97), Ramp(0.55, 0.70, b));
}
