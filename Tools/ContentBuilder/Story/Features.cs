namespace ContentBuilder;

/// <summary>Which parts of the game there are, by the files that they need.</summary>
/// <remarks>Stand-in: it goes when all that quests ask for can be played. Until then their quests are talk, and pay.</remarks>
sealed class Features(ContentBuild build)
{
    readonly HashSet<string> files = [.. build.Files.Select(file => Path.ChangeExtension(file.Name, null))];
    readonly HashSet<string> waiting = [];

    /// <summary>Changes with what there is.</summary>
    public string Key => string.Join(' ', files.Where(file => file.Split('/')[0] is "rooms" or "scenes" || IsWindow(file)).Order());

    static bool IsWindow(string file) => file.StartsWith("templates/GUI/Miracles/", StringComparison.Ordinal) || file.StartsWith("templates/GUI/FriendsWindow/", StringComparison.Ordinal);

    public int Waiting => waiting.Count;

    /// <summary>Whether players can do what a quest asks for; notes the quest otherwise.</summary>
    /// <param name="item">Nobody sells a remedy, or furniture, before there is a use for it.</param>
    public bool Have(string quest, string kind, Thing? place, string item)
    {
        var there = item.Split('.').ElementAtOrDefault(1) switch
        {
            "Weapon" => HasScene("MemoryCardsGame"),
            "Building" => HasWonders,
            "Furniture" => HasScene("PlayerRoomBaseScene"),
            _ => true,
        } && kind switch
        {
            "KillMonsterCondition" => HasScene("MemoryCardsGame"),
            "MiracleOfTheWorldBuildCondition" => HasWonders,
            "OpenPlayerRoomSlotCondition" => HasScene("PlayerRoomBaseScene"),
            "AskItemCondition" => files.Contains("templates/GUI/FriendsWindow/AskItemWindow"),
            _ => place is null || CanBePlayed(place),
        };
        if (!there) waiting.Add(quest);
        return there;
    }

    public bool CanBePlayed(Thing location) => location.Text("GameType") switch
    {
        "MiniGame" => location.Text("MiniGameType") is var game && HasScene(game == "Mahjong" ? game : $"{game}Game"),
        "PlayerRoom" => HasScene("PlayerRoomBaseScene"),
        _ => files.Contains($"rooms/{location.Name}") || files.Contains($"templates/{location.Name}_scene"),
    };

    bool HasWonders => files.Any(file => file.StartsWith("templates/GUI/Miracles/", StringComparison.Ordinal));
    bool HasScene(string name) => files.Contains($"scenes/{name}");
}
