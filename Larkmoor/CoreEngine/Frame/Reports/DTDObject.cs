namespace Larkmoor.Frame;

/// <summary>Starts the analytics service with the game.</summary>
public sealed class DTDObject : SceneComponent
{
    // The keys under which each platform's game is counted.
    public string androidID = "", iosID = "", windowsID = "", editorID = "";

    protected override void WhenCreated() => SceneObject.SurviveSceneLoads();
    protected override void WhenStarted() => Analytics.Start(androidID);
}
