namespace Vantor.UI;

/// <summary>A button that leaves its screen; the back key presses the newest one that nothing covers.</summary>
public class BackButtonUI : Component
{
    public Button button = null!;
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableReference = new();

    protected override void OnEnabled() => runtimePagesScriptableReference.Get()?.Data.AddBackButton(this);

    protected override void OnDisabled() => runtimePagesScriptableReference.Get(ignoreError: true)?.Data.RemoveBackButton(this);

    static readonly Vector2[] parts = [new(0.1f, 0.5f), new(0.9f, 0.5f), new(0.5f, 0.1f), new(0.1f, 0.1f), new(0.9f, 0.1f), new(0.5f, 0.85f)];

    /// <summary>Where the whole ground of a page leads back, it is enough that a part of it is free.</summary>
    public bool IsWithinReach => button.IsWithinReach || Array.Exists(parts, IsFree);

    bool IsFree(Vector2 part)
    {
        var area = button.Rect.World;
        return World.Ui.Pointers.Raycast(area.Min + area.Size * part)?.GetInParents<Button>() == button;
    }

    /// <summary>Presses the button, unless something lies over it.</summary>
    public void OnBack()
    {
        if (IsWithinReach)
            button.Click();
    }
}
