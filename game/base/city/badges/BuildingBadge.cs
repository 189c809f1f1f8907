namespace Vantor;

/// <summary>Defines the notification checks for one building. Subclasses lie in the folder of their feature and are found automatically.</summary>
public abstract class BuildingBadge
{
    /// <summary>The building path without its ending, such as "pawnshop" for "pawnshop_path".</summary>
    public abstract string BuildingName { get; }

    /// <summary>The endpoint that reloads the building's data when new content is due. ByPath means that nothing is reloaded.</summary>
    public virtual EndpointType ReloadEndpoint => EndpointType.ByPath;

    /// <summary>Adds the checks to the panel, the most urgent first.</summary>
    public abstract void AddChecks(SceneObject panel);
}
