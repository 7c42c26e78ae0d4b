// Of lamps and sun, night leaves what the beam of a lamp meets.
uniform vec4 _Beam = vec4(0, 0, 0.001, 0.001);

#pass screen
vec4 Shade() { return texture(_MainTex, uv) * color * (1 - smoothstep(0.9, 1.12, length((uv - _Beam.xy) / _Beam.zw))); }
