namespace Vantor.UI;

/// <summary>Disables a canvas while a popup is open.</summary>
public class DisableCanvasOnPopups : Component
{
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePages = new();
    public Canvas canvas = null!;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        listeners
            .Add<TriggerOpenPopup>(_ => UpdateCanvas())
            .Add<TriggerClosePopup>(_ => UpdateCanvas());
        UpdateCanvas();
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    void UpdateCanvas() => canvas.Enabled = !runtimePages.Value.Data.HasPopupOpen;
}
