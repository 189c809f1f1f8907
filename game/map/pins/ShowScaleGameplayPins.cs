namespace Vantor;

/// <summary>Shows all map pins again after the panel of a single pin has been closed.</summary>
public class ShowScaleGameplayPins : Component
{
    public void ShowAllScaleGameplayPins() => GameData.MapPins.ShowAllPins();
}
