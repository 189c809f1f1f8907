namespace Vantor.UI;

/// <summary>Lets the back key press a button. If several buttons have this component, the key presses the newest one that isn't covered.</summary>
public class BackButtonUI : Component
{
    /// <summary>Points near the button's edges, as fractions of its width and height. They can be free while something covers the middle.</summary>
    static readonly Vector2[] testedPositions = [new(0.1f, 0.5f), new(0.9f, 0.5f), new(0.5f, 0.1f), new(0.1f, 0.1f), new(0.9f, 0.1f), new(0.5f, 0.85f)];

    public Button button = null!;
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableReference = new();

    protected override void OnEnabled() => runtimePagesScriptableReference.Get()?.Data.AddBackButton(this);

    protected override void OnDisabled() => runtimePagesScriptableReference.Get(ignoreError: true)?.Data.RemoveBackButton(this);

    /// <summary>True if the button can be tapped, because at least one of several points on it isn't covered.</summary>
    public bool CanBeTapped => button.CanBeTapped || Array.Exists(testedPositions, IsUncovered);

    bool IsUncovered(Vector2 relativePosition)
    {
        var area = button.Rect.WorldBounds;
        var topElement = World.Ui.Input.FindElementAt(area.Min + area.Size * relativePosition);
        return topElement?.GetInParents<Button>() == button;
    }

    /// <summary>Presses the button, unless something covers it.</summary>
    public void OnBack()
    {
        if (CanBeTapped)
            button.Click();
    }
}
