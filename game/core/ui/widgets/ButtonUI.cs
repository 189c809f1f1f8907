namespace Vantor.UI;

/// <summary>A button with a label, a value such as a price, and an action.</summary>
public class ButtonUI : ButtonUIBase
{
    public Action? actionButton;
    public Text? textButton;
    public Text? valueText;

    /// <summary>Guards a button that may take the place of another one.</summary>
    public Newcomer? newcomer;

    /// <summary>Gives something away: nobody does so by a tap that was meant for what stood there before its page opened.</summary>
    public ButtonUI Guarded()
    {
        newcomer = Object.Add<Newcomer>(static one => one.comesWithPage = true);
        return this;
    }

    /// <summary>Sets all three; a missing text leaves what stands there.</summary>
    public void FillButton(Action? actionButton, string? textButton = null, string? valueText = null)
    {
        SetText(textButton);
        SetAction(actionButton);
        SetValueText(valueText);
    }

    public void SetText(string? text) => Write(textButton, text);

    public void SetValueText(string? text) => Write(valueText, text);

    static void Write(Text? field, string? text)
    {
        if (field is not null && text is not null)
            field.Content = text;
    }

    public void SetAction(Action? action) => actionButton = action;

    public override void OnClick()
    {
        if (newcomer?.IsGrowing == true)
            return;
        base.OnClick();
        actionButton?.Invoke();
    }
}
