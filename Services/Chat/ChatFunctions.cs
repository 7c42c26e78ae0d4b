/*
 * Answers web requests by function name: the code in the query is checked first, then the session
 * becomes a caller, and only then do the chat rooms get the call. Translations branch off before
 * the login and go to an outside address instead. A wrong code is answered here with status 401,
 * while refusals of a caller, a room or a message leave as RefusedException for whoever called
 * Answer.
 */
using System.Text.Json;
using System.Web;
using Microsoft.AspNetCore.Http;

namespace Larkmoor.Services;

/// <summary>The chat over plain web requests: sent lines, the history, translations. Each has its own code, and all but translations want a login, too.</summary>
internal sealed class ChatFunctions(ChatRooms rooms, Accounts accounts, HostSettings settings)
{
    /// <summary>
    /// A request that runs out of time ends in an OperationCanceledException, which Translate turns
    /// into an empty text.
    /// </summary>
    private static readonly HttpClient translator = new() { Timeout = TimeSpan.FromSeconds(10) };

    /// <summary>Answers one of the chat's functions; false when the name is another one's.</summary>
    internal async Task<bool> Answer(HttpContext context, string name, string? session)
    {
        // TranslateText passes without an entry in ChatCodes, because it is held against
        // FunctionsCode below. For other unknown names nothing has been written yet, so the caller
        // can still answer.
        if (!settings.ChatCodes.TryGetValue(name, out var code) && name != "TranslateText") return false;
        var query = context.Request.Query;
        if (name == "TranslateText")
        {
            if (query["code"] != settings.FunctionsCode) context.Response.StatusCode = 401;
            else await context.Response.WriteAsync(await Translate(query["text"].ToString(), query["loc"].ToString()));
            return true;
        }
        if (query["code"] != code)
        {
            context.Response.StatusCode = 401;
            return true;
        }
        var caller = accounts.CallerOf(session, context.From());
        var channel = query["channel"].ToString();
        if (name == "OnChatMessagePublished")
        {
            using var body = new StreamReader(context.Request.Body);
            try
            {
                // The body is decoded before it is read as JSON: %7B becomes a brace and a bare
                // plus a space, so senders must encode both plus and percent signs.
                rooms.Say(caller, HttpUtility.UrlDecode(await body.ReadToEndAsync(context.RequestAborted)));
            }
            catch (JsonException e)
            {
                throw new RefusedException(BackEndCode.InvalidRequest, e.Message);
            }
            return true;
        }
        if (name == "RemoveMessage")
        {
            // A missing or unreadable mid becomes 0, and as Say numbers lines from 1, nothing is
            // then deleted.
            rooms.Remove(caller, channel, ChatRooms.Number(query["mid"]));
            return true;
        }
        if (!rooms.MayHear(caller, channel)) throw new RefusedException(BackEndCode.NotAllowed, "This room is not open to the player.");
        // Without a limit this is 0, which History raises to one record.
        var limit = ChatRooms.Number(query["limit"]);
        await context.Response.WriteAsync(name switch
        {
            "GetChatVersion" => $"{rooms.Newest(channel)}",
            "GetHistory" => ChatRooms.Pack(rooms.History(channel, 0, limit)),
            _ => rooms.History(channel, ChatRooms.Number(query["last_id"]), limit),
        });
        return true;
    }

    /// <summary>Asks whichever translator the host's settings name; without one, or an answer, there is no translation.</summary>
    private async Task<string> Translate(string text, string language)
    {
        if (settings.TranslatorAddress.Length == 0) return "";
        try
        {
            return await translator.GetStringAsync($"{settings.TranslatorAddress}?text={Uri.EscapeDataString(text)}&loc={Uri.EscapeDataString(language)}");
        }
        catch (Exception e) when (e is HttpRequestException or OperationCanceledException or UriFormatException or InvalidOperationException)
        {
            return "";
        }
    }
}
