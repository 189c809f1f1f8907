namespace Vantor.RuntimeData;

/// <summary>The player's collections and, during a visit, those of the city in view.</summary>
public class RuntimeCollectionsScriptable : BaseScriptableObject, IRuntimeScriptable, ILoad
{
    RuntimeCollectionScriptableData _playerData = new();

    public RuntimeCollectionScriptableData OtherData { get; private set; } = new();

    static RuntimePreloadScriptableData Preload => Containers.Get<RuntimePreloadScriptable>().Data;

    /// <summary>Of the player whose city is in view.</summary>
    public RuntimeCollectionScriptableData CurrentData
    {
        get => Containers.Get<RuntimePlayerDataScriptable>().Data.isVisitingCity ? OtherData : _playerData;
        set => _playerData = value;
    }

    /// <summary>The player's own, wherever he is.</summary>
    public RuntimeCollectionScriptableData PlayerData => _playerData;

    public Task Load() => RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.COLLECTION) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Fetches the player's own collections. A failure leaves them as they were.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        if (await CollectionRequests.GetCollections(playerBuildingId) is not { isSuccess: true, Result: { } answer })
            return false;
        _playerData.FillBuildingRuntimeData(playerBuildingId, answer.collectionData.collections, answer.collectionData.scout);
        Preload.SetSuccessfulLoad(EndpointType.GetCollectionInfo);
        return true;
    }

    public void ResetScriptable() => _playerData = new();

    /// <summary>Whether the item of a slot is still missing.</summary>
    public static bool CheckHideItem(CollectionSaveData collectionSaveData, int itemIndex) => !collectionSaveData.HasCompletedMaxTimes() && !collectionSaveData.SlotItemHasPlaced(itemIndex);

    /// <summary>It was completed before, and is being filled again.</summary>
    public static bool CheckCompleteAgain(CollectionSaveData collectionSaveData) => collectionSaveData.HasCompletedAtLeastOnceTime() && !collectionSaveData.HasCompletedMaxTimes();
}
