namespace Vantor.UI;

/// <summary>A button that leaves its screen; the back key presses the newest one that nothing covers.</summary>
public class BackButtonUI : Component
{
    public Button button = null!;
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableReference = new();

    protected override void OnEnabled() => runtimePagesScriptableReference.Get()?.Data.AddBackButton(this);

    protected override void OnDisabled() => runtimePagesScriptableReference.Get(ignoreError: true)?.Data.RemoveBackButton(this);

    /// <summary>Presses the button, unless something lies over it.</summary>
    public void OnBack()
    {
        if (button.IsWithinReach)
            button.Click();
    }
}
