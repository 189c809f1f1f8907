namespace Vantor.RuntimeData;

/// <summary>The current state of the player's flea market.</summary>
public class RuntimeFleaMarketData
{
    /// <summary>null until the flea market has been loaded.</summary>
    public FleaMarketData? playerFleaMarketData;

    public SettingsFleaMarketData settingsFleaMarketData => GameData.Get<SettingsFleaMarketScriptable>().Data;

    string BuildingId => playerFleaMarketData!.playerBuildingId;

    /// <summary>True when no stall has an open offer.</summary>
    public bool FleaMarketIsClosed => playerFleaMarketData is { } market && !market.slots.Exists(static slot => slot.IsOpen);

    public bool CanResetOffers => playerFleaMarketData?.dailyResets < settingsFleaMarketData.dailyOffersResetAmount;

    public List<FleaMarketSlotData> GetOpenSlots() =>
        [.. playerFleaMarketData!.slots.Where(static slot => slot.IsOpen).OrderBy(static slot => slot.slotNumber)];

    public BargainState GetAttempBargainState(FleaMarketSlotData slot, IReadOnlyCollection<FleaMarketBagainOfferData> bargain,
        DatabaseItemsScriptable items, PlayerInventoryData inventory) =>
        slot.GetAttempBargainState(bargain, settingsFleaMarketData, items, inventory);

    public float CalculateBargainValue(FleaMarketSlotData slot, IEnumerable<FleaMarketBagainOfferData> entries,
        DatabaseItemsScriptable items, PlayerInventoryData inventory, bool isPlayerOffer) =>
        slot.CalculateBargainValue(entries, settingsFleaMarketData, items, isPlayerOffer ? inventory : null);

    // --- requests

    /// <summary>Loads the flea market. Returns false and keeps the old data if the request fails.</summary>
    public async Task<bool> GetFleaMarketInfo(string playerBuildingId)
    {
        if (await FleaMarketRequests.GetFleaMarketInfo(playerBuildingId) is not { isSuccess: true, Result.playerFleaMarket: { } market })
            return false;

        playerFleaMarketData ??= new();
        UpdateFleaMarketData(market);
        return true;
    }

    public Task<WebResult<ResponseBargainFleaMarket>> PostAttemptBargain(string offerId, FleaMarketBagainOfferData[] bargain) =>
        StoreResponse(FleaMarketRequests.PostAttemptBargain(BuildingId, offerId, bargain));

    public Task<WebResult<ResponseFleaMarket>> PostDiscardOffer(string offerId) => StoreResponse(FleaMarketRequests.PostDiscardOffer(BuildingId, offerId));

    public Task<WebResult<ResponseFleaMarket>> PostPurchaseExtraBargain(string offerId) =>
        StoreResponse(FleaMarketRequests.PostPurchaseExtraBargain(BuildingId, offerId));

    public Task<WebResult<ResponseFleaMarket>> PostResetOffers() => StoreResponse(FleaMarketRequests.PostResetOffers(BuildingId));

    public Task<WebResult<ResponseFleaMarket>> PostAdResetOffers(string adControlId) =>
        StoreResponse(FleaMarketRequests.PostAdResetFleaMarketOffers(BuildingId, adControlId));

    async Task<WebResult<T>> StoreResponse<T>(Task<WebResult<T>> request) where T : ResponseFleaMarket
    {
        var response = await request;
        if (response is { isSuccess: true, Result.playerFleaMarket: { } market })
            UpdateFleaMarketData(market);
        return response;
    }

    public void UpdateFleaMarketData(FleaMarketData newData)
    {
        playerFleaMarketData!.UpdateValues(newData);
        playerFleaMarketData.Initialize(settingsFleaMarketData);
    }
}

public class RuntimeFleaMarketScriptable : RuntimeScriptable<RuntimeFleaMarketData>, ILoad
{
    public Task Load() =>
        GameData.FindFinishedBuilding(BuildingType.FLEAMARKET) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    public async Task LoadBuilding(string playerBuildingId)
    {
        if (await Data.GetFleaMarketInfo(playerBuildingId))
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetFleaMarketFair);
    }
}
