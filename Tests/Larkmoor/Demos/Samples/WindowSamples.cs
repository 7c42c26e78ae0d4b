using System.Numerics;
using Engine;

namespace Larkmoor.Demos;

/// <summary>Names one of the windows that show what the game's frame can do.</summary>
public sealed class SampleStarter(string name, Action<ViewController>? setup = null) : WindowStarter<ViewController>("Samples", name)
{
    protected override void SetUp(ViewController view) => setup?.Invoke(view);

    public static void Show(string name, Action<ViewController>? setup = null) =>
        InstancesManager.WindowsManager.CreateWindow(new SampleStarter(name, setup))?.View?.Show();
}

/// <summary>Windows, messages and waiting to choose from. It makes room for what was chosen.</summary>
public sealed class SampleMenu : LMViewController
{
    private const int Queued = 3;
    private const float ShortWait = 1, LongWait = 3;

    public void OnWindowClick() => Choose(static () => SampleStarter.Show("Note"));
    public void OnKeptClick() => Choose(static () => SampleStarter.Show("KeptNote"));
    public void OnCurtainClick() => Choose(static () => SampleStarter.Show("Curtain"));
    public void OnControlsClick() => Choose(static () => SampleStarter.Show("Interface"));

    /// <summary>All at once; they come one after another.</summary>
    public void OnQueueClick() => Choose(static () =>
    {
        for (var i = 1; i <= Queued; i++)
        {
            var number = i;
            SampleStarter.Show("QueuedNote", view => ((SampleNote)view).Number = number);
        }
    });

    /// <summary>Two requests begin together; the input comes back with the end of the longer one.</summary>
    public void OnWaitClick() => Choose(static () =>
    {
        foreach (var seconds in (ReadOnlySpan<float>)[ShortWait, LongWait])
        {
            var request = new object();
            InputHelper.ShowActivityView(request);
            InstancesManager.ExecuteMethodDelayed(seconds, () => InputHelper.HideActivityView(request));
        }
    });

    /// <summary>One box of each kind, the next when the last is answered. The game stands still behind the error.</summary>
    public void OnMessagesClick()
    {
        Choose(static () => MessageBox.ShowAreYouSure(null, Next(ShowOne), Next(ShowOne)));

        static void ShowOne() => MessageBox.ShowMessageBox(null, "ID_Text_Message_FailedToConnect", Next(ShowError), "ID_Text_MessageBox_OK",
            MessageBoxViewController.BackButtonActionSource.First);

        static void ShowError()
        {
            Clock.Scale = 0;
            MessageBox.ShowErrorMessageBox(null, "ID_Text_Message_FailedToConnect", Next(ShowNotice), "ID_Text_MessageBoxButton_TryAgain");
        }

        static void ShowNotice()
        {
            Clock.Scale = 1;
            MessageBox.ShowMessageBox(null, "ID_Text_Message_FailedToConnect");
        }

        static Action<MessageBoxViewController.MessageBoxBag> Next(Action next) => bag =>
        {
            bag.MessageBox.Close();
            next();
        };
    }

    private void Choose(Action chosen)
    {
        Close();
        chosen();
    }
}

/// <summary>A note with a number: how often it was opened, or which of several it is.</summary>
public class SampleNote : LMViewController
{
    public UILabel? count;
    public SceneObject? star;

    [NotAuthored] public int Number;

    public override void Init()
    {
        base.Init();
        if (!DestroyOnClose) Number++;
        if (count is not null) count.Text = Number.ToString();
    }

    /// <summary>Litters the page. A kept note is tidy again the next time.</summary>
    public void OnStarClick()
    {
        var copy = SceneObject.Copy(star!, SceneObject);
        copy.Transform.LocalPosition = new Vector3(Chance.Range(-140, 140), Chance.Range(-60, 60), 0);
    }
}

/// <summary>Once the design data list it, several of them wait for one another.</summary>
public sealed class QueuedNote : SampleNote;
