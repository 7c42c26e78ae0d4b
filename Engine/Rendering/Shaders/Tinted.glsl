#pass
uniform vec4 _TintColor = vec4(1, 1, 1, 1);

vec4 Shade()
{
    vec4 c = texture(_MainTex, uv) * color;
    return vec4(c.rgb * _TintColor.rgb, c.a) * _TintColor.a;
}
