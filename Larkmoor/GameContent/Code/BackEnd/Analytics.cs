namespace Larkmoor;

/// <summary>Named events for the analytics service.</summary>
public static class Analytics
{
    public static void SendEvent(string name, params (string Name, object Value)[] parameters) { }
}
