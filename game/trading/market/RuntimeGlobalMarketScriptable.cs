using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.RuntimeData;

/// <summary>The player's deals, and what he is doing in the market hall.</summary>
public class GlobalMarketData
{
    /// <summary>Deals that somebody else has taken: they stay hidden during this visit.</summary>
    readonly HashSet<string> ignoreNegotiations = [];

    public string playerBuildingId = "";

    /// <summary>None until they were loaded.</summary>
    public GlobalMarketSlotSave[]? globalMarketSlots;

    /// <summary>The kinds that the player can ask for.</summary>
    public string[] itemsHistory = [];

    /// <summary>The place whose deal is looked at, or composed.</summary>
    public GlobalMarketSlotSave? selectedSlot;

    /// <summary>Where the player wanted to go when he was asked whether to give up what he composes.</summary>
    public MenuType changingMenuType;

    /// <summary>Somebody else's deal that is looked at.</summary>
    public NegotiationSaveData? selectedNegotiation;

    /// <summary>The player has tried to agree to a deal since the list was loaded.</summary>
    public bool boughtNegotiation;

    /// <summary>The deal that is looked at, or composed.</summary>
    public NegotiationSaveData Deal => selectedSlot!.negotiationSaveData!;

    public bool IsCreating => selectedSlot?.negotiationSaveData is { negotiationId: null or "", startDateTime: null, endDateTime: null, itemData: not null, negotiationType: not TypeNegotiation.NONE };

    /// <summary>Puts each deal into its place.</summary>
    public void FillBuildingRuntimeData(GlobalMarketSlotSave[] slots, NegotiationSaveData[] playerNegotiations)
    {
        globalMarketSlots = slots;
        GetItemSettingsReference(playerNegotiations);
        // what the player looks for is shown as strangers bring it
        foreach (var wish in playerNegotiations.Where(static deal => deal is { negotiationType: TypeNegotiation.REQUISITION, successful: false }))
            wish.itemData?.appraisalStatus = ItemValue.Known;
        foreach (var slot in slots)
            slot.negotiationSaveData = Array.FindLast(playerNegotiations, deal => deal.slotNumber == slot.slotNumber);
    }

    /// <summary>Deals about kinds that this client doesn't know stay without their settings.</summary>
    public static void GetItemSettingsReference(NegotiationSaveData[] negotiations)
    {
        foreach (var deal in negotiations)
            if (deal.itemData is { itemConfig: null } item)
                item.itemConfig = Containers.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
    }

    public void SetSelectedNegotiationItem(TypeNegotiation type, RuntimeItemData item) => selectedSlot!.negotiationSaveData = new(type, item, null, 0);

    public void SetValue(CostData value, float tax) => (Deal.negotiationValue, Deal.taxValue) = (value, (int)MathF.Abs(tax));

    public void ResetCreatedNegotiation() => selectedSlot?.negotiationSaveData = null;

    public void ResetCreatedNegotiationAndSlot()
    {
        ResetCreatedNegotiation();
        selectedSlot = null;
    }

    public static MenuType GetMenuTypeByTypeNegotiation(TypeNegotiation type) => type switch
    {
        TypeNegotiation.OFFER => MenuType.OFFERS,
        TypeNegotiation.REQUISITION => MenuType.REQUISITIONS,
        TypeNegotiation.NONE => MenuType.NEGOTIATIONS,
        _ => MenuType.NONE,
    };

    public void AddSelectedNegotiationToIgnoreList() => ignoreNegotiations.Add(selectedNegotiation!.negotiationId!);

    public bool HasIdInIgnoreNegotiationList(string? id) => ignoreNegotiations.Contains(id ?? "");
}

public class RuntimeGlobalMarketScriptable : RuntimeScriptable<GlobalMarketData>, ILoad
{
    public Task Load() => RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.GLOBALMARKET) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>A failure leaves all as it was.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        Data.playerBuildingId = playerBuildingId;
        if (await GlobalMarketRequests.GetMarketNegotiations(playerBuildingId) is not { isSuccess: true, Result: { } answer })
            return false;
        Data.FillBuildingRuntimeData(answer.playerGlobalMarket.slots, answer.playerNegotiations);
        Data.itemsHistory = answer.itemsHistory;
        Containers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetMarketNegotiations);
        return true;
    }
}
