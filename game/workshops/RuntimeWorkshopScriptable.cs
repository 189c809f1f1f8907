namespace Vantor.RuntimeData;

/// <summary>Contains the data of one workshop and loads it from the server.</summary>
public abstract class RuntimeWorkshopScriptable<T>(BuildingType type, EndpointType endpoint) : RuntimeScriptable<T>, ILoad where T : new()
{
    public Task Load() => GameData.FindFinishedBuilding(type) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Clears the data before loading it again, because the old data may belong to another building.</summary>
    public Task ClearDataAndLoadBuilding(string playerBuildingId)
    {
        ResetScriptable();
        return LoadBuilding(playerBuildingId);
    }

    /// <summary>Loads the workshop's data. If the request fails, the old data stays.</summary>
    public async Task LoadBuilding(string playerBuildingId)
    {
        var isLoaded = await RequestData(playerBuildingId);
        if (isLoaded)
            GameData.PreloadState.SetSuccessfulLoad(endpoint);
    }

    /// <summary>Requests the workshop's data from the server and stores it. Returns whether this has succeeded.</summary>
    protected abstract Task<bool> RequestData(string playerBuildingId);
}

public class RuntimeCleaningScriptable() : RuntimeWorkshopScriptable<PlayerCleaningData>(BuildingType.CLEANING, EndpointType.GetCleaningInfo)
{
    protected override Task<bool> RequestData(string playerBuildingId) => Data.GetCleaning(playerBuildingId);
}

public class RuntimeCollegeScriptable()
    : RuntimeWorkshopScriptable<PlayerCollegeData>(BuildingType.COLLEGE, EndpointType.GetCollegeInfo), IGetReference<SlotDataManager>
{
    protected override async Task<bool> RequestData(string playerBuildingId) => (await Data.GetCollege(playerBuildingId)).isSuccess;

    public void GetReference(out SlotDataManager reference) => reference = Data;
}

public class RuntimeRepairShopScriptable() : RuntimeWorkshopScriptable<PlayerRepairShopData>(BuildingType.REPAIRSHOP, EndpointType.GetRepairShopInfo)
{
    protected override async Task<bool> RequestData(string playerBuildingId) => (await Data.LoadRepairShop(playerBuildingId)).isSuccess;
}

/// <summary>Gives access to the data of a container as the more general type <typeparamref name="T"/>.</summary>
public interface IGetReference<T>
{
    void GetReference(out T reference);
}
