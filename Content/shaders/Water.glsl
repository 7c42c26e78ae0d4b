// Ground with water in it. What has the water's colours is lit by waves, out of two normal maps that blend; all else stays as it was drawn.
uniform sampler2D _NormalMap1;
uniform sampler2D _NormalMap2;
uniform vec4 _NormalMap1Offset = vec4(0, 0, 0, 0);
uniform float _NormalsBlend = 0;

#pass
vec4 Shade()
{
    vec4 c = texture(_MainTex, uv);
    float water = smoothstep(0.3, 0.46, c.b - c.r) * smoothstep(0.02, 0.12, c.g - c.r);
    if (water <= 0.0) return c * color;
    vec2 a = texture(_NormalMap1, uv2 + _NormalMap1Offset.xy).xy;
    vec2 b = texture(_NormalMap2, uv2 + _NormalMap1Offset.xy).xy;
    vec2 slope = mix(a, b, _NormalsBlend) * 2.0 - 1.0;
    float lit = dot(slope, vec2(0.55, 0.83));
    c.rgb += water * (vec3(0.05, 0.11, 0.12) * lit + vec3(0.75, 0.85, 0.8) * smoothstep(0.42, 0.62, lit) * 0.55);
    return c * color;
}
