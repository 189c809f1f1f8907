namespace Vantor.SettingsData;

/// <summary>The features that the server has switched on or off.</summary>
public class FeatureTogglesData : BaseData
{
    public List<FeatureToggleData> features = [];

    public bool IsFeatureEnabled(FeatureToggle feature) => features.Find(toggle => toggle.id == feature) is { enabled: true };
}

public class FeatureToggleData
{
    public FeatureToggle id;
    public bool enabled;
}
