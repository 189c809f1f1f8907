namespace Vantor.Utils;

/// <summary>Component that lets a button return to the city.</summary>
public class TriggerCityPageComponent : Component
{
    public void TriggerGlobalPageEvent() => HelperCity.GoToCityPage();
}
