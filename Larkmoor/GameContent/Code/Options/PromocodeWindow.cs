/*
 * Takes a code from the field and has the processor check it. A code without data is explained to
 * the player and leaves the window open for another try; one with data goes to GameController, and
 * the window closes.
 */
using Larkmoor.BackEnd;
using Larkmoor.Economy;

namespace Larkmoor.Options;

public sealed class PromocodeWindowStarter() : WindowStarter<PromocodeWindow>("Options", "PromocodeWindow");

/// <summary>Says what codes are, and takes one.</summary>
public sealed class PromocodeWindow : LMViewController
{
    public TextInput? input;

    private PromoCodeProcessor? processor;
    /// <summary>
    /// True from sending a code until its answer, so that a second tap cannot send it twice.
    /// </summary>
    private bool isAsking;

    public override void Init()
    {
        base.Init();
        processor = new PromoCodeProcessor();
    }

    /// <summary>Sends the code, unless an answer is still to come.</summary>
    public void OnEnterClick()
    {
        var code = input!.Text;
        if (code.Length == 0 || isAsking || !NoInternetMessageBox.CheckInternet(this)) return;
        isAsking = true;
        InputHelper.ShowActivityView(this);
        processor!.ProcessPromoCode(code, (name, data) =>
        {
            isAsking = false;
            InputHelper.HideActivityView(this);
            if (data is null)
            {
                processor.Explain(this.Exists ? this : null);
                return;
            }
            // Comes before the check for the window, so a closed window does not lose the code's
            // effect.
            GameController.Instance.ProcessPromoCode(name, data, isManual: true, silent: false);
            if (this.Exists) Close();
        });
    }
}
