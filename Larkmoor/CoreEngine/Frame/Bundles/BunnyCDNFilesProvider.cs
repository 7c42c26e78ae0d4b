namespace Larkmoor.Frame;

/// <content>Fetches what the check finds missing.</content>
public static partial class AssetBundlesProvider
{
    /// <summary>Why a load has given up, and waits for somebody to call it again.</summary>
    public enum CatalogFault
    {
        /// <summary>It has not: bundles that fail come again by themselves.</summary>
        None,

        /// <summary>No catalogue has ever come that this version can use.</summary>
        Missing,

        /// <summary>The host that several games share has none for this version.</summary>
        OtherVersion,
    }

    /// <summary>
    /// Keeps a folder as the catalogue of the content server has it. A pass asks for that, checks, fetches and checks again; whatever fails in it, a new one
    /// follows after a short countdown. Without an answer the catalogue of the last time counts, and only without any it gives up.
    /// </summary>
    public sealed partial class BunnyCDNFilesProvider : BundleFilesProvider
    {
        private const string catalogFileName = "catalog.bin", UnknownError = "Unknown server error";
        private const int simultaneousDownloadsCount = 8, SecondsToRestart = 5;

        /// <summary>How many seconds a game that could begin waits to hear what is new on a shared host. Its own one always answers.</summary>
        private const float CatalogPatience = 2;

        private readonly string localBundlesPath;
        private readonly List<WebRequest> filesInProgress = [];
        private long downloadedBytes;
        private int chains;
        private string? failure;

        public BunnyCDNFilesProvider(string localBundlesPath)
        {
            this.localBundlesPath = localBundlesPath;
            try
            {
                Directory.CreateDirectory(localBundlesPath);
            }
            catch (Exception e)
            {
                Log.Info($"Failed to create bundles directory: {e.Message}");
            }
        }

        public CatalogFault Fault { get; private set; }

        private sealed record Listener(Action<long, Action> OnSizeRetrieved, Action<long> OnProgress, Action OnComplete, Action<string> OnError);

        public void Load(Action<long, Action> onSizeRetrieved, Action<long> onProgress, Action onComplete, Action<string> onError) =>
            Load(new Listener(onSizeRetrieved, onProgress, onComplete, onError));

        private void Load(Listener listener) => InstancesManager.ExecuteCoroutine(GetFilesFromServerTask(listener));

        private IEnumerator<Wait> GetFilesFromServerTask(Listener listener)
        {
            Fault = CatalogFault.None;
            // Builds of one version may differ, so each pass asks. It checks meanwhile what is there, and an answer that comes costs no time.
            var newest = WebRequest.Get(AddressOf(catalogFileName));
            var latest = ServiceClient.SharedHostFile is null ? float.PositiveInfinity : Clock.RealTime + CatalogPatience;
            if (File.Exists(CatalogPath))
            {
                Log.Info("Catalog exists");
                yield return Run(CheckContentCoroutine(null));
            }
            if (localCatalog is null) Log.Info("Downloading catalog");
            while (!newest.Done && (localCatalog is null || Clock.RealTime < latest)) yield return Wait.NextFrame;
            newest.Abort();
            string? error = newest.ErrorText;
            if (newest.Error != WebError.None) Log.Info($"Failed to get catalog: {error}");
            else
            {
                var version = App.Version;
                yield return Wait.For(Worker.Do("Bundles", () => error = TakeCatalog(newest.Bytes, version)));
                if (error is null && localCatalog is null)
                {
                    Log.Info("Downloading catalog finished");
                    yield return Run(CheckContentCoroutine(null));
                }
            }
            if (newest.Status == 404 && ServiceClient.SharedHostFile is not null) Fault = CatalogFault.OtherVersion;
            else if (localCatalog is null) Fault = CatalogFault.Missing;
            if (Fault != CatalogFault.None) listener.OnError(error ?? UnknownError);
            else if (filesToDownload.Count == 0) listener.OnComplete();
            else
            {
                foreach (var file in filesToDownload) file.Url = AddressOf(file.Name);
                yield return Run(DownloadFilesFromServer(listener));
            }
        }

        private static string FolderOnServer => $"{App.Version}/{Platformer.CurBuildPlatform}";

        /// <summary>Between folder and name the content server has two slashes.</summary>
        private static string AddressOf(string name) => $"{ServiceClient.Addresses.BundlesAddress}{FolderOnServer}/{Uri.EscapeDataString(name)}";

        private static Wait Run(IEnumerator<Wait> steps) => InstancesManager.ExecuteCoroutine(steps) is { } routine ? Wait.For(routine) : Wait.NextFrame;

        /// <summary>Puts a catalogue that has come in the place of the one on the disk, which is then to be read anew; tells why it cannot.</summary>
        private string? TakeCatalog(byte[] newest, string version)
        {
            try
            {
                if (localCatalog is not null && File.ReadAllBytes(CatalogPath).AsSpan().SequenceEqual(newest)) return null;
                if (ReadCatalog(newest, version) is null) return UnknownError;
                Files.Replace(CatalogPath, stream => stream.Write(newest));
                localCatalog = null;
                return null;
            }
            catch (Exception e)
            {
                ThreadLog.Info($"Failed to save catalog: {e.Message}");
                return e.Message;
            }
        }

        private IEnumerator<Wait> DownloadFilesFromServer(Listener listener)
        {
            Log.Info("Downloading bundles...");
            (downloadedBytes, failure) = (0, null);
            yield return Wait.FrameEnd;
            var accepted = false;
            listener.OnSizeRetrieved(filesToDownload.Sum(static f => f.Size), () => accepted = true);
            while (!accepted) yield return Wait.FrameEnd;

            chains = simultaneousDownloadsCount;
            for (var i = 0; i < simultaneousDownloadsCount; i++) InstancesManager.ExecuteCoroutine(DownloadNextFile(listener));
            while (chains > 0)
            {
                listener.OnProgress(downloadedBytes + BytesInProgress());
                if (failure is not null)
                    foreach (var request in filesInProgress) request.Abort();
                yield return Wait.NextFrame;
            }
            if (failure is null)
            {
                InstancesManager.UnloadResources();
                Log.Info("Bundles downloaded");
                Analytics.SendEvent("BundlesDownloadFinished");
                Log.Info("Bundles verification...");
                var whole = false;
                yield return Run(CheckContentCoroutine(result => whole = result));
                if (whole)
                {
                    Log.Info("Bundles verification complete.");
                    listener.OnComplete();
                    yield break;
                }
                Log.Info("Bundles verification failed. Redownload.");
                failure = LocalizationManager.GetLocalizedString("ID_Text_StartUp_Damaged", true);
            }
            yield return Run(RestartDownload(failure, listener));
        }

        private long BytesInProgress()
        {
            var sum = 0L;
            foreach (var request in filesInProgress) sum += request.BytesSoFar;
            return sum;
        }

        /// <summary>One of the chains that fetch side by side, each a file after the other.</summary>
        private IEnumerator<Wait> DownloadNextFile(Listener listener)
        {
            while (failure is null && filesToDownload.Count > 0)
            {
                var file = filesToDownload[0];
                filesToDownload.RemoveAt(0);
                var request = WebRequest.ToFile(file.Url, Path.Combine(localBundlesPath, file.Name));
                filesInProgress.Add(request);
                yield return Wait.For(request);
                filesInProgress.Remove(request);
                if (request.Error == WebError.None) downloadedBytes += file.Size;
                else
                {
                    Log.Info($"Failed to download {file.Url}: {request.ErrorText}");
                    Analytics.SendEvent("BundlesDownloadFailed", ("Reason", request.ErrorText));
                    listener.OnError(request.ErrorText);
                    failure ??= request.ErrorText;
                }
            }
            chains--;
        }

        private IEnumerator<Wait> RestartDownload(string startError, Listener listener)
        {
            for (var counter = SecondsToRestart; counter > 0; counter--)
            {
                yield return Wait.Seconds(1);
                listener.OnError($"{startError} ... {counter}");
            }
            var whole = false;
            yield return Run(CheckContentCoroutine(result => whole = result));
            if (whole) listener.OnComplete();
            else Load(listener);
        }
    }
}
