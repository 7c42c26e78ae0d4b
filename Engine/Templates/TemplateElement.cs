using System.Text;
using System.Xml;

namespace Engine;

/// <summary>A place in an authored file, counted from 1; written the way build tools recognise.</summary>
public readonly record struct SourcePlace(string File, int Line, int Column)
{
    public override string ToString() => $"{File}({Line},{Column})";
}

/// <summary>A mistake in a template, scene or style sheet.</summary>
public sealed record TemplateProblem(SourcePlace Place, string Text)
{
    public override string ToString() => $"{Place}: {Text}";
}

/// <param name="Outer">How many files further out its ids are looked up: whoever includes a template speaks of ids of its own.</param>
public readonly record struct TemplateAttribute(string Name, string Value, SourcePlace Place, int Outer = 0);

/// <summary>An element of a template's text, from XML or from the compiled form.</summary>
public sealed class TemplateElement(string name, SourcePlace place)
{
    public string Name { get; } = name;
    public SourcePlace Place { get; } = place;

    /// <summary>How many files begin with this element: one that includes another at its root makes two. Each has ids of its own.</summary>
    public int RootOf { get; set; }
    public string Text { get; set; } = "";
    public List<TemplateAttribute> Attributes { get; private init; } = [];
    public List<TemplateElement> Children { get; private init; } = [];

    public TemplateAttribute? Find(string attribute)
    {
        for (var i = Attributes.Count - 1; i >= 0; i--)
            if (Attributes[i].Name == attribute) return Attributes[i];
        return null;
    }

    public TemplateElement Clone() => new(Name, Place)
    {
        RootOf = RootOf,
        Text = Text,
        Attributes = [.. Attributes],
        Children = Children.ConvertAll(c => c.Clone()),
    };

    /// <exception cref="XmlException">The text is no well-formed XML.</exception>
    public static TemplateElement FromXml(Stream xml, string file)
    {
        var settings = new XmlReaderSettings { IgnoreComments = true, IgnoreWhitespace = true, IgnoreProcessingInstructions = true, DtdProcessing = DtdProcessing.Prohibit };
        using var reader = XmlReader.Create(xml, settings);
        var line = (IXmlLineInfo)reader;
        reader.MoveToContent();
        var root = ReadElement();
        while (reader.Read()) { }  // what follows the root is checked too
        root.RootOf = 1;
        return root;

        TemplateElement ReadElement()
        {
            var element = new TemplateElement(reader.Name, Here());
            var empty = reader.IsEmptyElement;
            while (reader.MoveToNextAttribute()) element.Attributes.Add(new TemplateAttribute(reader.Name, reader.Value, Here()));
            if (empty) return element;
            while (reader.Read() && reader.NodeType != XmlNodeType.EndElement)
            {
                if (reader.NodeType == XmlNodeType.Element) element.Children.Add(ReadElement());
                else element.Text += reader.Value;
            }
            return element;
        }

        SourcePlace Here() => new(file, line.LineNumber, line.LinePosition);
    }

    /// <summary>The compiled form: a table of all texts, then the tree as numbers.</summary>
    public byte[] ToBytes()
    {
        var texts = new Dictionary<string, int>();
        var tree = new MemoryStream();
        var writer = new BinaryWriter(tree);
        Write(this);
        var all = new MemoryStream();
        var head = new BinaryWriter(all, Encoding.UTF8);
        head.Write7BitEncodedInt(texts.Count);
        foreach (var text in texts.Keys) head.Write(text);
        tree.WriteTo(all);
        return all.ToArray();

        void Write(TemplateElement e)
        {
            Number(e.Name);
            Place(e.Place);
            writer.Write7BitEncodedInt(e.RootOf);
            Number(e.Text);
            writer.Write7BitEncodedInt(e.Attributes.Count);
            foreach (var a in e.Attributes)
            {
                Number(a.Name);
                Number(a.Value);
                Place(a.Place);
                writer.Write7BitEncodedInt(a.Outer);
            }
            writer.Write7BitEncodedInt(e.Children.Count);
            foreach (var child in e.Children) Write(child);
        }

        void Place(SourcePlace p)
        {
            Number(p.File);
            writer.Write7BitEncodedInt(p.Line);
            writer.Write7BitEncodedInt(p.Column);
        }

        void Number(string text)
        {
            if (!texts.TryGetValue(text, out var number)) texts[text] = number = texts.Count;
            writer.Write7BitEncodedInt(number);
        }
    }

    public static TemplateElement FromBytes(byte[] bytes)
    {
        var reader = new BinaryReader(new MemoryStream(bytes), Encoding.UTF8);
        var texts = new string[reader.Read7BitEncodedInt()];
        for (var i = 0; i < texts.Length; i++) texts[i] = reader.ReadString();
        return Read();

        TemplateElement Read()
        {
            var e = new TemplateElement(Text(), Place()) { RootOf = reader.Read7BitEncodedInt(), Text = Text() };
            for (var left = reader.Read7BitEncodedInt(); left > 0; left--)
                e.Attributes.Add(new TemplateAttribute(Text(), Text(), Place(), reader.Read7BitEncodedInt()));
            for (var left = reader.Read7BitEncodedInt(); left > 0; left--) e.Children.Add(Read());
            return e;
        }

        SourcePlace Place() => new(Text(), reader.Read7BitEncodedInt(), reader.Read7BitEncodedInt());
        string Text() => texts[reader.Read7BitEncodedInt()];
    }
}
