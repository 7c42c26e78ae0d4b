// The shape of a picture in one colour.
#pass
vec4 Shade() { return color * texture(_MainTex, uv).a; }
