namespace Vantor.RuntimeData;

/// <summary>The player's own collections, and those of the player whose city is being visited.</summary>
public class RuntimeCollectionsScriptable : BaseScriptableObject, IRuntimeScriptable, ILoad
{
    RuntimeCollectionScriptableData _playerData = new();

    public RuntimeCollectionScriptableData OtherData { get; private set; } = new();

    /// <summary>The collections of the player whose city is shown.</summary>
    public RuntimeCollectionScriptableData CurrentData
    {
        get => GameData.Player.isVisitingCity ? OtherData : _playerData;
        set => _playerData = value;
    }

    /// <summary>The player's own collections, also during a visit.</summary>
    public RuntimeCollectionScriptableData PlayerData => _playerData;

    /// <summary>Loads the player's own collections. Does nothing if the player has no collection building.</summary>
    public Task Load()
    {
        var building = GameData.FindFinishedBuilding(BuildingType.COLLECTION);
        return building is null ? Task.CompletedTask : LoadBuilding(building.playerBuildingId);
    }

    /// <summary>Loads the player's own collections. Returns false and keeps the old data if the request fails.</summary>
    /// <param name="playerBuildingId">The id of the building where the player shows the collections.</param>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        var result = await CollectionRequests.GetCollections(playerBuildingId);
        if (!result.TryGetResponse(out var response))
            return false;

        var data = response.collectionData;
        _playerData.FillBuildingRuntimeData(playerBuildingId, data.collections, data.scout);
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetCollectionInfo);
        return true;
    }

    public void ResetScriptable() => _playerData = new();

    /// <summary>Returns whether to show only the outline of an item in a collection, because the player hasn't placed the item there yet.</summary>
    public static bool CheckHideItem(CollectionSaveData collectionSaveData, int itemIndex) =>
        !collectionSaveData.HasCompletedMaxTimes() && !collectionSaveData.SlotItemHasPlaced(itemIndex);

    /// <summary>Returns whether the collection has been completed before and can be completed again.</summary>
    public static bool CheckCompleteAgain(CollectionSaveData collectionSaveData) =>
        collectionSaveData.HasCompletedAtLeastOnceTime() && !collectionSaveData.HasCompletedMaxTimes();
}
