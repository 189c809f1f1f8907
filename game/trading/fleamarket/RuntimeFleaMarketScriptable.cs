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

    /// <summary>True if the player can pay gems for new offers again today.</summary>
    public bool CanResetOffers => playerFleaMarketData?.dailyResets < settingsFleaMarketData.dailyOffersResetAmount;

    /// <summary>Returns the stalls with an open offer, sorted by their numbers.</summary>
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
        var result = await FleaMarketRequests.GetFleaMarketInfo(playerBuildingId);
        if (!result.TryGetResponse(out var response) || response.playerFleaMarket is null)
            return false;

        playerFleaMarketData ??= new();
        UpdateFleaMarketData(response.playerFleaMarket);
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

    /// <summary>Waits for the response to a request, and stores the flea market that it contains.</summary>
    async Task<WebResult<T>> StoreResponse<T>(Task<WebResult<T>> request) where T : ResponseFleaMarket
    {
        var result = await request;
        if (result.TryGetResponse(out var response) && response.playerFleaMarket is not null)
            UpdateFleaMarketData(response.playerFleaMarket);
        return result;
    }

    public void UpdateFleaMarketData(FleaMarketData newData)
    {
        playerFleaMarketData!.UpdateValues(newData);
        playerFleaMarketData.Initialize(settingsFleaMarketData);
    }
}

public static class FleaMarketSlotExtensions
{
    extension(FleaMarketSlotData slot)
    {
        /// <summary>The goods that the seller offers. Only call this for an open offer, which always consists of a single entry.</summary>
        public FleaMarketBagainOfferData SellerGoods => slot.offer![0];
    }
}

public class RuntimeFleaMarketScriptable : RuntimeScriptable<RuntimeFleaMarketData>, ILoad
{
    public Task Load() =>
        GameData.FindFinishedBuilding(BuildingType.FLEAMARKET) is { } building ? LoadBuilding(building.playerBuildingId) : Task.CompletedTask;

    public async Task LoadBuilding(string playerBuildingId)
    {
        var isLoaded = await Data.GetFleaMarketInfo(playerBuildingId);
        if (isLoaded)
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetFleaMarketFair);
    }
}
