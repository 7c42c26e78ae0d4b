/*
 * Keeps what each avatar wears in gender, a saved table from slot to clothes paths, and applies
 * the rules on which pieces go together. PutOn and TakeOff do the work and call each other: a new
 * piece takes off what it displaces, and a slot left empty gets its default put on. They receive
 * the table as a parameter, so GetDressedList can run the same rules on a copy for a piece that is
 * only tried on. InitDefaultDress has to run first, since without defaults an emptied slot stays
 * empty.
 */
using System.Security.Cryptography;
using System.Text;
using Larkmoor.Economy;

namespace Larkmoor.Models;

using DressTable = Dictionary<ItemModel.ItemType, List<string>>;

// What the avatars wear: for each, the paths of clothes by slot.
public sealed partial class PlayerInfoModel
{
    /// <summary>
    /// Not serialised: InitDefaultDress fills it and InitClone copies it by hand.
    /// </summary>
    private Dictionary<AvatarType, DressTable> dressedDefault = [];
    private ItemModel? tempDressedItem;

    /// <summary>Tried on without being worn.</summary>
    public ItemModel? TempDressedItem
    {
        get => tempDressedItem;
        set
        {
            // Leaves gender alone, so nothing tried on is saved; GetDressedList mixes it in when
            // asked.
            tempDressedItem = value;
            OnDressedChanged?.Invoke();
        }
    }

    /// <summary>What the current avatar wears. Without an avatar, nothing is worn.</summary>
    private DressTable dressed => gender[avatar];

    public DressTable DressedClone => CloneDress(dressed);

    /// <summary>The list itself, which changes with what is worn.</summary>
    public List<string> GetDressed(ItemModel.ItemType slot) => Slot(dressed, slot);
    /// <summary>
    /// Gives the default list itself where there is one, so callers must not change it.
    /// </summary>
    public List<string> GetDefault(ItemModel.ItemType slot) => dressedDefault.GetValueOrDefault(avatar)?.GetValueOrDefault(slot) ?? [];

    public void SetDressed(ItemModel.ItemType slot, string path) => SetDressed(slot, [path]);
    /// <summary>
    /// The slot is not checked against the type of the clothes, so the caller has to pass the one
    /// they belong to.
    /// </summary>
    public void SetDressed(ItemModel.ItemType slot, IReadOnlyList<string> paths) => SetDressed(slot, paths, true);

    /// <summary>Puts clothes on. What they do not go with comes off in silence, and without a default in its place.</summary>
    public void SetDressed(ItemModel.ItemType slot, IReadOnlyList<string> paths, bool notify)
    {
        // With notify set, each displaced piece raises OnDressedChanged from TakeOff while the
        // change is still under way; the call below raises it once more when the table is
        // complete.
        PutOn(dressed, slot, paths, notify);
        if (!notify) return;
        GameController.Instance.Notify(slot, GameController.EventType.Dress);
        OnDressedChanged?.Invoke();
    }

    public void SetUnDressed(ItemModel.ItemType slot, string path) => SetUnDressed(slot, path, true);

    /// <summary>Takes clothes off. Slots that they leave empty get their defaults back, those in which they allowed nothing included.</summary>
    public void SetUnDressed(ItemModel.ItemType slot, string path, bool notify) => TakeOff(dressed, slot, path, notify);

    /// <summary>
    /// Raises no event. A slot whose default is empty keeps what it has, as PutOn then has no path
    /// to work on.
    /// </summary>
    public void SetDressedDefault(ItemModel.ItemType slot) => PutOn(dressed, slot, GetDefault(slot), false);
    public void SetDressedDefaultForNotCompatibleTypes(string path) => FillFreedSlots(dressed, path);

    /// <summary>All that an avatar wears, with what the current one tries on.</summary>
    public List<string> GetDressedList(AvatarType avatarType)
    {
        var table = gender[avatarType];
        if (avatarType == avatar && tempDressedItem is { } tried)
        {
            // PutOn changes the table it gets, so it works on a copy; otherwise trying a piece on
            // would alter the saved clothes.
            table = CloneDress(table);
            PutOn(table, tried.Type, [tried.GetFullPath()], false);
        }
        return AllOf(table);
    }

    /// <summary>What a new player's avatar wears.</summary>
    public static DressTable GetDefaults(AvatarType avatarType)
    {
        // The avatar's name has to be in the path, because PutOn skips clothes whose path lacks
        // it.
        var clothes = $"Items.Clothes.{avatarType}";
        return new()
        {
            [ItemModel.ItemType.AvatarGender] = [],
            [ItemModel.ItemType.AvatarHair] = [$"{clothes}.Hair.Hair_001"],
            [ItemModel.ItemType.AvatarHat] = [],
            [ItemModel.ItemType.AvatarTop] = [$"{clothes}.Top.Top_Zero"],
            [ItemModel.ItemType.AvatarBottom] = [$"{clothes}.Bottom.Bottom_Zero"],
            [ItemModel.ItemType.AvatarBoots] = [$"{clothes}.Boots.Boots_Zero"],
            [ItemModel.ItemType.AvatarAccessory] = [],
        };
    }

    public void InitDefaultDress()
    {
        AvatarType[] avatars = [AvatarType.Female, AvatarType.Male];
        // Existing defaults are kept, so a second call replaces nothing and only adds the
        // AvatarGender slot if it is missing.
        foreach (var type in avatars)
            if (!dressedDefault.TryAdd(type, GetDefaults(type))) dressedDefault[type].TryAdd(ItemModel.ItemType.AvatarGender, []);
        foreach (var type in avatars) gender.TryAdd(type, []);
        gender.TryAdd(AvatarType.None, []);
        // Only a player for whom both tables have no slots at all gets the defaults. They are
        // cloned, or putting clothes on would change the defaults themselves.
        if (avatars.All(type => gender[type].Count == 0))
            foreach (var type in avatars) gender[type] = CloneDress(dressedDefault[type]);
        else
            foreach (var type in avatars) gender[type].TryAdd(ItemModel.ItemType.AvatarGender, []);
    }

    /// <summary>Tells what the avatar wears: the same clothes give the same hash, in whatever order they were put on.</summary>
    public string GetAvatarHash()
    {
        var worn = AllOf(dressed);
        // Slot order depends on how the table was filled, so the paths are sorted before hashing.
        // The invariant comparer keeps the device's language out of the order.
        worn.Sort(StringComparer.InvariantCulture);
        return Convert.ToHexStringLower(MD5.HashData(Encoding.ASCII.GetBytes(Serialization.Serialize(worn))));
    }

    private void PutOn(DressTable table, ItemModel.ItemType slot, IReadOnlyList<string> paths, bool notify)
    {
        var name = avatar.ToString();
        // Iterates over a copy, since the caller may pass the very list that GetDressed returned
        // and that changes below.
        foreach (var path in paths.ToArray())
        {
            // The match is case-sensitive for a reason: "Female" contains "male" but not "Male",
            // so the two avatars' paths stay apart.
            if (!path.Contains(name, StringComparison.Ordinal) || Clothing(path) is not { } clothing) continue;
            var worn = Slot(table, slot);
            // Settles what stays before anything is removed. With A and B worn and a new C that
            // lists only A as compatible, next is C, A and B is taken off.
            List<string> next = [path, .. worn.Where(clothing.PathsOf(ClothingItemModel.DressMode.Compatibilities).Contains)];
            foreach (var other in worn.ToArray())
                if (!next.Contains(other)) TakeOff(table, slot, other, notify);
            // Runs after the TakeOff calls, as those can put defaults into other slots that the
            // new piece refuses.
            foreach (var refused in clothing.PathsOf(ClothingItemModel.DressMode.NotCompatibilities))
                foreach (var list in table.Values) list.Remove(refused);
            // TakeOff may have put a default into this slot when its last piece went, so the list
            // is emptied before next goes in.
            worn.Clear();
            worn.AddRange(next);
        }
    }

    private void TakeOff(DressTable table, ItemModel.ItemType slot, string path, bool notify)
    {
        var worn = Slot(table, slot);
        worn.Remove(path);
        // Filling an empty slot with a single default displaces nothing there, so these calls do
        // not go round in circles.
        if (worn.Count == 0) PutOn(table, slot, GetDefault(slot), false);
        FillFreedSlots(table, path);
        if (notify) OnDressedChanged?.Invoke();
    }

    private void FillFreedSlots(DressTable table, string path)
    {
        // Only slots that are empty now are filled; one that already holds another piece is left
        // as it is.
        foreach (var refused in Clothing(path)?.PathsOf(ClothingItemModel.DressMode.NotCompatibilities) ?? [])
            if (Clothing(refused) is { } other && Slot(table, other.Type).Count == 0) PutOn(table, other.Type, GetDefault(other.Type), false);
    }

    private static ClothingItemModel? Clothing(string path) => CurrentGameState.Instance.GetModel<ClothingItemModel>(path);

    private static List<string> Slot(DressTable table, ItemModel.ItemType slot)
    {
        // Stores the new list in the table, so that what the caller adds to it is kept. Even
        // reading a slot can thus create it.
        if (!table.TryGetValue(slot, out var worn)) table[slot] = worn = [];
        return worn;
    }

    private static List<string> AllOf(DressTable table) => [.. table.Values.SelectMany(static worn => worn)];
    /// <summary>
    /// Copies the lists as well as the table, so changes on one side do not reach the other.
    /// </summary>
    private static DressTable CloneDress(DressTable table) => table.ToDictionary(slot => slot.Key, slot => slot.Value.ToList());
}
