/*
 * Goes through all the cottage's rooms, unlocking and launching each, and pictures it first as
 * found and then with three sets of furniture.
 */
using Larkmoor.Cottage;
using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>Each of the cottage's rooms as it was, and in each taste.</summary>
internal sealed class Tastes : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 22 };

    protected override void Play()
    {
        var house = PlayerRoomController.Instance;
        foreach (var room in house.GetAllRooms())
        {
            house.UnlockRoom(room);
            house.LaunchRoom(room);
            Until(room.Name, () => PlayerRoom.Inst?.Path == room.GetFullPath() && Sight.Calm);
            See($"{room.Name} as it was");
            var slots = house.GetSlotsInRoom(room.GetFullPath());
            // Counts from the end of a slot's items: of five items, indexes 2, 3 and 4 are shown
            // in turn. Each slot therefore needs at least three.
            for (var taste = 3; taste > 0; taste--)
            {
                foreach (var slot in slots)
                {
                    slot.Data!.IsUnlocked = true;
                    house.SetActiveItem(slot, slot.Items[^taste]);
                }
                PlayerRoom.Inst!.View!.ShowRoomUI();
                // Names the taste by the first slot: for a slot Sofa and an item ending in
                // .SofaRustic, the last part loses four letters and leaves Rustic.
                See($"{room.Name} like {slots[0].Items[^taste].Split('.')[^1][slots[0].Name.Length..]}");
            }
        }
    }
}
