namespace Larkmoor.State;

/// <summary>Stands for the engine's vector in saved records.</summary>
public record struct SerializedVector3(float x, float y, float z)
{
    public static SerializedVector3 zero => default;
    public static SerializedVector3 one => new(1, 1, 1);

    public static SerializedVector3 FromVector3(Vector3 v) => new(v.X, v.Y, v.Z);
    public readonly Vector3 ToVector3() => new(x, y, z);
    public static implicit operator Vector3(SerializedVector3 v) => v.ToVector3();
    public override readonly string ToString() => ToVector3().ToString();
}

/// <summary>Stands for the engine's vector in saved records.</summary>
public record struct SerializedVector2(float x, float y)
{
    public static SerializedVector2 zero => default;
    public static SerializedVector2 one => new(1, 1);

    public static SerializedVector2 FromVector2(Vector2 v) => new(v.X, v.Y);
    public static SerializedVector2 FromVector3(Vector3 v) => new(v.X, v.Y);
    public readonly Vector2 ToVector2() => new(x, y);
    public static implicit operator Vector2(SerializedVector2 v) => v.ToVector2();
}

/// <summary>Stands for the engine's rectangle in saved records: its lower left corner and its size.</summary>
public record struct SerializedRect(float x, float y, float width, float height)
{
    public static SerializedRect zero => default;

    public static SerializedRect FromRect(Rect r) => new(r.X, r.Y, r.Width, r.Height);
    public readonly Rect ToRect() => new(x, y, width, height);
    public static implicit operator Rect(SerializedRect r) => r.ToRect();
}
