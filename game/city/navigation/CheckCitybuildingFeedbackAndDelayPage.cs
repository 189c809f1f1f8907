namespace Vantor.SettingsData;

/// <summary>Button that stays disabled until the city's current animation has ended.</summary>
public class CheckCitybuildingFeedbackAndDelayPage : DelayPageButton
{
    public AddressableScriptableReference<RuntimeCityBuildingDoingFeedbackScriptable> runtimeCityBuildingDoingFeedback = new();

    protected override bool CanSwitch(bool interactable) =>
        !interactable || !runtimeCityBuildingDoingFeedback.Value.Data.IsRunning;
}
