using Vantor.Scout;

namespace Vantor;

/// <summary>
/// Base class for the panels that open when the player taps a pin on the map. They show an auction, the items that it can contain, and the buttons with which
/// the player enters the auction.
/// </summary>
public abstract partial class BasePreAuctionView : Component
{
    const string StorageTitleKey = "pre_auction_storage_title", ItemsDiscoveredKey = "items_discovered",
        EnterAuctionKey = "EnterAuction", DiscountAdLocation = "Energy~Discount";
    const int CloseDelayMilliseconds = 1000;

    static CostData NoCost => Currencies.CreateCost(CurrencyType.ENERGY, 0);

    public BaseTransition transition = null!;
    public Text pinTitle = null!, investmentValue = null!;
    public SceneObject investmentGroup = null!;
    public Text? unitsCount;
    public FillBar? allItemsCollectedBar;

    /// <summary>Button with which the player watches an ad to enter the auction for free or for a reduced price.</summary>
    public AdCostButtonUI? enterByAdButton;

    /// <summary>The buttons that enter the auction, one for each accepted currency.</summary>
    public List<CostButtonUI> enterAuctionButtons = [];
    public ShowScaleGameplayPins showScaleGameplayPins = null!;
    public SceneObject painelCooldown = null!, painelButtons = null!;
    public TimerUI cooldownTimer = null!;
    public Text cooldownText = null!;

    /// <summary>Text that replaces the entry buttons if all storage units are sold and the map pin closes before new ones arrive.</summary>
    public SceneObject soldOutText = null!;

    /// <summary>Countdown until the player has enough energy to enter the auction.</summary>
    public TimerUI energyTimer = null!;
    public SceneObject energyTimerRow = null!;
    public ComponentPreAuctionScavengeHuntView? scavengeHuntView;
    public ComponentPreAuctionGoalsView? goalsView;
    public ComponentPreAuctionUnlockRequirements? requirementsView;

    readonly Listeners listeners = new();
    SceneObject frame = null!, panel = null!, tooExpensiveIcon = null!;

    /// <summary>The ad location of <see cref="enterByAdButton"/> while it offers no ad; otherwise null.</summary>
    string? awaitedAdLocation;

    /// <summary>
    /// True to count all items that can appear in the auction at the highest player level. False to count those of the player's current level.
    /// </summary>
    protected bool useMaxLevelForAvailableItems;
    protected GameplayInfoPopup gameplayInfoPopup = null!;
    protected BaseGameplayPin selectedPin = null!;
    protected GameplayPinData selectedPinData = null!;
    protected SettingsAuctionData? selectedAuction;
    protected string paymentCurrency = "";
    protected List<RuntimeItemData> availableItems = [], discoveredItems = [];

    /// <summary>True while the scout is searching for items at the selected map pin.</summary>
    protected bool isScout;

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    /// <summary>True after the player has entered an auction. The panel closes a moment later.</summary>
    static bool IsAuctionStarting => GameData.Gameplay.hasEntered;

    protected static string GetText(string key, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, key), arguments);

    /// <summary>The player's stored data about the selected auction, or null if the player has never entered it.</summary>
    protected AuctionData? auctionData => selectedAuction is null ? null : GameData.Player.playerGameplayData.GetAuctionData(selectedAuction.id);

    public virtual void Initialize(GameplayInfoPopup popup) => gameplayInfoPopup = popup;

    /// <summary>Shows the selected map pin, and opens the panel.</summary>
    public virtual void Fill()
    {
        selectedPin = GameData.MapPins.selectedPin!;
        selectedPinData = selectedPin.gameplayPinData;
        isScout = selectedPin.IsScoutPin();

        // moves the camera to the pin, so that the player sees the pin beside the panel
        selectedPin.SetCameraPin();
        SelectAuction(GetDefaultAuction());

        gameplayInfoPopup.scoutButtonController.Fill(GetScout(), GetScoutLocation());
        FillAuctionInfo();
        ConfigureButtons();
        FillAllItemsCollected();
        FillOptionalParts();

        transition.Show();
        StartListeningEvents();
    }

    /// <summary>Updates the parts that only some types of panels have.</summary>
    void FillOptionalParts()
    {
        scavengeHuntView?.Fill(selectedPinData.id);
        goalsView?.Fill(selectedPinData.id);
        requirementsView?.Fill(selectedPinData.id);
    }

    /// <summary>Selects one of the pin's auctions. The map remembers it, so that the panel shows it again when the player returns from another page.</summary>
    protected void SelectAuction(SettingsAuctionData? auction)
    {
        selectedAuction = auction;
        GameData.MapPins.SetSelectedPin(selectedPin, auction?.id);
        if (auction is not null)
            GameData.Gameplay.selectedAuction = auction;
    }

    /// <summary>Updates the panel whenever the player's money or other data changes while the panel is open.</summary>
    void StartListeningEvents()
    {
        StopListeningEvents();
        listeners
            .Add<OnUpdateScout>(_ => RefreshInfo())
            .Add<OnWalletUpdated>(_ => ConfigureButtons())
            .Add<OnPlayerDataChanged>(_ =>
            {
                if (!IsAuctionStarting)
                    UpdateFromPlayerData();
            });
    }

    /// <summary>Updates the panel after the player's data has changed, for example because the player has collected a reward on the notice board.</summary>
    protected virtual void UpdateFromPlayerData()
    {
        RefreshInfo();
        FillOptionalParts();
    }

    void StopListeningEvents() => listeners.RemoveAll();

    protected override void OnDestroyed() => StopListeningEvents();

    /// <summary>Returns the search that the scout offers for the items of this map pin. Most pins have none.</summary>
    protected virtual ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.NONE, "");

    protected virtual string GetScoutLocation() => "";

    /// <summary>Returns the auction that the panel shows first.</summary>
    protected virtual SettingsAuctionData? GetDefaultAuction() => selectedPinData.GetAuctionByOrder(1).Auction?.auction;

    /// <summary>Returns the title of the panel. By default, it contains the level of the items, which rises with the player's level.</summary>
    protected virtual string GetPinTitle()
    {
        var itemLevel = selectedAuction?.GetActivePoolLevel(GameData.PlayerStatus.level).Level ?? 1;
        return GetText(StorageTitleKey, Math.Max(1, itemLevel));
    }

    /// <summary>Shows the title, the number of storage units, and how much money the player should bring.</summary>
    protected void FillAuctionInfo()
    {
        pinTitle.Content = GetPinTitle();
        if (selectedAuction is null)
            return;

        ShowSuggestedMoney(selectedAuction);

        // a price quiz needs no money
        var isPriceQuiz = selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE;
        investmentGroup.SetActive(!isPriceQuiz);
        unitsCount?.Content = GetText(isPriceQuiz ? "PreAuction_UnitsGTP" : "PreAuction_Units", selectedAuction.unitAmount);
    }

    /// <summary>Shows how much money the player should bring. The amount is red if the player has less.</summary>
    void ShowSuggestedMoney(SettingsAuctionData auction)
    {
        var suggestedMoney = Currencies.CreateCost(CurrencyType.SC, auction.GetSuggestPrice(GameData.PlayerStatus.level));
        investmentValue.Content = PlayerWalletData.GetCostsText([suggestedMoney], useSpaceFix: true, payer: GameData.Wallet);
        var hasSuggestedMoney = GameData.Wallet.CheckCost(suggestedMoney);
        tooExpensiveIcon.SetActive(!hasSuggestedMoney);
    }

    // --- items that can be won

    /// <summary>Shows how many of the items that can be won here the player has discovered.</summary>
    protected virtual void FillAllItemsCollected()
    {
        if (allItemsCollectedBar is null || selectedAuction is null)
            return;

        // updates availableItems and discoveredItems
        UpdateAvailableAndDiscoveredItems(selectedAuction);
        var text = GetText(ItemsDiscoveredKey, discoveredItems.Count, availableItems.Count);
        ShowDiscoveredItems(discoveredItems.Count, availableItems.Count, text);
    }

    /// <summary>Updates the lists of the items that can be won in an auction, and of those among them that the player has discovered.</summary>
    /// <param name="category">Restricts the lists to the items of one category. Null for all items.</param>
    protected void UpdateAvailableAndDiscoveredItems(SettingsAuctionData auction, string? category = null)
    {
        availableItems = GetAvailableItems(auction);
        if (category is not null)
            availableItems.RemoveAll(item => item.Definition.category != category);
        discoveredItems = availableItems.FindAll(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId));
    }

    protected void ShowDiscoveredItems(int discoveredCount, int totalCount, string text)
    {
        if (allItemsCollectedBar is null)
            return;

        // the bar begins at 0 and moves to its value
        var discoveredFraction = totalCount == 0 ? 0 : (float)discoveredCount / totalCount;
        allItemsCollectedBar.ResetBar();
        allItemsCollectedBar.SetTargetFillValue(discoveredFraction);
        allItemsCollectedBar.SetText(text);
    }

    /// <summary>Shows on a bar how many of the available items the player has discovered.</summary>
    protected void FillDiscoveredItems(FillBar bar)
    {
        bar.SetText(GetText("total_discovered_items", discoveredItems.Count, availableItems.Count));
        bar.SetTargetFillValue(availableItems.Count == 0 ? 0 : (float)discoveredItems.Count / availableItems.Count, force: true);
    }

    /// <summary>Returns all items that can be won in an auction, at the player level that <see cref="useMaxLevelForAvailableItems"/> chooses.</summary>
    protected List<RuntimeItemData> GetAvailableItems(SettingsAuctionData auction)
    {
        var level = useMaxLevelForAvailableItems ? GameData.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel() : GameData.PlayerStatus.level;
        var itemIds = auction.GetAvailableAuctionItems(level).Keys;
        return [.. itemIds.Select(CreateDisplayItem)];
    }

    /// <summary>Creates an undamaged item that is only displayed, but not stored.</summary>
    public static RuntimeItemData CreateDisplayItem(string itemConfigId) =>
        GameData.Items.CreateRuntimeItem(itemConfigId, itemConfigId, default);

    // --- entry buttons

    /// <summary>Shows a button for each way in which the player can enter the auction now, with its price.</summary>
    protected virtual void ConfigureButtons()
    {
        // the buttons must keep their prices after the player has paid
        if (IsAuctionStarting)
            return;

        FillCooldown();
        HideEntryButtons();
        if (selectedAuction is null)
            return;

        var entryNumber = GetNextEntryNumber();
        GameData.Gameplay.currentEntranceCosts = selectedAuction.GetCostForCurrentNumEntries(entryNumber);

        var isPlayable = selectedAuction.IsPlayable();
        var hasAlreadyPaid = AuctionRequests.HasUnusedPaidEntry(auctionData);
        if (hasAlreadyPaid)
            ShowCostButton(enterAuctionButtons[0], NoCost, isPlayable);
        else
            ShowPaidEntryButtons(selectedAuction, isPlayable, isFirstEntry: entryNumber == 1);
    }

    /// <summary>Returns the number of the player's next entry, on which the price depends. After the waiting time, the count starts at 1 again.</summary>
    int GetNextEntryNumber() => IsCooldownRunning ? auctionData!.numEntries + 1 : 1;

    /// <summary>Shows the prices of the auction, and a button for an ad. The ad replaces the whole price, or reduces that of the first entry.</summary>
    void ShowPaidEntryButtons(SettingsAuctionData auction, bool isPlayable, bool isFirstEntry)
    {
        var canWatchAdInsteadOfPaying = ShowEntryCosts(isPlayable);
        if (!canWatchAdInsteadOfPaying && isFirstEntry)
            ShowDiscountAdButton(auction, isPlayable);
    }

    void HideEntryButtons()
    {
        enterAuctionButtons.ForEach(static button => button.Object.SetActive(false));
        enterByAdButton?.Object.SetActive(false);
        energyTimerRow.SetActive(false);
    }

    /// <summary>Shows a button for each currency that the auction accepts. Returns whether the player can also watch an ad instead of paying.</summary>
    bool ShowEntryCosts(bool isPlayable)
    {
        var canWatchAd = false;
        var usedButtons = 0;
        foreach (var cost in GameData.Gameplay.currentEntranceCosts?.cost ?? [])
        {
            var isAd = cost.currencyType != EnumType.CURRENCY;
            if (isAd)
            {
                ShowButtonForFreeEntry(cost, isPlayable);
                canWatchAd = true;
            }
            else if (usedButtons < enterAuctionButtons.Count)
            {
                ShowCostButton(enterAuctionButtons[usedButtons], new CostData(cost), isPlayable);
                usedButtons++;
            }
            else
            {
                Log.Error("Not enough buttons for all costs");
                break;
            }
        }

        return canWatchAd;
    }

    /// <summary>Shows a button with which the player watches an ad instead of paying.</summary>
    void ShowButtonForFreeEntry(CostDataWithString adSettings, bool isPlayable)
    {
        // the settings contain the location of the ad in place of a currency
        var adLocation = adSettings.currencySubType ?? "";
        ShowAdButton(NoCost, adLocation, isPlayable, enter: () => PayAndEnter(nameof(CurrencyType.AD_WATCH)));
    }

    /// <summary>Enters the auction.</summary>
    /// <param name="currency">The name of the currency in which the server takes the price, or AD_WATCH if the player has watched an ad instead.</param>
    void PayAndEnter(string currency)
    {
        paymentCurrency = currency;
        EnterAuctionButtonEvent();
    }

    /// <summary>Offers a reduced price for watching an ad, if the auction has one.</summary>
    void ShowDiscountAdButton(SettingsAuctionData auction, bool isPlayable)
    {
        // offers no ad during a tutorial, so that the player sees only one button
        if (GuidedTutorial.HasStagesLeft)
            return;

        // the server gives the discount only in classic auctions
        if (auction.gameplayType != GameplayType.CLASSIC)
            return;

        var reducedEnergy = auction.GetCostEnergy(hasDiscount: true, GameData.EconomySettings);
        if (reducedEnergy is not null)
            ShowAdButton(Currencies.CreateCost(CurrencyType.ENERGY, reducedEnergy.Value), DiscountAdLocation, isPlayable, EnterWithDiscount);
    }

    void EnterWithDiscount()
    {
        paymentCurrency = "";
        EnterAuctionDiscountButtonEvent();
    }

    /// <summary>Shows a button that enters the auction for a price. If the player has too little energy, also shows when there will be enough.</summary>
    void ShowCostButton(CostButtonUI button, CostData cost, bool isPlayable)
    {
        button.Object.SetActive(true);
        button.SetIsFreeButton(isFree: cost.price == 0);
        button.FillCheckCostButton(() => PayAndEnter(cost.currencySubType.ToString()), GetText(EnterAuctionKey), cost);

        if (!isPlayable)
            button.DisableButton(true);
        else if (cost.currencySubType == CurrencyType.ENERGY)
            ShowEnergyCountdown(cost.price);
    }

    /// <summary>Shows the button that plays an ad and then enters the auction. It is disabled while no ad is available.</summary>
    /// <param name="location">The ID of the place in the game for which the ads are counted.</param>
    /// <param name="enter">Called after the ad.</param>
    void ShowAdButton(CostData cost, string location, bool isPlayable, Action enter)
    {
        if (enterByAdButton is null)
            return;

        enterByAdButton.Object.SetActive(true);
        enterByAdButton.FillButton(preConditionCallback: null, onFullAdWatchedCallback: _ => enter(), GetText(EnterAuctionKey), cost, location);

        // while there is no ad, OnStep checks this location again
        var isAdAvailable = IsAdAvailable(location);
        awaitedAdLocation = isAdAvailable ? null : location;
        if (!isPlayable || !isAdAvailable)
            enterByAdButton.DisableButton(true);
    }

    static bool IsAdAvailable(string location) => GameData.AdsState.CanWatchAd(location);

    /// <summary>Enables the button for an ad as soon as its countdown to the next ad has ended.</summary>
    void EnableAdButtonWhenAdIsAvailable()
    {
        if (awaitedAdLocation is null || !IsAdAvailable(awaitedAdLocation))
            return;

        awaitedAdLocation = null;
        ConfigureButtons();
    }

    /// <summary>Shows when the player will have enough energy to enter the auction. Hides the countdown if there is enough already.</summary>
    void ShowEnergyCountdown(int requiredEnergy)
    {
        var wallet = GameData.Wallet;
        var missingEnergy = requiredEnergy - wallet.energy;
        energyTimerRow.SetActive(missingEnergy > 0);
        if (missingEnergy <= 0)
            return;

        // the player receives one energy at a time
        var nextEnergyTime = wallet.nextWinEnergy ?? ServerTime;
        var lastEnergyTime = nextEnergyTime.AddSeconds((missingEnergy - 1) * GameData.EconomySettings.secondsToWinEnergy);
        energyTimer.SetTimer(lastEnergyTime, ConfigureButtons);
    }

    /// <summary>Shows how long the auction's waiting time lasts. Until then, the player can enter only a limited number of times.</summary>
    void FillCooldown()
    {
        if (IsCooldownRunning)
        {
            ShowCooldown(end: auctionData!.endDateTime);
            return;
        }

        painelCooldown.SetActive(false);
        soldOutText.SetActive(false);
        painelButtons.SetActive(true);
    }

    void ShowCooldown(DateTime end)
    {
        // if the pin disappears before the waiting time ends, there is nothing to wait for
        var canWait = !IsPinClosingBefore(end);
        var hasEntryLeft = HasEntryLeft();
        painelCooldown.SetActive(canWait);
        soldOutText.SetActive(!canWait && !hasEntryLeft);
        painelButtons.SetActive(hasEntryLeft);

        // while there are entries left, the end of the waiting time only resets their price
        cooldownText.Content = GetText(hasEntryLeft ? "cooldown_auction_prices" : "cooldown_auction");
        cooldownTimer.SetTimer(end, RefreshInfo);
    }

    /// <summary>Returns whether the player can enter the auction once more before the waiting time ends.</summary>
    bool HasEntryLeft()
    {
        var hasUsedAllEntries = auctionData!.numEntries >= selectedAuction!.GetLargestNumEntries();

        // the last entry is still left if the player has paid for it, but the auction hasn't begun yet
        return !hasUsedAllEntries || AuctionRequests.HasUnusedPaidEntry(auctionData);
    }

    /// <summary>True if the player has entered the auction, and its waiting time hasn't ended yet.</summary>
    bool IsCooldownRunning => auctionData?.endDateTime > ServerTime;

    /// <summary>Returns whether the map pin disappears before this time or at it.</summary>
    bool IsPinClosingBefore(DateTime time)
    {
        var hasTimer = selectedPinData.TryGetTimer(selectedPin.gameplayPinSaveData, out var timer);
        return hasTimer && timer.pinTimerType == PinTimerType.ENDS_IN && timer.dateTime <= time;
    }

    protected virtual void EnterAuctionButtonEvent() => EnterSelectedAuction(hasDiscount: false);

    protected void EnterAuctionDiscountButtonEvent() => EnterSelectedAuction(hasDiscount: true);

    protected void EnterSelectedAuction(bool hasDiscount)
    {
        if (selectedAuction is not null)
            Send(new OnAuctionEnterButtonPressed(selectedAuction.id, selectedAuction, hasDiscount, paymentCurrency, CloseWithDelay));
    }

    // --- updates while the panel is open

    /// <summary>Updates whether the scout is searching at this map pin. Closes the panel if the pin has disappeared together with the scout.</summary>
    protected void SetScoutState()
    {
        var wasScoutSearching = isScout;
        isScout = selectedPin.IsScoutPin();

        // some pins are only on the map while the scout is searching there
        var hasScoutLeft = wasScoutSearching && !isScout;
        if (hasScoutLeft && !GameData.MapPins.CanShow(selectedPin))
            Close();
    }

    protected virtual void RefreshInfo()
    {
        FillAuctionInfo();
        ConfigureButtons();
        FillAllItemsCollected();
        SetScoutState();
    }

    /// <summary>Closes the panel after the map pin's offer has ended. Waits a little longer if the player is busy with a popup or an ad.</summary>
    protected void CloseAfterGracePeriod(DateTime end) => StartRoutine(nameof(CloseAfterGracePeriod), CloseAfter(end));

    IEnumerator CloseAfter(DateTime end)
    {
        yield return new WaitWhile(() => ExpiryGracePeriod.IsStillAvailable(end));
        Close();
    }

    /// <summary>Closes the panel and returns to the map.</summary>
    public virtual void Close() => Send(new TriggerChangePage(MapPageNames.Map));

    /// <summary>Closes the panel after the loading screen has covered it. Does nothing if another page is open by then.</summary>
    protected void CloseWithDelay()
    {
        WaitAndClose().Forget();

        async Task WaitAndClose()
        {
            await Wait.Milliseconds(CloseDelayMilliseconds);
            if (GameData.Pages.currentPage == MapPageNames.AuctionInfo)
                Close();
        }
    }

    /// <summary>Hides the panel, stops updating its content, moves the camera away from the map pin, and shows the other pins again.</summary>
    public virtual void OnClose()
    {
        StopListeningEvents();

        // no longer waits for the end of the pin's offer
        StopRoutine(nameof(CloseAfterGracePeriod));

        selectedPin.EndSelection();
        HelperCore.ReturnToMainCamera();
        ShowOtherPins();
        transition.Hide();
    }

    /// <summary>Shows all map pins again. Only the selected pin was visible while the panel was open.</summary>
    void ShowOtherPins() => showScaleGameplayPins.ShowAllScaleGameplayPins();
}
