/*
 * Asset types, among them raw bytes whose text is decoded on first use and then kept.
 */
using System.Text;

namespace Engine;

/// <summary>An authored record: settings, lists, tables.</summary>
public class DataAsset : EngineObject;

public sealed class TextAsset(byte[] bytes) : EngineObject
{
    /// <summary>
    /// Views the given array without copying; changing it later leaves an already decoded text
    /// stale.
    /// </summary>
    public ReadOnlyMemory<byte> Bytes => bytes;
    public string Text => field ??= Encoding.UTF8.GetString(bytes).TrimStart('\uFEFF');
}
