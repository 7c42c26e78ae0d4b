using Engine;

namespace Benchmark;

/// <summary>A search in the Clockmaker's Attic.</summary>
internal static class Rounds
{
    private const int FrameMs = 16;

    /// <summary>Frames from a click on a thing until the next name is on the list.</summary>
    private const int FindFrames = 120;

    internal static void Measure(Host host, Meter meter)
    {
        TutorialController.ResolveAll();  // lessons point at things, and take other clicks away
        MeasurePreview(host);
        Open(host, SceneAndGUIModifier.GUIModifier.TextMode);  // the first one loads code, effects and sounds
        host.Step(120);
        Win(host);
        Leave(host);
        Open(host, SceneAndGUIModifier.GUIModifier.TextMorphMode);  // has no list, which would begin the round
        Table.Write("a round chooses its things", Timing.Once(((HOGame)UniversalController.Instance.Game!).Init), 30);
        Leave(host);

        Table.Write("from the map into a room, until it can be seen", Open(host, SceneAndGUIModifier.GUIModifier.TextMode), 2000);
        host.Step(120);
        var game = (HOGame)UniversalController.Instance.Game!;
        Table.Write("the room's textures", TexturesOf(Controller.HOActivator!.SceneObject) / (double)(1 << 20), 100, "MB");
        var (plainCalls, plainTextures) = (host.DrawCalls, TexturesOf(Controller.HOActivator!.SceneObject));
        Table.Write("… draw calls", plainCalls, 60, "");
        Table.Write("… garbage in 30 frames", Timing.Garbage(() => host.Step(30)), 0, "bytes");
        Find(host, game);  // the first one loads sounds and pictures
        Table.Write("a find, from the click to the next name: the longest frame", Find(host, game), 16);
        Table.Write("the round is won, and its window opens: the longest frame", Win(host), 16);
        Leave(host);

        PlayerController.Instance.PlayerInfo.GUIModifierInfoWasShown.Add(SceneAndGUIModifier.GUIModifier.TextCrazyLetterMode);  // or it is explained first
        Open(host, SceneAndGUIModifier.GUIModifier.TextCrazyLetterMode);
        host.Step(150);  // one letter is falling
        Table.Write("… written letter by letter", Find(host, (HOGame)UniversalController.Instance.Game!), 16);
        Leave(host);
        MeasureKind(host, "differences at night, the light moving", plainCalls, SceneAndGUIModifier.GUIModifier.TextDiffMode, SceneAndGUIModifier.SceneModifier.HODiffGame, SceneAndGUIModifier.SceneModifier.HONightGame);
        Table.Write("… textures more than by day", (TexturesOf(Controller.HOActivator!.SceneObject) - plainTextures) / (double)(1 << 20), 12, "MB");
        Leave(host);
        MeasureKind(host, "a search in the fog", plainCalls, SceneAndGUIModifier.GUIModifier.TextMode, SceneAndGUIModifier.SceneModifier.HOClassicGame, SceneAndGUIModifier.SceneModifier.HOWanderingFogGame);
        Leave(host);
        MeasureClock(host, meter);
    }

    private static void MeasureKind(Host host, string name, int plainCalls, SceneAndGUIModifier.GUIModifier list, params SceneAndGUIModifier.SceneModifier[] kind)
    {
        var player = PlayerController.Instance.PlayerInfo;
        (player.SceneModifierInfoWasShown, player.GUIModifierInfoWasShown) = ([.. Enum.GetValues<SceneAndGUIModifier.SceneModifier>()], [.. Enum.GetValues<SceneAndGUIModifier.GUIModifier>()]);
        Open(host, list, kind);
        host.Step(400);  // the opening
        Move(60);
        Table.Write($"{name}: draw calls", host.DrawCalls, 2 * plainCalls + 20, "");
        Table.Write("… garbage in 30 frames", Timing.Garbage(() => Move(30)), 0, "bytes");

        void Move(int frames)
        {
            for (var i = 0; i < frames; i++)
            {
                host.Mouse.MoveTo(new System.Numerics.Vector2(300 + i * 6, 400));
                host.Step();
            }
        }
    }

    /// <summary>Measures the window before a round from the click to its first frame. Its picture may come later.</summary>
    private static void MeasurePreview(Host host)
    {
        HOPreviewWindowController preview = null!;
        Table.Write("what waits in a place, from the click to the first frame", Timing.Once(Show), 50);
        Close();
        Table.Write("… later", Timing.Once(Show), 50);
        Close();

        void Show()
        {
            preview = HOPreviewWindowController.ShowPreviewWindow(null, Attic)!;
            host.Step(2);
        }

        void Close()
        {
            host.Step(60);
            preview.Close();
            host.Step(60);
        }
    }

    private static void MeasureClock(Host host, Meter meter)
    {
        Attic.HOData.Points = 500;  // first searches have no limit
        GlobalModifiers.EndlessTime = false;  // the player has put on all amulets
        Open(host, SceneAndGUIModifier.GUIModifier.TextMode);
        host.Step(120);
        var label = UniversalController.Instance.Game!.MainPanelViewController!.View!.TimerLabel!;
        foreach (var near in (UIWidget[])[label, HOScoreProgressPadController.Instance!.ScoreLabel!]) Neighbour.Beside(near);
        AwaitSecond();
        var fills = Neighbour.Fills;
        meter.StartCounting();
        AwaitSecond();
        Table.Write("a second of a round: texture uploads", meter.Uploads, 1, "");
        Table.Write("… widgets rebuilt beside the clock", Neighbour.Fills - fills, 0, "");
        Leave(host);
        Attic.HOData.Points = 0;

        void AwaitSecond()
        {
            var shown = label.Text;
            if (!host.StepUntil(() => label.Text != shown, 120)) throw new InvalidOperationException("The clock stands still.");
            host.Step();
        }
    }

    internal static LocationModel Attic => CurrentGameState.Instance.GetModel<LocationModel>("Locations.OldWard")!;

    private static HOController Controller => HOController.Instance;

    /// <returns>Milliseconds at 60 frames a second.</returns>
    private static double Open(Host host, SceneAndGUIModifier.GUIModifier list, params SceneAndGUIModifier.SceneModifier[] kind)
    {
        var session = UniversalController.Instance;
        session.MountLocationModel(Attic);
        session.HOSceneAndGUIModifier = new SceneAndGUIModifier { sceneModifiers = kind is [] ? [SceneAndGUIModifier.SceneModifier.HOClassicGame] : [.. kind], guiModifiers = [list] };
        if (!session.LaunchScene(false)) throw new InvalidOperationException("The attic is closed.");
        return Timing.Once(() =>
        {
            while (LevelsManager.IsLevelLoading) Thread.Sleep(Math.Max(FrameMs - (int)Step(host), 0));
        });
    }

    private static void Leave(Host host) => Places.Go(host, "Map");

    private static double Find(Host host, HOGame game)
    {
        var thing = game.HOActiveObjects[0].SceneObject;
        host.Tap(thing);
        var longest = Enumerable.Range(0, FindFrames).Max(_ => Step(host));
        return !thing.Exists ? longest : throw new InvalidOperationException($"{thing.Name} was not found.");
    }

    private static double Win(Host host)
    {
        UniversalController.Instance.Game!.ScoreLayer!.Score = 500;
        var first = Timing.Once(UniversalController.Instance.CloseGameFromWin);
        return Math.Max(first + Step(host), Enumerable.Range(0, 60).Max(_ => Step(host)));
    }

    private static double Step(Host host) => Timing.Once(() => host.Step());

    private static long TexturesOf(SceneObject room)
    {
        var sprites = new List<SceneSprite>();
        room.AllBelow(sprites);
        return sprites.Select(static s => s.Definition?.Material.MainTexture).OfType<Texture>().Distinct().Sum(static t => t.Bytes);
    }
}
