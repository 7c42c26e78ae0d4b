/*
 * Finds out which bundles of the catalogue on the disk are missing or damaged, so that the
 * download knows what to fetch. CheckContentCoroutine polls on the main thread while
 * CheckContentThread reads the catalogue, and CheckFiles deletes unlisted bundles and spreads the
 * hashing over several threads. The outcome stays in localCatalog and filesToDownload, which the
 * download code reads once the coroutine has ended. ReadCatalog also judges a catalogue fresh from
 * the server before that one replaces the file.
 */
using System.Security.Cryptography;

namespace Larkmoor.Frame;

/// <content>What bundles there should be, and whether this device has them.</content>
public static partial class AssetBundlesProvider
{
    public sealed partial class BunnyCDNFilesProvider
    {
        /// <summary>The list of all bundles of one version of the game; on the disk it is compressed.</summary>
        public sealed class Catalog
        {
            public string Version = "";
            public List<CatalogFile> Files = [];
        }

        public sealed class CatalogFile
        {
            public string Name = "";

            /// <summary>MD5 in small hexadecimal digits.</summary>
            public string Hash = "";
            /// <summary>
            /// In bytes; summed for the size shown to the player and added to the progress, but not
            /// compared with the file on the disk.
            /// </summary>
            public long Size;

            /// <summary>
            /// Filled in by GetFilesFromServerTask just before a download, and kept out of the
            /// serialised catalogue.
            /// </summary>
            [Newtonsoft.Json.JsonIgnore] public string Url = "";
        }

        /// <summary>Handed to the thread that checks, and polled by the main one. <see cref="Complete"/> is written last.</summary>
        private sealed class CheckContentResult
        {
            public int ProcessorCount = 4;
            public string AppVersion = "";
            /// <summary>
            /// Volatile, so that a main thread that sees Complete set also sees the Result written
            /// before it.
            /// </summary>
            public volatile bool Result, Complete;
        }

        private const int FewestHashThreads = 4;

        private readonly List<CatalogFile> hashCalculationQueue = [];

        /// <summary>Missing or damaged. Workers add to it under its lock.</summary>
        private List<CatalogFile> filesToDownload = [];

        /// <summary>None while the one on the disk is missing, unreadable or of another version.</summary>
        private Catalog? localCatalog;

        private string CatalogPath => Path.Combine(localBundlesPath, catalogFileName);

        private IEnumerator<Wait> CheckContentCoroutine(Action<bool>? onComplete)
        {
            var result = new CheckContentResult { ProcessorCount = Environment.ProcessorCount, AppVersion = App.Version };
            Worker.Do("Bundles", () => CheckContentThread(result));
            while (!result.Complete) yield return Wait.FrameEnd;
            onComplete?.Invoke(result.Result);
        }

        private void CheckContentThread(CheckContentResult result)
        {
            try
            {
                if (File.Exists(CatalogPath))
                {
                    localCatalog = ReadCatalog(File.ReadAllBytes(CatalogPath), result.AppVersion);
                    if (localCatalog is not null) CheckFiles(localCatalog, result.ProcessorCount);
                }
                result.Result = localCatalog is not null && filesToDownload.Count == 0;
            }
            catch (Exception e)
            {
                ThreadLog.Error($"Failed to check the bundles: {e.Message}", e);
                // With no catalogue the pass waits for the server's answer without a time limit
                // and checks again after saving it.
                localCatalog = null;
            }
            finally
            {
                // Set after a failure too, or the coroutine would wait for ever; Result is then
                // still false.
                result.Complete = true;
            }
        }

        private static Catalog? ReadCatalog(byte[] packed, string version)
        {
            try
            {
                var catalog = Stored.Outside.Read<Catalog>(Zip.Decompress(packed)) ?? throw new InvalidDataException("it is empty");
                // One bad name, such as "../a.bundle" or "..", rejects the whole catalogue: the
                // throw is caught below and null is returned.
                if (catalog.Files.Find(static f => !IsBundleName(f.Name)) is { } wrong) throw new InvalidDataException($"'{wrong.Name}' is no name for a bundle");
                if (catalog.Version == version) return catalog;
                ThreadLog.Info("Catalog is not uptodate");
            }
            catch (Exception e)
            {
                ThreadLog.Error($"Failed to deserialize local catalog: {e.Message}", e);
            }
            return null;
        }

        /// <summary>The catalogue comes from outside: no name in it may lead out of the folder, or to the catalogue itself.</summary>
        private static bool IsBundleName(string name) =>
            name.Length > 0 && name.Trim('.').Length > 0 && name.AsSpan().IndexOfAny("/\\:\0") < 0 && !name.Equals(catalogFileName, StringComparison.OrdinalIgnoreCase);

        private void CheckFiles(Catalog catalog, int processors)
        {
            // Bundles that the catalogue does not list are deleted; the pattern *.bundle keeps
            // catalog.bin out of this.
            var names = catalog.Files.Select(static f => f.Name).ToHashSet();
            foreach (var file in Directory.GetFiles(localBundlesPath, "*.bundle"))
                if (!names.Contains(Path.GetFileName(file))) Guard.Run(() => File.Delete(file));
            // Replaced before the workers start, because they lock on this very list object.
            filesToDownload = [];
            hashCalculationQueue.Clear();
            hashCalculationQueue.AddRange(catalog.Files);
            // At least four threads: 2 processors give 4, 12 give 12. After the joins nobody adds
            // to filesToDownload, so the caller may count it without a lock.
            var workers = Enumerable.Range(0, Math.Max(FewestHashThreads, processors))
                .Select(_ => new Thread(HashCalculationThread) { IsBackground = true, Name = "Bundle hashes" }).ToList();
            foreach (var worker in workers) worker.Start();
            foreach (var worker in workers) worker.Join();
        }

        private void HashCalculationThread()
        {
            while (true)
            {
                CatalogFile file;
                // Looking and taking happen under one lock, so no two workers get the same entry;
                // the slow hashing runs outside it.
                lock (hashCalculationQueue)
                {
                    if (hashCalculationQueue.Count == 0) return;
                    file = hashCalculationQueue[0];
                    hashCalculationQueue.RemoveAt(0);
                }
                if (IsWhole(file)) continue;
                lock (filesToDownload) filesToDownload.Add(file);
            }
        }

        /// <summary>
        /// A file that cannot be read counts as damaged and is fetched again.
        /// </summary>
        private bool IsWhole(CatalogFile file)
        {
            try
            {
                var path = Path.Combine(localBundlesPath, file.Name);
                if (!File.Exists(path)) return false;
                using var content = new FileStream(path, FileMode.Open, FileAccess.Read, FileShare.Read | FileShare.Delete, 1 << 17, FileOptions.SequentialScan);
                // Hashed as a stream, not loaded whole; the comparison is case-sensitive, so Hash
                // must be in small letters.
                return Convert.ToHexStringLower(MD5.HashData(content)) == file.Hash;
            }
            catch (Exception e)
            {
                ThreadLog.Info($"Failed to calc hash of {file.Name}: {e.Message}");
                return false;
            }
        }
    }
}
