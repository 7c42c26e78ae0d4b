namespace Larkmoor.Frame;

/// <summary>A single plain instance, made on first use.</summary>
public abstract class Singleton<T> where T : Singleton<T>, new()
{
    private static T? instance;

    public static T Instance => instance ??= new T();
}

/// <summary>A single component, which sets <see cref="instance"/> itself when it is created.</summary>
public abstract class MonoBehaviourExSingleton<T> : MonoBehaviourEx where T : MonoBehaviourExSingleton<T>
{
    protected static T? instance;

    public static T? Instance
    {
        get
        {
            if (instance.Exists) return instance;
            Log.Info($"MonoBehaviourExSingleton null: {typeof(T).Name}");
            return null;
        }
    }
}
