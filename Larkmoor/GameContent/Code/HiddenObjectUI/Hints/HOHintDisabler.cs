using Larkmoor.Economy;
using Larkmoor.HiddenObject;
using Larkmoor.Models;

namespace Larkmoor.HiddenObjectUI;

/// <summary>Switches a tool's button off below the player level of its item, and in some modes.</summary>
public sealed class HOHintDisabler : MonoBehaviourEx
{
    public List<SceneAndGUIModifier.SceneModifier> disableInThoseSceneModifiers = [];
    public List<SceneAndGUIModifier.GUIModifier> disableInThoseGUIModifiers = [];

    /// <summary>The other way round: the tool is for these modes only.</summary>
    public bool MustInclude;

    private bool disabledByLevel;

    // Not earlier: the button is named after its item just after it was made.
    protected override void WhenStarted()
    {
        var item = CurrentGameState.Instance.GetModel<ItemModel>(SceneObject.Name);
        disabledByLevel = item is not null && PlayerController.Instance.PlayerInfo.Level < item.NeededLevel;
        if (disabledByLevel || IsListed() != MustInclude) this.Get<HOHintVisualElement>()!.Disable(OnDisabledHintClick);
    }

    private bool IsListed() => UniversalController.Instance is { GameType: GameType.HO, HOSceneAndGUIModifier: { } mode } &&
        (mode.SceneModifiers.Exists(disableInThoseSceneModifiers.Contains) || mode.GUIModifiers.Exists(disableInThoseGUIModifiers.Contains));

    private void OnDisabledHintClick()
    {
        var game = UniversalController.Instance.Game;
        game?.PauseTimer();
        MessageBox.ShowMessageBox(null, disabledByLevel ? "ID_Text_HintIsNotAvailableByLevel" : "ID_Text_HintIsNotAvailable", bag =>
        {
            bag.MessageBox.Close();
            game?.ResumeTimer();
        }, "ID_Text_MessageBox_OK", MessageBoxViewController.BackButtonActionSource.First);
    }
}
