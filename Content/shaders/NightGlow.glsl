// What still glows by night, and the mist that takes the colours out of the dark. A lamp drives both away and has a bright rim itself.
uniform vec4 _Beam = vec4(0, 0, 0.001, 0.001);

#pass
vec4 Shade()
{
    float r = length((uv - _Beam.xy) / _Beam.zw);
    vec4 c = texture(_MainTex, uv) * smoothstep(0.9, 1.12, r);
    float rim = smoothstep(0.84, 0.93, r) * (1 - smoothstep(0.93, 1.02, r));
    c.rgb += vec3(1, 0.72, 0.38) * (0.1 * (1 - smoothstep(0.8, 1.1, r)) + 0.12 * rim);
    return c * color;
}
