namespace Larkmoor.UI;

/// <summary>What most starters derive from: the window of class <typeparamref name="TView"/> whose template is "GUI/group/name".</summary>
public abstract class WindowStarter<TView>(string group, string name) : IWindowStarter where TView : ViewController
{
    public string GetGroup() => group;
    public string GetName() => name;
    void IWindowStarter.SetupModels(ViewController view) => SetUp((TView)view);

    /// <inheritdoc cref="IWindowStarter.SetupModels"/>
    protected virtual void SetUp(TView view) { }
}
