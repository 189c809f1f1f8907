namespace Vantor.Scout;

/// <summary>Base class for the searches that the player can buy from the scout. A search raises the chance to find missing items in certain auctions.</summary>
public abstract class ScoutItemsBase(string scoutSubType)
{
    /// <summary>Id of the collection or category whose missing items the scout searches for.</summary>
    public readonly string scoutSubType = scoutSubType;

    protected static RuntimeScoutScriptable Scout => GameData.Get<RuntimeScoutScriptable>();

    protected static SettingsItemSearchData SearchSettings => GameData.Get<SettingsScoutScriptable>().Data.itemSearchConfig;

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    public abstract ScoutType ScoutType { get; }

    public ScoutData? scoutData => SearchSettings.GetScoutData(ScoutType);

    public bool IsActive() => scoutData is { enabled: true };

    /// <summary>Returns the ids of the item types that the player still lacks.</summary>
    protected abstract List<string> FindMissingItemIds();

    public abstract int GetItemsLeft();

    /// <summary>Returns whether the player can buy this search, or what prevents it.</summary>
    public abstract Status GetStatus();

    /// <summary>Returns the status of a search for which the player's level is high enough.</summary>
    protected Status GetStatusIfUnlocked()
    {
        if (IsSearchRunning)
            return Status.IN_PROGRESS;
        if (!CanFindMissingItem())
            return Status.NONE;

        // the scout can only do one search at a time
        var isOtherSearchRunning = Scout.IsSearching;
        return isOtherSearchRunning ? Status.CAN_BUY_AND_REPLACE : Status.CAN_BUY;
    }

    public abstract string SubTitleText();

    protected virtual string GetPriceId() => scoutSubType;

    public CostData GetCost() => SearchSettings.GetScoutCost(ScoutType, GetPriceId()).cost;

    public string TitleText() => GetText("title_scout");

    public virtual string BuyScoutPopupText() => TextFormat.FillPlaceholders(GetText("buy_scout_popup"), PlaceName);

    /// <summary>Returns the text that says where the search takes place, and from which level the player can buy it.</summary>
    public string GetLockedText()
    {
        var auctionLevel = FindMapPin()?.FindRequiredLevel() ?? 0;
        var requiredLevel = Math.Max(scoutData!.unlockLevel, auctionLevel);
        return TextFormat.FillPlaceholders(StringTables.Get(TextTables.Collection, "scout_locked"), PlaceName, requiredLevel);
    }

    /// <summary>The name of the place on the map where the search takes place.</summary>
    string PlaceName => FindMapPin() is { } pin ? HelperCore.GetLocalizedPlace(pin) : "";

    public string ConditionScoutPopupText() => GetText("condition_scout_popup");

    /// <summary>Returns a text whose wording depends on the type of the search.</summary>
    string GetText(string key) => StringTables.Get(TextTables.Collection, $"{ScoutType}_{key}".ToLowerInvariant());

    public bool IsScoutPin(GameplayPinData pin) => pin.IsScoutSearchPin(ScoutType, scoutSubType);

    /// <summary>Returns the map pin with the auctions in which the scout searches, or null if there is none.</summary>
    public GameplayPinData? FindMapPin() => GameData.MapPinSettings.FindScoutSearchPin(ScoutType, scoutSubType);

    /// <summary>True if the settings allow this type of search, and there are auctions in which the scout can search.</summary>
    protected bool HasAuctions => IsActive() && FindMapPin() is not null;

    /// <summary>Returns whether the player's level is high enough for this search and for at least one of its auctions.</summary>
    protected bool CanEnterAuctions() =>
        GameData.PlayerStatus.level >= scoutData!.unlockLevel
        && FindMapPin()!.auctionsData.Exists(static offer => offer.auction?.IsPlayable() == true);

    /// <summary>Returns whether the auctions of this search can contain an item that the player lacks.</summary>
    protected bool CanFindMissingItem()
    {
        var pin = FindMapPin();
        return pin is not null && FindMissingItemIds().Exists(itemId => pin.CanContainItem(itemId, GameData.PlayerStatus.level));
    }

    /// <summary>True while the scout is searching for exactly these items.</summary>
    protected bool IsSearchRunning => Scout.IsSearching && Scout.Data.dropRateBuff.AppliesTo(ScoutType, scoutSubType);

    public async Task BuyScout()
    {
        Send(new TriggerVirtualTransactionExtraInfo($"{ScoutType}_{scoutSubType}"));
        await Scout.BuyScoutCollector(ScoutType, scoutSubType);
        Send(new OnBuyScout(ScoutType, scoutSubType, GetItemsLeft(), Scout.location));
    }

    /// <summary>
    /// Opens the map pin with the auctions in which the missing items can be found. If the player is already there, only closes the scout's popup.
    /// </summary>
    public void GoTo()
    {
        var isAlreadyThere = ScoutType == ScoutType.COLLECTION && Scout.location == ScoutFactory.COLLECTION_PRE_AUCTION;
        if (isAlreadyThere)
            Send(new TriggerClosePopup());
        else if (FindMapPin() is { } pin)
            HelperCore.GoToMapPin(pin.id, skipsAnimation: false, enterPin: true);
    }

    // --- popup that opens by itself

    /// <summary>Returns whether the popup has already opened by itself a short time ago.</summary>
    public bool SchedulerScoutIsCooldown()
    {
        var timeSinceLastPopup = ServerTime - Scout.scoutLocalData.lastDateSchedulePopup;
        return timeSinceLastPopup?.TotalMinutes < SearchSettings.cooldownSchedulePopupMinutes;
    }

    /// <summary>Returns whether the popup can open by itself now to offer this search.</summary>
    public bool CanSchedulerScoutPopup() =>
        IsActive() && !Scout.IsSearching && !SchedulerScoutIsCooldown() && GetStatus() is Status.CAN_BUY or Status.OFFER_BUY;

    /// <summary>Returns whether the popup can open by itself now to offer this search.</summary>
    public bool CanOpenPopupByItself() => CanSchedulerScoutPopup();

    public void SaveLastDateSchedulePopup()
    {
        Scout.scoutLocalData.lastDateSchedulePopup = ServerTime;
        Scout.SaveScoutLocalData();
    }

    /// <summary>Called when the popup opens by itself. It can't do so again for some time.</summary>
    public void StartPauseUntilNextPopup() => SaveLastDateSchedulePopup();

    public enum Status
    {
        /// <summary>There is nothing to search for.</summary>
        NONE = -1,
        CAN_BUY = 0,

        /// <summary>The scout is already searching for these items.</summary>
        IN_PROGRESS = 1,

        /// <summary>The player must start the collection before the scout can search for its items.</summary>
        WAIT_CONDITION = 2,

        /// <summary>The player hasn't unlocked the auctions in which the missing items can be found.</summary>
        LOCKED = 3,

        /// <summary>The player can buy this search, but it ends the search that is running.</summary>
        CAN_BUY_AND_REPLACE = 4,

        /// <summary>The search is offered in a popup that opens automatically.</summary>
        OFFER_BUY = 5,
    }
}

/// <summary>A search for the missing items of one collection.</summary>
public sealed class ScoutItemsCollection(string scoutSubType) : ScoutItemsBase(scoutSubType)
{
    /// <summary>The text with which the scout offers this search to the player. null uses the usual text.</summary>
    public string? overrideBuyScoutText { get; set; }

    /// <summary>True if the scout's popup opens by itself to offer this search. Only such an offer has a text of its own.</summary>
    bool OpensPopupByItself => overrideBuyScoutText is not null;

    public CollectionData? collectionData => GameData.CollectionSettings.GetCollectionDataById(scoutSubType);

    public override ScoutType ScoutType => ScoutType.COLLECTION;

    public CollectionSaveData? GetCollectionSaveData() =>
        GameData.Collections.GetCollectionSaveByCollectionId(scoutSubType);

    protected override List<string> FindMissingItemIds() => collectionData?.FindUnownedItemIds(GetCollectionSaveData(), GameData.Inventory) ?? [];

    public override int GetItemsLeft() => GetCollectionSaveData()?.GetAmountEmptySlots() ?? collectionData!.slotsData.Length;

    public override string SubTitleText() => HelperCore.GetLocalizedCollection(scoutSubType);

    public override string BuyScoutPopupText() => overrideBuyScoutText ?? base.BuyScoutPopupText();

    protected override string GetPriceId() => $"{collectionData!.rarity}";

    /// <summary>Returns whether the player can buy the search for this collection's items, or what prevents it.</summary>
    public override Status GetStatus()
    {
        if (!HasAuctions || collectionData is not { IsCollectionSearchableByScouts: true })
            return Status.NONE;
        if (!CanEnterAuctions())
            return Status.LOCKED;

        var startedCollection = GetCollectionSaveData();
        if (startedCollection is null)
            return Status.WAIT_CONDITION;
        if (startedCollection.HasCompletedMaxTimes())
            return Status.NONE;

        var status = GetStatusIfUnlocked();
        var canBuy = status is Status.CAN_BUY or Status.CAN_BUY_AND_REPLACE;
        return canBuy && OpensPopupByItself ? Status.OFFER_BUY : status;
    }
}

/// <summary>A search for items that the player has never owned. All of them belong to one category.</summary>
public sealed class ScoutItemsCategory(string scoutSubType) : ScoutItemsBase(scoutSubType)
{
    public override ScoutType ScoutType => ScoutType.CATEGORY;

    protected override List<string> FindMissingItemIds() => GameData.Items
        .FindUndiscoveredItemIds(scoutSubType, GameData.Catalog.HasDiscoveredItem);

    public override int GetItemsLeft() => FindMissingItemIds().Count;

    public override string SubTitleText() => HelperCore.GetLocalizedCategory(scoutSubType);

    public override Status GetStatus()
    {
        if (!HasAuctions)
            return Status.NONE;
        return CanEnterAuctions() ? GetStatusIfUnlocked() : Status.LOCKED;
    }
}

/// <summary>Used where the scout offers no search, for example at most map pins.</summary>
public sealed class ScoutItemsNotImplemented() : ScoutItemsBase("")
{
    public override ScoutType ScoutType => ScoutType.NONE;

    public override Status GetStatus() => Status.NONE;

    protected override List<string> FindMissingItemIds() => throw new NotSupportedException("Nobody is searching");

    public override int GetItemsLeft() => FindMissingItemIds().Count;

    public override string SubTitleText() => throw new NotSupportedException("Nobody is searching");
}
