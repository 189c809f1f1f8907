namespace Vantor;

/// <summary>Shows all pins again after the panel of one of them has closed.</summary>
public class ShowScaleGameplayPins : Component
{
    public void ShowAllScaleGameplayPins() => DataContainers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.HideUnselectedPins(false);
}
