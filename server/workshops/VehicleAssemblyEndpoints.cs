namespace Vantor.Server;

/// <summary>Handles requests under "assemble/". In a vehicle hall, the player adds parts to a vehicle frame until the vehicle is complete.</summary>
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
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetAssembleInfo, GetHall);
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

    ResponseGetAssembleInfo GetHall(Player player, BuildingInteriorRequestBase request, DateTime now) =>
        CreateResponse(OpenHall(player, request.playerBuildingId));

    /// <summary>Returns the player's vehicle hall, with as many slots as the building's level includes.</summary>
    VehicleHallState OpenHall(Player player, string playerBuildingId)
    {
        var building = player.GetUsableBuilding(BuildingType.ASSEMBLE, playerBuildingId, settings);
        var hall = player.Get<VehicleHallsRecord>().GetOrAddState(building);
        hall.kind = GetFrameType(building.buildingConfigId);
        hall.AddMissingSlotsUnlockedByLevel(building, BenefitType.SLOTS);
        hall.LinkItemsToSettings(Items);
        return hall;
    }

    internal static FrameType GetFrameType(string buildingConfigId) => buildingConfigId switch
    {
        "assemble_aircraft_path" => FrameType.AIRCRAFT,
        "assemble_watercraft_path" => FrameType.WATERCRAFT,
        _ => FrameType.VEHICLE,
    };

    (VehicleHallState Hall, AssembleSlot Slot) GetHallAndSlot(Player player, RequestWithWorkshopSlot request)
    {
        var hall = OpenHall(player, request.playerBuildingId);
        return (hall, hall.GetSlot(request.slotNumber));
    }

    static ResponseGetAssembleInfo CreateResponse(VehicleHallState hall) => new() { playerAssemble = hall.ToClientData() };

    ManagerDiscount GetManagerDiscount(Player player, VehicleHallState hall, DateTime now) =>
        HireableVehicleHallManager.GetManagerOfVehicleType(hall.kind).GetDiscountFromManager(player, settings, now);

    /// <summary>Moves a vehicle frame from the storage to a free slot. Does nothing if the frame is already in this slot.</summary>
    ResponseGetAssembleInfo AddFrame(Player player, AddWorkshopItemRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        var isAlreadyThere = slot.HasItem() && slot.frame!.playerItemId == request.playerItemId;
        if (isAlreadyThere)
            return CreateResponse(hall);

        ApiException.ThrowUnless(!slot.HasItem(), "The place is taken");

        var frame = player.RemoveItem(request.playerItemId);
        Items.LinkItemToSettings(frame);
        var frameSettings = frame.itemConfig?.Data;
        ApiException.ThrowUnless(frameSettings?.itemType == ItemType.FRAME && frameSettings.GetFrameType() == hall.kind, "The hall can't build this");

        slot.frame = frame;
        slot.goldenPurchased = false;
        AddPartsOfNewFrame(slot, frameSettings.assemblyItemData!.parts, player.Random);
        return CreateResponse(hall);
    }

    /// <summary>Lists the parts that the vehicle frame needs. A new frame already contains some of them, which are chosen at random.</summary>
    static void AddPartsOfNewFrame(AssembleSlot slot, FramePart[] requiredParts, Random random)
    {
        slot.parts = [];
        foreach (var requiredPart in requiredParts)
        {
            var initialAmount = DrawInitialPartAmount(requiredPart.amount, random);
            slot.parts.Add(new() { itemConfigId = requiredPart.itemConfigId, amount = initialAmount });
        }
    }

    /// <summary>Returns how many of the required parts of one kind a new vehicle frame already contains.</summary>
    static int DrawInitialPartAmount(int requiredAmount, Random random)
    {
        var initialAmount = 0;
        for (var number = 0; number < requiredAmount; number++)
            if (random.NextSingle() < InitialPartProbability)
                initialAmount++;
        return initialAmount;
    }

    /// <summary>Moves a part from the storage to the vehicle frame. Does nothing if the frame doesn't need this part.</summary>
    ResponseGetAssembleInfo AddPart(Player player, AddWorkshopItemRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        var part = player.Inventory.itemsData.Find(item => item.playerItemId == request.playerItemId);
        if (part is not null && NeedsPart(slot, part.itemConfigId, now))
        {
            player.RemoveItem(part.playerItemId);
            AddPartToFrame(slot, part.itemConfigId);
        }

        return CreateResponse(hall);
    }

    /// <summary>Sells parts of one kind to the player, and adds them to the vehicle frame. If the player requests more parts than the frame needs, sells only
    /// those that it needs.</summary>
    ResponseGetAssembleInfo BuyPart(Player player, BuyAssemblyPartsRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        var offer = Rules.GetBuyPartsConfig(hall.kind);
        ApiException.ThrowUnless(offer is { isActive: true }, "Parts aren't for sale here");

        var boughtAmount = 0;
        while (boughtAmount < request.amount && NeedsPart(slot, request.partItemConfigId, now))
        {
            if (offer.isAd)
                player.PayWithAd(AdLocationIds.MissingAssemblyPart, settings, now);
            else
                player.PayCosts([Currencies.CreateCost(CurrencyType.HC, offer.hcPrice)]);

            AddPartToFrame(slot, request.partItemConfigId);
            boughtAmount++;
        }

        return CreateResponse(hall);
    }

    static bool NeedsPart(AssembleSlot slot, string partId, DateTime now) =>
        slot.GetSlotStatus(now) == AssembleSlot.AssembleStatus.ADDING_PARTS && slot.GetNecessaryPartAmount(partId).missing > 0;

    static void AddPartToFrame(AssembleSlot slot, string partId) => slot.parts.Find(part => part.itemConfigId == partId)!.amount++;

    /// <summary>Starts to assemble a vehicle whose parts are complete, for a price. Does nothing if the assembly has already started.</summary>
    ResponseGetAssembleInfo StartAssembly(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        if (slot.assembleEndTime is not null)
            return CreateResponse(hall);

        var hasAllParts = slot.GetSlotStatus(now) == AssembleSlot.AssembleStatus.READY_TO_START_ASSEMBLE;
        ApiException.ThrowUnless(hasAllParts, "The frame lacks parts");

        // the manager may have left a few seconds ago, while the client still showed the lower price
        var discount = GetManagerDiscount(player, hall, now - discountValidity);
        player.PayCosts(discount.ReducePrice(Rules.finalCost));
        slot.assembleEndTime = now + Rules.GetAssemblyTime(slot, discount);
        hall.MakeVehicleGoldenIfPaidInAdvance(slot);

        player.ReportEvent(new AssemblyStartedEvent(hall.kind));
        return CreateResponse(hall);
    }

    /// <summary>Shortens the time for assembling a vehicle, for a price. If the vehicle is already finished, does nothing.</summary>
    ResponseGetAssembleInfo HurryUp(Player player, HurryUpAssemblyRequest request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        if (slot.assembleEndTime is not { } previousEnd)
            throw ApiException.Conflict("Nothing is built there");
        if (previousEnd <= now)
            return CreateResponse(hall);

        var timeSavedByAd = Rules.GetTimeSavedByAd(slot, GetManagerDiscount(player, hall, now));
        var newEnd = player.PayAndGetNewWaitEnd(previousEnd, request.boughtAD, AdLocationIds.HurryAssembly, timeSavedByAd, settings, now);

        slot.assembleEndTime = newEnd;

        // the client must show a finished vehicle immediately, even if its clock is a little behind
        var isFinished = newEnd <= now;
        if (isFinished)
            slot.assembleEndTime = now - UsableBuildingExtensions.ClientClockTolerance;
        return CreateResponse(hall);
    }

    /// <summary>Sells a vehicle frame, together with the parts that were added to it. Does nothing if the slot is empty.</summary>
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

    /// <summary>Gives the player a finished vehicle, and empties its slot.</summary>
    ResponsePostAssembleCollectItem CollectVehicle(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var (hall, slot) = GetHallAndSlot(player, request);
        var status = slot.GetSlotStatus(now + UsableBuildingExtensions.ClientClockTolerance);
        var isFinished = status == AssembleSlot.AssembleStatus.WAITING_TO_REVEAL;
        ApiException.ThrowUnless(isFinished, "Nothing is ready there");
        ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");

        var assemblyData = slot.frame!.itemConfig!.Data.assemblyItemData!;
        var vehicleId = slot.goldenPurchased ? assemblyData.goldItemId! : assemblyData.newItemId;
        var vehicle = ItemFactory.InitializeNewItem(new() { itemConfigId = vehicleId, state = ItemState.NORMAL }, settings, now);
        player.AddNewItem(vehicle, now);

        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, Rules.defaultXp);
        player.ReportEvent(new VehicleBuiltEvent(vehicle));
        ClearSlot(slot);
        return new() { playerAssemble = hall.ToClientData(), collectedItem = vehicle };
    }

    /// <summary>Empties a slot. If the slot keeps a golden skin for a later vehicle, the skin stays there.</summary>
    static void ClearSlot(AssembleSlot slot)
    {
        slot.frame = null;
        slot.parts = [];
        slot.assembleEndTime = null;
        slot.goldenPurchased = false;
    }
}

[PlayerRecord("AssemblyHalls")]
public sealed class VehicleHallsRecord : BuildingStatesRecord<VehicleHallState>;

public sealed class VehicleHallState : SlottedBuildingState<AssembleSlot>
{
    public FrameType kind;

    /// <summary>Links the items in all slots to the settings of their kind, because they are stored without them.</summary>
    public void LinkItemsToSettings(DatabaseItemsScriptable items)
    {
        foreach (var slot in slots)
            slot.AdjustItemReference(items);
    }

    /// <summary>Makes the vehicle in a slot golden. If that isn't possible, chooses a vehicle in another slot. If there is none, the next vehicle that is
    /// assembled becomes golden.</summary>
    public void MakeVehicleGolden(int slotNumber)
    {
        var goldenSlot = FindSlot(preferredNumber: slotNumber, static slot => slot.CanBuyGoldenSkin);
        if (goldenSlot is not null)
            goldenSlot.goldenPurchased = true;
        else
            KeepGoldenSkinForLater(slotNumber);
    }

    /// <summary>Keeps a paid golden skin for the next vehicle, which can be in any slot of the hall. Each slot can store one of these skins.</summary>
    void KeepGoldenSkinForLater(int preferredSlotNumber)
    {
        var slotWithoutSkin = FindSlot(preferredSlotNumber, static slot => !slot.isGoldenOfferPending);
        slotWithoutSkin?.isGoldenOfferPending = true;
    }

    /// <summary>Uses up one of the golden skins that the hall keeps for later vehicles. Returns false if there is none.</summary>
    bool TryTakeKeptGoldenSkin()
    {
        var slotWithSkin = slots.Find(static slot => slot.isGoldenOfferPending);
        slotWithSkin?.isGoldenOfferPending = false;
        return slotWithSkin is not null;
    }

    /// <summary>Returns the slot with the preferred number if it meets the condition, and otherwise the first slot that does.</summary>
    AssembleSlot? FindSlot(int preferredNumber, Predicate<AssembleSlot> condition) =>
        slots.Find(slot => slot.slotNumber == preferredNumber && condition(slot)) ?? slots.Find(condition);

    /// <summary>Makes a vehicle golden when its assembly starts, if the player has paid for a golden vehicle and is still waiting for it.</summary>
    public void MakeVehicleGoldenIfPaidInAdvance(AssembleSlot startedSlot)
    {
        if (startedSlot.CanBuyGoldenSkin && TryTakeKeptGoldenSkin())
            startedSlot.goldenPurchased = true;
    }

    public RuntimeAssembleData ToClientData() => new() { playerBuildingId = playerBuildingId, slots = slots };
}
