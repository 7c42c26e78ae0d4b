// A faded photograph: its own colours, as far as they are left, over one brown.
uniform float _Saturate = 1;
uniform float _Intensity = 1;
uniform vec4 _SepiaCol = vec4(1, 0.85, 0.65, 1);

#pass
vec4 Shade()
{
    vec4 c = texture(_MainTex, uv);
    vec3 faded = dot(c.rgb, vec3(0.299, 0.587, 0.114)) * _SepiaCol.rgb;
    return vec4(min(mix(faded, c.rgb, _Saturate) * _Intensity, vec3(c.a)), c.a) * color;
}
