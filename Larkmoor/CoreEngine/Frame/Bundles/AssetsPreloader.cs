namespace Larkmoor.Frame;

/// <summary>Brings the bundles that are no part of the installation to this device.</summary>
public static partial class AssetBundlesProvider
{
    /// <summary>Where a game's bundles come from. All callbacks are called on the main thread.</summary>
    public interface BundleFilesProvider
    {
        /// <param name="onSizeRetrieved">How many bytes are missing, and what lets them be fetched; not called when none are.</param>
        /// <param name="onProgress">The bytes so far, every frame.</param>
        /// <param name="onComplete">Everything is there and whole.</param>
        /// <param name="onError">May be called many times; the provider goes on by itself where it can.</param>
        void Load(Action<long, Action> onSizeRetrieved, Action<long> onProgress, Action onComplete, Action<string> onError);
    }

    /// <summary>Keeps the bundles in the player's folder as the catalogue has them, and makes their content known to the game.</summary>
    public sealed class AssetsPreloader
    {
        /// <summary>The bundles' content is known in this run of the program.</summary>
        private static bool mounted;

        private readonly string bundlesFolder = Path.Combine(App.PersistentFolder, "Bundles");
        private readonly BunnyCDNFilesProvider filesProvider;
        private readonly Profiling profiling = new();

        public CatalogFault Fault => filesProvider.Fault;

        public AssetsPreloader() => filesProvider = new BunnyCDNFilesProvider(bundlesFolder);

        public void Load(Action<long, Action> onSizeRetrieved, Action<long> onProgress, Action onComplete, Action<string> onError)
        {
            Analytics.SendEvent("BundlesDownloadStarted");
            profiling.BeginProfile();
            filesProvider.Load((size, accept) =>
            {
                mounted = false;
                onSizeRetrieved(size, accept);
            }, onProgress, () =>
            {
                profiling.EndProfile("Bundles download complete");
                if (!mounted) Assets.MountBundles(bundlesFolder);
                mounted = true;
                onComplete();
            }, onError);
        }
    }
}
