namespace Vantor;

/// <summary>A data container that can load its data from the server.</summary>
public interface ILoad
{
    /// <summary>
    /// Called when the game starts, and again at the moments that the endpoint's <see cref="PreloadType"/> names. Loads the data, and reports success with
    /// <see cref="RuntimeData.RuntimePreloadScriptableData.SetSuccessfulLoad(OperationPath)"/>.
    /// </summary>
    Task Load();
}

/// <summary>The moments at which the game reloads the data of an endpoint, after it was loaded at the game's start.</summary>
public enum PreloadType
{
    None = -1,
    OnlyStart = 0,
    RepeatAfterTime = 1,
    AlwaysReturnCityBuilding = 2,
    NewItemInventoryUpdated = 3,
}

/// <summary>An endpoint whose data the game loads in advance, and the moment at which it loads this data again.</summary>
/// <param name="featureName">The feature or building type that needs the data.</param>
/// <param name="mandatoryLoad">True if the data is loaded before all data for which this is false. The game's start waits for both.</param>
/// <param name="canLoadDuringVisit">True if the data is also reloaded while the player visits another city.</param>
public record PreloadConfigData(
    ILoad preloadScriptableObject, OperationPath endpointType, string featureName, PreloadType preloadType = PreloadType.OnlyStart,
    bool mandatoryLoad = false, bool canLoadDuringVisit = false);

/// <summary>The endpoints whose data is loaded again when a feature or building is opened.</summary>
public record FeatureDependencies(string featureName, params OperationPath[] endpointsType);
