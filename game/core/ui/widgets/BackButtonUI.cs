using Engine;
using Vantor.RuntimeData;

namespace Vantor.UI;

/// <summary>A button that leaves its screen; the back key presses the newest one that nothing covers.</summary>
public class BackButtonUI : Component
{
    public Button button = null!;
    public AddressableScriptableReference<RuntimePagesScriptable> runtimePagesScriptableReference = new();

    protected override void OnEnabled() => runtimePagesScriptableReference.Get()?.Data.AddBackButton(this);

    protected override void OnDisabled() => runtimePagesScriptableReference.Get(ignoreError: true)?.Data.RemoveBackButton(this);

    /// <summary>A finger would reach it.</summary>
    public bool IsOnTop => World.Ui.Pointers.Raycast(button.Rect.World.Centre)?.GetInParents<Button>() == button;

    /// <summary>Presses the button, unless something lies over it.</summary>
    public void OnBack()
    {
        if (IsOnTop)
            button.Click();
    }
}
