namespace Vantor.UI;

/// <summary>A character's message with up to three answer buttons. The caller fills it and receives the answer.</summary>
public partial class ScoutDialog : Component
{
    public Text text = null!;
    public BaseTransition arrow = null!, buttonsTransition = null!, clickArea = null!;

    /// <summary>Called with the player's answer: true to continue, false to cancel. null while no question is open.</summary>
    public Action<bool>? answer;

    public ButtonUI continueButton { get; private set; } = null!;
    public ButtonUI redirectButton { get; private set; } = null!;
    public ButtonUI cancelButton { get; private set; } = null!;

    public void FillDialog(string textKey, bool showArrow, bool showButtons)
    {
        text.Localize(new(TextTables.Collection, textKey));
        arrow.DoTween(showArrow);
        buttonsTransition.DoTween(showButtons);
        clickArea.DoTween(!showButtons);
    }

    /// <summary>Treats a tap beside the dialog as a tap on the cancel button.</summary>
    public void OnLightBoxClick() => cancelButton.button.Click();
}
