using Vantor.Scout;

namespace Vantor.RuntimeData;

/// <summary>What only this device knows of the scouts.</summary>
public class ScoutLocalData
{
    /// <summary>When somebody was last offered one unasked.</summary>
    public DateTime? lastDateSchedulePopup;
}

/// <summary>The player's scout: what she searches for, and the find that she is swapping.</summary>
public class RuntimeScoutScriptable : BaseScriptableObject, IRuntimeScriptable
{
    const string SCOUT_LOCAL_KEY = "scout_local_data";

    /// <summary>Part of the player's record.</summary>
    public RuntimeScoutData Data => Containers.Get<RuntimePlayerDataScriptable>().Data.playerScout;

    /// <summary>The search that her popup shows; none for the one that runs.</summary>
    public ScoutItemsBase? selectedScoutItems { get; private set; }

    /// <summary>From where the popup was opened; one of the places that <see cref="ScoutFactory"/> names.</summary>
    public string location { get; private set; } = "";

    /// <summary>The search that runs, or was the last.</summary>
    public ScoutItemsBase currentScoutItems => ScoutFactory.CreateScout(Data.dropRateBuff.scoutType, Data.dropRateBuff.scoutConfigId);

    public ScoutLocalData scoutLocalData => field ??= PlayerPrefs.GetObject(SCOUT_LOCAL_KEY, new ScoutLocalData());

    public bool IsSearching => Data.dropRateBuff.IsActive(GameTimeController.GetServerCurrentTime());

    /// <summary>A find is with her, or lies ready.</summary>
    public bool IsTrading => Data.playerExchangeRequest?.dueDateTime is not null;

    public bool HasReward => Data.playerExchangeRequest?.dueDateTime <= GameTimeController.GetServerCurrentTime();

    public bool CanTrade => Containers.Get<RuntimePlayerDataScriptable>().Data.playerStatus.level >= Containers.Get<SettingsScoutScriptable>().Data.tradeItemConfig.unlockLevel;

    /// <summary>The find that lies in her suitcase already when she is seen next.</summary>
    public RuntimeItemData? repeatedItem { get; set; }

    public void ResetScriptable()
    {
        Select(null, "");
        repeatedItem = null;
    }

    /// <summary>She opens her suitcase as soon as the player is in town. What she still wants to search for comes first; the find waits until she is seen again.</summary>
    public void OfferSwap(RuntimeItemData item)
    {
        if (selectedScoutItems?.GetStatus() != ScoutItemsBase.Status.OFFER_BUY)
            Select(null, "");
        repeatedItem = item;
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(ScoutFactory.SCOUT_POPUP, canAccumulate: false));
    }

    public void Select(ScoutItemsBase? scout, string location) => (selectedScoutItems, this.location) = (scout, location);

    public void SaveScoutLocalData() => PlayerPrefs.SetObject(SCOUT_LOCAL_KEY, scoutLocalData);

    /// <summary>Whether the search that runs goes on there.</summary>
    public bool IsScoutPin(GameplayPinData pin) => IsSearching && currentScoutItems is var scout && scout.IsScoutPin(pin) && scout.IsActive() && scout.GetStatus() != ScoutItemsBase.Status.NONE;

    // --- the server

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

    /// <param name="currencyType">Pays for the rest of the wait; with NONE another find is asked for.</param>
    public Task<bool> HurryUp(CurrencyType currencyType) => Trade(ScoutRequests.PostScoutHurryRetry(currencyType));

    /// <summary>The find from the parcel is in the storage.</summary>
    public async Task<bool> FinishExchange()
    {
        if (!IsDone(await ScoutRequests.PostScoutFinishExchange()))
            return false;
        Data.playerExchangeRequest = null;
        return true;
    }

    async Task<bool> Trade(Task<WebResult<ResponseScoutItemExchange>> request)
    {
        var answer = await request;
        if (!IsDone(answer) || answer.Result?.playerItemExchangeRequest is not { } trade)
            return false;
        Data.playerExchangeRequest = trade;
        return true;
    }

    /// <summary>Says so when the server has refused. An answer that was only lost is made up for without a word.</summary>
    static bool IsDone<T>(WebResult<T> answer) where T : GameResponseBase
    {
        if (answer is { isSuccess: false, response.IsUnanswered: false })
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
        return answer.isSuccess;
    }
}
