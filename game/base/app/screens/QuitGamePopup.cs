namespace Vantor.UI;

/// <summary>Asks whether the player wants to quit the game.</summary>
public partial class QuitGamePopup : Component
{
    public UIPage thisPopup = null!;
    public Text words = null!;

    readonly IQuitWarning[] unfinished = Kinds.CreateAll<IQuitWarning>();

    protected override void OnCreated() => thisPopup.onEnterPage.Add(() =>
        words.Localized(unfinished.Select(static warning => warning.Message).FirstOrDefault(static message => message is not null)
            ?? StartScreenFactory.StartUpText("quit_text")));

    public void ClosePopup()
    {
        thisPopup.DoPageClose();
        TapShield.BlockDoubleTap();
    }

    public void QuitGame()
    {
        Send(new WillQuitGame());
        World.RequestEnd();
    }
}
