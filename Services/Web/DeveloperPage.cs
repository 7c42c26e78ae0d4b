/*
 * Serves one HTML page that shows the state of the running services and carries out a developer's
 * commands on them. Answer checks the code in the address first; a GET then builds the page in
 * Body or sends a report, and a POST goes to Do. Form makes the buttons, which send their action
 * in the field do, so a new action needs the same word there and in the switch. A refusal raised
 * by a command comes back as a 400 page.
 */
using System.Globalization;
using System.Text;
using Microsoft.AspNetCore.Http;
using static Larkmoor.Services.Pages;

namespace Larkmoor.Services;

/// <summary>Shows developers what the services hold, and lets them ban, name moderators, write news, send promo codes, publish versions, set the clock and switch faults on.</summary>
internal sealed class DeveloperPage(ServicesHost host, HostSettings settings, IBlobAccount blobs, News news)
{
    internal async Task Answer(HttpContext context)
    {
        if (context.Request.Query["code"] != settings.DeveloperCode)
        {
            context.Response.StatusCode = 401;
            return;
        }
        if (context.Request.Method == "POST")
        {
            try
            {
                await Do(await context.Request.ReadFormAsync());
                // Redirecting makes the browser fetch the page anew, so that reloading it does not
                // send the command twice.
                context.Response.Redirect(host.Games.DeveloperPage);
            }
            catch (RefusedException e)
            {
                context.Response.StatusCode = 400;
                await Write(context, "Nothing was done", $"<p>{Safe(e.Message)}</p>");
            }
            return;
        }
        if (context.Request.Query["file"].ToString() is { Length: > 0 } file) await host.BackEnd.Reports.Send(context, file);
        else await Write(context, "Larkmoor services", await Body());
    }

    private async Task Do(IFormCollection form)
    {
        string Field(string name) => form[name].ToString();
        // A missing or unreadable number counts as 0. The decimal sign is a point whatever the
        // machine's language, so 1.5 hours works everywhere.
        var number = float.TryParse(Field("number"), CultureInfo.InvariantCulture, out var parsed) ? parsed : 0;
        // An unknown action, or a fault of unknown kind, matches no case: nothing is done, and the
        // browser is redirected all the same.
        switch (Field("do"))
        {
            case "ban": host.BackEnd.Accounts.Ban(Field("player"), true); break;
            case "unban": host.BackEnd.Accounts.Ban(Field("player"), false); break;
            case "moderator": settings.SetModerator(Field("player"), true); break;
            case "player": settings.SetModerator(Field("player"), false); break;
            case "version": host.NewestVersion = (int)number; break;
            case "clock":
                // The offset counts from real time, not from the clock as it is set now: 24 and
                // then 2 leaves it 2 hours ahead, and 0 returns to real time.
                var ahead = TimeSpan.FromHours(number);
                host.Clock = () => DateTime.UtcNow + ahead;
                break;
            case "fault" when Enum.TryParse<FaultKind>(Field("kind"), out var kind): host.Faults.Set(Field("target"), kind, number); break;
            case "news": await news.Publish(Field("english"), Field("german")); break;
            // Browsers leave an unticked box out of the form, so an empty field means not silent.
            case "code": await SendCode(Field("code"), Field("players"), Field("silent") != ""); break;
            case "mend": host.Faults.Clear(Field("target")); break;
        }
    }

    private async Task<string> Body()
    {
        var page = new StringBuilder();
        page.Append($"<p>{host.Clock():yyyy-MM-dd HH:mm:ss} UTC</p>");
        page.Append(Form("clock", "", "Set the clock ahead", "<input name=number value=0 size=5> hours "));
        page.Append(Form("version", "", "Publish", $"<p>Newest version in the store <input name=number value={host.NewestVersion} size=8> ", "</p>"));

        page.Append("<h2>Faults</h2><table>");
        foreach (var fault in host.Faults.Active)
            page.Append($"<tr><td>{Safe(fault.Target)}<td>{fault.Kind}<td>{fault.Seconds} s<td>{Form("mend", $"<input type=hidden name=target value=\"{Safe(fault.Target)}\">", "Mend")}");
        page.Append("</table>").Append(Form("fault", "", "Switch on", $"""
            <input name=target list=calls placeholder="part of an address" required> <datalist id=calls>{string.Concat(host.BackEnd.CallNames.Select(n => $"<option>{n}"))}</datalist>
            <select name=kind>{string.Concat(Enum.GetNames<FaultKind>().Select(n => $"<option>{n}"))}</select> <input name=number value=5 size=5> s
            """));

        await ListNews(page);
        ListGuilds(page);
        host.BackEnd.Reports.List(page, host.Games.DeveloperPage);

        page.Append("<h2>Accounts</h2><table><tr><th>Player<th>E-mail login<th>Reached by<th>Records<th>Statistics<th>");
        foreach (var (id, name, email, banned) in host.Database.Rows("SELECT id, name, email, banned FROM accounts ORDER BY created DESC LIMIT 200",
            static r => (r.GetString(0), r.Text(1), r.Text(2), r.GetInt64(3) == 1)))
        {
            // Each account costs three more queries through List, up to 600 for a full table.
            page.Append($"<tr><td>{id}<br>{Safe(name)}<td>{Safe(email)}<td>{List("SELECT kind, name FROM identities WHERE account = $1", id)}");
            // The value of CurDID is replaced in the query itself, so this list does not show it.
            page.Append($"<td>{List("SELECT key, CASE WHEN key = 'CurDID' THEN '(a device)' ELSE value END FROM records WHERE account = $1", id)}<td>{List("SELECT name, value FROM statistics WHERE account = $1", id)}");
            var (who, moderates) = ($"<input type=hidden name=player value={id}>", settings.Moderators.Contains(id));
            page.Append($"<td>{Form(banned ? "unban" : "ban", who, banned ? "Lift the ban" : "Ban")}{Form(moderates ? "player" : "moderator", who, moderates ? "No longer a moderator" : "Make a moderator")}");
        }
        return page.Append("</table>").ToString();
    }

    private async Task SendCode(string code, string players, bool silent)
    {
        await news.Begin();
        // The code is looked up before anything is sent, so a mistyped one reaches no inbox.
        if (!await PromoCodes.Exists(blobs, code)) throw new RefusedException(BackEndCode.InvalidRequest, $"There is no code \"{code}\".");
        if (host.BackEnd.Inbox.SendCode(code, players, silent) == 0) throw new RefusedException(BackEndCode.InvalidRequest, "There is no such player.");
    }

    private async Task ListNews(StringBuilder page)
    {
        page.Append("<h2>News</h2><table>");
        try
        {
            foreach (var (date, text) in await news.Latest(10)) page.Append($"<tr><td>{date:yyyy-MM-dd HH:mm}<td><pre>{Safe(text)}</pre>");
        }
        catch (RefusedException e)
        {
            // A refusal while fetching the news becomes a table row, so the rest of the page still
            // appears.
            page.Append($"<tr><td>{Safe(e.Message)}");
        }
        page.Append("</table>").Append(Form("news", "", "Publish", "<p><textarea name=english rows=3 cols=45 maxlength=1000 placeholder=English required></textarea> <textarea name=german rows=3 cols=45 maxlength=1000 placeholder=German></textarea> ", "</p>"));
        page.Append("<h2>Promo codes</h2>").Append(Form("code", "", "Send to the inbox",
            "<input name=code placeholder=Code maxlength=100 required> <input name=players placeholder=\"players' ids, or * for all\" size=40 required> <label><input type=checkbox name=silent> silently</label> "));
    }

    private void ListGuilds(StringBuilder page)
    {
        page.Append("<h2>Guilds</h2><table><tr><th>Guild<th>Description<th>Language<th>Members<th>Cups<th>Joined by");
        // Fillness counts free places here: with 30 places, a Fillness of 12 would show 18
        // members.
        foreach (var guild in host.BackEnd.Guilds.Rating(0, 100))
            page.Append($"<tr><td>{Safe(guild.GroupID)}<br>{Safe(guild.GroupName)}<td>{Safe(guild.Description)}<td>{Safe(guild.Language)}<td>{GuildRegister.Places - guild.Fillness}<td>{guild.Rating}<td>{(guild.IsInviteOnly ? "request" : "anybody")}");
        page.Append("</table>");
    }

    /// <summary>
    /// The query must give two columns, the first a text that is not null, and take the id as its
    /// one parameter. Escaping the joined text covers both columns.
    /// </summary>
    private string List(string sql, string id) => $"<pre>{Safe(string.Join('\n', host.Database.Rows(sql, static r => $"{r.GetString(0)} {(r.IsDBNull(1) ? "" : r.GetValue(1))}", id)))}</pre>";

    /// <summary>
    /// Without an action attribute the form posts to the page's own address, which keeps the code
    /// that Answer checks. The other parts go in as HTML, so escaping is left to the callers.
    /// </summary>
    private static string Form(string action, string hidden, string button, string fields = "", string end = "") =>
        $"<form method=post>{fields}{hidden}<button name=do value={action}>{button}</button>{end}</form>";
}
