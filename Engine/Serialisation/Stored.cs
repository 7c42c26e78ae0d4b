using System.Text;
using System.Xml;
using Newtonsoft.Json;
using Newtonsoft.Json.Bson;
using Newtonsoft.Json.Serialization;
using Formatting = Newtonsoft.Json.Formatting;

namespace Engine;

/// <summary>The forms in which records are stored and exchanged. All of them may be used from several threads at once.</summary>
public static class Stored
{
    /// <summary>Saves and design data: a type tag names the class wherever it is not the declared one.</summary>
    public static readonly TextForm Json = new(new JsonSerializerSettings
    {
        TypeNameHandling = TypeNameHandling.Auto,
        SerializationBinder = new TypeTags.Binder(),
        MaxDepth = 512,  // whatever could be written must be readable again
    });

    /// <summary>The same members as <see cref="Json"/> in binary.</summary>
    public static readonly BinaryForm Bson = new(Json);

    /// <summary>Texts that come from anywhere else: type tags mean nothing in them.</summary>
    public static readonly TextForm Outside = new(new JsonSerializerSettings { MetadataPropertyHandling = MetadataPropertyHandling.Ignore, MaxDepth = 64 });

    /// <summary>A forward-only reader that refuses document type definitions and closes the stream.</summary>
    public static XmlReader Xml(Stream from) => XmlReader.Create(from, new XmlReaderSettings
    {
        DtdProcessing = DtdProcessing.Prohibit,
        XmlResolver = null,
        IgnoreComments = true,
        IgnoreProcessingInstructions = true,
        CloseInput = true,
    });
}

/// <summary>Indented JSON whose bytes depend on nothing but the object.</summary>
public sealed class TextForm
{
    private static readonly UTF8Encoding utf8 = new(encoderShouldEmitUTF8Identifier: false);

    internal TextForm(JsonSerializerSettings settings)
    {
        settings.ContractResolver = DeclaredOrder.Shared;
        settings.Formatting = Formatting.Indented;
        settings.ObjectCreationHandling = ObjectCreationHandling.Replace;
        settings.NullValueHandling = NullValueHandling.Ignore;
        settings.DateParseHandling = DateParseHandling.None;  // a text that looks like a date stays the text it was
        settings.CheckAdditionalContent = true;
        Settings = settings;
    }

    /// <summary>Not to be changed once the form is in use; a listener for errors can be set at start-up.</summary>
    public JsonSerializerSettings Settings { get; }

    public string Write(object? value)
    {
        using var text = new StringWriter();
        Write(value, text);
        return text.ToString();
    }

    public void Write(object? value, TextWriter to)
    {
        to.NewLine = "\n";
        using var writer = new JsonTextWriter(to) { CloseOutput = false };
        JsonSerializer.Create(Settings).Serialize(writer, value);
    }

    public T? Read<T>(string text) => (T?)Read(new StringReader(text), typeof(T));

    /// <summary>Reads UTF-8 text and closes the stream.</summary>
    public T? Read<T>(Stream from) => (T?)Read(new StreamReader(from, utf8), typeof(T));

    public object? Read(string text, Type type) => Read(new StringReader(text), type);

    private object? Read(TextReader from, Type type)
    {
        using var reader = new JsonTextReader(from);
        return JsonSerializer.Create(Settings).Deserialize(reader, type);
    }
}

public sealed class BinaryForm
{
    private readonly TextForm text;

    internal BinaryForm(TextForm text) => this.text = text;

    public byte[] Write(object value)
    {
        using var bytes = new MemoryStream();
        using (var writer = new Writer(bytes)) JsonSerializer.Create(text.Settings).Serialize(writer, value);
        return bytes.ToArray();
    }

    public T? Read<T>(byte[] document) => (T?)Read(document, typeof(T));
    public object? Read(byte[] document, Type type) => Read(new MemoryStream(document), type);

    /// <summary>Reads one document and closes the stream.</summary>
    public T? Read<T>(Stream from) => (T?)Read(from, typeof(T));

    public object? Read(Stream from, Type type)
    {
        var serialiser = JsonSerializer.Create(text.Settings);
        serialiser.CheckAdditionalContent = false;
        using var reader = new BsonDataReader(from) { ReadRootValueAsArray = DeclaredOrder.Shared.ResolveContract(type) is JsonArrayContract };
        return serialiser.Deserialize(reader, type);
    }

    private sealed class Writer(Stream to) : BsonDataWriter(to)
    {
        // An untyped slot gives back any whole number as a long; writing all of them so keeps the bytes the same after reading.
        public override void WriteValue(int value) => WriteValue((long)value);

        // BSON's own dates know milliseconds only and no time zone; texts come back as they were, just like from JSON.
        public override void WriteValue(DateTime value) => WriteValue(JsonConvert.ToString(value).Trim('"'));
        public override void WriteValue(DateTimeOffset value) => WriteValue(JsonConvert.ToString(value).Trim('"'));
    }
}
