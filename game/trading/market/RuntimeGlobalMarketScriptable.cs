using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.RuntimeData;

/// <summary>The player's deals, and what he has selected in the global market.</summary>
public class GlobalMarketData
{
    /// <summary>Ids of deals that another player has already taken. They stay hidden during this visit.</summary>
    readonly HashSet<string> ignoreNegotiations = [];

    public string playerBuildingId = "";

    /// <summary>null until the deals have been loaded.</summary>
    public GlobalMarketSlotSave[]? globalMarketSlots;

    /// <summary>Ids of the item types that the player can ask for.</summary>
    public string[] itemsHistory = [];

    /// <summary>The slot whose deal is being viewed or created.</summary>
    public GlobalMarketSlotSave? selectedSlot;

    /// <summary>The menu that the player wanted to open when he was asked whether to discard his new deal.</summary>
    public MenuType changingMenuType;

    /// <summary>Another player's deal that is being viewed.</summary>
    public NegotiationSaveData? selectedNegotiation;

    /// <summary>True if the player has tried to accept a deal since the list was loaded.</summary>
    public bool boughtNegotiation;

    /// <summary>The player's deal that is being viewed or created.</summary>
    public NegotiationSaveData Deal => selectedSlot!.negotiationSaveData!;

    public bool IsCreating => selectedSlot?.negotiationSaveData
        is { negotiationId: null or "", startDateTime: null, endDateTime: null, itemData: not null, negotiationType: not TypeNegotiation.NONE };

    /// <summary>Assigns the player's deals to their slots.</summary>
    public void FillBuildingRuntimeData(GlobalMarketSlotSave[] slots, NegotiationSaveData[] playerNegotiations)
    {
        globalMarketSlots = slots;
        GetItemSettingsReference(playerNegotiations);
        // a requested item is shown with the appraisal status that it will have when another player delivers it
        foreach (var wish in playerNegotiations.Where(static deal => deal is { negotiationType: TypeNegotiation.REQUISITION, successful: false }))
            wish.itemData?.appraisalStatus = ItemValueCalculator.TradedItemStatus;
        foreach (var slot in slots)
            slot.negotiationSaveData = Array.FindLast(playerNegotiations, deal => deal.slotNumber == slot.slotNumber);
    }

    /// <summary>Links the items to their settings. An item type that this version of the game doesn't know stays without settings.</summary>
    public static void GetItemSettingsReference(NegotiationSaveData[] negotiations)
    {
        foreach (var deal in negotiations)
            if (deal.itemData is { itemConfig: null } item)
                item.itemConfig = DataContainers.Get<DatabaseItemsScriptable>().GetItemById(item.itemConfigId);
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
    public Task Load() =>
        RuntimePreloadScriptableData.CheckHasBuilding(BuildingType.GLOBALMARKET) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Loads the player's deals. Returns false and keeps the old ones if the request fails.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        Data.playerBuildingId = playerBuildingId;
        if (await GlobalMarketRequests.GetMarketNegotiations(playerBuildingId) is not { isSuccess: true, Result: { } answer })
            return false;
        Data.FillBuildingRuntimeData(answer.playerGlobalMarket.slots, answer.playerNegotiations);
        Data.itemsHistory = answer.itemsHistory;
        DataContainers.Get<RuntimePreloadScriptable>().Data.SetSuccessfulLoad(EndpointType.GetMarketNegotiations);
        return true;
    }
}
