using System.Collections.Specialized;
using System.Text;
using System.Web;

namespace Engine;

/// <summary>A request as a host served inside the program sees it.</summary>
public sealed record WebCall(string Method, Uri Address, byte[] Body)
{
    /// <summary>The address's path; slashes in a row count as one.</summary>
    public string Path { get; } = string.Join('/', ["", .. Address.AbsolutePath.Split('/', StringSplitOptions.RemoveEmptyEntries)]);
    public NameValueCollection Query => HttpUtility.ParseQueryString(Address.Query);
    public string Text => Encoding.UTF8.GetString(Body);

    /// <summary>The fields of a form; a form that is one plain text has it under no name: <c>Form[null]</c>.</summary>
    public NameValueCollection Form => HttpUtility.ParseQueryString(Text);
}

public sealed record WebAnswer(byte[] Body, int Status = 200)
{
    public WebAnswer(string text, int status = 200) : this(Encoding.UTF8.GetBytes(text), status) { }
}
