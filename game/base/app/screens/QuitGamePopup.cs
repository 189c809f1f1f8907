namespace Vantor.UI;

/// <summary>Asks whether the player wants to quit the game.</summary>
public partial class QuitGamePopup : Component
{
    public UIPage thisPopup = null!;
    public Text words = null!;

    readonly IUnfinished[] unfinished = Kinds.Make<IUnfinished>();

    protected override void OnCreated() => thisPopup.onEnterPage.Add(() =>
        words.Localized(unfinished.Select(static one => one.Outcome).FirstOrDefault(static outcome => outcome is not null) ?? ScreenParts.StartUpText("quit_text")));

    public void ClosePopup()
    {
        thisPopup.DoPageClose();
        TapShield.AfterTap();
    }

    public void QuitGame()
    {
        Send(new WillQuitGame());
        World.RequestEnd();
    }
}
