namespace Vantor.Server;

/// <summary>Handles requests under "assemble/". In an assembly hall, the player adds parts to a vehicle frame until the vehicle is complete.</summary>
public sealed class VehicleAssemblyEndpoints : FeatureEndpoints
{
    /// <summary>How long a manager's discount stays valid after the manager has left, because the client may still show the discount.</summary>
    static readonly TimeSpan discountValidity = TimeSpan.FromSeconds(10);

    /// <summary>The probability that a vehicle frame already contains a certain part when the player brings the frame into the hall.</summary>
    const float InitialPartProbability = 0.15f;

    readonly Settings settings;

    public VehicleAssemblyEndpoints(Settings settings)
    {
        this.settings = settings;
        MapGet(EndpointType.GetAssembleInfo,
            (Player player, BuildingInteriorRequestBase request, DateTime _) => CreateResponse(OpenHall(player, request.playerBuildingId)));
        MapPost<AddWorkshopItemRequest>(EndpointType.PostAssembleAddFrame, AddFrame);
        MapPost<AddWorkshopItemRequest>(EndpointType.PostAssembleAddPart, AddPart);
        MapPost<BuyAssemblyPartsRequest>(EndpointType.PostAssemblePurchasePart, BuyPart);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostAssembleStart, StartAssembly);
        MapPost<HurryUpAssemblyRequest>(EndpointType.PostAssembleHurryUp, HurryUp);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostAssembleSellFrame, SellFrame);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostAssembleCollectItem, CollectVehicle);
    }

    AssembleConfigData Rules => settings.Get<SettingsAssembleScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    /// <summary>Returns the player's assembly hall, with as many slots as the building's level includes.</summary>
    AssemblyHallState OpenHall(Player player, string playerBuildingId)
    {
        var building = player.GetUsableBuilding(BuildingType.ASSEMBLE, playerBuildingId, settings);
        var hall = player.Get<AssemblyHallsRecord>().GetOrAddState(building);
        hall.kind = GetFrameType(building.buildingConfigId);
        hall.AddMissingSlotsUnlockedByLevel(building, BenefitType.SLOTS);
        hall.slots.ForEach(slot => slot.AdjustItemReference(Items));
        return hall;
    }

    internal static FrameType GetFrameType(string buildingConfigId) => buildingConfigId switch
    {
        "assemble_aircraft_path" => FrameType.AIRCRAFT,
        "assemble_watercraft_path" => FrameType.WATERCRAFT,
        _ => FrameType.VEHICLE,
    };

    (AssemblyHallState Hall, AssembleSlot Slot) GetHallAndSlot(Player player, RequestWithWorkshopSlot request)
    {
        var hall = OpenHall(player, request.playerBuildingId);
        return (hall, hall.GetSlot(request.slotNumber));
    }

    static ResponseGetAssembleInfo CreateResponse(AssemblyHallState hall) => new() { playerAssemble = hall.ToClientData() };

    ResponseGetAssembleInfo AddFrame(Player player, AddWorkshopItemRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        if (slot.frame?.playerItemId == request.playerItemId && slot.HasItem())
            return CreateResponse(hall);

        ApiException.ThrowUnless(!slot.HasItem(), "The place is taken");
        var frame = player.RemoveItem(request.playerItemId);
        Items.AdjustItemReference(frame);
        ApiException.ThrowUnless(frame.itemConfig?.Data is { itemType: ItemType.FRAME } kind && kind.GetFrameType() == hall.kind, "The hall can't build this");
        slot.frame = frame;
        slot.goldenPurchased = false;
        slot.parts = [.. frame.itemConfig!.Data.assemblyItemData!.parts.Select(part => new FramePart
        {
            itemConfigId = part.itemConfigId,
            amount = Enumerable.Range(0, part.amount).Count(_ => player.Random.NextSingle() < InitialPartProbability),
        })];
        return CreateResponse(hall);
    }

    /// <summary>Moves a part from the storage to the vehicle frame. Does nothing if the frame doesn't need this part.</summary>
    ResponseGetAssembleInfo AddPart(Player player, AddWorkshopItemRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        if (player.Inventory.itemsData.Find(item => item.playerItemId == request.playerItemId) is { } part && NeedsPart(slot, part.itemConfigId, now))
        {
            player.RemoveItem(part.playerItemId);
            AddPartToFrame(slot, part.itemConfigId);
        }

        return CreateResponse(hall);
    }

    ResponseGetAssembleInfo BuyPart(Player player, BuyAssemblyPartsRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        var rule = Rules.GetBuyPartsConfig(hall.kind);
        ApiException.ThrowUnless(rule is { isActive: true }, "Parts aren't for sale here");
        for (var number = 0; number < request.amount && NeedsPart(slot, request.partItemConfigId, now); number++)
        {
            if (rule!.isAd)
                player.PayWithAd(AdLocationIds.MissingAssemblyPart, settings, now);
            else
                player.PayCosts([Currencies.CreateCost(CurrencyType.HC, rule.hcPrice)]);
            AddPartToFrame(slot, request.partItemConfigId);
        }

        return CreateResponse(hall);
    }

    static bool NeedsPart(AssembleSlot slot, string partId, DateTime now) =>
        slot.GetSlotStatus(now) == AssembleSlot.AssembleStatus.ADDING_PARTS && slot.GetNecessaryPartAmount(partId).missing > 0;

    static void AddPartToFrame(AssembleSlot slot, string partId) => slot.parts.Find(part => part.itemConfigId == partId)!.amount++;

    ResponseGetAssembleInfo StartAssembly(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        if (slot.assembleEndTime is not null)
            return CreateResponse(hall);

        ApiException.ThrowUnless(slot.GetSlotStatus(now) == AssembleSlot.AssembleStatus.READY_TO_START_ASSEMBLE, "The frame lacks parts");
        var manager = HireableAssemblyHallManager.GetManagerOfVehicleType(hall.kind).GetDiscountFromManager(player, settings, now - discountValidity);
        player.PayCosts(manager.ReducePrice(Rules.finalCost));
        slot.assembleEndTime = now + Rules.GetAssemblyTime(slot, manager);
        hall.ApplyGoldenSkinPaidInAdvance(slot);
        player.ReportEvent(new AssemblyStartedEvent(hall.kind));
        return CreateResponse(hall);
    }

    /// <summary>Shortens the time for assembling a vehicle, for a price. If the vehicle is already finished, does nothing.</summary>
    ResponseGetAssembleInfo HurryUp(Player player, HurryUpAssemblyRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        ApiException.ThrowUnless(slot.assembleEndTime is not null, "Nothing is built there");
        if (slot.assembleEndTime > now)
        {
            var end = player.PayAndGetNewWaitEnd(slot.assembleEndTime.Value, request.boughtAD, AdLocationIds.HurryAssembly,
                Rules.GetTimeSavedByAd(slot, HireableAssemblyHallManager.GetManagerOfVehicleType(hall.kind).GetDiscountFromManager(player, settings, now)),
                settings, now);
            slot.assembleEndTime = end > now ? end : now - UsableBuildingExtensions.ClientClockTolerance;
        }

        return CreateResponse(hall);
    }

    ResponseGetAssembleInfo SellFrame(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        if (!slot.HasItem())
            return CreateResponse(hall);

        ApiException.ThrowUnless(slot.assembleEndTime is null, "What is being built can't be sold");
        player.AddToWallet(CurrencyType.SC, Rules.CalculateSellingPrice(slot, Items));
        ClearSlot(slot);
        return CreateResponse(hall);
    }

    ResponsePostAssembleCollectItem CollectVehicle(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        ApiException.ThrowUnless(slot.HasItem()
            && slot.GetSlotStatus(now + UsableBuildingExtensions.ClientClockTolerance) == AssembleSlot.AssembleStatus.WAITING_TO_REVEAL,
            "Nothing is ready there");
        ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
        var plan = slot.frame!.itemConfig!.Data.assemblyItemData!;
        var vehicle = Server.ItemFactory
            .InitializeNewItem(new() { itemConfigId = slot.goldenPurchased ? plan.goldItemId! : plan.newItemId, state = ItemState.NORMAL }, settings, now);
        player.AddNewItem(vehicle, now);
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, Rules.defaultXp);
        player.ReportEvent(new VehicleBuiltEvent(vehicle));
        ClearSlot(slot);
        return new() { playerAssemble = hall.ToClientData(), collectedItem = vehicle };
    }

    static void ClearSlot(AssembleSlot slot)
    {
        slot.frame = null;
        slot.parts = [];
        slot.assembleEndTime = null;
        slot.goldenPurchased = false;
    }
}

[PlayerRecord("AssemblyHalls")]
public sealed class AssemblyHallsRecord : BuildingStatesRecord<AssemblyHallState>;

public sealed class AssemblyHallState : SlottedBuildingState<AssembleSlot>
{
    public FrameType kind;

    /// <summary>Makes the vehicle in a slot golden. If that isn't possible, chooses a vehicle in another slot. If there is none, the next vehicle that is
    /// assembled becomes golden.</summary>
    public void MakeVehicleGolden(int slotNumber)
    {
        var requestedSlot = slots.Find(slot => slot.slotNumber == slotNumber);
        if ((requestedSlot is { CanBuyGoldenSkin: true } ? requestedSlot : slots.Find(static slot => slot.CanBuyGoldenSkin)) is { } goldenSlot)
            goldenSlot.goldenPurchased = true;
        else
            (requestedSlot is { isGoldenOfferPending: false } ? requestedSlot
                : slots.Find(static slot => !slot.isGoldenOfferPending))?.isGoldenOfferPending = true;
    }

    /// <summary>Makes a vehicle golden when its assembly starts, if the player has paid for a golden vehicle and is still waiting for it.</summary>
    public void ApplyGoldenSkinPaidInAdvance(AssembleSlot startedSlot)
    {
        if (startedSlot.CanBuyGoldenSkin && slots.Find(static slot => slot.isGoldenOfferPending) is { } pendingSlot)
        {
            startedSlot.goldenPurchased = true;
            pendingSlot.isGoldenOfferPending = false;
        }
    }

    public RuntimeAssembleData ToClientData() => new() { playerBuildingId = playerBuildingId, slots = slots };
}
