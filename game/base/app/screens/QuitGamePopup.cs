namespace Vantor.UI;

/// <summary>Asks whether the player wants to quit the game.</summary>
public partial class QuitGamePopup : Component
{
    public UIPage thisPopup = null!;
    public Text warningText = null!;

    readonly IQuitWarning[] quitWarnings = ImplementationFinder.CreateAll<IQuitWarning>();

    protected override void OnCreated() => thisPopup.onEnterPage.Add(UpdateWarningText);

    /// <summary>Shows what happens to an unfinished action, such as an auction. Without such an action, shows a general text.</summary>
    void UpdateWarningText()
    {
        LocalizedText? unfinishedActionText = null;
        foreach (var warning in quitWarnings)
            unfinishedActionText ??= warning.WarningText;

        warningText.Localize(unfinishedActionText ?? StartUpScreenFactory.GetStartUpText("quit_text"));
    }

    public void ClosePopup() => thisPopup.DoPageClose();

    /// <summary>Sends <see cref="WillQuitGame"/>, and then ends the game.</summary>
    public void QuitGame()
    {
        Send(new WillQuitGame());
        World.RequestEnd();
    }
}
