namespace Larkmoor;

public sealed class HOCompleteWindowStarter(HOCompleteWindowViewController.DataModel data) : IWindowStarter
{
    public HOCompleteWindowStarter() : this(HOCompleteWindowViewController.DataModel.zero) { }

    public string GetGroup() => "HO";
    public string GetName() => "HOCompleteWindow";
    public void SetupModels(ViewController view) => ((HOCompleteWindowViewController)view).model = data;
}

/// <summary>A round was won.</summary>
public sealed class HOCompleteWindowViewController : LMViewController
{
    public UILabel? objectsFound, time;

    /// <summary>What the round came to.</summary>
    [NotAuthored] public DataModel model = DataModel.zero;

    public override void Init()
    {
        base.Init();
        (objectsFound!.Text, time!.Text) = (model.ObjCount.ToString(), model.TimeStr);
    }

    public struct DataModel()
    {
        /// <summary>Full paths.</summary>
        public string SectorName = "", LocationName = "";
        public int ObjCount;
        public string TimeStr = "00:00";
        public int Points;

        // Of the location, with the points.
        public int Level = 1, Skill = 1, NextSkill = 2;
        public int Coins = 1, XP = 1;

        /// <summary>The location's record before the round.</summary>
        public HOData? CopyHOData;

        /// <summary>Each comes once.</summary>
        public List<InventoryModel.Item> Rewards = [];

        /// <summary>They come in their numbers.</summary>
        public List<InventoryModel.Item> AdditionalRewards = [];

        /// <summary>The values of a round that nothing is known of.</summary>
        public static DataModel zero => new();
    }
}
