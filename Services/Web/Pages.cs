/*
 * Builds the services' HTML pages and answers the link from a password mail. Pages.Write puts a
 * title and a body into one common frame without escaping either, so text from outside has to pass
 * through Safe beforehand. PasswordPage.Answer shows a form on GET and tries the new password on
 * POST; it then writes a success page and returns, or falls through to the same form with a note.
 * The key stays in the address throughout, because the form posts back to where it came from.
 */
using System.Net;
using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

internal static class Pages
{
    /// <param name="body">HTML; what comes from players must be escaped in it.</param>
    internal static Task Write(HttpContext context, string title, string body, string language = "en")
    {
        context.Response.ContentType = "text/html; charset=utf-8";
        context.Response.Headers["Referrer-Policy"] = "no-referrer";  // addresses hold keys
        // With two dollar signs only doubled braces insert a value, so the style sheet's single
        // ones stay as they are.
        return context.Response.WriteAsync($$"""
            <!doctype html><html lang="{{language}}"><meta charset="utf-8"><title>{{title}}</title>
            <style>
            body { font: 16px/1.5 system-ui, sans-serif; max-width: 70rem; margin: 3rem auto; padding: 0 1rem; background: #f7f0e0; color: #3a2c20 }
            table { border-collapse: collapse; width: 100% } th, td { text-align: left; padding: .3rem .8rem .3rem 0; border-bottom: 1px solid #d9c9a8; vertical-align: top }
            button, input, select, textarea { font: inherit; padding: .2rem .6rem } form { display: inline } pre { white-space: pre-wrap; margin: 0 }
            </style><h1>{{title}}</h1>{{body}}</html>
            """);
    }

    internal static string Safe(object? text) => WebUtility.HtmlEncode(text?.ToString() ?? "");
}

/// <summary>Where the link of a recovery mail leads.</summary>
internal static class PasswordPage
{
    internal static async Task Answer(HttpContext context, Accounts accounts)
    {
        // Only the start of the header counts: "de-AT,en" gives German, "en,de" gives English.
        var isGerman = context.Request.Headers.AcceptLanguage.ToString().StartsWith("de", StringComparison.OrdinalIgnoreCase);
        var key = context.Request.Query["key"].ToString();
        var note = "";
        if (context.Request.Method == "POST")
        {
            var form = await context.Request.ReadFormAsync();
            try
            {
                // Compared before SetPassword is called, so a typing slip does not touch the key.
                if (form["password"] != form["again"]) note = Say("The two passwords differ.", "Die beiden Passwörter sind verschieden.");
                else if (await accounts.SetPassword(context.From(), key, form["password"].ToString()))
                {
                    await Write(Say("Your new password is set", "Dein neues Passwort gilt"), $"<p>{Say("You can log in with it in the game.", "Damit kannst du dich im Spiel anmelden.")}</p>");
                    return;
                }
                else note = Say("This link was used already or is too old. The game sends you a new one.", "Dieser Link wurde schon benutzt oder ist zu alt. Das Spiel schickt dir einen neuen.");
            }
            catch (RefusedException e)
            {
                // Other refusals show their own message, which Say does not translate.
                note = e.Code == BackEndCode.InvalidPassword ? Say("A password has 3 to 100 characters.", "Ein Passwort hat 3 bis 100 Zeichen.") : e.Message;
            }
        }
        await Write(Say("Choose a new password", "Wähle ein neues Passwort"), $"""
            <p>{Pages.Safe(note)}</p><form method="post">
            <p><label>{Say("New password", "Neues Passwort")}<br><input type="password" name="password" required></label></p>
            <p><label>{Say("Once more", "Noch einmal")}<br><input type="password" name="again" required></label></p><button>{Say("Set it", "Speichern")}</button></form>
            """);

        string Say(string english, string german) => isGerman ? german : english;
        // Hides Pages.Write, so that both answers carry the language chosen above.
        Task Write(string title, string body) => Pages.Write(context, title, body, isGerman ? "de" : "en");
    }
}
