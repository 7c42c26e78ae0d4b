/*
 * Turns the scene modifiers of a mode into additions and makes each of them at once, in the order
 * of the mode's list. The survey addition follows unless the mode has HODiffGame, and the amulet
 * addition comes last in every round.
 */
using SceneModifier = Larkmoor.HiddenObject.SceneAndGUIModifier.SceneModifier;

namespace Larkmoor.HiddenObject;

/// <content>What the mode changes about the room.</content>
public partial class HOGame
{
    public override void ApplyAdditions(SceneAndGUIModifier mode)
    {
        base.ApplyAdditions(mode);
        // Read once, so modifiers appended while additions are made are not applied.
        var count = mode.SceneModifiers.Count;
        for (var i = 0; i < count; i++) Apply(mode.SceneModifiers[i]);
        if (!mode.SceneModifiers.Contains(SceneModifier.HODiffGame)) new HOGameStandartSurveyAddition(this).MakeAddition();
        new HOGameAmuletAddition(this).MakeAddition();
    }

    /// <summary>
    /// A modifier without an addition, such as HOClassicGame, changes nothing here.
    /// </summary>
    private void Apply(SceneModifier modifier)
    {
        GameAddition? addition = modifier switch
        {
            SceneModifier.HOMirrorGame => new HOGameMirrorAddition(),
            SceneModifier.HOVerticalMirrorGame => new HOGameVertMirrorAddition(),
            SceneModifier.HODiffGame => new HOGameDiffAddition(this),
            SceneModifier.HONightGame => new NightAddition(),
            SceneModifier.HOWanderingFogGame => new HOGameWanderingFogAddition(),
            SceneModifier.HOMorphGame => new HOGameMorphAddition(this),
            SceneModifier.HOPairGame => new HOGamePairAddition(this),
            _ => null,
        };
        addition?.MakeAddition();
    }
}
