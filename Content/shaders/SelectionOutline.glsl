// The mark around a chosen object: its silhouette, softened along one axis and along the other; what spills over the edge is the outline.
uniform float _Step = 1;

vec4 Soften(vec2 axis)
{
    vec2 by = axis * _Step / _MainTexSize;
    vec4 sum = texture(_MainTex, uv) * 0.227;
    sum += (texture(_MainTex, uv + by * 1.385) + texture(_MainTex, uv - by * 1.385)) * 0.3162;
    return sum + (texture(_MainTex, uv + by * 3.231) + texture(_MainTex, uv - by * 3.231)) * 0.0703;
}

#pass replace
vec4 Shade() { return vec4(texture(_MainTex, uv).a); }

#pass replace
vec4 Shade() { return Soften(vec2(1, 0)); }

#pass replace
vec4 Shade() { return Soften(vec2(0, 1)); }

#pass replace
uniform sampler2D _Soft;
uniform vec4 _OutlineCol = vec4(1, 1, 1, 1);
uniform vec4 _FillCol = vec4(1, 1, 1, 0);
uniform float _Solid = 0;
vec4 Shade()
{
    float inside = texture(_MainTex, uv).a;
    float spill = texture(_Soft, uv).a;
    float line = mix(min(spill * 2.2, 1), smoothstep(0.04, 0.12, spill), _Solid) * (1 - inside) * _OutlineCol.a;
    float fill = inside * _FillCol.a;
    return vec4(_OutlineCol.rgb * line + _FillCol.rgb * fill, line + fill);
}
