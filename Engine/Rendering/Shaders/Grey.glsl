#pass
uniform float _Amount = 1;

vec4 Shade()
{
    vec4 c = texture(_MainTex, uv);
    float grey = dot(c.rgb, vec3(0.299, 0.587, 0.114));
    return vec4(mix(c.rgb, vec3(grey), _Amount), c.a) * color;
}
