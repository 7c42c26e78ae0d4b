// By night a room is multiplied with its dark, but for the beam of a lamp: warm inside, with a little light around it.
uniform vec4 _Beam = vec4(0, 0, 0.001, 0.001);  // its middle and how far it reaches, in the texture's coordinates

#pass multiply
vec4 Shade()
{
    float r = length((uv - _Beam.xy) / _Beam.zw);
    vec3 warm = mix(vec3(1), vec3(1, 0.9, 0.74), smoothstep(0.1, 0.7, r));
    warm = mix(warm, vec3(0.88, 0.64, 0.41), smoothstep(0.7, 1.1, r));
    vec3 spill = vec3(1, 0.72, 0.44) * 0.28 * (1 - smoothstep(0.95, 2.2, r));
    return vec4(mix(texture(_MainTex, uv).rgb + spill, warm, 1 - smoothstep(0.9, 1.12, r)), 1) * color;
}
