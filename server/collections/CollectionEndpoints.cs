namespace Vantor.Server;

/// <summary>Handles requests under "collection/". A collection is a set of items that players take out of their storage for good. They get a reward for each
/// complete set.</summary>
public sealed class CollectionEndpoints : FeatureEndpoints
{
    readonly Settings settings;

    public CollectionEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetCollectionInfo, GetCollections);
        MapPost<AddCollectionItemRequest>(EndpointType.PostCollectionAddItem, AddItem);
        MapPost<RequestWithCollectionId>(EndpointType.PostCollectionCollectReward, CollectReward);
        MapPost<RequestWithCollectionId>(EndpointType.PostCollectionBuyScout, BuyScout);
    }

    CollectionsData Rules => settings.Get<SettingsCollectionsScriptable>().Data;

    /// <summary>When the player receives an item, starts the collections that it belongs to.</summary>
    public override void HandleEvent(Player player, PlayerEvent playerEvent, DateTime now)
    {
        if (playerEvent is ItemReceivedEvent received)
            StartCollections(player, received.Item.itemConfigId, now);
    }

    void StartCollections(Player player, string itemConfigId, DateTime now)
    {
        var record = player.Get<CollectionsRecord>();
        foreach (var collection in Rules.GetCollectionsDataByItemId(itemConfigId))
            if (collection.IsEnable() && record.FindCollection(collection.collectionId) is null)
                record.collections.Add(new() { collectionId = collection.collectionId, startedDate = now, lastUpdated = now });
    }

    ResponseCollections GetCollections(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        // starts the collections of all items that the player has ever found, for players from an older game version without collections
        foreach (var kind in player.DiscoveredItemCatalog.kinds.Keys)
            StartCollections(player, kind, now);
        var own = player.Get<CollectionsRecord>();
        return new()
        {
            collectionData = new()
            {
                collections = [.. own.collections.Select(CreateClientData).OfType<CollectionSaveData>()],
                scout = own.scout,
            },
        };
    }

    ResponsePostAddItem AddItem(Player player, AddCollectionItemRequest request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.COLLECTION, request.playerBuildingId, settings);
        var collection = GetCollectionSettings(request);
        var itemId = collection.GetSlotItemIdConfig(request.slotNumber) ?? throw ApiException.NotFound("The collection has no such slot");
        var item = player.Inventory.FindLeastUsefulItem(item => item.itemConfigId == itemId && item.state == ItemState.NORMAL)
            ?? throw ApiException.NotFound("The player has no such item");
        StartCollections(player, itemId, now);
        var save = player.Get<CollectionsRecord>().FindCollection(collection.collectionId)!;
        ApiException.ThrowUnless(!save.SlotItemHasPlaced(request.slotNumber), "The slot is filled already");
        ApiException.ThrowUnless(save.timesCompleted < GetMaxCompletions(collection), "The collection is complete for good");

        player.RemoveItem(item.playerItemId);
        save.placedItemsSlot = [.. save.placedItemsSlot, request.slotNumber];
        save.lastUpdated = now;
        var experience = Rules.rewardXpAddItem * building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.XP) / 100;
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, (int)MathF.Ceiling(experience));
        player.UpdateNetWorth(settings);
        player.ReportEvent(new CollectionItemPlacedEvent(collection.collectionId, itemId));
        return new() { collectionData = CreateClientData(save)! };
    }

    /// <summary>Gives the reward for a full collection, and empties its slots. The reward grows with each completion.</summary>
    ResponsePostCollectReward CollectReward(Player player, RequestWithCollectionId request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.COLLECTION, request.playerBuildingId, settings);
        var collection = GetCollectionSettings(request);
        var save = player.Get<CollectionsRecord>().FindCollection(collection.collectionId)
            ?? throw ApiException.Conflict("The player hasn't begun this collection");
        ApiException.ThrowUnless(save.timesCompleted < GetMaxCompletions(collection), "The collection is complete for good");
        ApiException.ThrowUnless(collection.slotsData.All(slot => save.SlotItemHasPlaced(slot.slotNumber)), "The collection isn't complete");

        save.timesCompleted++;
        save.placedItemsSlot = [];
        save.lastUpdated = now;
        save.endedDate = now;
        var rewards = Array.ConvertAll(collection.rewardsData,
            reward => new RewardValueData { rewardType = reward.rewardType, rewardSubType = reward.rewardSubType, value = reward.value * save.timesCompleted });
        player.GiveRewards(rewards, settings, now);
        player.UpdateNetWorth(settings);
        player.ReportEvent(new CollectionCompletedEvent(collection.collectionId, save.timesCompleted));
        var collectionData = CreateClientData(save)!;
        collectionData.rewardsData = rewards;
        return new() { collectionData = collectionData };
    }

    ResponsePostBuyScout BuyScout(Player player, RequestWithCollectionId request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.COLLECTION, request.playerBuildingId, settings);
        var collection = GetCollectionSettings(request);
        var own = player.Get<CollectionsRecord>();
        ApiException.ThrowUnless(!own.scout.IsActive(now), "A scout is out already");
        player.PayCosts([Rules.GetScoutCostData() ?? throw ApiException.Conflict("There are no scouts")]);
        own.scout = new() { buy = true, collectionId = collection.collectionId, endDate = now + Rules.GetScoutDuration() };
        return new() { scout = own.scout };
    }

    CollectionData GetCollectionSettings(RequestWithCollectionId request) =>
        Rules.GetCollectionDataById(request.collectionId) is { } collection && collection.IsEnable() ? collection
        : throw ApiException.NotFound("There is no such collection");

    int GetMaxCompletions(CollectionData collection) =>
        settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collection.collectionId)?.Data.rewardStatue.Length
        ?? collection.GetMaxCompletionAmount();

    /// <summary>Returns a collection as the client needs it: the player's progress, the slots and the reward. Returns null if the collection no longer
    /// exists.</summary>
    CollectionSaveData? CreateClientData(CollectionSaveData save) => Rules.GetCollectionDataById(save.collectionId) is not { } collection ? null : new()
    {
        collectionId = save.collectionId,
        placedItemsSlot = save.placedItemsSlot,
        lastUpdated = save.lastUpdated,
        timesCompleted = save.timesCompleted,
        startedDate = save.startedDate,
        endedDate = save.endedDate,
        slotsData = collection.slotsData,
        rewardsData = collection.rewardsData,
    };
}
