namespace Larkmoor.UI;

/// <summary>Describes a window: where its template lies, and what the window is to show.</summary>
public interface IWindowStarter
{
    string GetGroup();

    /// <summary>The template's folder below "GUI/".</summary>
    string GetFolder() => GetGroup();
    string GetName();

    /// <summary>Hands the new or reused window its data, before it is initialised.</summary>
    void SetupModels(ViewController view);
}

public interface IBackButtonProcessor
{
    void OnBackButton();
}
