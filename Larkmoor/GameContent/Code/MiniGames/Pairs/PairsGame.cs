/*
 * Runs a round in which equal pictures are sought in an overlapping heap. The constructor chooses
 * the pictures; Start then makes two items of each, scatters them and mixes their depths, while
 * IsLevelValid turns down mixes that could not be cleared. From then on taps reach OnItemSelected,
 * which remembers one item and compares the next with it. Taps and the hint both end in Match,
 * which removes the two and counts towards the win. The items list, the pairs list and the
 * PairItem links describe the same heap, so they must change together. A smaller Z lies further in
 * front.
 */
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using SetAlias = Larkmoor.MiniGames.Pairs.PairsGameActivator.SetAlias;
using SetType = Larkmoor.MiniGames.Pairs.PairsLevelSettings.SetType;

namespace Larkmoor.MiniGames.Pairs;

/// <summary>A heap of things, of which two each are alike. Whoever lifts one sees what lay under it.</summary>
public sealed class PairsGame : MiniGame
{
    public enum StateType { Idle = 0, Item1Selected = 1 }

    /// <summary>
    /// MostTries bounds the search for a spot apart from the partner, so that a crowded rug cannot
    /// hold up the start. ManyPairs is the last count at full size: 20 pictures get 0.875, 21 get
    /// 0.75.
    /// </summary>
    private const int MostTries = 50, ManyPairs = 20;
    private const float Size = 0.875f, SizeOfMany = 0.75f, WinDelay = 1;

    public event Action? OnMatch, OnMismatch;

    /// <summary>The player has chosen a picture that others cover.</summary>
    public event Action? OnBlockedSelected;

    private readonly PairsGameActivator activator;
    private readonly PairsGameSettings settings;
    private readonly PairsGameInfo info;
    private readonly List<string> pictures;

    /// <summary>The pictures of the heap, from back to front.</summary>
    private readonly List<Item> items = [];
    private readonly List<(Item First, Item Second)> pairs = [];
    /// <summary>
    /// Scratch space of IsLevelValid, emptied there before use. What it holds between calls means
    /// nothing.
    /// </summary>
    private readonly List<Item> tempItems = [];
    private readonly HashSet<Item> itemsSet = [];
    /// <summary>
    /// Read when the game is made, before Start sets its own mode, so that Dispose can put the old
    /// one back.
    /// </summary>
    private readonly InputManager.RaycastModeType prevRaycastMode = InstancesManager.InputManager.RaycastMode;
    private StateType selection;
    private Item? item1;
    /// <summary>
    /// The Z of the frontmost picture, such as -39 for 40 items. Stack finds it, and matches leave
    /// it as it is.
    /// </summary>
    private int minZ;

    public PairsGame(PairsGameActivator activator)
    {
        this.activator = activator;
        var controller = PairsGameController.Instance!;
        (settings, info) = (controller.Settings!, controller.Info);
        UniversalController.Instance.Game = this;
        var level = settings.CurrentLevelSettings;
        pictures = Choose(level);
        // With fewer pairs than the level asks for, the win count could not be reached.
        if (pictures.Count < level.PairsCount)
        {
            GiveUp($"The heap has {pictures.Count} pairs, and {level.PairsCount} are to be found.");
            return;
        }
        Surround(new PairsGameScoreLayer(this));
    }

    public override MiniGameType MiniGameType => MiniGameType.Pairs;
    public IReadOnlyList<Item> Items => items;
    public IReadOnlyList<(Item First, Item Second)> Pairs => pairs;
    public PairsGameActivator Activator => activator;

    protected internal override HOHint? CreateTool(string path, HOHintManager manager) => path == PairsHint.Path ? new PairsHint(manager) : null;

    /// <summary>The pictures of the round, each for one pair.</summary>
    private List<string> Choose(PairsLevelSettings level)
    {
        switch (level)
        {
            case MixedPairsLevelSettings mixed:
                // A copy, since sets are taken out of it and the activator's list must stay whole.
                // Sets asked for by number are both taken before any is drawn: with Random and
                // Second, the draw cannot use up Second. A number that is missing, or asked for
                // twice, falls back to a draw.
                var sets = new List<SetAlias>(activator.sets);
                var (first, second) = (Take(sets, mixed.Set1), Take(sets, mixed.Set2));
                first ??= TakeAny(sets);
                second ??= TakeAny(sets);
                return [.. Some(first, mixed.MixValue), .. Some(second, 1 - mixed.MixValue)];
            case RandomPairsLevelSettings: return Some(Randomizer.GetRandomElement(activator.sets), 1);
            case StrictPairsLevelSettings strict: return Some(activator.sets.Find(set => set.SetNum == strict.Set), 1);
            default: throw new ArgumentOutOfRangeException(nameof(level));
        }

        static SetAlias? Take(List<SetAlias> from, SetType type)
        {
            if (type == SetType.Random || from.Find(set => set.SetNum == type) is not { } found) return null;
            from.Remove(found);
            return found;
        }

        static SetAlias? TakeAny(List<SetAlias> from)
        {
            var drawn = Randomizer.GetRandomElement(from);
            if (drawn is not null) from.Remove(drawn);
            return drawn;
        }

        static List<string> Some(SetAlias? set, float share)
        {
            // Shuffled before the cut, so that the share is a random choice. MathF.Round takes
            // halves to the even number: half of 13 is 6.5 and gives 6, half of 15 is 7.5 and
            // gives 8. No set gives an empty list. The share must not be negative, or GetRange
            // throws.
            var all = new List<string>(set?.Pictures ?? []);
            Randomizer.RandomizeList(all);
            return all.GetRange(0, Math.Min(all.Count, (int)MathF.Round(share * all.Count)));
        }
    }

    public override void Start()
    {
        if (state != MiniGameState.Init) return;
        activator.BackgroundInputSink.OnUp += _ =>
        {
            if (TakesTaps) IncreaseFailCounter();
        };
        InstancesManager.InputManager.RaycastMode = InputManager.RaycastModeType.RayCast;
        InstancesManager.BatteryManager.CurProfile = BatteryManager.EnergyProfiles.Performance;
        // The order matters: Scatter goes through the pairs made here and fills items, and Stack
        // only exchanges depths that Scatter has given out.
        CreateItems();
        Scatter();
        Stack();
        base.Start();
    }

    private void CreateItems()
    {
        var shapes = new Dictionary<Mesh, IReadOnlyList<Vector2[]>>();
        foreach (var picture in pictures)
        {
            var (a, b) = (Create(picture), Create(picture));
            (a.PairItem, b.PairItem) = (b, a);
            pairs.Add((a, b));
        }
        activator.SceneObject.SetSceneLayerRecursively();
        // Scatter lays the pairs in this order, each in front of the one before, so the shuffle
        // decides which start on top.
        Randomizer.RandomizeList(pairs);

        Item Create(string picture)
        {
            var copy = SceneObject.Copy(activator.itemPrefab!, activator.heap!.SceneObject);
            copy.Active = true;
            var item = copy.Get<Item>()!;
            item.Init(this, picture, pictures.Count > ManyPairs ? SizeOfMany : Size);
            item.Polygons.CreatePolygons(shapes);
            activator.PolygonsController.AddItem(item.Polygons);
            return item;
        }
    }

    /// <summary>Throws the pictures onto the rug, turned in any way. Only the two of a pair do not touch.</summary>
    private void Scatter()
    {
        // The two of a pair get neighbouring depths, the third pair for instance -4 and -5. So
        // only later pairs can cover an earlier one, and the heap can be cleared from the front
        // before Stack begins to mix.
        foreach (var (first, second) in pairs)
        {
            Place(first);
            Place(second);
            // The second is in the list by now, so Count - 1 is the depth that Place gave it. When
            // the tries run out it stays where it is, even if it still touches; the cover tests
            // leave partners out anyway.
            for (var i = 0; i < MostTries && second.Polygons.CheckCollision(first.Polygons); i++) Move(second, items.Count - 1);
        }

        void Place(Item item)
        {
            item.Transform.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, Randomizer.GetRandValue(-MathF.PI, MathF.PI));
            item.Polygons.UpdatePolygonsPosition();
            Move(item, items.Count);
            items.Add(item);
        }

        void Move(Item item, int depth)
        {
            // The room depends on how the item is turned, so Place sets the rotation and updates
            // the polygons first.
            var (min, max) = activator.RoomFor(item.Polygons);
            item.Transform.LocalPosition = new Vector3(Randomizer.GetRandValue(min.X, max.X), Randomizer.GetRandValue(min.Y, max.Y), -depth);
            item.Polygons.UpdatePolygonsPosition();
        }
    }

    /// <summary>Mixes which picture lies on which, as long as the heap can still be cleared.</summary>
    private void Stack()
    {
        // Two exchanges are tried per item, 80 for 40 items. One that spoils the heap is undone by
        // running it again, so the heap can be cleared after each step.
        for (var n = 0; n < 2 * items.Count; n++)
        {
            var (i, j) = (Randomizer.GetRandValue(0, items.Count), Randomizer.GetRandValue(0, items.Count));
            if (i == j) continue;
            Exchange();
            if (!IsLevelValid()) Exchange();

            void Exchange()
            {
                // Depth and place in the list change together, which keeps the list ordered from
                // back to front. The transforms follow in the loop below, once the order is final.
                var (a, b) = (items[i].Polygons, items[j].Polygons);
                (a.Z, b.Z) = (b.Z, a.Z);
                (items[i], items[j]) = (items[j], items[i]);
            }
        }
        foreach (var item in items)
        {
            item.SetLocalPositionZ(item.Polygons.Z);
            minZ = Math.Min(minZ, (int)item.Polygons.Z);
        }
    }

    /// <summary>Whether the heap can be cleared by taking pairs that nothing covers.</summary>
    public bool IsLevelValid()
    {
        // Plays the heap through on a copy. Each round takes out pairs of which both items are
        // free, which may free others; a round that takes nothing means the rest is stuck. An
        // empty heap is valid. Partners count as they are linked now.
        tempItems.Clear();
        tempItems.AddRange(items);
        while (tempItems.Count > 0)
        {
            itemsSet.Clear();
            for (var i = tempItems.Count - 1; i >= 0; i--)
            {
                var (item, partner) = (tempItems[i], tempItems[i].PairItem!);
                if (itemsSet.Contains(item) || CheckItemParticlyOverlap(item, partner, tempItems) || CheckItemParticlyOverlap(partner, item, tempItems)) continue;
                itemsSet.Add(item);
                itemsSet.Add(partner);
                var other = tempItems.IndexOf(partner);
                // The higher index goes first, so that the lower one still points to its item. A
                // partner further back shifts the items between: with i = 5 and other = 2, i
                // becomes 4 and the loop goes on at 3, where the former item 4 now is.
                tempItems.RemoveAt(Math.Max(i, other));
                tempItems.RemoveAt(Math.Min(i, other));
                if (other < i) i--;
                i = Math.Min(i, tempItems.Count);
            }
            if (itemsSet.Count == 0) return false;
        }
        return true;
    }

    /// <summary>Whether another picture in front covers enough of it. Each is measured by itself.</summary>
    public bool CheckItemParticlyOverlap(Item item, Item exclude, List<Item> others)
    {
        // At an OverlapPercent of 0.3 and an area of 100, one item in front that hides 30 is
        // enough, while two that hide 20 each are not. The excluded item, here the partner, never
        // counts as cover.
        var shape = item.Polygons;
        foreach (var other in others)
            if (other != item && other != exclude && shape.Z > other.Polygons.Z && shape.Bounds.Intersects(other.Polygons.Bounds)
                && shape.GetIntersectionArea(other.Polygons) >= settings.OverlapPercent * shape.Area) return true;
        return false;
    }

    /// <summary>A picture was let go.</summary>
    public void OnItemSelected(Item item)
    {
        if (!TakesTaps) return;
        Play("click_1");
        // A covered picture can be chosen all the same; the event only reports it. Without
        // listeners the areas are not measured.
        if (OnBlockedSelected is not null && CheckItemParticlyOverlap(item, item.PairItem!, items)) Guard.Each(OnBlockedSelected);
        if (selection == StateType.Idle)
        {
            Choose(item);
            return;
        }
        // Kept here because Deselect empties item1. The same picture tapped twice is a fail and
        // leaves nothing chosen. After a mismatch the second picture becomes the choice, so the
        // next tap is compared with that one.
        var first = item1!;
        Deselect();
        if (first == item) IncreaseFailCounter();
        else if (first.Picture == item.Picture) Match(first, item);
        else
        {
            first.Mismatch();
            item.Mismatch();
            Guard.Each(OnMismatch);
            Choose(item);
            IncreaseFailCounter();
        }
    }

    private void Choose(Item item)
    {
        (item1, selection) = (item, StateType.Item1Selected);
        item.SetSelection(true);
    }

    private void Deselect()
    {
        item1?.SetSelection(false);
        (item1, selection) = (null, StateType.Idle);
    }

    private void Match(Item a, Item b)
    {
        Play("item_fly");
        // Has to come before the removal: once a and b are partners, no item that stays is linked
        // to one that is gone.
        Pair(a, b);
        pairs.RemoveAll(pair => pair.First == a || pair.Second == a);
        items.Remove(a);
        items.Remove(b);
        activator.PolygonsController.RemoveItem(a.Polygons);
        activator.PolygonsController.RemoveItem(b.Polygons);
        var middle = (a.Transform.Position + b.Transform.Position) / 2;
        a.Match(middle);
        b.Match(middle);
        info.ItemsCount++;
        Guard.Each(OnMatch);
        // The heap need not be empty: with 12 pictures and a PairsCount of 10, the round is won
        // while two pairs still lie there.
        if (info.ItemsCount >= settings.CurrentLevelSettings.PairsCount) GameWin(WinDelay);
        ZeroFailCounter();
    }

    /// <summary>Makes two equal pictures a pair. The partners that they had before become a pair, too.</summary>
    private void Pair(Item a, Item b)
    {
        if (a.PairItem == b) return;
        // If A1-A2 and A3-A4 are pairs and the player takes A1 with A3, then A2-A4 is the pair
        // that remains. This holds only because all four show the same picture.
        var (left, right) = (a.PairItem!, b.PairItem!);
        (a.PairItem, b.PairItem, left.PairItem, right.PairItem) = (b, a, right, left);
        pairs.RemoveAll(pair => pair.First == a || pair.Second == a || pair.First == b || pair.Second == b);
        pairs.Add((a, b));
        pairs.Add((left, right));
    }

    /// <summary>A dragged picture comes to the front.</summary>
    public void StartDrag(Item dragged)
    {
        Deselect();
        // What lay in front moves back by one and fills the gap, so no two share a depth. From 0,
        // -1, -2, -3, dragging the one at -1 turns -2 into -1 and -3 into -2, and the dragged one
        // gets -3. The list is not reordered.
        var z = dragged.Transform.LocalPosition.Z;
        foreach (var item in items)
            if (item.Transform.LocalPosition.Z < z) item.SetLocalPositionZ(item.Transform.LocalPosition.Z + 1);
        dragged.SetLocalPositionZ(minZ);
    }

    /// <summary>Takes the chosen picture with its partner, or any pair.</summary>
    public void OnPairsHint()
    {
        if (pairs.Count == 0 || state != MiniGameState.Active) return;
        // With nothing chosen, the last pair in the list goes. Cover is not tested, and Match
        // treats it like a tapped pair, so it scores and can win the round.
        var first = item1 ?? pairs[^1].First;
        Deselect();
        Match(first, first.PairItem!);
    }

    internal static void Play(string sound) => InstancesManager.AudioManager?.PlaySoundInGroup("Effects", sound);

    public override void Dispose()
    {
        base.Dispose();
        InstancesManager.InputManager.RaycastMode = prevRaycastMode;
        OnMatch = OnMismatch = OnBlockedSelected = null;
    }
}
