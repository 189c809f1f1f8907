using static Vantor.UI.GlobalMarketBuildingMenu;

namespace Vantor.RuntimeData;

/// <summary>The player's own deals in the global market, and the deal that is open on the page.</summary>
public class GlobalMarketData
{
    /// <summary>Ids of deals that were already taken when the player tried to accept them. They stay hidden during this visit.</summary>
    readonly HashSet<string> ignoreNegotiations = [];

    public string playerBuildingId = "";

    /// <summary>null until the deals have been loaded.</summary>
    public GlobalMarketSlotSave[]? globalMarketSlots;

    /// <summary>Ids of the item types for which the player can create a request.</summary>
    public string[] itemsHistory = [];

    /// <summary>The slot of the player's own deal that is open on the page.</summary>
    public GlobalMarketSlotSave? selectedSlot;

    /// <summary>The menu that opens after the player has agreed to discard a new deal.</summary>
    public MenuType changingMenuType;

    /// <summary>The deal of another player that is open on the page.</summary>
    public NegotiationSaveData? selectedNegotiation;

    /// <summary>True if the player has tried to accept a deal since the list of deals was loaded.</summary>
    public bool boughtNegotiation;

    /// <summary>The player's own deal that is open on the page.</summary>
    public NegotiationSaveData SelectedOwnDeal => selectedSlot!.negotiationSaveData!;

    /// <summary>True while the player is creating a deal: it has an item, but isn't on the market yet.</summary>
    public bool IsCreating
    {
        get
        {
            var deal = selectedSlot?.negotiationSaveData;
            if (deal?.itemData is null || deal.negotiationType == TypeNegotiation.NONE)
                return false;
            return string.IsNullOrEmpty(deal.negotiationId) && deal.startDateTime is null && deal.endDateTime is null;
        }
    }

    /// <summary>Assigns the player's deals to their slots.</summary>
    public void FillBuildingRuntimeData(GlobalMarketSlotSave[] slots, NegotiationSaveData[] playerNegotiations)
    {
        globalMarketSlots = slots;
        LinkItemsToSettings(playerNegotiations);

        // shows each requested item with the appraisal status that it will have on delivery
        var openRequests = playerNegotiations.Where(static deal => deal.negotiationType == TypeNegotiation.REQUISITION && !deal.successful);
        foreach (var request in openRequests)
            request.itemData?.appraisalStatus = ItemValueCalculator.AppraisalStatusAfterTrade;

        // if several deals have the same slot number, the slot shows the last one
        foreach (var slot in slots)
            slot.negotiationSaveData = Array.FindLast(playerNegotiations, deal => deal.slotNumber == slot.slotNumber);
    }

    /// <summary>Gives the items of deals the settings of their kind. The server only sends the id of these settings.</summary>
    public static void LinkItemsToSettings(NegotiationSaveData[] deals) => GetItemSettingsReference(deals);

    /// <summary>Finds the settings for the items of deals. An item type that this version of the game doesn't know gets no settings.</summary>
    public static void GetItemSettingsReference(NegotiationSaveData[] negotiations)
    {
        foreach (var deal in negotiations)
            if (deal.itemData is { itemConfig: null } item)
                item.itemConfig = GameData.Items.GetItemById(item.itemConfigId);
    }

    /// <summary>Starts a new deal for an item in the selected slot. It has no price yet.</summary>
    public void SetSelectedNegotiationItem(TypeNegotiation type, RuntimeItemData item) =>
        selectedSlot!.negotiationSaveData = new(type, item, negotiationValue: null, taxValue: 0);

    /// <summary>Sets the price and the tax of the player's own deal that is open on the page.</summary>
    public void SetValue(CostData value, float tax)
    {
        SelectedOwnDeal.negotiationValue = value;
        SelectedOwnDeal.taxValue = (int)MathF.Abs(tax);
    }

    public void ResetCreatedNegotiation() => selectedSlot?.negotiationSaveData = null;

    public void ResetCreatedNegotiationAndSlot()
    {
        ResetCreatedNegotiation();
        selectedSlot = null;
    }

    /// <summary>Returns the tab with the deals of this type from other players.</summary>
    public static MenuType GetMenuTypeByTypeNegotiation(TypeNegotiation type) => type switch
    {
        TypeNegotiation.OFFER => MenuType.OFFERS,
        TypeNegotiation.REQUISITION => MenuType.REQUISITIONS,
        TypeNegotiation.NONE => MenuType.NEGOTIATIONS,
        _ => MenuType.NONE,
    };

    /// <summary>Hides the deal of another player that is open on the page, because it is no longer available.</summary>
    public void AddSelectedNegotiationToIgnoreList() => ignoreNegotiations.Add(selectedNegotiation!.negotiationId!);

    public bool HasIdInIgnoreNegotiationList(string? id) => ignoreNegotiations.Contains(id ?? "");
}

public class RuntimeGlobalMarketScriptable : RuntimeScriptable<GlobalMarketData>, ILoad
{
    public Task Load() =>
        GameData.FindFinishedBuilding(BuildingType.GLOBALMARKET) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    /// <summary>Loads the player's deals in the given global market building. Returns false and keeps the old deals if the request fails.</summary>
    public async Task<bool> LoadBuilding(string playerBuildingId)
    {
        Data.playerBuildingId = playerBuildingId;
        var result = await GlobalMarketRequests.GetMarketNegotiations(playerBuildingId);
        if (!result.TryGetResponse(out var response))
            return false;

        Data.FillBuildingRuntimeData(response.playerGlobalMarket.slots, response.playerNegotiations);
        Data.itemsHistory = response.itemsHistory;
        GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetMarketNegotiations);
        return true;
    }
}
