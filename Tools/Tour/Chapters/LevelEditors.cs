/*
 * Opens the mahjong editor and then the flasks editor, loads a named level in each and takes a
 * picture of it. Each editor's static instance is touched only after a wait has seen it exist on a
 * calm screen. The first editor is left through its own button, and the town must be back before
 * the second is asked for.
 */
using Larkmoor;
using Larkmoor.Utilities;

namespace Tour.Chapters;

/// <summary>What developers draw boards of mahjong and positions of flasks with.</summary>
internal sealed class LevelEditors : Chapter
{
    protected override void Play()
    {
        InstancesManager.LevelsManager!.GoTo("MahjongLevelEditor");
        Until("the table", static () => Sight.Calm && LevelEditor.Instance is not null);
        LevelEditor.Instance!.Load("Castle");
        LevelEditor.Instance.SetActiveLayer(2);
        See("a board of mahjong");
        Press<LevelEditorViewController>(nameof(LevelEditorWindow.OnLeaveClick));
        Until("the town", static () => Sight.InTown && Sight.Calm);
        InstancesManager.LevelsManager.GoTo("FlasksLevelEditor");
        Until("the cabinet", static () => Sight.Calm && FlasksLevelEditor.Instance is not null);
        FlasksLevelEditor.Instance!.Load("D1");
        See("a position of flasks");
    }
}
