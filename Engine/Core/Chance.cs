namespace Engine;

/// <summary>The one shared generator. Code that needs a reproducible board uses a generator of its own.</summary>
public static class Chance
{
    private static Random random = new();

    public static void Seed(int s) => random = new Random(s);
    public static int Range(int a, int beyond) => beyond > a ? random.Next(a, beyond) : a;
    public static float Range(float a, float b) => a + (b - a) * (random.Next(0x1000001) / (float)0x1000000);
}
