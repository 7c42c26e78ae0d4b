using Larkmoor.Models;

namespace Larkmoor.Quests;

/// <summary>Dresses a figure as the design of its character says.</summary>
public sealed class NPCSkiner : MonoBehaviourEx
{
    private UISkeletonWidget? skeleton;
    private NPCModel? model;

    public NPCModel? Model
    {
        get => model;
        set
        {
            model = value;
            skeleton ??= this.Get<UISkeletonWidget>();
            foreach (var skin in model?.Skins ?? []) Guard.Run(skeleton!.AddSkin, skin);
        }
    }
}
