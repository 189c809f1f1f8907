namespace Vantor.UI;

/// <summary>The servers no longer talk to this version of the game: only a newer one leads on.</summary>
public class UIServerVersionLockError : Component
{
    public BaseTransition popup = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<TriggerServerVersionLock>(_ =>
    {
        Object.SetAsLastSibling();
        popup.DoTween(true);
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public void GoToStore() => HelperCore.GoToAppStore();
}
