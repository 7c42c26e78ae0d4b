using System.Numerics;

namespace Engine;

/// <summary>
/// Joins pieces that look alike into few draw calls. A piece may move to an earlier batch of its look as long as nothing that is drawn in between
/// overlaps it: the picture is the same.
/// </summary>
internal sealed class Batcher
{
    /// <summary>How many batches back a piece looks for its like.</summary>
    private const int Reach = 32;

    internal readonly record struct Look(MaterialState Material, int Clip);

    private struct Piece
    {
        internal Rect Box;
        internal int FirstVertex, VertexCount, FirstIndex, IndexCount;
        internal int Next;  // in the same batch, or -1
    }

    private struct Batch
    {
        internal Rect Box;
        internal int Look, First, Last;
    }

    private readonly List<Look> looks = [];
    private readonly Geometry world = new(), batch = new();  // all pieces, each with indices of its own; what is drawn at once
    private Piece[] pieces = new Piece[64];
    private Batch[] batches = new Batch[16];
    private int pieceCount, batchCount;

    /// <summary>Pieces can change places: seen by the camera, they overlap exactly where their boxes do.</summary>
    internal bool Flat { get; set; }

    internal void Clear()
    {
        looks.Clear();
        world.Clear();
        pieceCount = batchCount = 0;
    }

    /// <summary>The number of a look, the same for equal ones.</summary>
    internal int NumberOf(in Look look)
    {
        for (var i = looks.Count - 1; i >= 0; i--)
            if (looks[i] == look) return i;
        looks.Add(look);
        return looks.Count - 1;
    }

    /// <summary>Adds a piece on top of all others and returns its vertices in the world.</summary>
    internal ReadOnlySpan<Vertex> Add(int look, Geometry geometry, int firstIndex, int indexCount, Transform? space, Color tint, Vector2 uvOffset)
    {
        var source = geometry.Vertices;
        var (firstVertex, worldIndex) = world.Grow(source.Length, indexCount);
        var vertices = world.Vertices[firstVertex..];
        source.CopyTo(vertices);
        geometry.Indices.Slice(firstIndex, indexCount).CopyTo(world.Indices[worldIndex..]);

        var (min, max) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        if (space is not null)
        {
            ref readonly var toWorld = ref space.ToWorld;
            foreach (ref var v in vertices) v.Position = Vector3.Transform(v.Position, toWorld);
        }
        foreach (ref readonly var v in vertices) (min, max) = (Vector3.Min(min, v.Position), Vector3.Max(max, v.Position));
        if (tint != Color.White)
            foreach (ref var v in vertices) v.Color = (Color.FromRgba32(v.Color) * tint).ToRgba32();
        if (uvOffset != default)
            foreach (ref var v in vertices) v.Uv += uvOffset;

        if (pieceCount == pieces.Length) Array.Resize(ref pieces, pieceCount * 2);
        var box = new Rect(min.X, min.Y, max.X - min.X, max.Y - min.Y);
        pieces[pieceCount] = new Piece { Box = box, FirstVertex = firstVertex, VertexCount = source.Length, FirstIndex = worldIndex, IndexCount = indexCount, Next = -1 };
        Place(pieceCount++, look, box);
        return vertices;
    }

    internal void Draw(IReadOnlyList<RectInt> clips)
    {
        var clip = -1;
        for (var b = 0; b < batchCount; b++)
        {
            var look = looks[batches[b].Look];
            if (look.Clip != clip) BackEnd.Graphics.Scissor(look.Clip < 0 ? null : clips[look.Clip]);
            clip = look.Clip;
            for (var p = batches[b].First; p >= 0; p = pieces[p].Next)
            {
                ref readonly var piece = ref pieces[p];
                if (batch.VertexCount + piece.VertexCount > ushort.MaxValue) Flush(look.Material);
                var (firstVertex, firstIndex) = batch.Grow(piece.VertexCount, piece.IndexCount);
                world.Vertices.Slice(piece.FirstVertex, piece.VertexCount).CopyTo(batch.Vertices[firstVertex..]);
                var from = world.Indices.Slice(piece.FirstIndex, piece.IndexCount);
                var to = batch.Indices[firstIndex..];
                for (var i = 0; i < from.Length; i++) to[i] = (ushort)(from[i] + firstVertex);
            }
            Flush(look.Material);
        }
        if (clip >= 0) BackEnd.Graphics.Scissor(null);
    }

    private void Place(int piece, int look, Rect box)
    {
        var b = FindBatch(look, box);
        if (b < 0)
        {
            if (batchCount == batches.Length) Array.Resize(ref batches, batchCount * 2);
            batches[batchCount++] = new Batch { Look = look, Box = box, First = piece, Last = piece };
            return;
        }
        ref var batch = ref batches[b];
        pieces[batch.Last].Next = piece;
        batch.Last = piece;
        batch.Box = Rect.FromCorners(Vector2.Min(batch.Box.Min, box.Min), Vector2.Max(batch.Box.Max, box.Max));
    }

    private int FindBatch(int look, Rect box)
    {
        var furthest = Flat ? Math.Max(0, batchCount - Reach) : Math.Max(0, batchCount - 1);
        for (var b = batchCount - 1; b >= furthest; b--)
        {
            if (batches[b].Look == look) return b;
            if (!batches[b].Box.Overlaps(box)) continue;
            for (var p = batches[b].First; p >= 0; p = pieces[p].Next)
                if (pieces[p].Box.Overlaps(box)) return -1;
        }
        return -1;
    }

    private void Flush(in MaterialState material)
    {
        if (batch.IndexCount > 0)
        {
            BackEnd.Graphics.Draw(batch.Vertices, batch.Indices, material);
            Drawing.CountCall();
        }
        batch.Clear();
    }
}
