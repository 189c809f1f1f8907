using Vantor.Scout;

namespace Vantor.RuntimeData;

/// <summary>Data about the scout that is stored only on this device.</summary>
public class ScoutLocalData
{
    /// <summary>The last time at which the scout's popup opened automatically.</summary>
    public DateTime? lastDateSchedulePopup;
}

/// <summary>The current state of the player's scout: the search that is running, and the item that the scout is exchanging.</summary>
public class RuntimeScoutScriptable : BaseScriptableObject, IRuntimeScriptable
{
    const string SCOUT_LOCAL_KEY = "scout_local_data";

    /// <summary>The scout's part of the player's data.</summary>
    public RuntimeScoutData Data => GameData.Player.playerScout;

    /// <summary>The search that the scout's popup shows; null for the current one.</summary>
    public ScoutItemsBase? selectedScoutItems { get; private set; }

    /// <summary>The place in the game where the popup was opened: one of the locations in <see cref="ScoutFactory"/>, or empty.</summary>
    public string location { get; private set; } = "";

    /// <summary>The search that is running, or the last search if none is running.</summary>
    public ScoutItemsBase currentScoutItems => ScoutFactory.CreateScout(Data.dropRateBuff.scoutType, Data.dropRateBuff.scoutConfigId);

    public ScoutLocalData scoutLocalData => field ??= PlayerPrefs.GetObject(SCOUT_LOCAL_KEY, new ScoutLocalData());

    public bool IsSearching => Data.dropRateBuff.IsActive(GameTimeController.GetServerCurrentTime());

    /// <summary>The time at which the search ends. Until then, the missing items have a higher drop rate.</summary>
    public DateTime? SearchEndTime => Data.dropRateBuff.endDateTime;

    /// <summary>True from the start of an exchange until the player collects the new item.</summary>
    public bool IsExchanging => Data.playerExchangeRequest?.dueDateTime is not null;

    /// <summary>True if the player can collect the new item of an exchange.</summary>
    public bool HasReward => Data.playerExchangeRequest?.dueDateTime <= GameTimeController.GetServerCurrentTime();

    /// <summary>True if the player's level is high enough for the scout.</summary>
    public bool IsUnlocked => GameData.PlayerStatus.level >= GameData.Get<SettingsScoutScriptable>().Data.tradeItemConfig.unlockLevel;

    /// <summary>The item that will already be selected for an exchange when the scout's popup opens.</summary>
    public RuntimeItemData? repeatedItem { get; set; }

    public void ResetScriptable()
    {
        DeselectSearch();
        repeatedItem = null;
    }

    /// <summary>
    /// Opens the scout's popup as soon as the player is in the city, with an item already selected for an exchange.
    /// </summary>
    public void OfferExchange(RuntimeItemData item)
    {
        if (selectedScoutItems?.GetStatus() != ScoutItemsBase.Status.OFFER_BUY)
            DeselectSearch();
        repeatedItem = item;
        OpenPopupInCity();
    }

    /// <summary>Opens the scout's popup as soon as the player is in the city and nothing else needs attention there.</summary>
    public static void OpenPopupInCity() =>
        EventManager.Instance.QueueEventUntilThereIsListener(new TriggerQueuedUIPage(ScoutFactory.SCOUT_POPUP, canAccumulate: false));

    /// <summary>Sets the search that the scout's popup will show.</summary>
    public void SelectSearch(ScoutItemsBase? scout, string location)
    {
        selectedScoutItems = scout;
        this.location = location;
    }

    /// <summary>Lets the scout's popup show the current search again when it opens the next time.</summary>
    public void DeselectSearch() => SelectSearch(scout: null, location: "");

    /// <summary>Lets a timer count down to the end of the running search. All pages that show the search are updated then.</summary>
    public void StartSearchTimer(TimerUI timer) => timer.SetTimer(SearchEndTime, callback: static () => Send(new OnUpdateScout()));

    public void SaveScoutLocalData() => PlayerPrefs.SetObject(SCOUT_LOCAL_KEY, scoutLocalData);

    /// <summary>Returns whether the current search takes place in the auctions at this pin on the map.</summary>
    public bool IsScoutPin(GameplayPinData pin)
    {
        if (!IsSearching)
            return false;

        var search = currentScoutItems;
        return search.IsScoutPin(pin) && search.IsActive() && search.GetStatus() != ScoutItemsBase.Status.NONE;
    }

    // --- requests

    /// <summary>Buys a search, which starts at once and replaces a search that is already running.</summary>
    /// <param name="scoutSubType">The id of the collection or category whose missing items the scout searches for.</param>
    public async Task<WebResult<ResponseBuyScoutCollector>> BuyScoutCollector(ScoutType scoutType, string scoutSubType)
    {
        var result = await ScoutRequests.RequestPostBuyScoutCollector(scoutType, scoutSubType);
        if (!result.TryGetResponse(out var response) || response.playerDropRateBuff is not { } newSearch)
            return result;

        // all pages that show the search are updated when they get this event
        Data.dropRateBuff = newSearch;
        Send(new OnUpdateScout());
        return result;
    }

    public Task<bool> StartExchange(string playerItemId) => SendExchangeRequest(ScoutRequests.PostScoutStartExchange(playerItemId));

    /// <param name="currencyType">The currency with which the player shortens the wait for the new item. After the wait, NONE requests a better item, which
    /// always costs gems.</param>
    public Task<bool> HurryUp(CurrencyType currencyType) => SendExchangeRequest(ScoutRequests.PostScoutHurryRetry(currencyType));

    /// <summary>Pays gems for a better item than the one that the scout has brought. Returns whether this has succeeded.</summary>
    public Task<bool> BuyBetterItem() => HurryUp(CurrencyType.NONE);

    /// <summary>Moves the new item of an exchange to the player's inventory, and ends the exchange. Returns whether this has succeeded.</summary>
    public async Task<bool> FinishExchange()
    {
        var result = await ScoutRequests.PostScoutFinishExchange();
        if (!result.isSuccess)
        {
            ShowErrorIfRefused(result);
            return false;
        }

        // the response has already updated the inventory
        Data.playerExchangeRequest = null;
        return true;
    }

    /// <summary>Waits for the response to a request, and stores the exchange that it contains. Returns false if there is none.</summary>
    async Task<bool> SendExchangeRequest(Task<WebResult<ResponseScoutItemExchange>> request)
    {
        var result = await request;
        if (!result.TryGetResponse(out var response))
        {
            ShowErrorIfRefused(result);
            return false;
        }

        var exchange = response.playerItemExchangeRequest;
        if (exchange is null)
            return false;

        Data.playerExchangeRequest = exchange;
        return true;
    }

    /// <summary>Shows an error if the server has refused a request, but not if only the response was lost.</summary>
    static void ShowErrorIfRefused<T>(WebResult<T> failedResult) where T : GameResponseBase
    {
        if (!failedResult.response.HasNoServerResponse)
            Send(new TriggerOpenPopup(GenericErrorPopup.PageName));
    }
}
