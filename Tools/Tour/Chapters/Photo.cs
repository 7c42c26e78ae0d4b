using Larkmoor.Prepared;

namespace Tour.Chapters;

/// <summary>After a won search the player has a photo taken of the room, with the own figure in it.</summary>
internal sealed class Photo : Chapter
{
    internal override PreparedPlayer Who => new() { Level = 4 };

    protected override void Play()
    {
        Visit.Seen += screen =>
        {
            if (screen != "won") return;
            Press<HOCompleteWindowViewController>(nameof(MakePhotoController.OnMakePhotoClick));
            See<MakePhotoView>("photo of a room");
            Player.Wait(3);
            Close<MakePhotoView>();
        };
        Visit.Enter(Plans.LeastKnown);
        Visit.Win();
    }
}
