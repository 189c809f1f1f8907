namespace Vantor;

/// <summary>A container that fetches its data from the server.</summary>
public interface ILoad
{
    /// <summary>Fetches, and reports a success by <see cref="RuntimeData.RuntimePreloadScriptableData.SetSuccessfulLoad(OperationPath)"/>.</summary>
    Task Load();
}

/// <summary>When an endpoint is loaded again after the start.</summary>
public enum PreloadType
{
    None = -1,
    OnlyStart = 0,
    RepeatAfterTime = 1,
    AlwaysReturnCityBuilding = 2,
    NewItemInventoryUpdated = 3,
}

/// <param name="featureName">The feature, or the name of the building type, that it belongs to.</param>
/// <param name="mandatoryLoad">The start waits for it first.</param>
/// <param name="canLoadDuringVisit">Also loaded again while the player visits another city.</param>
public record PreloadConfigData(
    ILoad preloadScriptableObject, OperationPath endpointType, string featureName, PreloadType preloadType = PreloadType.OnlyStart,
    bool mandatoryLoad = false, bool canLoadDuringVisit = false);

/// <summary>What a feature or building wants fresh when it is opened.</summary>
public record FeatureDependencies(string featureName, params OperationPath[] endpointsType);
