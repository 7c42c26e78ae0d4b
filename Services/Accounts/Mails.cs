using System.Net.Mail;
using System.Net.Mime;

namespace Larkmoor.Services;

/// <summary>Mails of the services, as files that a mail program opens. No mail server is asked.</summary>
public sealed class Mails(string folder, Action<string> onMail)
{
    public void Write(string to, string subject, string text)
    {
        var written = Directory.CreateDirectory(Path.Combine(folder, Guid.NewGuid().ToString("N")));
        using (var mail = new MailMessage("services@larkmoor.localhost", to, subject, text) { BodyTransferEncoding = TransferEncoding.SevenBit })
        using (var writer = new SmtpClient { DeliveryMethod = SmtpDeliveryMethod.SpecifiedPickupDirectory, PickupDirectoryLocation = written.FullName })
            writer.Send(mail);
        var path = Path.Combine(folder, $"{DateTime.Now:yyyy-MM-dd HH.mm.ss.fff} {subject}.eml");
        written.GetFiles("*.eml")[0].MoveTo(path);
        written.Delete();
        onMail(path);
    }
}
