namespace Vantor;

/// <summary>Shows or hides objects, depending on whether the server has enabled a feature. This is checked once, when the component is created.</summary>
public class FeatureToggleComponent : Component
{
    public FeatureToggle featureToggle = FeatureToggle.NONE;

    /// <summary>The name that <see cref="featureToggle"/> is expected to have.
    /// If it has another name, the expected toggle no longer exists, because its feature is now always enabled.</summary>
    public string featureName = "";
    public ToggleLists showIfEnabled = new();
    public ToggleLists hideIfEnabled = new();

    public void UpdateFeatureName() => featureName = featureToggle.ToString();

    protected override void OnCreated()
    {
        // the toggle of a feature is removed when the feature is always enabled; its number then has another name, or none
        var isToggleRemoved = featureToggle.ToString() != featureName;
        if (isToggleRemoved)
            ReportRemovedToggle();

        var isEnabled = isToggleRemoved || HelperCore.IsFeatureEnabled(featureToggle);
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
