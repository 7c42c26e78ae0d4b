using System.Collections.Concurrent;

namespace Engine;

/// <summary>Bundles that stay open from one headless game to the next, with the bytes that were read of them. Each game makes its own assets of those.</summary>
[KeepStatics]
internal static class KeptBundles
{
    private static readonly ConcurrentDictionary<string, Bundle> open = [];
    private static readonly ConcurrentDictionary<(Bundle, long Offset), byte[]> read = [];

    internal static Bundle Open(string path) => open.GetOrAdd(path, static path => new Bundle(path));

    internal static byte[] Read(Bundle bundle, Bundle.Entry entry) => read.GetOrAdd((bundle, entry.Offset), _ => bundle.Read(entry));
}
