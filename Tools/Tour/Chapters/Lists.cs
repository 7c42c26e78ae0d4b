namespace Tour.Chapters;

/// <summary>The lists that <see cref="Searches"/> does not show, in one room, and differences by night.</summary>
internal sealed class Lists : Searches
{
    protected override void Play()
    {
        Search("ReadingRoom", "jumble", "textMix");
        Search("ReadingRoom", "falling letters", "textCrazy");
        Search("ReadingRoom", "heads down", "textUpDown");
        Search("ReadingRoom", "backwards", "textRightLeft");
        Search("ReadingRoom", "one by one", "textOneWord");
        Search("ReadingRoom", "shadow pairs", "hoPicturePair");
        Search("ReadingRoom", "differences by night", "diffMode", "night");
    }
}
