namespace Vantor.UI;

/// <summary>Asks whether the player wants to leave.</summary>
public partial class QuitGamePopup : Component
{
    public UIPage thisPopup = null!;

    public void ClosePopup() => thisPopup.DoPageClose();

    public void QuitGame()
    {
        Send(new WillQuitGame());
        World.RequestEnd();
    }
}
