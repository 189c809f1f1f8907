namespace Vantor.UI;

/// <summary>Tells the player that the last things he did may be missing.</summary>
public class UIOlderCopy : Component
{
    public BaseTransition popup = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled() => listeners.Add<OnOlderCopyServes>(_ =>
    {
        Object.SetAsLastSibling();
        popup.DoTween(true);
    });

    protected override void OnDisabled() => listeners.RemoveAll();

    public void Close() => popup.DoTween(false);
}
