using System.Diagnostics;
using System.Reflection;
using System.Reflection.Metadata;
using System.Reflection.Metadata.Ecma335;
using System.Reflection.PortableExecutable;

namespace Precompiler;

internal static class DebugBuild
{
    /// <summary>
    /// Takes two marks off an assembly that was built for debugging: the one that forbids optimisation, and "readonly" on static fields.
    /// Those are set anew after each test, which optimised code would miss if it could take them for constants. Other assemblies stay as they are.
    /// </summary>
    internal static byte[] MakeOptimisable(byte[] assembly)
    {
        using var file = new PEReader(new MemoryStream(assembly));
        var metadata = file.GetMetadataReader();
        var bytes = assembly.AsSpan(file.PEHeaders.MetadataStartOffset);

        // The attribute's value is its length in a byte, two bytes of preamble, and then the modes.
        if (Debuggable(metadata) is not { } value) return assembly;
        var modes = bytes[(metadata.GetHeapMetadataOffset(HeapIndex.Blob) + MetadataTokens.GetHeapOffset(value) + 3)..];
        if (!Clear(modes, (int)DebuggableAttribute.DebuggingModes.DisableOptimizations)) return assembly;

        // A field's row begins with its attributes.
        foreach (var field in metadata.FieldDefinitions)
            if ((metadata.GetFieldDefinition(field).Attributes & (FieldAttributes.Static | FieldAttributes.HasFieldRVA)) == FieldAttributes.Static)
                Clear(bytes[(metadata.GetTableMetadataOffset(TableIndex.Field) + (MetadataTokens.GetRowNumber(field) - 1) * metadata.GetTableRowSize(TableIndex.Field))..], (int)FieldAttributes.InitOnly);
        return assembly;
    }

    private static BlobHandle? Debuggable(MetadataReader metadata) => (
        from attribute in metadata.GetAssemblyDefinition().GetCustomAttributes().Select(metadata.GetCustomAttribute)
        where attribute.Constructor.Kind == HandleKind.MemberReference
        let type = metadata.GetMemberReference((MemberReferenceHandle)attribute.Constructor).Parent
        where type.Kind == HandleKind.TypeReference && metadata.StringComparer.Equals(metadata.GetTypeReference((TypeReferenceHandle)type).Name, nameof(DebuggableAttribute))
        select (BlobHandle?)attribute.Value).FirstOrDefault();

    /// <returns>Whether the flag was set.</returns>
    private static bool Clear(Span<byte> flags, int flag)
    {
        var before = BitConverter.ToUInt16(flags);
        BitConverter.TryWriteBytes(flags, (ushort)(before & ~flag));
        return (before & flag) != 0;
    }
}
