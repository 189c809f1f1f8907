namespace Vantor.Server;

/// <summary>Handles requests under "assemble/". In an assembly hall, a frame and its parts become a vehicle.</summary>
public sealed class AssemblyEndpoints : FeatureEndpoints
{
    /// <summary>How long a manager's discount stays valid after the manager has left, because the client may still show the discount.</summary>
    static readonly TimeSpan discountValidity = TimeSpan.FromSeconds(10);

    /// <summary>The probability that a frame already contains a certain part when the player brings the frame into the hall.</summary>
    const float ChanceOfPart = 0.15f;

    readonly Settings settings;

    public AssemblyEndpoints(Settings settings)
    {
        this.settings = settings;
        Get(EndpointType.GetAssembleInfo, (Player player, BuildingInteriorRequest request, DateTime _) => Tell(Open(player, request.playerBuildingId)));
        Post<WorkshopItemRequest>(EndpointType.PostAssembleAddFrame, AddFrame);
        Post<WorkshopItemRequest>(EndpointType.PostAssembleAddPart, AddPart);
        Post<PurchasePartRequest>(EndpointType.PostAssemblePurchasePart, BuyPart);
        Post<WorkshopSlotRequest>(EndpointType.PostAssembleStart, StartAssembly);
        Post<AssembleHurryRequest>(EndpointType.PostAssembleHurryUp, HurryUp);
        Post<WorkshopSlotRequest>(EndpointType.PostAssembleSellFrame, SellFrame);
        Post<WorkshopSlotRequest>(EndpointType.PostAssembleCollectItem, Collect);
    }

    AssembleConfigData Rules => settings.Get<SettingsAssembleScriptable>().Data;

    DatabaseItemsScriptable Items => settings.Get<DatabaseItemsScriptable>();

    /// <summary>Returns the player's assembly hall, with as many slots as the building's level includes.</summary>
    AssemblyHallState Open(Player player, string playerBuildingId)
    {
        var building = player.FindWorkingBuilding(BuildingType.ASSEMBLE, playerBuildingId, settings);
        var hall = player.Get<AssemblyHallsRecord>().GetOrAdd(building);
        hall.kind = KindOf(building.buildingConfigId);
        hall.AddLevelSlots(building, BenefitType.SLOTS);
        hall.slots.ForEach(slot => slot.AdjustItemReference(Items));
        return hall;
    }

    internal static FrameType KindOf(string buildingConfigId) => buildingConfigId switch
    {
        "assemble_aircraft_path" => FrameType.AIRCRAFT,
        "assemble_watercraft_path" => FrameType.WATERCRAFT,
        _ => FrameType.VEHICLE,
    };

    (AssemblyHallState Hall, AssembleSlot Slot) Find(Player player, WorkshopSlotRequest request)
    {
        var hall = Open(player, request.playerBuildingId);
        return (hall, hall.FindSlot(request.slotNumber));
    }

    static ResponseGetAssembleInfo Tell(AssemblyHallState hall) => new() { playerAssemble = hall.ToClientData() };

    ResponseGetAssembleInfo AddFrame(Player player, WorkshopItemRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        if (slot.frame?.playerItemId == request.playerItemId && slot.HasItem())
            return Tell(hall);
        ApiException.ThrowUnless(!slot.HasItem(), "The place is taken");
        var frame = player.RemoveItem(request.playerItemId);
        Items.AdjustItemReference(frame);
        ApiException.ThrowUnless(frame.itemConfig?.Data is { itemType: ItemType.FRAME } kind && kind.GetFrameType() == hall.kind, "The hall can't build this");
        slot.frame = frame;
        slot.goldenPurchased = false;
        slot.parts = [.. frame.itemConfig!.Data.assemblyItemData!.parts.Select(part => new FramePart
        {
            itemConfigId = part.itemConfigId,
            amount = Enumerable.Range(0, part.amount).Count(_ => player.Random.NextSingle() < ChanceOfPart),
        })];
        return Tell(hall);
    }

    /// <summary>Moves a part from the storage to the frame. Does nothing if the frame doesn't need this part.</summary>
    ResponseGetAssembleInfo AddPart(Player player, WorkshopItemRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        if (player.Inventory.itemsData.Find(item => item.playerItemId == request.playerItemId) is { } part && Lacks(slot, part.itemConfigId, now))
        {
            player.RemoveItem(part.playerItemId);
            AddPartToFrame(slot, part.itemConfigId);
        }
        return Tell(hall);
    }

    ResponseGetAssembleInfo BuyPart(Player player, PurchasePartRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        var rule = Rules.GetBuyPartsConfig(hall.kind);
        ApiException.ThrowUnless(rule is { isActive: true }, "Parts aren't for sale here");
        for (var number = 0; number < request.amount && Lacks(slot, request.partItemConfigId, now); number++)
        {
            if (rule!.isAd)
                player.PayWithAd(AdLocations.AssemblyPart, settings, now);
            else
                player.Pay([Currencies.CreateCost(CurrencyType.HC, rule.hcPrice)]);
            AddPartToFrame(slot, request.partItemConfigId);
        }
        return Tell(hall);
    }

    static bool Lacks(AssembleSlot slot, string partId, DateTime now) =>
        slot.GetSlotStatus(now) == AssembleSlot.AssembleStatus.ADDING_PARTS && slot.GetNecessaryPartAmount(partId).missing > 0;

    static void AddPartToFrame(AssembleSlot slot, string partId) => slot.parts.Find(part => part.itemConfigId == partId)!.amount++;

    ResponseGetAssembleInfo StartAssembly(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        if (slot.assembleEndTime is not null)
            return Tell(hall);
        ApiException.ThrowUnless(slot.GetSlotStatus(now) == AssembleSlot.AssembleStatus.READY_TO_START_ASSEMBLE, "The frame lacks parts");
        var manager = AssemblyHallManager.Find(hall.kind).GetDiscount(player, settings, now - discountValidity);
        player.Pay(manager.Reduce(Rules.finalCost));
        slot.assembleEndTime = now + Rules.GetAssemblyTime(slot, manager);
        hall.ApplyPendingGold(slot);
        player.Report(new AssemblyStartedEvent(hall.kind));
        return Tell(hall);
    }

    /// <summary>Shortens the wait for a vehicle, for a price. Costs nothing if the vehicle is ready.</summary>
    ResponseGetAssembleInfo HurryUp(Player player, AssembleHurryRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        ApiException.ThrowUnless(slot.assembleEndTime is not null, "Nothing is built there");
        if (slot.assembleEndTime > now)
        {
            var end = player.PayToShorten(slot.assembleEndTime.Value, request.boughtAD, AdLocations.HurryAssembly,
                Rules.GetTimeSavedByAd(slot, AssemblyHallManager.Find(hall.kind).GetDiscount(player, settings, now)), settings, now);
            slot.assembleEndTime = end > now ? end : now - WorkingBuildingExtensions.ClockTolerance;
        }
        return Tell(hall);
    }

    ResponseGetAssembleInfo SellFrame(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        if (!slot.HasItem())
            return Tell(hall);
        ApiException.ThrowUnless(slot.assembleEndTime is null, "What is being built can't be sold");
        player.AddToWallet(CurrencyType.SC, Rules.CalculateSellingPrice(slot, Items));
        Clear(slot);
        return Tell(hall);
    }

    ResponsePostAssembleCollectItem Collect(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var (hall, slot) = Find(player, request);
        ApiException.ThrowUnless(slot.HasItem()
            && slot.GetSlotStatus(now + WorkingBuildingExtensions.ClockTolerance) == AssembleSlot.AssembleStatus.WAITING_TO_REVEAL, "Nothing is ready there");
        ApiException.ThrowUnless(player.Inventory.HasSpace(), "The storage is full");
        var plan = slot.frame!.itemConfig!.Data.assemblyItemData!;
        var vehicle = Server.ItemFactory
            .Initialize(new() { itemConfigId = slot.goldenPurchased ? plan.goldItemId! : plan.newItemId, state = ItemState.NORMAL }, settings, now);
        player.AddNewItem(vehicle, now);
        settings.Get<SettingsPlayerLevelScriptable>().Data.AddExperience(player.Status, Rules.defaultXp);
        player.Report(new VehicleBuiltEvent(vehicle));
        Clear(slot);
        return new() { playerAssemble = hall.ToClientData(), collectedItem = vehicle };
    }

    static void Clear(AssembleSlot slot)
    {
        slot.frame = null;
        slot.parts = [];
        slot.assembleEndTime = null;
        slot.goldenPurchased = false;
    }
}

[PlayerRecord("AssemblyHalls")]
public sealed class AssemblyHallsRecord : BuildingsRecord<AssemblyHallState>;

public sealed class AssemblyHallState : SlottedBuildingState<AssembleSlot>
{
    public FrameType kind;

    /// <summary>Makes the vehicle in a slot golden. If that isn't possible, chooses a vehicle in another slot. If there is none, the next vehicle that is
    /// assembled becomes golden.</summary>
    public void MakeGolden(int slotNumber)
    {
        var requestedSlot = slots.Find(slot => slot.slotNumber == slotNumber);
        if ((requestedSlot is { CanBeGolden: true } ? requestedSlot : slots.Find(static slot => slot.CanBeGolden)) is { } goldenSlot)
            goldenSlot.goldenPurchased = true;
        else
            (requestedSlot is { isGoldenOfferPending: false } ? requestedSlot
                : slots.Find(static slot => !slot.isGoldenOfferPending))?.isGoldenOfferPending = true;
    }

    /// <summary>Makes a vehicle golden when its assembly starts, if the player has paid for a golden vehicle and is still waiting for it.</summary>
    public void ApplyPendingGold(AssembleSlot startedSlot)
    {
        if (startedSlot.CanBeGolden && slots.Find(static slot => slot.isGoldenOfferPending) is { } pendingSlot)
            (startedSlot.goldenPurchased, pendingSlot.isGoldenOfferPending) = (true, false);
    }

    public RuntimeAssembleData ToClientData() => new() { playerBuildingId = playerBuildingId, slots = slots };
}
