using Vantor.Scout;

namespace Vantor.RuntimeData;

/// <summary>Data about the scout that is stored only on this device.</summary>
public class ScoutLocalData
{
    /// <summary>When the scout's popup last opened by itself.</summary>
    public DateTime? lastDateSchedulePopup;
}

/// <summary>The player's scout: her current search, and the item that she is exchanging.</summary>
public class RuntimeScoutScriptable : BaseScriptableObject, IRuntimeScriptable
{
    const string SCOUT_LOCAL_KEY = "scout_local_data";

    /// <summary>The scout's part of the player's data.</summary>
    public RuntimeScoutData Data => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerScout;

    /// <summary>The search that the scout's popup shows; null for the current one.</summary>
    public ScoutItemsBase? selectedScoutItems { get; private set; }

    /// <summary>Where the popup was opened: one of the locations in <see cref="ScoutFactory"/>, or empty.</summary>
    public string location { get; private set; } = "";

    /// <summary>The current search, or the last one if none is running.</summary>
    public ScoutItemsBase currentScoutItems => ScoutFactory.CreateScout(Data.dropRateBuff.scoutType, Data.dropRateBuff.scoutConfigId);

    public ScoutLocalData scoutLocalData => field ??= PlayerPrefs.GetObject(SCOUT_LOCAL_KEY, new ScoutLocalData());

    public bool IsSearching => Data.dropRateBuff.IsActive(GameTimeController.GetServerCurrentTime());

    /// <summary>True from the start of an exchange until the player collects the new item.</summary>
    public bool IsTrading => Data.playerExchangeRequest?.dueDateTime is not null;

    public bool HasReward => Data.playerExchangeRequest?.dueDateTime <= GameTimeController.GetServerCurrentTime();

    public bool CanTrade => DataContainers.Get<RuntimePlayerDataScriptable>().Data.playerStatus.level >= DataContainers.Get<SettingsScoutScriptable>().Data.tradeItemConfig.unlockLevel;

    /// <summary>The item that is already selected for an exchange when the scout's popup opens next.</summary>
    public RuntimeItemData? repeatedItem { get; set; }

    public void ResetScriptable()
    {
        Select(null, "");
        repeatedItem = null;
    }

    /// <summary>
    /// Offers to exchange an item as soon as the player is in the city. If a search is to be offered first, the item is selected when the popup opens again.
    /// </summary>
    public void OfferExchange(RuntimeItemData item)
    {
        if (selectedScoutItems?.GetStatus() != ScoutItemsBase.Status.OFFER_BUY)
            Select(null, "");
        repeatedItem = item;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(ScoutFactory.SCOUT_POPUP, canAccumulate: false));
    }

    public void Select(ScoutItemsBase? scout, string location) => (selectedScoutItems, this.location) = (scout, location);

    public void SaveScoutLocalData() => PlayerPrefs.SetObject(SCOUT_LOCAL_KEY, scoutLocalData);

    /// <summary>Returns whether the current search takes place at this pin.</summary>
    public bool IsScoutPin(GameplayPinData pin) =>
        IsSearching && currentScoutItems is var scout && scout.IsScoutPin(pin) && scout.IsActive() && scout.GetStatus() != ScoutItemsBase.Status.NONE;

    // --- requests

    public async Task<WebResult<ResponseBuyScoutCollector>> BuyScoutCollector(ScoutType scoutType, string scoutSubType)
    {
        var answer = await ScoutRequests.RequestPostBuyScoutCollector(scoutType, scoutSubType);
        if (answer is { isSuccess: true, Result.playerDropRateBuff: { } buff })
        {
            Data.dropRateBuff = buff;
            Send(new OnUpdateScout());
        }
        return answer;
    }

    public Task<bool> StartExchange(string playerItemId) => Trade(ScoutRequests.PostScoutStartExchange(playerItemId));

    /// <param name="currencyType">The currency that pays for skipping the wait. NONE asks for another item instead.</param>
    public Task<bool> HurryUp(CurrencyType currencyType) => Trade(ScoutRequests.PostScoutHurryRetry(currencyType));

    /// <summary>Collects the new item of an exchange.</summary>
    public async Task<bool> FinishExchange()
    {
        if (!CheckSuccess(await ScoutRequests.PostScoutFinishExchange()))
            return false;
        Data.playerExchangeRequest = null;
        return true;
    }

    async Task<bool> Trade(Task<WebResult<ResponseScoutItemExchange>> request)
    {
        var answer = await request;
        if (!CheckSuccess(answer) || answer.Result?.playerItemExchangeRequest is not { } trade)
            return false;
        Data.playerExchangeRequest = trade;
        return true;
    }

    /// <summary>Returns whether a request succeeded. Shows an error if the server refused it, but not if only the response was lost.</summary>
    static bool CheckSuccess<T>(WebResult<T> answer) where T : GameResponseBase
    {
        if (answer is { isSuccess: false, response.IsUnanswered: false })
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
        return answer.isSuccess;
    }
}
