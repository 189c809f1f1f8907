namespace Vantor.Server;

/// <summary>Handles requests under "college/": finds out whether an item is authentic. The result is drawn as soon as the item is brought in.</summary>
public sealed class CollegeFamily : WorkshopFamily<PlayerColleges, College, CollegeSlotData>
{
    /// <summary>How often a replica can be appraised again.</summary>
    const int Retries = 1;

    public CollegeFamily(Settings settings) : base(settings, BuildingType.COLLEGE)
    {
        Get<BuildingInsideRequest>(EndpointType.GetCollegeInfo, (player, request, now) => new ResponseGetCollege { playerCollege = Tell(Open(player, request.playerBuildingId).Place, now) });
        Post<WorkshopItemRequest>(EndpointType.PostItemToCollege, AddItem);
        Post<WorkshopHurryRequest>(EndpointType.PostCollegeHurryUpItem, (player, request, now) => new ResponseHurryUpCollegeItem { collegeSlot = HurryUp(player, request, now) });
        Post<WorkshopSlotRequest>(EndpointType.PostCollegeRetry, Retry);
        Post<WorkshopSlotRequest>(EndpointType.PostCollegeCollectItem, Collect);
        Post<BuildingInsideRequest>(EndpointType.PostBuySlotCollege, (player, request, now) => new ResponseGetCollege { playerCollege = Tell(BuySlot(player, request.playerBuildingId), now) });
        Post<RentSlotRequest>(EndpointType.PostRentSlotCollege, (player, request, now) => new ResponseRentCollegeSlot { playerCollege = Tell(RentSlot(player, request.playerBuildingId, now), now) });
    }

    SettingsCollegeData Rules => Settings.Get<SettingsCollegeScriptable>().Data;

    protected override (PurchasableValueSlot[] Prices, int RentalLimit) Places => (Rules.purchasableSlots, Rules.rentalSlotsLimit);

    ResponsePostItemToCollege AddItem(Player player, WorkshopItemRequest request, DateTime now) => new()
    {
        collegeSlot = Add(player, request, now, (building, slot, item) =>
        {
            Refusal.Unless(item.GetAppraisalStatus(Settings.Economy) == AppraisalStatus.UNAPPRAISED, "There is nothing to find out about it");
            slot.retries = 0;
            slot.appraisalResult = Appraise(player);
            return Rules.GetAppraisalTime(item.itemConfig!.Data.rarity, building.GetBuildingData()!.GetBenefitValue(building.minorLevel, BenefitType.TIME) / 100);
        }),
    };

    AppraisalResultData Appraise(Player player) => new() { finalStatus = player.Chance.PickWeighted([.. Rules.resultChances], static chance => chance.Value).Key };

    /// <summary>Appraises a replica again, for a price. Repeated requests change nothing.</summary>
    ResponseRetryCollegeItem Retry(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var slot = Open(player, request.playerBuildingId).Place.Find(request.slotNumber);
        RequireReady(slot, now);
        if (slot.retries < Retries)
        {
            Refusal.Unless(slot.appraisalResult!.finalStatus == AppraisalStatus.REPLICA, "Only a replica is appraised again");
            player.Pay([Currencies.CreateCost(CurrencyType.HC, Rules.rerollCostIncrement)]);
            slot.retries++;
            slot.appraisalResult = Appraise(player);
        }
        return new() { collegeSlot = slot };
    }

    ResponseCollectCollegeItem Collect(Player player, WorkshopSlotRequest request, DateTime now)
    {
        var place = Open(player, request.playerBuildingId).Place;
        var slot = place.Find(request.slotNumber);
        var item = TakeOut(slot, now);
        item.appraisalStatus = slot.appraisalResult!.finalStatus;
        Settings.Get<DatabaseItemsScriptable>().ValueAnew(item);
        slot.appraisalResult = null;
        player.TakeBack(item);
        GiveExperience(player, Rules.GetCollegeTimeByRarity(item.itemConfig!.Data.rarity).experience);
        var known = player.Catalogue.kinds.GetValueOrDefault(item.itemConfigId);
        // a replica doesn't unlock a story
        if (known is not null && item.appraisalStatus != AppraisalStatus.REPLICA)
            known.numLore = Math.Min(known.numLore + 1, item.itemConfig.Data.numLore);
        player.Report(new ItemAppraised(item));
        return new() { playerCollege = Tell(place, now), collectedItem = item, itemCatalog = known };
    }

    static PlayerCollegeData Tell(College place, DateTime now) => place.Tell<PlayerCollegeData, CollegeSlotData>(now);
}

[PlayerRecord("Colleges")]
public sealed class PlayerColleges : BuildingPlaces<College>;

public sealed class College : WorkshopPlace<CollegeSlotData>;
