using System.Text;
using Raylib_cs;

namespace Engine;

/// <summary>A shader's pass as GLSL programs: one that draws freely, and one that fades by a mask, made when first needed.</summary>
internal sealed unsafe class DesktopShader(ShaderPass pass)
{
    private const int VertexStage = 0x8B31, FragmentStage = 0x8B30;

    private const string VertexText = """
        #version 330
        layout(location = 0) in vec3 _position;
        layout(location = 1) in vec4 _tint;
        layout(location = 2) in vec2 _uv;
        layout(location = 3) in vec2 _uv2;
        uniform mat4 _View;
        out vec4 color;
        out vec2 uv;
        out vec2 uv2;
        void main()
        {
            color = vec4(_tint.rgb * _tint.a, _tint.a);
            uv = _uv;
            uv2 = _uv2;
            gl_Position = _View * vec4(_position, 1);
        }
        """;

    private const string Given = """
        in vec4 color;
        in vec2 uv;
        in vec2 uv2;
        out vec4 _result;
        uniform sampler2D _MainTex;
        uniform vec2 _MainTexSize;
        uniform float _Time;
        uniform sampler2D _Mask;
        uniform vec4 _MaskArea;
        #line 1

        """;

    private const string End = """

        void main()
        {
            _result = Shade();
        #ifdef MASKED
            _result *= texture(_Mask, (gl_FragCoord.xy - _MaskArea.xy) / _MaskArea.zw).a;
        #endif
        }
        """;

    internal sealed class Linked
    {
        internal readonly uint Id;
        internal readonly int View, Time, MainTextureSize, Mask, MaskArea;
        internal readonly (int Location, ShaderProperty Property)[] Properties;
        internal int ViewNumber;

        internal Linked(uint id, IEnumerable<ShaderProperty> properties)
        {
            Id = id;
            (View, Time, MainTextureSize, Mask, MaskArea) = (Find("_View"), Find("_Time"), Find("_MainTexSize"), Find("_Mask"), Find("_MaskArea"));
            Properties = [.. properties.Select(p => (Find(p.Name), p)).Where(p => p.Item1 >= 0)];
        }

        private int Find(string name)
        {
            fixed (byte* text = Encoding.ASCII.GetBytes(name + '\0')) return Rlgl.GetLocationUniform(Id, (sbyte*)text);
        }
    }

    private readonly Linked?[] programs = new Linked?[2];
    private readonly bool[] tried = new bool[2];

    internal Linked? Program(bool masked)
    {
        var which = masked ? 1 : 0;
        if (tried[which]) return programs[which];
        tried[which] = true;
        using var messages = RaylibLog.Collect();
        var (vertex, fragment) = (Compile(VertexText, VertexStage), Compile($"#version 330\n{(masked ? "#define MASKED\n" : "")}{Given}{pass.Text}{End}", FragmentStage));
        var id = vertex == 0 || fragment == 0 ? 0 : Rlgl.LoadShaderProgram(vertex, fragment);
        if (id != 0) return programs[which] = new Linked(id, pass.Properties);
        Log.Error($"The shader {pass.Name} has errors: {messages}");
        return null;
    }

    private static uint Compile(string text, int stage)
    {
        fixed (byte* bytes = Encoding.UTF8.GetBytes(text + '\0')) return Rlgl.CompileShader((sbyte*)bytes, stage);
    }
}
