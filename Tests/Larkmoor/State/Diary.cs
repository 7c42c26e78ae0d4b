using Newtonsoft.Json;

namespace Larkmoor.Tests;

/// <summary>A model of the kind that is copied when it is handed out, which the game's own design data do not have yet.</summary>
public sealed class Diary : DataNode
{
    [JsonProperty] public string Text = "";
    [JsonProperty] public List<int> Pages = [1];
    public SimpleModelLink<Diary>? Next;

    public Diary() => TypeTags.Register<Diary>("TestDiary");
    public Diary(string name, string text = "") : base(name) => Text = text;

    public override IReadOnlyList<IModelLink>? GetLinks() => Next is null ? null : [Next];

    protected override void InitClone(DataNode clone)
    {
        base.InitClone(clone);
        ((Diary)clone).Next = Next;
    }
}
