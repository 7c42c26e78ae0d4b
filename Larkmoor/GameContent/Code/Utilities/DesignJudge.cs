namespace Larkmoor;

/// <summary>Lets the content builder ask the models what is wrong with the town as it was written.</summary>
internal sealed class DesignJudge : IDesignJudge
{
    private sealed class Town(IReadOnlyDictionary<string, string> hives) : CurrentGameState
    {
        protected override void LoadStaticData(bool async, Action<bool> onComplete)
        {
            StaticDataRoot = new DataNode("StaticRoot");
            foreach (var hive in hives.Values) StaticDataRoot.AddNode(Serialization.DeSerializeFromData<DataNode>(hive)!);
            onComplete(true);
        }
    }

    private List<DataNode> models = [];

    /// <summary>Makes the classes known by their tags.</summary>
    public DesignJudge() => _ = Serialization.GetSettings;

    public void Load(IReadOnlyDictionary<string, string> hives)
    {
        var town = new Town(hives);
        town.Init(async: false, null);
        models = [.. hives.Keys.SelectMany(town.GetAllModelsInGroup)];
    }

    public IEnumerable<DesignMistake> Judge() =>
        models.SelectMany(static model => model.FindMistakes().Select(mistake => new DesignMistake(model.GetFullPath(), mistake.Member, mistake.Text)))
            .Concat(Twins(models.OfType<ItemModel>(), static item => ((ItemModel)item).PathHash.ToString(), "saves could not tell them apart: rename one"));

    public (string Name, string About) TextsOf(string path)
    {
        var name = path.TryGetLocalizationIDForText();
        return models.Find(model => model.GetFullPath() == path) switch
        {
            AchievementsSettingsBaseModel achievement => (achievement.NameID, achievement.DescriptionID),
            MiracleOfTheWorldModel wonder => (wonder.NameID, wonder.BuildDescriptionID),
            _ => (name, $"{name}.Description"),
        };
    }

    public string Balance() => "";

    private static IEnumerable<DesignMistake> Twins(IEnumerable<DataNode> all, Func<DataNode, string> key, string text) =>
        from same in all.GroupBy(key)
        where same.Count() > 1
        from model in same.Skip(1)
        select new DesignMistake(model.GetFullPath(), "", $"{same.First().GetFullPath()} and {model.GetFullPath()}: {text}");
}
