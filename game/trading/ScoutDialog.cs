namespace Vantor.UI;

/// <summary>What a scout says, with up to three answers. Who asks fills it and hears the answer.</summary>
public partial class ScoutDialog : Component
{
    public Text text = null!;
    public BaseTransition arrow = null!, buttonsTransition = null!, clickArea = null!;

    /// <summary>Told the answer to the question that is open.</summary>
    public Action<bool>? answer;

    public ButtonUI continueButton { get; private set; } = null!;
    public ButtonUI redirectButton { get; private set; } = null!;
    public ButtonUI cancelButton { get; private set; } = null!;

    public void FillDialog(string textKey, bool showArrow, bool showButtons)
    {
        text.Localized(new(Texts.Collection, textKey));
        arrow.DoTween(showArrow);
        buttonsTransition.DoTween(showButtons);
        clickArea.DoTween(!showButtons);
    }

    /// <summary>A tap beside it answers like the button that cancels.</summary>
    public void OnLightBoxClick() => cancelButton.button.Click();
}
