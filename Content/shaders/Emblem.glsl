// An emblem in enamel: two colours in a pattern, lit like the shield's grey, inside its gilt rim. All three lie in one texture.
uniform vec4 _SpritesOffset = vec4(0, 0, 0, 0);  // from the shield to its mask, and to the pattern
uniform vec4 _Color1 = vec4(1, 0, 0, 1);
uniform vec4 _Color2 = vec4(1, 1, 0, 1);

// The colours are as loud as can be; glass over metal is deeper and a little dull.
vec3 Enamel(vec3 c)
{
    vec3 toned = mix(vec3(dot(c, vec3(0.3, 0.59, 0.11))), c, 0.7) * 0.86 + 0.07;
    return toned * vec3(1, 0.86, 1);
}

#pass
vec4 Shade()
{
    vec4 shield = texture(_MainTex, uv);
    float inside = texture(_MainTex, uv + _SpritesOffset.xy).r;
    vec3 fill = mix(Enamel(_Color1.rgb), Enamel(_Color2.rgb), texture(_MainTex, uv + _SpritesOffset.zw).r);
    float light = shield.r;
    vec3 lit = fill * min(light * 1.35, 1.0) + max(light - 0.74, 0.0) * 1.3;
    return vec4(mix(shield.rgb, min(lit, vec3(1)) * shield.a, inside), shield.a) * color;
}
