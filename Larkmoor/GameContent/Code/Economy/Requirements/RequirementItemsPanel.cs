using Larkmoor.Map;
using Larkmoor.Models;

namespace Larkmoor.Economy;

/// <summary>What a monster or an exchange asks for; of a monster also the energy that a fight costs.</summary>
public sealed class RequirementItemsPanel : ARequirementItemsPanel
{
    /// <summary>Between the two items.</summary>
    public SceneObject? separator;

    // The line about energy; its label has the place {0}.
    public SceneObject? energySeparator, energyConsumption;

    public RequirementItemsPanelProxy? Proxy => proxy as RequirementItemsPanelProxy;

    public override void Init(IRequirementItemsPanelProxy parameters)
    {
        base.Init(parameters);
        var (asked, count) = (Proxy!, Math.Min(Proxy!.Items.Count, MostItems));
        for (var i = 0; i < count && i < ItemPanels.Count; i++) InitPanel(i, asked, asked.Items[i].Count);
        while (ItemPanels.Count > count)
        {
            ItemPanels[^1].SceneObject.DestroyNow();
            ItemPanels.RemoveAt(ItemPanels.Count - 1);
        }
        if (count < MostItems && separator.Exists) separator.DestroyNow();
        if (asked.TargetModel is NPCModel monster) SayEnergy(monster, asked.SourceController!);
        else
        {
            if (energySeparator.Exists) energySeparator.DestroyNow();
            if (energyConsumption.Exists) energyConsumption.DestroyNow();
        }
        table!.Reposition();
        TakeSize();
    }

    /// <summary>Says what the fight costs, once the label has its text in the player's language.</summary>
    private void SayEnergy(NPCModel monster, ViewController window)
    {
        if (window.IsVisible) StartRoutine(AtFrameEnd());
        else window.OnShowWindow += Say;

        void Say(ViewController shown)
        {
            shown.OnShowWindow -= Say;
            if (this.Exists) StartRoutine(AtFrameEnd());
        }

        IEnumerator<Wait> AtFrameEnd()
        {
            yield return Wait.FrameEnd;
            var label = energyConsumption!.GetBelow<UILabel>()!;
            label.Text = string.Format(label.Text, monster.NeededEnergy.ToText());
            energyConsumption.GetBelow<UIWidget>()!.ResetAndUpdateAnchors();
        }
    }

    /// <summary>Makes the panel as large as its content, since windows lay themselves out by it.</summary>
    private void TakeSize()
    {
        var content = WidgetMath.Relative(Transform, table!.SceneObject);
        if (energyConsumption.Exists) content = content.Encapsulate(WidgetMath.Relative(Transform, energyConsumption));
        if (UIWidget is { } own) (own.Width, own.Height) = ((int)content.Size.X, (int)content.Size.Y);
    }
}

/// <summary>What unlocks a place or wakes a wonder.</summary>
public sealed class RequirementNPCWindowItemsPanel : ARequirementItemsPanel
{
    public NPCRequirementItemsPanelProxy? Proxy => proxy as NPCRequirementItemsPanelProxy;

    public override void Init(IRequirementItemsPanelProxy parameters)
    {
        base.Init(parameters);
        var asked = Proxy!;
        // A door opens for all that it asks for; others ask for two things at most.
        var count = asked.TargetModel is LocationModel ? asked.Items.Count : Math.Min(asked.Items.Count, MostItems);
        var first = ItemPanels[0].SceneObject;
        while (ItemPanels.Count < count)
        {
            var next = SceneObject.Copy(first, first.Transform.Parent!.SceneObject);
            (next.Transform.LocalScale, next.Transform.LocalPosition) = (Vector3.One, Vector3.Zero);
            ItemPanels.Add(next.Get<ANeededItemPanel>()!);
        }
        if (count > MostItems) table!.Transform.LocalScale = new Vector3((float)MostItems / count, (float)MostItems / count, 1);
        // An amulet makes monsters ask for less.
        var most = asked.TargetModel is NPCModel ? GlobalModifiers.MonsterMaxItemsAmount : int.MaxValue;
        for (var i = 0; i < count; i++) InitPanel(i, asked, Math.Min(asked.Items[i].Count, most));
        table!.Reposition();
        TextFormer.MakeRound(table);
    }
}
