/*
 * Checks written content by loading it into the game's own models and asking them. Load has to
 * come first: it builds a separate game state from the serialized hives and keeps the models,
 * which Judge, TextsOf and TimerNames then read. FindFlaw and Balance do without it and work on
 * the text or bytes they are given. Judge joins what the models report about themselves with
 * checks that need several models at once, such as Unobtainable and Twins.
 */
using System.Text;
using Larkmoor.MiniGames.Flasks;
using Larkmoor.MiniGames.Mahjong;
using Larkmoor.Models;
using Larkmoor.Quests;

namespace Larkmoor.Utilities;

/// <summary>Lets the content builder ask the models what is wrong with the town as it was written.</summary>
internal sealed class DesignJudge : IDesignJudge
{
    /// <summary>
    /// A game state whose static data comes from the given texts: each becomes a node under one
    /// root. It completes before LoadStaticData returns, so the models can be asked for right after
    /// Init.
    /// </summary>
    private sealed class Town(IReadOnlyDictionary<string, string> hives) : CurrentGameState
    {
        protected override void LoadStaticData(bool async, Action<bool> onComplete)
        {
            StaticDataRoot = new DataNode("StaticRoot");
            foreach (var hive in hives.Values) StaticDataRoot.AddNode(Serialization.DeSerializeFromData<DataNode>(hive)!);
            onComplete(true);
        }
    }

    /// <summary>
    /// Empty until Load, which replaces the whole list; before that, the checks over models find
    /// nothing to report.
    /// </summary>
    private List<DataNode> models = [];

    /// <summary>Makes the classes known by their tags.</summary>
    public DesignJudge() => _ = Serialization.GetSettings;

    public void Load(IReadOnlyDictionary<string, string> hives)
    {
        var town = new Town(hives);
        town.Init(async: false, null);
        // The tree was built from the values of hives, but the models are fetched by its keys, so
        // a key must be the name of the group that its text holds.
        models = [.. hives.Keys.SelectMany(town.GetAllModelsInGroup)];
    }

    /// <summary>
    /// The keys of finds are asset names of locations, the values the things hidden in each group
    /// of the room. A hidden-object location without an entry is a mistake only if finds has
    /// others: when it is empty, rooms are not judged at all, but with a single entry each other
    /// such location is reported.
    /// </summary>
    public IEnumerable<DesignMistake> Judge(IReadOnlyDictionary<string, IReadOnlyList<IReadOnlyCollection<string>>> finds) =>
        models.SelectMany(static model => model.FindMistakes().Select(mistake => new DesignMistake(model.GetFullPath(), mistake.Member, mistake.Text)))
            .Concat(models.OfType<LocationModel>().Where(static place => place.GameType == GameType.HO).SelectMany(place => finds.TryGetValue(place.AssetName, out var groups) ? Unhidden(place, groups)
                : finds.Count > 0 ? [new DesignMistake(place.GetFullPath(), "", $"there is no rooms/{place.Name}.yaml to search in")] : []))
            .Concat(Unobtainable())
            .Concat(AwardRules.FindMistakes(models))
            .Concat(Twins(models.OfType<ItemModel>(), static item => item.PathHash, "saves could not tell them apart"))
            .Concat(Twins(models.Where(static m => m is NPCModel { Type: NPCModel.NPCType.Enemy } or MiracleOfTheWorldModel or CraftModel), static m => m.Name, "their timers are named after them"));

    /// <summary>
    /// Achievements and wonders bring their own text IDs. Other models, and a path that fits no
    /// model, get the ID made from the path, with ".Description" added for the second text.
    /// </summary>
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

    /// <summary>
    /// Each model gives the name of its timer, or nothing if its type has none here. The names
    /// added at the end come from no model. Duplicates are kept.
    /// </summary>
    public IEnumerable<string> TimerNames() => models.SelectMany(static model => model switch
    {
        CraftModel recipe => [recipe.TimerName],
        NPCModel monster => [monster.SummonTimerName],
        MiracleOfTheWorldModel wonder => [wonder.ProductionTimerName],
        PlayerRoomSlotModel slot => [slot.TimerName],
        ItemModel item => [item.BuyLimitTimerName],
        _ => Array.Empty<string>(),
    }).Concat(["Energy", "RechargeTimer", "QuestHintArrow", PlayerInfoModel.RequestsLimitTimer, PlayerInfoModel.EndDayEnergyRecoverTimer]);

    /// <summary>
    /// Returns null both for a layout without a flaw and for an asset outside the two layout
    /// folders, which is not examined. Text that yields no layout counts as a flaw.
    /// </summary>
    public string? FindFlaw(string asset, string text)
    {
        if (asset.StartsWith(LoadableResources.LayoutsPath, StringComparison.Ordinal)) return Serialization.DeSerializeFromData<Layout>(text) is { } board ? board.FindFlaw() : "it is no layout";
        if (!asset.StartsWith(LoadableResources.FlasksLayoutsPath, StringComparison.Ordinal)) return null;
        // The solver runs only when FindMistake has nothing to report, so it gets no layout that
        // failed the plainer checks.
        return Serialization.DeSerializeFromData<FlasksGameLayout>(text) is not { } flasks ? "it is no layout" : flasks.FindMistake(FlasksGame.MostKinds) ?? (FlasksSolver.Solve(flasks) is null ? "it cannot be sorted" : null);
    }

    public string Balance(Func<string, byte[]?> read)
    {
        var storage = new QuestsStorage();
        // A missing quest table leaves the storage empty, and a missing progress or locations file
        // is passed on as null.
        if (read(LoadableResources.CGS_QuestsData) is { } table) storage.Load(table);
        return new Balance(Read<PrebuiltProgress>(LoadableResources.CGS_PrebuiltProgress), storage, Read<PrebuiltLocations>(LoadableResources.CGS_PrebuiltLocations)).ToString();

        // These two are UTF-8 text to be deserialized, while the quest table is loaded from its
        // bytes.
        T? Read<T>(string address) where T : class => read(address) is { } text ? Serialization.DeSerializeFromData<T>(Encoding.UTF8.GetString(text)) : null;
    }

    /// <summary>Reports things that a location wants to hide and its room does not have: a round would pass over them without a word.</summary>
    private static IEnumerable<DesignMistake> Unhidden(LocationModel place, IReadOnlyList<IReadOnlyCollection<string>> groups) =>
        from set in Enumerable.Range(0, place.ItemsSettingGroupsCount)
        let hidden = groups.ElementAtOrDefault(set) ?? []
        from entry in place.GetItemSettings(set).Index()
        where !hidden.Contains(entry.Item.Name)
        select new DesignMistake(place.GetFullPath(), $"itemsSettings[{set}][{entry.Index}].Name",
            $"group {set + 1} of the room hides no {entry.Item.Name}{Nearest.Hint(entry.Item.Name, hidden)}");

    /// <summary>Reports recipes with an ingredient that can be had nowhere: neither sold nor given for an album, by another recipe or by a monster.</summary>
    private IEnumerable<DesignMistake> Unobtainable()
    {
        var recipes = models.OfType<CraftModel>().ToList();
        var sold = models.OfType<ItemModel>().Where(static item => item.CanBeBought()).ToList();
        // Gathers what can be had, by name. The contents of a pack count only if the pack itself
        // can be bought, while a recipe's reward counts without asking whether the recipe can be
        // made. Full paths of items and ItemName values share one set, so both must have the same
        // form for the lookup to work.
        var given = sold.Select(static item => item.GetFullPath())
            .Concat(sold.OfType<ItemPackModel>().SelectMany(static pack => pack.ItemsList).Concat(recipes.Select(static recipe => recipe.ItemReward))
                .Concat(models.OfType<CollectionModel>().SelectMany(static album => new[] { album.ItemReward, album.AdditionalItemReward }))
                .Concat(models.OfType<NPCModel>().SelectMany(static monster => monster.AllRewards)).Select(static item => item.ItemName)).ToHashSet();
        // Player resources are exempt, as they are no items to be sold or given. Each missing
        // ingredient is a mistake of its own, with its index in the recipe.
        return from recipe in recipes
            from needed in recipe.ItemsNeeded.Index()
            where !given.Contains(needed.Item.ItemName) && !Economy.PlayerController.IsItemResource(needed.Item.ItemName)
            select new DesignMistake(recipe.GetFullPath(), $"{nameof(CraftModel.ItemsNeeded)}[{needed.Index}]", $"there is no way to get {needed.Item.ItemName}");
    }

    /// <summary>
    /// Reports each model of a group but the first and names the first beside it: three with the
    /// same key give two mistakes, for the second and the third.
    /// </summary>
    private static IEnumerable<DesignMistake> Twins<T, K>(IEnumerable<T> all, Func<T, K> key, string why) where T : DataNode =>
        from same in all.GroupBy(key)
        from model in same.Skip(1)
        select new DesignMistake(model.GetFullPath(), "", $"{model.GetFullPath()} and {same.First().GetFullPath()} need different names: {why}");
}
