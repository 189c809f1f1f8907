namespace Vantor.SettingsData;

/// <summary>A button that also waits for the city's sequence to end before it can be pressed again.</summary>
public class CheckCitybuildingFeedbackAndDelayPage : DelayPageButton
{
    public AddressableScriptableReference<RuntimeCityBuildingDoingFeedbackScriptable> runtimeCityBuildingDoingFeedback = new();

    protected override bool MaySwitch(bool interactable) =>
        !interactable || !runtimeCityBuildingDoingFeedback.Value.Data.doingFeedback;
}
