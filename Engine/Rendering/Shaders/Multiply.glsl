#pass multiply
vec4 Shade() { return texture(_MainTex, uv) * color; }
