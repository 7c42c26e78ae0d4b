using Larkmoor.Economy;
using Larkmoor.Models;

namespace Larkmoor.Map;

public static class NPCAbsenceMessageBox
{
    /// <summary>A monster is wanted that is not on the map: whoever may call it gets to, others are told.</summary>
    public static ViewController? ShowMessageBox(ViewController? parent, DataNode monster) => PlayerController.Instance.PlayerInfo.SummoningEnabled
        ? MonsterSummonWindowStarter.ShowSummonWindow(parent, monster as NPCModel)
        : MessageBox.ShowMessageBox(parent, "ID_Text_MonsterAbsent");
}
