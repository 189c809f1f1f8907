namespace Vantor.UI;

/// <summary>Informs the player that an older backup was loaded, in which the latest progress may be missing.</summary>
public class OlderBackupLoadedPopup : Component
{
    public BaseTransition popupTransition = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<OnOlderBackupLoaded>(_ =>
    {
        Object.SetAsLastSibling();
        popupTransition.Show();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Close() => popupTransition.Hide();
}
