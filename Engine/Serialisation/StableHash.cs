namespace Engine;

/// <summary>A text's number that is the same on every run and device. Players' files hold such numbers: it must never change.</summary>
public static class StableHash
{
    public static int Of(string text)
    {
        uint even = 5381, odd = 5381;
        for (var i = 0; i < text.Length && text[i] != 0; i++)
        {
            if (i % 2 == 0) even = even * 33 ^ text[i];
            else odd = odd * 33 ^ text[i];
        }
        return (int)(even + odd * 1566083941);
    }
}
