namespace Vantor.Server;

/// <summary>
/// Handles requests under "dismantle/". In the scrapyard, presses turn items into tools and bricks, and a crane takes vehicles and vehicle frames apart.
/// </summary>
public sealed class ScrapyardEndpoints : WorkshopEndpoints<ScrapyardsRecord, ScrapyardState, DismantleItemSlot>
{
    public ScrapyardEndpoints(Settings settings) : base(settings, BuildingType.DISMANTLE)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetDismantleInfo, GetScrapyard);
        MapPost<DismantleItemRequest>(EndpointType.PostDismantleAdd, AddItemOrFrame);
        MapPost<HurryUpDismantlingRequest>(EndpointType.PostDismantleItemHurryUp, HurryUpItem);
        MapPost<HurryUpDismantlingRequest>(EndpointType.PostDismantleFrameHurryUp, HurryUpFrame);
        MapPost<CollectDismantledMaterialRequest>(EndpointType.GetDismantleCollectItem, CollectMaterial);
        MapPost<CollectDismantledPartRequest>(EndpointType.GetDismantleCollectFrame, CollectParts);
        MapPost<AddDismantleSlotRequest>(EndpointType.PostDismantlePurchaseSlot, BuyPress);
        MapPost<AddDismantleSlotRequest>(EndpointType.PostDismantleRentSlotItem, RentPress);
    }

    SettingsDismantleData Rules => Settings.Get<SettingsDismantleScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.itemTab.purchasableSlots, Rules.itemTab.rentalSlotsLimit);

    protected override BenefitType SlotBenefit => BenefitType.ITEM_TAB_SLOTS;

    GetDismantleInfoResponse GetScrapyard(Player player, BuildingInteriorRequestBase request, DateTime now) =>
        new() { playerDismantle = CreateClientData(player, request, now) };

    /// <summary>Returns the state of the presses and of the only crane for the client.</summary>
    PlayerDismantle CreateClientData(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var scrapyard = OpenWorkshop(player, request.playerBuildingId).Workshop;
        return new()
        {
            playerBuildingId = scrapyard.playerBuildingId,
            itemDismantle = scrapyard.ToClientData<ItemDismantle, DismantleItemSlot>(now),
            frameDismantle = new() { size = 1, slots = [scrapyard.crane] },
        };
    }

    GetDismantleInfoResponse AddItemOrFrame(Player player, DismantleItemRequest request, DateTime now)
    {
        if (request.tab == DismantleTab.FRAME)
            AddFrame(player, request, now);
        else
            AddItem(player, request, now);
        return new() { playerDismantle = CreateClientData(player, request, now) };
    }

    // --- presses for items

    void AddItem(Player player, DismantleItemRequest request, DateTime now) =>
        AddItemToSlot(player, request, now, (_, slot, item) => StartPress(player, slot, item, now));

    /// <summary>Decides which materials the player will get for an item, and returns how long the press needs.</summary>
    TimeSpan StartPress(Player player, DismantleItemSlot slot, RuntimeItemData item, DateTime now)
    {
        var fitsIntoPress = item.itemConfig?.Data.itemType is ItemType.NORMAL or ItemType.PART;
        ApiException.ThrowUnless(fitsIntoPress, "The press is too small for this");

        slot.startTime = now;
        slot.rewards = DrawMaterials(player.Random, Rules.itemTab.GetMaterialsByItemData(item));
        player.ReportEvent(new ItemDismantledEvent(item));
        return Rules.itemTab.GetTimeByItemData(item);
    }

    /// <summary>Divides an amount of material into tools and bricks. A fraction of a tool is rounded up or down at random.</summary>
    RewardMaterialData[] DrawMaterials(Random random, int amount)
    {
        var ratio = Rules.itemTab.dismantleMaterialRatio;
        var averageToolAmount = amount * ratio.tool / (ratio.tool + ratio.brick);

        // adds a random fraction before the number is rounded down, so that the average stays exact
        var toolAmount = Math.Min(amount, (int)(averageToolAmount + random.NextSingle()));

        RewardMaterialData[] materials =
        [
            new() { materialType = CurrencyType.TOOL, amount = toolAmount },
            new() { materialType = CurrencyType.BRICK, amount = amount - toolAmount },
        ];
        return Array.FindAll(materials, static material => material.amount > 0);
    }

    protected override TimeSpan GetReductionByAd(DismantleItemSlot slot)
    {
        Settings.Get<DatabaseItemsScriptable>().AdjustItemReference(slot.item!);
        return Rules.itemTab.GetTimeByItemData(slot.item!) * Rules.itemTab.adReductionPercentageTime;
    }

    GetDismantleInfoResponse HurryUpItem(Player player, HurryUpDismantlingRequest request, DateTime now)
    {
        HurryUp(player, new() { playerBuildingId = request.playerBuildingId, slotNumber = request.slotNumber, boughtAD = request.boughtAD }, now);
        return new() { playerDismantle = CreateClientData(player, request, now) };
    }

    /// <summary>Moves one material from a slot to the storage, as much as fits. The slot becomes free when all its materials are collected.</summary>
    PostDismantleItemCollectResponse CollectMaterial(Player player, CollectDismantledMaterialRequest request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        var material = Array.Find(slot.rewards ?? [], reward => reward.materialType == request.materialType);
        if (material is null)
            return new() { playerDismantle = CreateClientData(player, request, now) };

        ThrowUnlessReady(slot, now);

        // the empty space is negative if the storage holds too much material already
        var collectedAmount = Math.Clamp(player.Wallet.GetAmountEmptySpaceMaterials(), 0, material.amount);
        player.AddToWallet(material.materialType, collectedAmount);
        player.ReportEvent(new MaterialsDismantledEvent(material.materialType, collectedAmount));

        material.amount -= collectedAmount;
        slot.rewards = Array.FindAll(slot.rewards!, static reward => reward.amount > 0);
        if (!slot.HasRewards)
        {
            // the item is lost, because it was turned into these materials
            RemoveFinishedItem(slot, now);
            GiveExperience(player, Rules.itemTab.defaultXp);
        }

        return new() { playerDismantle = CreateClientData(player, request, now), amountGained = collectedAmount };
    }

    GetDismantleInfoResponse BuyPress(Player player, AddDismantleSlotRequest request, DateTime now)
    {
        ApiException.ThrowUnless(request.tab == DismantleTab.ITEM, "There is one crane only");
        BuySlot(player, request.playerBuildingId);
        return new() { playerDismantle = CreateClientData(player, request, now) };
    }

    GetDismantleInfoResponse RentPress(Player player, AddDismantleSlotRequest request, DateTime now)
    {
        RentSlot(player, request.playerBuildingId, now);
        return new() { playerDismantle = CreateClientData(player, request, now) };
    }

    // --- crane for vehicles and vehicle frames

    /// <summary>Moves a vehicle or a vehicle frame from the storage to the crane, which takes it apart. Repeated requests change nothing.</summary>
    void AddFrame(Player player, DismantleItemRequest request, DateTime now)
    {
        var crane = GetCrane(player, request.playerBuildingId, request.slotNumber);
        var isAlreadyThere = crane.HasItem() && crane.item!.playerItemId == request.playerItemId;
        if (isAlreadyThere)
            return;

        ApiException.ThrowUnless(!crane.HasItem(), "Something hangs there already");

        // items are stored without the settings of their kind, so itemConfig is set here
        var frame = player.RemoveItem(request.playerItemId);
        Settings.Get<DatabaseItemsScriptable>().AdjustItemReference(frame);
        ApiException.ThrowUnless(frame.itemConfig?.Data.assemblyItemData is not null, "This has no parts");

        crane.item = frame;
        crane.startTime = now;
        crane.endTime = now.AddSeconds(Rules.frameTab.frameDismantleTimeSec);

        var partIds = DrawParts(player.Random, frame.itemConfig.Data);
        crane.partsSalvaged = ScheduleParts(partIds, crane.startTime, crane.endTime);
        player.ReportEvent(new ItemDismantledEvent(frame));
    }

    /// <summary>Returns the ids of the parts that the player gets for a vehicle or a vehicle frame, in random order. A vehicle gives one part of each type,
    /// and a frame gives a random selection of its parts.</summary>
    static string[] DrawParts(Random random, ItemData itemSettings)
    {
        var assemblyData = itemSettings.assemblyItemData!;
        var isVehicle = itemSettings.itemType != ItemType.FRAME;
        if (isVehicle)
        {
            string[] partOfEachType = [.. assemblyData.parts.Select(static part => part.itemConfigId)];
            random.Shuffle(partOfEachType);
            return partOfEachType;
        }

        string[] allParts = [.. assemblyData.parts.SelectMany(static part => Enumerable.Repeat(part.itemConfigId, part.amount))];
        random.Shuffle(allParts);
        var partCount = random.Next(assemblyData.minParts, assemblyData.maxParts + 1);
        return [.. allParts.Take(partCount)];
    }

    /// <summary>Returns the parts with the times at which they are ready. The crane removes them one after the other, at equal intervals.</summary>
    static PartSalvaged[] ScheduleParts(string[] partIds, DateTime startTime, DateTime endTime)
    {
        var totalTime = endTime - startTime;
        var parts = new PartSalvaged[partIds.Length];
        for (var index = 0; index < parts.Length; index++)
        {
            var readyTime = startTime + totalTime * (index + 1) / parts.Length;
            parts[index] = new() { part = partIds[index], position = index, salvageAt = readyTime };
        }

        return parts;
    }

    /// <summary>Returns the crane's slot. Refuses the request if it names another slot.</summary>
    DismantleFrameSlot GetCrane(Player player, string playerBuildingId, int slotNumber)
    {
        var crane = OpenWorkshop(player, playerBuildingId).Workshop.crane;
        return crane.slotNumber == slotNumber ? crane : throw ApiException.NotFound("There is one crane only");
    }

    /// <summary>Shortens the time for taking a vehicle or a vehicle frame apart, for a price. If the crane has already finished, does nothing.</summary>
    GetDismantleInfoResponse HurryUpFrame(Player player, HurryUpDismantlingRequest request, DateTime now)
    {
        var crane = GetCrane(player, request.playerBuildingId, request.slotNumber);
        ApiException.ThrowUnless(crane.HasItem(), "Nothing hangs there");
        if (crane.endTime > now)
        {
            var previousEnd = crane.endTime;
            var timeSavedByAd = Rules.frameTab.GetTimeSavedByAd();
            crane.endTime = player.PayAndGetNewWaitEnd(
                previousEnd, request.boughtAD, AdLocationIds.HurryFrameDismantling, timeSavedByAd, Settings, now);
            MakePartsReadyEarlier(crane, savedTime: previousEnd - crane.endTime, now);
        }

        return new() { playerDismantle = CreateClientData(player, request, now) };
    }

    /// <summary>Shortens the wait for each part that isn't ready yet.</summary>
    static void MakePartsReadyEarlier(DismantleFrameSlot crane, TimeSpan savedTime, DateTime now)
    {
        foreach (var part in crane.partsSalvaged)
        {
            if (part.salvageAt <= now)
                continue;

            var earlierTime = part.salvageAt - savedTime;
            part.salvageAt = earlierTime > now ? earlierTime : now;
        }
    }

    /// <summary>Moves the parts of one type that the crane has removed to the storage, as many as fit. The crane becomes free when all parts are
    /// collected.</summary>
    PostDismantleFrameCollectResponse CollectParts(Player player, CollectDismantledPartRequest request, DateTime now)
    {
        // this request sends the number as a text; an invalid one becomes 0, which no slot has
        var slotNumber = int.TryParse(request.slotNumber, CultureInfo.InvariantCulture, out var number) ? number : 0;
        var crane = GetCrane(player, request.playerBuildingId, slotNumber);
        var collectedItems = MovePartsToStorage(player, crane, request.itemConfigId, now);

        var hasCollectedLastPart = collectedItems.Count > 0 && Array.TrueForAll(crane.partsSalvaged, static part => part.collected);
        if (hasCollectedLastPart)
        {
            crane.item = null;
            crane.partsSalvaged = [];
            GiveExperience(player, Rules.frameTab.defaultXp);
        }

        return new() { playerDismantle = CreateClientData(player, request, now), itemsCollected = [.. collectedItems] };
    }

    /// <summary>Gives the player all parts of one type that are ready, as many as fit into the storage. Returns these parts.</summary>
    List<RuntimeItemData> MovePartsToStorage(Player player, DismantleFrameSlot crane, string partId, DateTime now)
    {
        var collectedItems = new List<RuntimeItemData>();
        foreach (var part in crane.partsSalvaged)
        {
            var canBeCollected = part.part == partId
                && part.IsReady(now + UsableBuildingExtensions.ClientClockTolerance)
                && player.Inventory.HasSpace();
            if (!canBeCollected)
                continue;

            var item = ItemFactory.InitializeNewItem(new() { itemConfigId = partId, state = ItemState.NORMAL }, Settings, now);
            player.AddNewItem(item, now);
            collectedItems.Add(item);
            part.collected = true;
        }

        return collectedItems;
    }
}

[PlayerRecord("Scrapyards")]
public sealed class ScrapyardsRecord : BuildingStatesRecord<ScrapyardState>;

public sealed class ScrapyardState : WorkshopState<DismantleItemSlot>
{
    public DismantleFrameSlot crane = new() { slotNumber = 1 };
}
