namespace Vantor.Server;

/// <summary>Handles requests under "college/". The college appraises whether an item is authentic. The result is chosen at random as soon as the player
/// brings the item.</summary>
public sealed class CollegeEndpoints : WorkshopEndpoints<CollegesRecord, CollegeState, CollegeSlotData>
{
    /// <summary>How often the player can have a replica appraised again.</summary>
    const int MaxRetries = 1;

    public CollegeEndpoints(Settings settings) : base(settings, BuildingType.COLLEGE)
    {
        MapGet<BuildingInteriorRequestBase>(EndpointType.GetCollegeInfo,
            (player, request, now) =>
                new ResponseGetCollege { playerCollege = CreateClientData(OpenWorkshop(player, request.playerBuildingId).Workshop, now) });
        MapPost<AddWorkshopItemRequest>(EndpointType.PostItemToCollege, AddItem);
        MapPost<HurryUpWorkshopRequest>(EndpointType.PostCollegeHurryUpItem,
            (player, request, now) => new ResponseHurryUpCollegeItem { collegeSlot = HurryUp(player, request, now) });
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostCollegeRetry, AppraiseAgain);
        MapPost<RequestWithWorkshopSlot>(EndpointType.PostCollegeCollectItem, CollectItem);
        MapPost<BuildingInteriorRequestBase>(EndpointType.PostBuySlotCollege,
            (player, request, now) => new ResponseGetCollege { playerCollege = CreateClientData(BuySlot(player, request.playerBuildingId), now) });
        MapPost<RentWorkshopSlotRequest>(EndpointType.PostRentSlotCollege,
            (player, request, now) => new ResponseRentCollegeSlot { playerCollege = CreateClientData(RentSlot(player, request.playerBuildingId, now), now) });
    }

    SettingsCollegeData Rules => Settings.Get<SettingsCollegeScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) SlotPrices => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    ResponsePostItemToCollege AddItem(Player player, AddWorkshopItemRequest request, DateTime now) => new()
    {
        collegeSlot = AddItemToSlot(player, request, now, (building, slot, item) =>
        {
            ApiException.ThrowUnless(item.GetAppraisalStatus(Settings.Economy) == AppraisalStatus.UNAPPRAISED, "There is nothing to find out about it");
            slot.retries = 0;
            slot.appraisalResult = DrawResult(player);
            return Rules.GetAppraisalTime(item.itemConfig!.Data.rarity,
                building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.TIME) / 100);
        }),
    };

    AppraisalResultData DrawResult(Player player) =>
        new() { finalStatus = player.Random.PickWeighted([.. Rules.resultChances], static result => result.Value).Key };

    /// <summary>Appraises a replica a second time, for a price. If the client repeats the request, returns the same result and takes no further
    /// payment.</summary>
    ResponseRetryCollegeItem AppraiseAgain(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var slot = OpenWorkshop(player, request.playerBuildingId).Workshop.GetSlot(request.slotNumber);
        ThrowUnlessReady(slot, now);
        if (slot.retries < MaxRetries)
        {
            ApiException.ThrowUnless(slot.appraisalResult!.finalStatus == AppraisalStatus.REPLICA, "Only a replica is appraised again");
            player.PayCosts([Currencies.CreateCost(CurrencyType.HC, Rules.rerollCostIncrement)]);
            slot.retries++;
            slot.appraisalResult = DrawResult(player);
        }

        return new() { collegeSlot = slot };
    }

    ResponseCollectCollegeItem CollectItem(Player player, RequestWithWorkshopSlot request, DateTime now)
    {
        var workshop = OpenWorkshop(player, request.playerBuildingId).Workshop;
        var slot = workshop.GetSlot(request.slotNumber);
        var item = RemoveFinishedItem(slot, now);
        item.appraisalStatus = slot.appraisalResult!.finalStatus;
        Settings.Get<DatabaseItemsScriptable>().UpdateValue(item);
        slot.appraisalResult = null;
        player.ReturnItemToStorage(item);
        GiveExperience(player, Rules.GetCollegeTimeByRarity(item.itemConfig!.Data.rarity).experience);
        var catalogEntry = player.DiscoveredItemCatalog.kinds.GetValueOrDefault(item.itemConfigId);

        // unlocks the next story about this item type, except for a replica
        if (catalogEntry is not null && item.appraisalStatus != AppraisalStatus.REPLICA)
            catalogEntry.numLore = Math.Min(catalogEntry.numLore + 1, item.itemConfig.Data.numLore);
        player.ReportEvent(new ItemAppraisedEvent(item));
        return new() { playerCollege = CreateClientData(workshop, now), collectedItem = item, itemCatalog = catalogEntry };
    }

    static PlayerCollegeData CreateClientData(CollegeState workshop, DateTime now) => workshop.ToClientData<PlayerCollegeData, CollegeSlotData>(now);
}

[PlayerRecord("Colleges")]
public sealed class CollegesRecord : BuildingStatesRecord<CollegeState>;

public sealed class CollegeState : WorkshopState<CollegeSlotData>;
