using System.Net.Mail;

namespace Larkmoor.Frame;

/// <summary>The folder where mails wait for the player, who opens them in a mail program and sends them.</summary>
public static class Outbox
{
    public static string Folder => Path.Combine(App.PersistentFolder, "Outbox");

    /// <summary>Shows a mail to the player, which the game's own host has put there.</summary>
    public static void ShowArrived(string path) => Device.ShowFile(path, static () => MessageBox.ShowNotice(null, "ID_Text_Support_MailArrived", Folder));

    /// <summary>Writes a mail and shows it in its folder. A failure is logged only: a mail is no reason to stop the game.</summary>
    /// <param name="attachmentPath">A file that does not exist is left out.</param>
    public static void Put(string[] recipients, string subject, string text, string attachmentPath)
    {
        try
        {
            var written = Directory.CreateDirectory(Path.Combine(Folder, "new"));
            using (var mail = new MailMessage { From = new MailAddress("player@localhost"), Subject = subject, Body = text })
            using (var writer = new SmtpClient { DeliveryMethod = SmtpDeliveryMethod.SpecifiedPickupDirectory, PickupDirectoryLocation = written.FullName })
            {
                foreach (var recipient in recipients) mail.To.Add(recipient);
                if (File.Exists(attachmentPath)) mail.Attachments.Add(new System.Net.Mail.Attachment(attachmentPath));
                mail.Headers.Add("X-Unsent", "1");  // mail programs open it ready to be sent
                writer.Send(mail);
            }
            var name = Path.Combine(Folder, $"{Device.UtcNow.ToLocalTime():yyyy-MM-dd HH.mm.ss} {subject}");
            var path = name + ".eml";
            for (var i = 2; File.Exists(path); i++) path = $"{name} ({i}).eml";
            written.GetFiles("*.eml")[0].MoveTo(path);
            written.Delete();
            Device.ShowFile(path, () => MessageBox.ShowNotice(null, "ID_Text_Support_MailWaits", string.Join(", ", recipients), Folder));
        }
        catch (Exception e)
        {
            Log.Error($"The mail could not be written: {e.Message}");
        }
    }
}
