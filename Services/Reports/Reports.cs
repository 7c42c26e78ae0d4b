using System.Text;
using System.Text.Json;
using Microsoft.AspNetCore.Http;
using static Larkmoor.Services.Pages;

namespace Larkmoor.Services;

/// <summary>What players tell about problems, also when they cannot log in. The latest are kept; developers fetch them from their page.</summary>
internal sealed class Reports(Database database, Func<DateTime> clock, bool limitsAddresses)
{
    private const string Folder = "userreporting/projects/";
    private const int Most = 100, MostParts = 10, LongestText = 10_000;
    private const int LargestFile = 8 << 20;

    /// <summary>Three files, which grow by a third on their way, and the texts.</summary>
    private const long LargestReport = 3L * LargestFile * 4 / 3 + (1 << 20);

    private static readonly TimeSpan patience = TimeSpan.FromMinutes(5);

    /// <summary>Reports are held in memory until all of them has come, and nobody needs a login to begin one.</summary>
    private readonly Places places = new(all: 3, each: 1);

    /// <summary>Whoever sent one after the other would leave none of the others' among the latest.</summary>
    private readonly Allowance sent = new(limitsAddresses ? 10 : int.MaxValue, TimeSpan.FromHours(1), clock);

    /// <summary>False when the path is another function's.</summary>
    internal async Task<bool> Answer(HttpContext context, string path)
    {
        if (!path.StartsWith(Folder, StringComparison.Ordinal)) return false;
        if (path.EndsWith("/ping", StringComparison.Ordinal)) return true;
        if (!path.EndsWith("/reports", StringComparison.Ordinal) || context.Request.Method != "POST")
        {
            context.Response.StatusCode = 404;
            return true;
        }
        if (sent.IsSpent(context.From())) throw new RefusedException(BackEndCode.TooManyTries, "That were many reports; the next one can come in an hour.");
        using var place = places.Take(context.From()) ?? throw new RefusedException(BackEndCode.Unavailable, "Other reports are still on their way; try again in a moment.");
        using var enough = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        enough.CancelAfter(patience);
        WebServer.Limit(context.Request, LargestReport);
        try
        {
            Keep(await Wire.Read<ProblemReport>(context.Request.Body, enough.Token) ?? throw new JsonException("The report is empty."));
        }
        catch (JsonException e)
        {
            throw new RefusedException(BackEndCode.InvalidRequest, e.Message);
        }
        sent.Use(context.From());
        return true;
    }

    private void Keep(ProblemReport report)
    {
        if (report.Fields.Count > MostParts || report.Files.Count > MostParts || report.Summary.Length > LongestText
            || report.Fields.Exists(static f => f.Name.Length + f.Value.Length > LongestText) || report.Files.Exists(static f => f.Content.Length > LargestFile || f.Name.Length + f.FileName.Length > 200))
            throw new RefusedException(BackEndCode.InvalidRequest, "The report is too large.");
        database.CheckDisk(report.Files.Sum(static file => file.Content.Length) + LongestText);
        database.Together(() =>
        {
            database.Run("INSERT INTO reports (sent, summary, fields) VALUES ($1, $2, $3)", clock().Ticks, report.Summary, JsonSerializer.Serialize(report.Fields));
            var id = database.Value("SELECT max(id) FROM reports");
            foreach (var file in report.Files) database.Run("INSERT INTO report_files (report, name, file, content) VALUES ($1, $2, $3, $4)", id, file.Name, file.FileName, file.Content);
            return database.Run("DELETE FROM reports WHERE id NOT IN (SELECT id FROM reports ORDER BY id DESC LIMIT $1)", Most);
        });
    }

    /// <param name="page">The developers' page with its code, which gives the files, too.</param>
    internal void List(StringBuilder into, string page)
    {
        into.Append("<h2>Reports</h2><table>");
        foreach (var (id, sent, summary, fields) in database.Rows("SELECT id, sent, summary, fields FROM reports ORDER BY id DESC", static r => (r.GetInt64(0), r.GetInt64(1), r.GetString(2), r.GetString(3))))
        {
            into.Append($"<tr><td>{new DateTime(sent):yyyy-MM-dd HH:mm}<br>{Safe(summary)}<td>");
            foreach (var field in JsonSerializer.Deserialize<List<ReportField>>(fields)!)
                if (field.Value.Length > 0) into.Append($"<b>{Safe(field.Name)}</b> {Safe(field.Value)}<br>");
            into.Append("<td>");
            foreach (var (file, name) in database.Rows("SELECT id, file FROM report_files WHERE report = $1", static r => (r.GetInt64(0), r.GetString(1)), id))
                into.Append($"<a href=\"{Safe(page)}&amp;file={file}\">{Safe(name)}</a><br>");
        }
        into.Append("</table>");
    }

    internal async Task Send(HttpContext context, string file)
    {
        var found = long.TryParse(file, out var id) ? database.Rows("SELECT file, content FROM report_files WHERE id = $1", static r => (Name: r.GetString(0), Content: r.GetFieldValue<byte[]>(1)), id) : [];
        if (found is not [var (name, content)])
        {
            context.Response.StatusCode = 404;
            return;
        }
        // Whatever a player called it, and whatever it holds, it is only ever downloaded.
        context.Response.ContentType = "application/octet-stream";
        context.Response.Headers.ContentDisposition = $"attachment; filename*=UTF-8''{Uri.EscapeDataString(name)}";
        await context.Response.Body.WriteAsync(content, context.RequestAborted);
    }
}
