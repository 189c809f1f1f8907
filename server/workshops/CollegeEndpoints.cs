namespace Vantor.Server;

/// <summary>Handles requests under "college/". The college appraises whether an item is authentic. The result is chosen at random as soon as the player
/// brings the item.</summary>
public sealed class CollegeEndpoints : WorkshopEndpoints<CollegesRecord, CollegeState, CollegeSlotData>
{
    /// <summary>How often the player can have a replica appraised again.</summary>
    const int MaxRetries = 1;

    public CollegeEndpoints(Settings settings) : base(settings, BuildingType.COLLEGE)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetCollegeInfo, GetCollege);
        MapPost<AddWorkshopItemRequest>(EndpointType.PostItemToCollege, AddItem);
        MapPost<HurryUpWorkshopRequest>(EndpointType.PostCollegeHurryUpItem, HurryUpItem);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostCollegeRetry, AppraiseAgain);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostCollegeCollectItem, CollectItem);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostBuySlotCollege, BuyCollegeSlot);
        MapPost<RentWorkshopSlotRequest>(EndpointType.PostRentSlotCollege, RentCollegeSlot);
    }

    SettingsCollegeData Rules => Settings.Get<SettingsCollegeScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    ResponseGetCollege GetCollege(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var college = OpenWorkshop(player, request.playerBuildingId).Workshop;
        return new() { playerCollege = CreateClientData(college, now) };
    }

    ResponsePostItemToCollege AddItem(Player player, AddWorkshopItemRequest request, DateTime now)
    {
        var usedSlot = AddItemToSlot(player, request, now, (building, slot, item) => StartAppraisal(player, building, slot, item));
        return new() { collegeSlot = usedSlot };
    }

    /// <summary>Chooses the result of an item's appraisal, and returns how long the appraisal takes.</summary>
    TimeSpan StartAppraisal(Player player, BuildingSaveData building, CollegeSlotData slot, RuntimeItemData item)
    {
        var canBeAppraised = item.GetAppraisalStatus(Settings.Economy) == AppraisalStatus.UNAPPRAISED;
        ApiException.ThrowUnless(canBeAppraised, "There is nothing to find out about it");

        slot.retries = 0;
        slot.appraisalResult = DrawResult(player);

        return Rules.GetAppraisalTime(item.itemConfig!.Data.rarity, building.GetBenefitFactor(BenefitType.TIME));
    }

    AppraisalResultData DrawResult(Player player)
    {
        var (status, _) = player.Random.PickWeighted([.. Rules.resultChances], static result => result.Value);
        return new() { finalStatus = status };
    }

    ResponseHurryUpCollegeItem HurryUpItem(Player player, HurryUpWorkshopRequest request, DateTime now) =>
        new() { collegeSlot = HurryUp(player, request, now) };

    /// <summary>Appraises a replica a second time, for a price. If this was already done, returns the same result and takes no further payment.</summary>
    ResponseRetryCollegeItem AppraiseAgain(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        ThrowUnlessReady(slot, now);
        if (slot.retries >= MaxRetries)
            return new() { collegeSlot = slot };

        var isReplica = slot.appraisalResult!.finalStatus == AppraisalStatus.REPLICA;
        ApiException.ThrowUnless(isReplica, "Only a replica is appraised again");

        var price = Currencies.CreateCost(CurrencyType.HC, Rules.rerollCostIncrement);
        player.PayCosts([price]);
        slot.retries++;
        slot.appraisalResult = DrawResult(player);
        return new() { collegeSlot = slot };
    }

    /// <summary>Returns an appraised item to the storage. Unless it is a replica, the player can also read the next story about this item type.</summary>
    ResponseCollectCollegeItem CollectItem(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var college = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var slot = college.GetSlot(request.slotNumber);

        var item = RemoveFinishedItem(slot, now);
        item.appraisalStatus = slot.appraisalResult!.finalStatus;
        slot.appraisalResult = null;

        // the price and the net worth of the item depend on the result of the appraisal
        Settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        player.ReturnItemToStorage(item);

        var itemSettings = item.itemConfig!.Data;
        var appraisalSettings = Rules.GetCollegeTimeByRarity(itemSettings.rarity);
        GiveExperience(player, appraisalSettings.experience);

        // makes one more story readable
        var catalogEntry = player.DiscoveredItemCatalog.kinds.GetValueOrDefault(item.itemConfigId);
        if (catalogEntry is not null && item.appraisalStatus != AppraisalStatus.REPLICA)
            catalogEntry.numLore = Math.Min(catalogEntry.numLore + 1, itemSettings.numLore);

        player.ReportEvent(new ItemAppraisedEvent(item));
        return new() { playerCollege = CreateClientData(college, now), collectedItem = item, itemCatalog = catalogEntry };
    }

    ResponseGetCollege BuyCollegeSlot(Player player, BuildingInteriorRequestBase request, DateTime now)
    {
        var college = BuySlot(player, request.playerBuildingId);
        return new() { playerCollege = CreateClientData(college, now) };
    }

    ResponseRentCollegeSlot RentCollegeSlot(Player player, RentWorkshopSlotRequest request, DateTime now)
    {
        var college = RentSlot(player, request.playerBuildingId, now);
        return new() { playerCollege = CreateClientData(college, now) };
    }

    static PlayerCollegeData CreateClientData(CollegeState college, DateTime now) => college.ToClientData<PlayerCollegeData, CollegeSlotData>(now);
}

[PlayerRecord("Colleges")]
public sealed class CollegesRecord : BuildingStatesRecord<CollegeState>;

public sealed class CollegeState : WorkshopState<CollegeSlotData>;
