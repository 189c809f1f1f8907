namespace Vantor.RuntimeData;

/// <summary>An endpoint that the game loads in advance, with the time of its last load.</summary>
public class PreloadEndpointData(PreloadConfigData preloadConfigData)
{
    public readonly PreloadConfigData preloadConfigData = preloadConfigData;
    public bool sucessffulLoad;
    public DateTime? lastLoaded;
    public DateTime? lastRequested;

    /// <summary>The task of the last request for this endpoint.</summary>
    public Task? loadTask;

    /// <summary>Requests the data from the server. The returned task is also stored in <see cref="loadTask"/>.</summary>
    public Task Load()
    {
        lastRequested = GameTimeController.GetServerCurrentTime();
        loadTask = preloadConfigData.preloadScriptableObject.Load();
        return loadTask;
    }
}

/// <summary>Lists the server endpoints whose data the game requests in advance, and stores whether the data has arrived.</summary>
public class RuntimePreloadScriptableData
{
    public readonly List<PreloadEndpointData> preloadEndpointsData = [];
    public FeatureDependencies[] featureDependencies = [];

    /// <summary>Returns the player's finished building of a type, or null if there is none.</summary>
    /// <param name="keySpecificTypeBuildingPath">Says which building is meant if there are several kinds of buildings of this type. An empty key allows all.
    /// </param>
    public static BuildingSaveData? CheckHasBuilding(BuildingType type, string keySpecificTypeBuildingPath = "")
    {
        var isAnyKindAllowed = keySpecificTypeBuildingPath.Length == 0;
        var wantedConfigId = isAnyKindAllowed ? null : DatabaseBuildingsScriptable.GetBuildingPath(type, keySpecificTypeBuildingPath);
        return GameData.Player.playerCity.buildingsData.Find(building =>
            building.buildingType == type
            && building.cityBuildingStatus == BuildingStatus.NORMAL
            && (wantedConfigId is null || building.buildingConfigId == wantedConfigId));
    }

    public void SetSuccessfulLoad(OperationPath endpoint) => SetSuccessfulLoad(featureName: null, endpoint);

    /// <summary>Marks an endpoint as loaded for one feature. Null marks it for all features.</summary>
    public void SetSuccessfulLoad(string? featureName, OperationPath endpoint)
    {
        foreach (var entry in GetEntries(endpoint))
        {
            var isOtherFeature = featureName is not null && entry.preloadConfigData.featureName != featureName;
            if (isOtherFeature)
                continue;

            entry.sucessffulLoad = true;
            entry.lastLoaded = GameTimeController.GetServerCurrentTime();
        }
    }

    /// <summary>Returns whether the data of an endpoint has arrived.</summary>
    /// <param name="ignoreIfVisiting">If true, the answer is always true while the player visits another city.</param>
    public bool CheckLoadedEndpoint(OperationPath endpoint, bool ignoreIfVisiting = false)
    {
        if (ignoreIfVisiting && GameData.Player.isVisitingCity)
            return true;

        // a simple loop, because it allocates no memory and this method can run in every frame
        foreach (var entry in preloadEndpointsData)
            if (entry.preloadConfigData.endpointType == endpoint)
                return entry.sucessffulLoad;
        return false;
    }

    /// <summary>Loads an endpoint again without waiting for the result.</summary>
    public void LoadAgain(OperationPath endpoint)
    {
        foreach (var entry in GetEntries(endpoint))
            Engine.TaskExtensions.Forget(entry.Load());
    }

    /// <summary>Loads all endpoints again that a feature or type of building needs. Doesn't wait for the results.</summary>
    public void LoadFeatureDependencies(string featureName)
    {
        foreach (var dependencies in featureDependencies)
            if (dependencies.featureName == featureName)
                Array.ForEach(dependencies.endpointsType, LoadAgain);
    }

    public void LoadFeatureDependencies(GameFeature feature) => LoadFeatureDependencies(feature.ToString());

    public void LoadBuildingDependencies(BuildingType type) => LoadFeatureDependencies(type.ToString());

    IEnumerable<PreloadEndpointData> GetEntries(OperationPath endpoint) =>
        preloadEndpointsData.Where(entry => entry.preloadConfigData.endpointType == endpoint);
}

public class RuntimePreloadScriptable : RuntimeScriptable<RuntimePreloadScriptableData>;
