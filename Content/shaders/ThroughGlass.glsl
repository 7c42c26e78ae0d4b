// Only what lies behind a round glass is seen, and a little brighter.
uniform vec4 _Beam = vec4(0, 0, 0.001, 0.001);

#pass
vec4 Shade()
{
    vec4 c = texture(_MainTex, uv) * color * (1 - smoothstep(0.94, 1.0, length((uv - _Beam.xy) / _Beam.zw)));
    return vec4(min(c.rgb * 1.2, vec3(c.a)), c.a);
}
