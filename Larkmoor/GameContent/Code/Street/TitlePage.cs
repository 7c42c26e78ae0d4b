namespace Larkmoor;

/// <summary>The first page a player sees.</summary>
public sealed class TitlePage : SceneComponent
{
    public SceneObject? Book;

    public void OnOpenClick()
    {
        if (Book is not null) InterfaceSample.Open(Book, Transform.Parent!.SceneObject);
    }
}
