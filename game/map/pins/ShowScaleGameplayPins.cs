namespace Vantor;

/// <summary>Brings back the pins that had made way for one of them.</summary>
public class ShowScaleGameplayPins : Component
{
    public void ShowAllScaleGameplayPins() => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data.HideUnselectedPins(false);
}
