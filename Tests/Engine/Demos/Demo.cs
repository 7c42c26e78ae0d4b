namespace Engine.Demos;

/// <summary>A scene that shows what a part of the engine can do; its name is that of the class. It needs no entry anywhere.</summary>
public abstract class Demo
{
    /// <summary>Builds the scene's objects.</summary>
    public abstract void Build();

    public static void DefineAll()
    {
        foreach (var type in typeof(Demo).Assembly.GetTypes())
            if (type.IsSubclassOf(typeof(Demo))) Scenes.Define(type.Name, () => ((Demo)Activator.CreateInstance(type)!).Build());
    }
}
