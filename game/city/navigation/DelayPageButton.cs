namespace Vantor.SettingsData;

/// <summary>Button that is disabled for a moment after the page has changed.</summary>
public class DelayPageButton : Component
{
    public AddressableScriptableReference<RuntimePagesDelayStateScriptable> runtimePagesDelayState = new();
    public Mode2D mode;
    public Button pageButton = null!;
    public Sprite2DButton spriteButton = null!;

    public bool Interactable
    {
        get => mode == Mode2D.Sprite2D ? spriteButton.interactable : pageButton.IsInteractable;
        set
        {
            if (mode == Mode2D.Sprite2D)
                spriteButton.interactable = value;
            else
                pageButton.IsInteractable = value;
        }
    }

    /// <summary>Returns whether the button may be enabled or disabled now.</summary>
    protected virtual bool CanSwitch(bool interactable) => true;

    protected override void OnStep()
    {
        var interactable = !runtimePagesDelayState.Value.Data.pagesDelayState;
        if (Interactable != interactable && CanSwitch(interactable))
            Interactable = interactable;
    }
}
