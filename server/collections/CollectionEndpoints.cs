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

    /// <summary>Starts all collections that need this item, unless the player has already started them.</summary>
    void StartCollections(Player player, string itemConfigId, DateTime now)
    {
        var record = player.Get<CollectionsRecord>();
        foreach (var collection in Rules.GetCollectionsDataByItemId(itemConfigId))
            if (collection.IsEnable() && record.FindCollection(collection.collectionId) is null)
                record.collections.Add(new() { collectionId = collection.collectionId, startedDate = now, lastUpdated = now });
    }

    /// <summary>Returns all collections that the player has started, and the scout.</summary>
    ResponseCollections GetCollections(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        // starts the collections of all items that the player has ever found, for players from an older game version without collections
        foreach (var itemConfigId in player.DiscoveredItemCatalog.kinds.Keys)
            StartCollections(player, itemConfigId, now);

        var record = player.Get<CollectionsRecord>();
        return new()
        {
            collectionData = new()
            {
                collections = [.. record.collections.Select(CreateClientData).OfType<CollectionSaveData>()],
                scout = record.scout,
            },
        };
    }

    /// <summary>Moves an item from the storage to a slot of a collection. The player gets experience for this.</summary>
    ResponsePostAddItem AddItem(Player player, AddCollectionItemRequest request, DateTime now)
    {
        var building = player.GetUsableBuilding(BuildingType.COLLECTION, request.playerBuildingId, settings);
        var collection = GetCollectionSettings(request);
        var itemConfigId = collection.GetSlotItemIdConfig(request.slotNumber) ?? throw ApiException.NotFound("The collection has no such slot");

        var item = player.Inventory.FindLeastUsefulItem(candidate => candidate.itemConfigId == itemConfigId && candidate.state == ItemState.NORMAL)
            ?? throw ApiException.NotFound("The player has no such item");

        // the player may not have started this collection yet
        StartCollections(player, itemConfigId, now);
        var progress = player.Get<CollectionsRecord>().FindCollection(collection.collectionId)!;
        ApiException.ThrowUnless(!progress.SlotItemHasPlaced(request.slotNumber), "The slot is filled already");
        ApiException.ThrowUnless(progress.timesCompleted < GetMaxCompletions(collection), "The collection is complete for good");

        player.RemoveItem(item.playerItemId);
        progress.placedItemsSlot = [.. progress.placedItemsSlot, request.slotNumber];
        progress.lastUpdated = now;

        var experiencePercentage = building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.XP);
        var experience = Rules.rewardXpAddItem * experiencePercentage / 100;
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, (int)MathF.Ceiling(experience));
        player.UpdateNetworth(settings);
        player.ReportEvent(new CollectionItemPlacedEvent(collection.collectionId, itemConfigId));
        return new() { collectionData = CreateClientData(progress)! };
    }

    /// <summary>Gives the reward for a full collection, and empties its slots. The reward grows with each completion.</summary>
    ResponsePostCollectReward CollectReward(Player player, RequestWithCollectionId request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.COLLECTION, request.playerBuildingId, settings);
        var collection = GetCollectionSettings(request);
        var progress = player.Get<CollectionsRecord>().FindCollection(collection.collectionId)
            ?? throw ApiException.Conflict("The player hasn't begun this collection");
        ApiException.ThrowUnless(progress.timesCompleted < GetMaxCompletions(collection), "The collection is complete for good");
        var areAllSlotsFilled = collection.slotsData.All(slot => progress.SlotItemHasPlaced(slot.slotNumber));
        ApiException.ThrowUnless(areAllSlotsFilled, "The collection isn't complete");

        progress.timesCompleted++;
        progress.placedItemsSlot = [];
        progress.lastUpdated = now;
        progress.endedDate = now;

        // the second completion brings twice the reward, the third one three times the reward, and so on
        var rewards = MultiplyRewards(collection.rewardsData, factor: progress.timesCompleted);
        player.GiveRewards(rewards, settings, now);
        player.UpdateNetworth(settings);
        player.ReportEvent(new CollectionCompletedEvent(collection.collectionId, progress.timesCompleted));

        var clientData = CreateClientData(progress)!;
        clientData.rewardsData = rewards;
        return new() { collectionData = clientData };
    }

    static RewardValueData[] MultiplyRewards(RewardValueData[] rewards, int factor) => Array.ConvertAll(rewards, reward => new RewardValueData
    {
        rewardType = reward.rewardType,
        rewardSubType = reward.rewardSubType,
        value = reward.value * factor,
    });

    /// <summary>Sends out a scout, who looks for the missing items of one collection. The player can have only one scout at a time.</summary>
    ResponsePostBuyScout BuyScout(Player player, RequestWithCollectionId request, DateTime now)
    {
        player.GetUsableBuilding(BuildingType.COLLECTION, request.playerBuildingId, settings);
        var collection = GetCollectionSettings(request);
        var record = player.Get<CollectionsRecord>();
        ApiException.ThrowUnless(!record.scout.IsActive(now), "A scout is out already");

        var price = Rules.GetScoutCostData() ?? throw ApiException.Conflict("There are no scouts");
        player.PayCosts([price]);
        record.scout = new() { buy = true, collectionId = collection.collectionId, endDate = now + Rules.GetScoutDuration() };
        return new() { scout = record.scout };
    }

    CollectionData GetCollectionSettings(RequestWithCollectionId request)
    {
        var collection = Rules.GetCollectionDataById(request.collectionId);
        if (collection is null || !collection.IsEnable())
            throw ApiException.NotFound("There is no such collection");
        return collection;
    }

    /// <summary>Returns how often a collection can be completed: once for each level of its statue.</summary>
    int GetMaxCompletions(CollectionData collection)
    {
        var statue = settings.Get<DatabaseStatueBuildingsScriptable>().GetEntryById(collection.collectionId)?.Data;
        return statue?.rewardStatue.Length ?? collection.GetMaxCompletionAmount();
    }

    /// <summary>Returns a collection as the client needs it: the player's progress, the slots and the reward. Returns null if the collection no longer
    /// exists.</summary>
    CollectionSaveData? CreateClientData(CollectionSaveData progress)
    {
        var collection = Rules.GetCollectionDataById(progress.collectionId);
        if (collection is null)
            return null;

        return new()
        {
            collectionId = progress.collectionId,
            placedItemsSlot = progress.placedItemsSlot,
            lastUpdated = progress.lastUpdated,
            timesCompleted = progress.timesCompleted,
            startedDate = progress.startedDate,
            endedDate = progress.endedDate,
            slotsData = collection.slotsData,
            rewardsData = collection.rewardsData,
        };
    }
}
