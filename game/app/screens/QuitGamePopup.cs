using Engine;
using Oskel.Events;
using Oskel.UI;
using Vantor.Events;

namespace Vantor.UI;

/// <summary>Asks whether the player wants to leave.</summary>
public partial class QuitGamePopup : Component
{
    public UIPage thisPopup = null!;

    public void ClosePopup() => thisPopup.DoPageClose();

    public void QuitGame()
    {
        EventManager.Instance.DispatchEvent(new WillQuitGame());
        World.RequestEnd();
    }
}
