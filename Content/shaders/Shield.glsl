// Two scrolling layers of light that fade towards the rim.
uniform sampler2D _MainTex1;
uniform sampler2D _MainTex2;
uniform vec4 _MainTex1Offset = vec4(0, 0, 0, 0);
uniform vec4 _MainTex2Offset = vec4(0, 0, 0, 0);

#pass
vec4 Shade()
{
    vec4 c = texture(_MainTex1, fract(uv + _MainTex1Offset.xy)) + texture(_MainTex2, fract(uv + _MainTex2Offset.xy));
    return vec4(c.rgb, 0) * color * smoothstep(1.0, 0.3, length(uv * 2.0 - 1.0));
}
