namespace Vantor.Server;

/// <summary>A pawnshop's counter at one moment: what lies on it, and who comes for it.</summary>
sealed class Counter
{
    readonly Player player;
    readonly Settings settings;
    readonly DateTime now;
    readonly PawnshopPlace place;
    readonly int firstSlots, slots;
    readonly float timeBenefit;

    public Counter(Player player, string playerBuildingId, Settings settings, DateTime now)
    {
        (this.player, this.settings, this.now) = (player, settings, now);
        var building = player.FindWorking(BuildingType.PAWNSHOP, playerBuildingId, settings);
        var level = building.GetBuildingData()!;
        firstSlots = (int)level.settingsBuildingPath!.Data.GetFirstLevel()!.Data.GetBenefitValue(0, BenefitType.SLOTS);
        slots = (int)level.GetBenefitValue(building.minorLevel, BenefitType.SLOTS);
        timeBenefit = level.GetBenefitValue(building.minorLevel, BenefitType.TIME) / 100;
        place = player.Get<PlayerPawnshops>().Of(building);
        AddSlots();
        foreach (var slot in place.slots)
            slot.item?.itemConfig = settings.Get<DatabaseItemsScriptable>().GetItemById(slot.item.itemConfigId);
    }

    SettingsPawnshopData Rules => settings.Get<SettingsPawnshopScriptable>().Data;

    /// <summary>Refused for a place that the player doesn't have.</summary>
    public PawnShopSlotData this[int slotNumber] => place.slots.Find(slot => slot.slotNumber == slotNumber) ?? throw Refusal.NotFound("There is no such place on the counter");

    public IEnumerable<PawnShopSlotData> FreeSlots => place.slots.Where(static slot => slot.item is null);

    public PawnShopSlotData? Find(string playerItemId) => place.slots.Find(slot => slot.item?.playerItemId == playerItemId);

    /// <summary>The price of the next place; none when the shop has no room for it.</summary>
    public CostData? NextSlotPrice => firstSlots + place.boughtSlots < slots ? Array.Find(Rules.purchasableSlots, slot => slot.slotNumber == place.boughtSlots + 1)?.price : null;

    public void GrowBySlot()
    {
        place.boughtSlots++;
        AddSlots();
    }

    void AddSlots()
    {
        while (place.slots.Count < firstSlots + place.boughtSlots)
            place.slots.Add(new() { slotNumber = place.slots.Count + 1 });
    }

    /// <summary>From now on the item waits for a buyer.</summary>
    public void Lay(PawnShopSlotData slot, RuntimeItemData item)
    {
        item.itemConfig = settings.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
        slot.item = item;
        slot.offer = new() { character = -1, endTime = now + (Rules.GetTimeByItemData(item, timeBenefit) ?? TimeSpan.Zero) };
    }

    /// <summary>The wait for the next buyer still runs.</summary>
    public bool IsWaiting(PawnShopSlotData slot) => slot.offer?.endTime > now + BuildingsAtWork.Patience;

    /// <summary>Lets the next buyer make his offer. Nobody stands at the counter twice, or comes twice in a row for the same find.</summary>
    public void CallBuyer(PawnShopSlotData slot)
    {
        var item = slot.item!;
        var strangers = Enumerable.Range(0, settings.Get<SettingsPawnshopScriptable>().characters.Length).Except(place.slots.Select(static one => one.offer?.character ?? -1)).ToArray();
        var kind = player.Chance.PickWeighted(Rules.offerTaxRate, static one => one.percent);
        slot.offer = new()
        {
            offerId = NewPlayers.NewId(),
            value = kind.GetValue(item.price),
            priceDiff = kind.rate,
            character = player.Chance.Pick(strangers),
            endTime = now + Rules.GetOfferTime(item, timeBenefit),
        };
    }

    /// <summary>Leaves a place free.</summary>
    /// <returns>What lay there.</returns>
    public static RuntimeItemData Clear(PawnShopSlotData slot)
    {
        var item = slot.item!;
        (slot.item, slot.offer) = (null, null);
        return item;
    }

    /// <summary>The counter as the player sees it from now on. Whoever was due comes only now, with all his time before him.</summary>
    public PlayerPawnshopSaveDate Show()
    {
        foreach (var slot in place.slots)
            if (slot.item is not null && !IsWaiting(slot))
                CallBuyer(slot);
        return new() { playerBuildingId = place.playerBuildingId, boughtSlots = place.boughtSlots, pawnshopSlots = [.. place.slots] };
    }
}
