/*
 * Converts between angles in degrees and quaternions, in both directions. Angles read back may
 * differ from those given, yet describe the same turn up to rounding.
 */
using System.Numerics;

namespace Engine;

/// <summary>Rotations as degrees about x, y and z. Turning happens about z first, then x, then y.</summary>
public static class Turns
{
    public static Quaternion FromAngles(Vector3 degrees)
    {
        if (degrees is { X: 0, Y: 0 })
        {
            // A quaternion holds half the angle, hence 360: 90 degrees give the sine and cosine of
            // 45.
            var (sin, cos) = MathF.SinCos(degrees.Z * MathF.PI / 360);
            return new Quaternion(0, 0, sin, cos);
        }
        var radians = degrees * (MathF.PI / 180);
        return Quaternion.CreateFromYawPitchRoll(radians.Y, radians.X, radians.Z);
    }

    public static Vector3 ToAngles(Quaternion q)
    {
        var sinX = 2 * (q.W * q.X - q.Y * q.Z);
        float x, y, z;
        // Near 90 degrees about x, y and z turn about one axis, so y takes both: (90, 30, 10)
        // returns as (90, 20, 0).
        if (MathF.Abs(sinX) > 0.99999f)
        {
            x = MathF.CopySign(MathF.PI / 2, sinX);
            y = 2 * MathF.Atan2(q.Y, q.W);
            z = 0;
        }
        else
        {
            // Asin stays within 90 degrees either way: (100, 0, 0) returns as (80, 180, 180).
            x = MathF.Asin(sinX);
            y = MathF.Atan2(2 * (q.W * q.Y + q.X * q.Z), 1 - 2 * (q.X * q.X + q.Y * q.Y));
            z = MathF.Atan2(2 * (q.W * q.Z + q.X * q.Y), 1 - 2 * (q.X * q.X + q.Z * q.Z));
        }
        return new Vector3(Degrees(x), Degrees(y), Degrees(z));

        static float Degrees(float radians)
        {
            var d = radians * 180 / MathF.PI;
            if (d < 0) d += 360;
            // A tiny negative angle plus 360 can round to 360 itself.
            return d >= 360 ? 0 : d;
        }
    }
}
