namespace Vantor;

/// <summary>Shows or hides objects, depending on whether the server has enabled a feature. This is checked once, when the component is created.</summary>
public class FeatureToggleComponent : Component
{
    public FeatureToggle featureToggle = FeatureToggle.NONE;

    /// <summary>The name that <see cref="featureToggle"/> had when it was chosen for this component.</summary>
    public string featureName = "";
    public ToggleLists showIfEnabled = new();
    public ToggleLists hideIfEnabled = new();

    /// <summary>
    /// True if the chosen toggle no longer exists. Its number then has another name, or none. A toggle is removed when its feature is always enabled.
    /// </summary>
    bool IsToggleRemoved => featureToggle.ToString() != featureName;

    public void UpdateFeatureName() => featureName = featureToggle.ToString();

    protected override void OnCreated()
    {
        if (IsToggleRemoved)
            ReportRemovedToggle();

        var isEnabled = IsToggleRemoved || HelperCore.IsFeatureEnabled(featureToggle);
        showIfEnabled.SetActive(isEnabled);
        hideIfEnabled.SetActive(!isEnabled);
    }

    void ReportRemovedToggle() => VtrLogger.LogException($"""
        Inconsistent feature toggle (expected {featureName}, but was {featureToggle}) in:
        "{HelperCore.GetHierarchyNames(Object)}"
        This probably means that {featureName} was promoted and the toggle was removed. Will assume the feature is ENABLED.
        Please remove or adjust the toggle.
        """);
}

/// <summary>Objects that are activated and deactivated together.</summary>
public class ToggleLists
{
    public List<SceneObject> gameObjects = [];

    public void SetActive(bool value)
    {
        foreach (var target in gameObjects)
            target.SetActive(value);
    }
}
