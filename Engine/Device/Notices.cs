using System.Collections.Concurrent;
using System.ComponentModel;
using System.Diagnostics;
using System.Text;

namespace Engine;

public sealed record Notice(string Title, string Text);

/// <summary>
/// Short notices that the system shows while the window is minimised. Where it has no means for them, they stand in the window's title. They end with
/// the program: nothing is installed that could show them later.
/// </summary>
public static class Notices
{
    private const int LongestShow = 5000;

    private static readonly List<(DateTime Due, Notice Notice)> scheduled = [];

    /// <summary>Notices that the system did not take. Other threads find that out.</summary>
    private static readonly ConcurrentQueue<Notice> refused = new();
    private static bool inTitle, complained;

    /// <summary>Where a host without a window notes them.</summary>
    internal static List<Notice>? Notes { get; set; }

    /// <summary>Shows a notice after so many seconds, provided that the window is minimised then.</summary>
    public static void Schedule(double seconds, Notice notice) => scheduled.Add((Device.UtcNow.AddSeconds(seconds), notice));

    public static void CancelAll()
    {
        scheduled.Clear();
        refused.Clear();
    }

    public static void Show(Notice notice)
    {
        if (Notes is not null) Notes.Add(notice);
        else Task.Run(() => Hand(notice));
    }

    internal static void ShowDue()
    {
        for (var i = 0; i < scheduled.Count; i++)
        {
            if (scheduled[i].Due > Device.UtcNow) continue;
            Show(scheduled[i].Notice);
            scheduled.RemoveAt(i--);
        }
        while (refused.TryDequeue(out var notice)) ShowInTitle(notice);
    }

    internal static void PutTitleBack()
    {
        if (inTitle) BackEnd.Window.SetTitle(App.ProductName);
        inTitle = false;
    }

    private static void ShowInTitle(Notice notice)
    {
        if (!complained) Log.Info("The system shows no notices; they stand in the window's title.");
        (complained, inTitle) = (true, true);
        // Some window managers keep the title before when one has letters that they do not know.
        BackEnd.Window.SetTitle(Encoding.ASCII.GetString(Encoding.ASCII.GetBytes(notice.Text)));
        BackEnd.Window.SetTitle(notice.Text);
    }

    /// <summary>Runs on a worker. Texts are arguments or variables of the other program, and never part of a script.</summary>
    private static void Hand(Notice notice)
    {
        var how = OperatingSystem.IsWindows() ? Toast(notice)
            : OperatingSystem.IsMacOS() ? new ProcessStartInfo("osascript", ["-e", "on run texts", "-e", "display notification (item 2 of texts) with title (item 1 of texts)", "-e", "end run", notice.Title, notice.Text])
            : new ProcessStartInfo("notify-send", ["--app-name", App.ProductName, "--hint", "string:sound-name:message-new-instant", "--", notice.Title, notice.Text]);
        (how.UseShellExecute, how.CreateNoWindow) = (false, true);
        try
        {
            using var process = Process.Start(how);
            if (process is null || !process.WaitForExit(LongestShow) || process.ExitCode != 0) refused.Enqueue(notice);
        }
        catch (Win32Exception)
        {
            refused.Enqueue(notice);
        }
    }

    private static ProcessStartInfo Toast(Notice notice)
    {
        const string Script = """
            $ErrorActionPreference = 'Stop'
            [void][Windows.UI.Notifications.ToastNotificationManager, Windows.UI.Notifications, ContentType = WindowsRuntime]
            $toast = [Windows.UI.Notifications.ToastNotificationManager]::GetTemplateContent([Windows.UI.Notifications.ToastTemplateType]::ToastText02)
            $lines = $toast.GetElementsByTagName('text')
            [void]$lines.Item(0).AppendChild($toast.CreateTextNode($env:NOTICE_TITLE))
            [void]$lines.Item(1).AppendChild($toast.CreateTextNode($env:NOTICE_TEXT))
            [Windows.UI.Notifications.ToastNotificationManager]::CreateToastNotifier('{1AC14E77-02E7-4E5D-B744-2EB1AE5198B7}\WindowsPowerShell\v1.0\powershell.exe').Show([Windows.UI.Notifications.ToastNotification]::new($toast))
            """;
        return new ProcessStartInfo("powershell.exe", ["-NoProfile", "-NonInteractive", "-Command", Script]) { Environment = { ["NOTICE_TITLE"] = notice.Title, ["NOTICE_TEXT"] = notice.Text } };
    }
}
