namespace Larkmoor.UI;

public sealed partial class WindowsManager
{
    /// <summary>What the manager keeps of one kind of window: its templates by orientation, and its windows by number.</summary>
    public sealed class WindowPrefab
    {
        private readonly Dictionary<DeviceScreenOrientation, SceneObject> prefab = [];
        private readonly SortedList<int, ViewController> windows = [];

        public WindowPrefab(SceneObject template, DeviceScreenOrientation orientation) => AddPrefab(template, orientation);

        public IReadOnlyDictionary<int, ViewController> Windows => windows;

        public bool ContainsOrientedPrefab(DeviceScreenOrientation o) => GetPrefab(o) is not null;
        public SceneObject? GetPrefab(DeviceScreenOrientation o) => prefab.GetValueOrDefault(o) ?? prefab.GetValueOrDefault(DeviceScreenOrientation.Unknown);

        public void AddPrefab(SceneObject template, DeviceScreenOrientation o)
        {
            if (!ContainsOrientedPrefab(o)) prefab.Add(o, template);
        }

        /// <summary>Gives the window the smallest free number.</summary>
        public void AddWnd(ViewController window)
        {
            window.ID = 0;
            while (windows.ContainsKey(window.ID)) window.ID++;
            windows.Add(window.ID, window);
        }

        /// <summary>False for a window that is not of this scene: another one may have its number by now.</summary>
        public bool RemoveWnd(ViewController window) => windows.GetValueOrDefault(window.ID) == window && windows.Remove(window.ID);

        public ViewController? GetWnd(int id) => windows.GetValueOrDefault(id);

        public List<ViewController> GetWnds(bool onlyActive) =>
            [.. windows.Values.Where(w => w.Exists && (!onlyActive || w.SceneObject.ActiveInScene))];

        public bool HaveWindows(bool includeInactive) => windows.Values.Any(w => includeInactive || w.Exists && w.SceneObject.Active);
        public ViewController? GetFirstNonActive() => windows.Values.FirstOrDefault(w => w is { IsPreloaded: true } && w.Exists && !w.SceneObject.Active);
    }
}
