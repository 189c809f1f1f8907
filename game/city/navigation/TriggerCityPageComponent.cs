namespace Vantor.Utils;

/// <summary>Lets a layout bind the way back to the city to a button.</summary>
public class TriggerCityPageComponent : Component
{
    public void TriggerGlobalPageEvent() => HelperCity.GoToCityPage();
}
