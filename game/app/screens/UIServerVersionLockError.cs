namespace Vantor.UI;

/// <summary>Shows that this version of the game is no longer supported, with a link to the new one.</summary>
public class UIServerVersionLockError : Component
{
    public BaseTransition popup = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<TriggerServerVersionLock>(_ =>
    {
        Object.SetAsLastSibling();
        popup.Show();
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public void GoToStore() => HelperCore.GoToAppStore();
}
