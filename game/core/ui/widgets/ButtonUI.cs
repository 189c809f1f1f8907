namespace Vantor.UI;

/// <summary>A button with a label, an optional value such as a price, and an action.</summary>
public class ButtonUI : ButtonUIBase
{
    public Action? actionButton;
    public Text? textButton;
    public Text? valueText;

    /// <summary>Sets the button's action, its label and its value. A text that is null isn't changed.</summary>
    public void FillButton(Action? actionButton, string? textButton = null, string? valueText = null)
    {
        SetText(textButton);
        SetAction(actionButton);
        SetValueText(valueText);
    }

    public void SetText(string? text) => SetContent(textButton, text);

    public void SetValueText(string? text) => SetContent(valueText, text);

    static void SetContent(Text? textField, string? text)
    {
        if (textField is not null && text is not null)
            textField.Content = text;
    }

    public void SetAction(Action? action) => actionButton = action;

    public override void OnClick()
    {
        base.OnClick();
        actionButton?.Invoke();
    }
}
