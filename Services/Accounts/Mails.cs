using System.Net.Mail;
using System.Net.Mime;

namespace Larkmoor.Services;

/// <summary>Mails of the services, as files that a mail program opens. No mail server is asked.</summary>
public sealed class Mails(string folder, Action<string> onMail)
{
    public void Write(string to, string subject, string text)
    {
        // Mails hold keys to accounts: no other user of the computer may read them, not even while they are written.
        var written = Path.Combine(folder, Guid.NewGuid().ToString("N"));
        if (OperatingSystem.IsWindows()) Directory.CreateDirectory(written);
        else Directory.CreateDirectory(written, UnixFileMode.UserRead | UnixFileMode.UserWrite | UnixFileMode.UserExecute);
        using (var mail = new MailMessage("services@larkmoor.localhost", to, subject, text) { BodyTransferEncoding = TransferEncoding.SevenBit })
        using (var writer = new SmtpClient { DeliveryMethod = SmtpDeliveryMethod.SpecifiedPickupDirectory, PickupDirectoryLocation = written })
            writer.Send(mail);
        var path = Path.Combine(folder, $"{DateTime.Now:yyyy-MM-dd HH.mm.ss.fff} {subject}.eml");
        var mailed = Directory.GetFiles(written)[0];
        if (!OperatingSystem.IsWindows()) File.SetUnixFileMode(mailed, UnixFileMode.UserRead | UnixFileMode.UserWrite);
        File.Move(mailed, path);
        Directory.Delete(written);
        onMail(path);
    }
}
