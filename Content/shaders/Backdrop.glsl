// What lies behind a window: softened along one axis, then along the other, richer in colour and under a plum veil.

vec4 Soften(vec2 axis)
{
    vec2 by = axis / _MainTexSize;
    vec4 sum = texture(_MainTex, uv) * 0.227;
    sum += (texture(_MainTex, uv + by * 1.385) + texture(_MainTex, uv - by * 1.385)) * 0.3162;
    return sum + (texture(_MainTex, uv + by * 3.231) + texture(_MainTex, uv - by * 3.231)) * 0.0703;
}

#pass replace
vec4 Shade() { return Soften(vec2(1, 0)); }

#pass replace
vec4 Shade()
{
    vec3 c = Soften(vec2(0, 1)).rgb;
    c = mix(vec3(dot(c, vec3(0.299, 0.587, 0.114))), c, 1.25);
    float away = smoothstep(0.1, 1.15, length((uv - 0.5) * vec2(1.35, 1.2)));
    vec4 veil = mix(vec4(0.41, 0.19, 0.59, 0.5), vec4(0.165, 0.055, 0.28, 0.86), away);
    return vec4(mix(c, veil.rgb, veil.a), 1);
}
