namespace Vantor.UI;

/// <summary>Lets Enter press a button, unless something lies over it or hears keys itself.</summary>
public class EnterButtonUI : Component
{
    public Button button = null!;

    /// <summary>The player decides by himself: nobody points at it.</summary>
    public bool isDecision;

    protected override void OnStep()
    {
        if (!World.Input.WasPressed(Key.Enter) || World.Ui.Pointers.Selected is not null || !button.IsWithinReach || Object.Get<ButtonUI>()?.newcomer is { IsYoung: true })
            return;
        // what lay below a window that closes now wasn't meant
        World.Input.Use(Key.Enter);
        button.Click();
    }
}
