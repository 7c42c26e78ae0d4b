using System.Numerics;

namespace Engine;

/// <summary>Vertices and triangles that grow; kept and filled again rather than made anew.</summary>
public sealed class Geometry
{
    private Vertex[] vertices = new Vertex[4];
    private ushort[] indices = new ushort[6];

    public int VertexCount { get; private set; }
    public int IndexCount { get; private set; }
    public Span<Vertex> Vertices => vertices.AsSpan(0, VertexCount);
    public Span<ushort> Indices => indices.AsSpan(0, IndexCount);

    /// <summary>The triangles from <c>FirstIndex</c> on have the renderer's material of that number.</summary>
    internal List<(int FirstIndex, int Material)> Parts { get; } = [];

    public void Clear()
    {
        VertexCount = IndexCount = 0;
        Parts.Clear();
    }

    /// <summary>Has the triangles added from now on drawn with another of the renderer's materials; the first is 0.</summary>
    public void UseMaterial(int index) => Parts.Add((IndexCount, index));

    /// <summary>The box around all vertices.</summary>
    public Bounds MeasureBounds()
    {
        if (VertexCount == 0) return default;
        var (min, max) = (vertices[0].Position, vertices[0].Position);
        for (var i = 1; i < VertexCount; i++)
            (min, max) = (Vector3.Min(min, vertices[i].Position), Vector3.Max(max, vertices[i].Position));
        return Bounds.FromCorners(min, max);
    }

    /// <summary>Makes room for more vertices and indices at once, to be filled by the caller.</summary>
    internal (int Vertex, int Index) Grow(int moreVertices, int moreIndices)
    {
        var at = (VertexCount, IndexCount);
        if ((VertexCount += moreVertices) > vertices.Length) Array.Resize(ref vertices, Math.Max(vertices.Length * 2, VertexCount));
        if ((IndexCount += moreIndices) > indices.Length) Array.Resize(ref indices, Math.Max(indices.Length * 2, IndexCount));
        return at;
    }

    /// <summary>Adds a vertex and returns its number.</summary>
    public int Add(Vector3 position, Vector2 uv, uint color, Vector2 uv2 = default)
    {
        if (VertexCount == vertices.Length) Array.Resize(ref vertices, VertexCount * 2);
        vertices[VertexCount] = new Vertex(position, color, uv, uv2);
        return VertexCount++;
    }

    public void AddTriangle(int a, int b, int c)
    {
        if (IndexCount + 3 > indices.Length) Array.Resize(ref indices, Math.Max(indices.Length * 2, IndexCount + 3));
        indices[IndexCount++] = (ushort)a;
        indices[IndexCount++] = (ushort)b;
        indices[IndexCount++] = (ushort)c;
    }

    /// <summary>Adds an upright rectangle in its own plane.</summary>
    public void AddQuad(Vector2 min, Vector2 max, Rect uv, uint color)
    {
        var first = Add(new Vector3(min, 0), uv.Min, color);
        Add(new Vector3(min.X, max.Y, 0), new Vector2(uv.X, uv.MaxY), color);
        Add(new Vector3(max, 0), uv.Max, color);
        Add(new Vector3(max.X, min.Y, 0), new Vector2(uv.MaxX, uv.Y), color);
        AddTriangle(first, first + 1, first + 2);
        AddTriangle(first, first + 2, first + 3);
    }
}

/// <summary>Fixed vertices and triangles: outlines of sprites, colliders.</summary>
public sealed class Mesh(Vector3[] vertices, ushort[] triangles)
{
    public IReadOnlyList<Vector3> Vertices => vertices;
    public IReadOnlyList<ushort> Triangles => triangles;
    internal Vector3[] VertexArray => vertices;
    internal ushort[] TriangleArray => triangles;

    public Bounds Bounds { get; } = MeasureBounds(vertices);

    private static Bounds MeasureBounds(Vector3[] points)
    {
        if (points.Length == 0) return default;
        var (min, max) = (points[0], points[0]);
        foreach (var p in points) (min, max) = (Vector3.Min(min, p), Vector3.Max(max, p));
        return Bounds.FromCorners(min, max);
    }
}
