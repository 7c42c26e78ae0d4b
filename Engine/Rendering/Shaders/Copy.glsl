#pass replace
vec4 Shade() { return texture(_MainTex, uv); }
