/*
 * Builds the GLSL programs for one shader pass by setting the pass's own text, which supplies
 * Shade(), between a fixed head and a fixed main. Program compiles the plain or the masked variant
 * at its first request and hands out the same result from then on. Linked keeps the uniform
 * locations, which DesktopGraphics.Draw uses to set the values.
 */
using Silk.NET.OpenGL;

namespace Engine;

/// <summary>A shader's pass as GLSL programs: one that draws freely, and one that fades by a mask, made when first needed.</summary>
internal sealed class DesktopShader(GL gl, ShaderPass pass)
{
    /// <summary>
    /// The locations match the attributes in DesktopGraphics.CreateBuffer. Colours leave here
    /// premultiplied, as the blend factors expect.
    /// </summary>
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

    /// <summary>
    /// The line directive makes compile errors count from the pass's own first line. The blank line
    /// at the end keeps that text off the directive's line.
    /// </summary>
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
        /// <summary>
        /// The view number last sent to this program; written by DesktopGraphics.Draw.
        /// </summary>
        internal int ViewNumber;

        internal Linked(GL gl, uint id, IEnumerable<ShaderProperty> properties)
        {
            Id = id;
            (View, Time, MainTextureSize, Mask, MaskArea) = (Find("_View"), Find("_Time"), Find("_MainTexSize"), Find("_Mask"), Find("_MaskArea"));
            // A uniform that the linked program does not use has location -1; such properties are
            // dropped, so Draw spends no texture slot on them.
            Properties = [.. properties.Select(p => (Find(p.Name), p)).Where(p => p.Item1 >= 0)];

            int Find(string name) => gl.GetUniformLocation(id, name);
        }
    }

    private readonly Linked?[] programs = new Linked?[2];
    /// <summary>
    /// Remembers failures too, so a broken shader is compiled and logged once per variant and not
    /// at each batch.
    /// </summary>
    private readonly bool[] tried = new bool[2];

    internal Linked? Program(bool masked)
    {
        var which = masked ? 1 : 0;
        if (tried[which]) return programs[which];
        tried[which] = true;
        var (vertex, fragment) = (gl.CreateShader(ShaderType.VertexShader), gl.CreateShader(ShaderType.FragmentShader));
        var id = gl.CreateProgram();
        var errors = Compile(vertex, VertexText) + Compile(fragment, $"#version 330\n{(masked ? "#define MASKED\n" : "")}{Given}{pass.Text}{End}");
        if (errors == "")
        {
            gl.AttachShader(id, vertex);
            gl.AttachShader(id, fragment);
            gl.LinkProgram(id);
            if (gl.GetProgram(id, ProgramPropertyARB.LinkStatus) == 0) errors = gl.GetProgramInfoLog(id);
        }
        // After linking, the program no longer needs the shader objects; attached ones are freed
        // along with it.
        gl.DeleteShader(vertex);
        gl.DeleteShader(fragment);
        if (errors == "") return programs[which] = new Linked(gl, id, pass.Properties);
        gl.DeleteProgram(id);
        Log.Error($"The shader {pass.Name} has errors: {errors.TrimEnd()}");
        return null;
    }

    private string Compile(uint shader, string text)
    {
        gl.ShaderSource(shader, text);
        gl.CompileShader(shader);
        // An empty text means success to the caller, so a failure without a log still has to say
        // something.
        return gl.GetShader(shader, ShaderParameterName.CompileStatus) != 0 ? "" : gl.GetShaderInfoLog(shader) is { Length: > 0 } log ? log : "no reason was given";
    }
}
