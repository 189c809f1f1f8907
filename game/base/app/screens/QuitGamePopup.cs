namespace Vantor.UI;

/// <summary>Asks whether the player wants to quit the game.</summary>
public partial class QuitGamePopup : Component
{
    public UIPage thisPopup = null!;
    public Text warningText = null!;

    readonly IQuitWarning[] quitWarnings = ImplementationFinder.CreateAll<IQuitWarning>();

    protected override void OnCreated() => thisPopup.onEnterPage.Add(() =>
        warningText.Localize(quitWarnings.Select(static warning => warning.WarningText).FirstOrDefault(static message => message is not null)
            ?? StartScreenFactory.GetStartUpText("quit_text")));

    public void ClosePopup() => thisPopup.DoPageClose();

    public void QuitGame()
    {
        Send(new WillQuitGame());
        World.RequestEnd();
    }
}
