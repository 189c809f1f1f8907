namespace Vantor.UI;

/// <summary>Lets the Enter key press a button, unless something covers it or a text field is active.</summary>
public class EnterKeyShortcut : Component
{
    public Button button = null!;

    /// <summary>If true, tips never point at this button, because the player should decide freely.</summary>
    public bool isIgnoredByTutorialTips;

    protected override void OnStep()
    {
        if (!World.Input.WasPressed(Key.Enter))
            return;

        var isTextFieldActive = World.Ui.Input.SelectedObject is not null;
        if (isTextFieldActive || !button.CanBeTapped)
            return;

        // a key that is pressed by accident, directly after the button has appeared, is ignored
        var tapGuard = Object.Get<ButtonUI>()?.tapGuard;
        if (tapGuard is not null && tapGuard.IsBlockingKeys)
            return;

        // prevents the Enter key from also pressing a button behind this window, in case button.Click() closes the window
        World.Input.Consume(Key.Enter);
        button.Click();
    }
}
