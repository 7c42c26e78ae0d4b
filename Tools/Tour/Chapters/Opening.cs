using System.Numerics;
using Engine;
using Larkmoor.HiddenObject;
using Larkmoor.HiddenObjectUI;
using Larkmoor.Map;
using Larkmoor.Quests;
using Larkmoor.Tutorials;

namespace Tour.Chapters;

/// <summary>A newcomer clicks on nothing but what the golden pointer shows, from the first quest to the second search. Each stage is pictured once.</summary>
internal sealed class Opening : Chapter
{
    private const int MostClicks = 120;
    private const string Last = "TargetTutorialZoomOut";

    internal override PreparedPlayer Who => new() { Lessons = true, Quest = "Meeting_PineCharm" };
    internal override bool BeginsInTown => false;

    private static SceneObject? Shown => TutorialArrow.Windows.Keys.FirstOrDefault(static thing => thing is { Exists: true, ActiveInScene: true });

    protected override void Play()
    {
        Press<PlayButtonViewController>(nameof(PlayButtonViewController.OnPlayButtonClicked));
        Until("the town", static () => Sight.InTown);
        var pictured = new HashSet<string>();
        for (var i = 0; i < MostClicks && !TutorialController.IsComplete(Last); i++)
        {
            Player.Wait(1.5f);
            if (!Sight.Calm) continue;
            var stage = TutorialController.FirstUncompleted()?.Name ?? "the end";
            if (TutorialMessage.CurrentWindow is { Exists: true, IsVisible: true } && pictured.Add(stage))
            {
                See(stage);
                if (pictured.Count == 1)
                {
                    Player.Click(new Vector2(Screen.Width * 0.7f, Screen.Height * 0.7f));
                    See("a click beside it");
                }
            }
            if (Next() is { } thing && Sight.Reach(thing) is { } place) Player.Click(place);
            else if (Sight.Front is { } window and not (QuestViewController or HOPreviewWindowController) && Sight.ButtonOf(window, nameof(ViewController.Close)) is { } close) Player.Click(Sight.Reach(close.SceneObject)!.Value);
        }
        if (!TutorialController.IsComplete(Last)) throw new Stuck($"The opening does not go on after {string.Join(", ", pictured)}.");
        See("free");
    }

    private static SceneObject? Next() => Shown ?? (MapSector.OpenMenu is { HintedLocation: >= 0 and var hinted } menu ? menu.Buttons[hinted].Button!.SceneObject
        : Sight.Front is null && Sight.Round is { } round ? round.HOActiveObjects.FirstOrDefault()?.SceneObject : null);
}
