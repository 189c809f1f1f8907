namespace Vantor;

/// <summary>Defines when one building shows a notification badge. Each feature has a subclass for its building, which is found automatically.</summary>
public abstract class BuildingBadge
{
    /// <summary>The building's id without its ending, such as "pawnshop" for "pawnshop_path".</summary>
    public abstract string BuildingIdPrefix { get; }

    /// <summary>
    /// The server request that reloads the building's data when something new is due, such as a new offer. ByPath means that the data is never reloaded.
    /// </summary>
    public virtual EndpointType BuildingDataEndpoint => EndpointType.ByPath;

    /// <summary>Adds the components that check for notifications, the most urgent first.</summary>
    public abstract void AddBadgeVisibilityChecks(SceneObject badgePanel);
}
