namespace Vantor.Server;

/// <summary>
/// Handles requests under "dismantle/". In the scrapyard, presses turn items into tools and bricks, and a crane takes vehicles and vehicle frames apart.
/// </summary>
public sealed class ScrapyardEndpoints : WorkshopEndpoints<ScrapyardsRecord, ScrapyardState, DismantleItemSlot>
{
    public ScrapyardEndpoints(Settings settings) : base(settings, BuildingType.DISMANTLE)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetDismantleInfo, (player, request, now) => AddScrapyardTo(player, request, now));
        MapPost<DismantleItemRequest>(EndpointType.PostDismantleAdd, (player, request, now) =>
        {
            if (request.tab == DismantleTab.FRAME)
                AddFrame(player, request, now);
            else
                AddItem(player, request, now);
            return AddScrapyardTo(player, request, now);
        });
        MapPost<HurryUpDismantlingRequest>(EndpointType.PostDismantleItemHurryUp, (player, request, now) =>
        {
            HurryUp(player, new() { playerBuildingId = request.playerBuildingId, slotNumber = request.slotNumber, boughtAD = request.boughtAD }, now);
            return AddScrapyardTo(player, request, now);
        });
        MapPost<HurryUpDismantlingRequest>(EndpointType.PostDismantleFrameHurryUp, HurryUpFrame);
        MapPost<CollectDismantledMaterialRequest>(EndpointType.GetDismantleCollectItem, CollectMaterial);
        MapPost<CollectDismantledPartRequest>(EndpointType.GetDismantleCollectFrame, CollectPart);
        MapPost<AddDismantleSlotRequest>(EndpointType.PostDismantlePurchaseSlot, (player, request, now) =>
        {
            ApiException.ThrowUnless(request.tab == DismantleTab.ITEM, "There is one crane only");
            BuySlot(player, request.playerBuildingId);
            return AddScrapyardTo(player, request, now);
        });
        MapPost<AddDismantleSlotRequest>(EndpointType.PostDismantleRentSlotItem, (player, request, now) =>
        {
            RentSlot(player, request.playerBuildingId, now);
            return AddScrapyardTo(player, request, now);
        });
    }

    SettingsDismantleData Rules => Settings.Get<SettingsDismantleScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.itemTab.purchasableSlots, Rules.itemTab.rentalSlotsLimit);

    protected override BenefitType SlotBenefit => BenefitType.ITEM_TAB_SLOTS;

    T AddScrapyardTo<T>(Player player, BuildingInteriorRequestBase request, DateTime now, T response) where T : GetDismantleInfoResponse
    {
        var workshop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        response.playerDismantle = new()
        {
            playerBuildingId = workshop.playerBuildingId,
            itemDismantle = workshop.ToClientData<ItemDismantle, DismantleItemSlot>(now),
            frameDismantle = new() { size = 1, slots = [workshop.crane] },
        };
        return response;
    }

    GetDismantleInfoResponse AddScrapyardTo(Player player, BuildingInteriorRequestBase request, DateTime now) =>
        AddScrapyardTo(player, request, now, new GetDismantleInfoResponse());

    protected override TimeSpan GetReductionByAd(DismantleItemSlot slot)
    {
        Settings.Get<DatabaseItemsScriptable>().AdjustItemReference(slot.item!);
        return Rules.itemTab.GetTimeByItemData(slot.item!) * Rules.itemTab.adReductionPercentageTime;
    }

    // --- presses for items

    void AddItem(Player player, DismantleItemRequest request, DateTime now) => AddItemToSlot(player, request, now, (_, slot, item) =>
    {
        ApiException.ThrowUnless(item.itemConfig?.Data.itemType is ItemType.NORMAL or ItemType.PART, "The press is too small for this");
        slot.startTime = now;
        slot.rewards = DrawRewards(player.Random, Rules.itemTab.GetMaterialsByItemData(item));
        player.ReportEvent(new ItemDismantledEvent(item));
        return Rules.itemTab.GetTimeByItemData(item);
    });

    /// <summary>Divides an amount of materials at random into tools and bricks, which the player gets for an item.</summary>
    RewardMaterialData[] DrawRewards(Random random, int amount)
    {
        var ratio = Rules.itemTab.dismantleMaterialRatio;
        var tools = Math.Min(amount, (int)(amount * ratio.tool / (ratio.tool + ratio.brick) + random.NextSingle()));
        return [.. new RewardMaterialData[] { new() { materialType = CurrencyType.TOOL, amount = tools },
            new() { materialType = CurrencyType.BRICK, amount = amount - tools } }.Where(static one => one.amount > 0)];
    }

    /// <summary>Moves one material from a slot to the storage, as much as fits. The slot becomes free when all its materials are collected.</summary>
    PostDismantleItemCollectResponse CollectMaterial(Player player, CollectDismantledMaterialRequest request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        var collectedAmount = 0;
        if (slot.rewards is { } rewards && Array.Find(rewards, one => one.materialType == request.materialType) is { } material)
        {
            ThrowUnlessReady(slot, now);
            collectedAmount = Math.Clamp(player.Wallet.GetAmountEmptySpaceMaterials(), 0, material.amount);
            player.AddToWallet(material.materialType, collectedAmount);
            player.ReportEvent(new MaterialsDismantledEvent(material.materialType, collectedAmount));
            material.amount -= collectedAmount;
            slot.rewards = [.. rewards.Where(static one => one.amount > 0)];
            if (!slot.HasRewards)
            {
                RemoveFinishedItem(slot, now);
                GiveExperience(player, Rules.itemTab.defaultXp);
            }
        }

        return AddScrapyardTo(player, request, now, new PostDismantleItemCollectResponse { amountGained = collectedAmount });
    }

    // --- crane for vehicles and vehicle frames

    void AddFrame(Player player, DismantleItemRequest request, DateTime now)
    {
        var slot = GetCrane(player, request.playerBuildingId, request.slotNumber);
        if (slot.HasItem() && slot.item!.playerItemId == request.playerItemId)
            return;

        ApiException.ThrowUnless(!slot.HasItem(), "Something hangs there already");
        var frame = player.RemoveItem(request.playerItemId);
        Settings.Get<DatabaseItemsScriptable>().AdjustItemReference(frame);
        ApiException.ThrowUnless(frame.itemConfig?.Data.assemblyItemData is not null, "This has no parts");
        slot.item = frame;
        slot.startTime = now;
        slot.endTime = now.AddSeconds(Rules.frameTab.frameDismantleTimeSec);
        slot.partsSalvaged = DrawRewards(player.Random, frame.itemConfig!.Data, slot);
        player.ReportEvent(new ItemDismantledEvent(frame));
    }

    /// <summary>Chooses which parts the player gets for a dismantled vehicle or vehicle frame, and when each part is ready.
    /// A vehicle gives one part of each type, and a frame gives a random selection of its parts.</summary>
    static PartSalvaged[] DrawRewards(Random random, ItemData itemData, DismantleFrameSlot slot)
    {
        var assemblyData = itemData.assemblyItemData!;
        var parts = assemblyData.parts
            .SelectMany(part => Enumerable.Repeat(part.itemConfigId, itemData.itemType == ItemType.FRAME ? part.amount : 1)).ToArray();
        random.Shuffle(parts);
        if (itemData.itemType == ItemType.FRAME)
            parts = parts[..Math.Min(parts.Length, random.Next(assemblyData.minParts, assemblyData.maxParts + 1))];
        return [.. parts.Select((part, index) =>
            new PartSalvaged { part = part, position = index, salvageAt = slot.startTime + (slot.endTime - slot.startTime) * (index + 1) / parts.Length })];
    }

    DismantleFrameSlot GetCrane(Player player, string playerBuildingId, int slotNumber)
    {
        var slot = OpenWorkshop(player, playerBuildingId).Workshop.crane;
        return slot.slotNumber == slotNumber ? slot : throw ApiException.NotFound("There is one crane only");
    }

    GetDismantleInfoResponse HurryUpFrame(Player player, HurryUpDismantlingRequest request, DateTime now)
    {
        var slot = GetCrane(player, request.playerBuildingId, request.slotNumber);
        ApiException.ThrowUnless(slot.HasItem(), "Nothing hangs there");
        if (slot.endTime > now)
        {
            var reductionByAd = Rules.frameTab.GetTimeSavedByAd();
            var end = player.PayAndGetNewWaitEnd(slot.endTime, request.boughtAD, AdLocationIds.HurryFrameDismantling, reductionByAd, Settings, now);
            var reduction = slot.endTime - end;
            slot.endTime = end;
            foreach (var part in slot.partsSalvaged)
                if (part.salvageAt > now)
                    part.salvageAt = part.salvageAt - reduction > now ? part.salvageAt - reduction : now;
        }

        return AddScrapyardTo(player, request, now);
    }

    /// <summary>
    /// Moves the vehicle parts of one type that are ready from the scrapyard to the storage, as many as fit. The next vehicle can be dismantled once the parts
    /// of all types are collected.
    /// </summary>
    PostDismantleFrameCollectResponse CollectPart(Player player, CollectDismantledPartRequest request, DateTime now)
    {
        var slot = GetCrane(player, request.playerBuildingId, int.TryParse(request.slotNumber, CultureInfo.InvariantCulture, out var number) ? number : 0);
        var collected = new List<RuntimeItemData>();
        foreach (var part in slot.partsSalvaged)
            if (part.part == request.itemConfigId && part.IsReady(now + UsableBuildingExtensions.ClientClockTolerance) && player.Inventory.HasSpace())
            {
                var item = ItemFactory.InitializeNewItem(new() { itemConfigId = part.part, state = ItemState.NORMAL }, Settings, now);
                player.AddNewItem(item, now);
                collected.Add(item);
                part.collected = true;
            }

        if (collected.Count > 0 && Array.TrueForAll(slot.partsSalvaged, static part => part.collected))
        {
            slot.item = null;
            slot.partsSalvaged = [];
            GiveExperience(player, Rules.frameTab.defaultXp);
        }

        return AddScrapyardTo(player, request, now, new PostDismantleFrameCollectResponse { itemsCollected = [.. collected] });
    }
}

[PlayerRecord("Scrapyards")]
public sealed class ScrapyardsRecord : BuildingStatesRecord<ScrapyardState>;

public sealed class ScrapyardState : WorkshopState<DismantleItemSlot>
{
    public DismantleFrameSlot crane = new() { slotNumber = 1 };
}
