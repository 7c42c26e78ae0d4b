using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.StartUp;

/// <summary>Repairs what earlier versions of the game left in a save. Each repair that fails is logged, and the start goes on.</summary>
public sealed class SaveCorrector(CurrentGameState save)
{
    private const string Ward = "Locations.OldWard";
    private const int MostStars = 3;

    /// <summary>Keeps a repair from being made twice.</summary>
    [TypeTag("Corrected")]
    public sealed class CorrectedFlag
    {
        public bool Corrected;
    }

    private GenericDataStorageModel Stored => save.GenericDataStorage;

    /// <summary>Makes the repairs that come before the storyline is built.</summary>
    public void Correct()
    {
        Try("Failed to remove QuestSetHistoryData", () => Stored.RemoveData("QuestSetHistoryData"));
        Try("Failed to remove global chat", () =>
        {
            var corrected = Stored.GetSafeData("global_chatCorrected", static () => new GenericData<bool>())!;
            if (corrected.Data) return;
            Stored.RemoveData("global_chatVersion");
            Stored.RemoveData("global_lastChatVersion");
            corrected.Data = true;
        });
    }

    /// <summary>Makes the repair that needs the storyline: the Old Ward had been given more stars than there are.</summary>
    public void CorrectStageTwo() => Try("Failed to reset OldWard", () =>
    {
        var flag = Stored.GetSafeData("OldWardReset", static () => new CorrectedFlag())!;
        if (flag.Corrected) return;
        var record = save.GetModel<LocationModel>(Ward)!.HOData;
        if (save.GetModel<HOSettingsModel>(HOSettingsModel.Path)!.GetCurrentSkillLevel(record.Points).Stars > MostStars)
        {
            record.Points = 0;
            record.CurrentMode = HOConstructor.CreateClassicGame().SceneAndGUIModifiers;
            Stored.GetData<HOStatisticsData>(HOStatisticsData.DataTypeName)?.CompletedHO.Remove(Ward);
        }
        flag.Corrected = true;
    });

    private static void Try(string failure, Action repair)
    {
        try { repair(); }
        catch (Exception e) { Log.Error($"{failure}: {e.Message}"); }
    }
}
