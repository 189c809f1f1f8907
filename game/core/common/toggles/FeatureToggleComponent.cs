namespace Vantor;

/// <summary>Shows or hides objects by a feature that the server switches; decides once, when it is created.</summary>
public class FeatureToggleComponent : Component
{
    public FeatureToggle featureToggle = FeatureToggle.NONE;

    /// <summary>The toggle's name when the layout was written. If it names another one now, the feature has become a fixed part of the game.</summary>
    public string featureName = "";
    public ToggleLists showIfEnabled = new();
    public ToggleLists hideIfEnabled = new();

    public void UpdateFeatureName() => featureName = featureToggle.ToString();

    protected override void OnCreated()
    {
        var name = featureToggle.ToString();
        var isEnabled = name != featureName || HelperCore.IsFeatureEnabled(featureToggle);
        if (name != featureName)
            VtrLogger.LogException($"""
                Inconsistent feature toggle (expected {featureName}, but was {name}) in:
                "{HelperCore.GetHierarchyNames(Object)}"
                This probably means that {featureName} was promoted and the toggle was removed. Will assume the feature is ENABLED.
                Please remove or adjust the toggle.
                """);
        showIfEnabled.SetActive(isEnabled);
        hideIfEnabled.SetActive(!isEnabled);
    }
}

/// <summary>Objects that are switched together.</summary>
public class ToggleLists
{
    public List<SceneObject> gameObjects = [];

    public void SetActive(bool value)
    {
        foreach (var one in gameObjects)
            one.SetActive(value);
    }
}
