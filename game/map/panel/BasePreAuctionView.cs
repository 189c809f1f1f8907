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
    protected bool isScout;

    static DateTime ServerTime => GameTimeController.GetServerCurrentTime();

    protected static string GetText(string key, params ReadOnlySpan<object?> arguments) =>
        TextFormat.FillPlaceholders(StringTables.Get(TextTables.Auction, key), arguments);

    /// <summary>The player's stored data about the selected auction, or null if the player has never entered it.</summary>
    protected AuctionData? auctionData => selectedAuction is null ? null : GameData.Player.playerGameplayData.GetAuctionData(selectedAuction.id);

    public virtual void Initialize(GameplayInfoPopup popup) => gameplayInfoPopup = popup;

    public virtual void Fill()
    {
        isScout = false;
        selectedPin = GameData.MapPins.selectedPin!;
        selectedPinData = selectedPin.gameplayPinData;
        selectedPin.SetCameraPin();
        SelectAuction(GetDefaultAuction());
        gameplayInfoPopup.scoutButtonController.Fill(GetScout(), GetScoutLocation());
        FillAuctionInfo();
        ConfigureButtons();
        FillAllItemsCollected();
        SetScoutState();
        UpdateParts();
        transition.DoTween(true);
        StartListeningEvents();
    }

    void UpdateParts()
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
        listeners.Add<OnUpdateScout>(_ => RefreshInfo()).Add<OnWalletUpdated>(_ => ConfigureButtons()).Add<OnPlayerDataChanged>(_ =>
        {
            if (!GameData.Gameplay.hasEntered)
                UpdateFromPlayerData();
        });
    }

    /// <summary>Updates the panel after the player's data has changed, for example because the player has collected a reward on the notice board.</summary>
    protected virtual void UpdateFromPlayerData()
    {
        RefreshInfo();
        UpdateParts();
    }

    void StopListeningEvents() => listeners.RemoveAll();

    protected override void OnDestroyed() => StopListeningEvents();

    /// <summary>Returns the search that the scout offers for the items of this map pin. Most pins have none.</summary>
    protected virtual ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.NONE, "");

    protected virtual string GetScoutLocation() => "";

    protected virtual SettingsAuctionData? GetDefaultAuction() => selectedPinData.GetAuctionByOrder(1).Auction?.auction;

    protected virtual string GetPinTitle() =>
        GetText(StorageTitleKey, Math.Max(1, selectedAuction?.GetActivePoolLevel(GameData.PlayerStatus.level).Level ?? 1));

    protected void FillAuctionInfo()
    {
        pinTitle.Content = GetPinTitle();
        if (selectedAuction is null)
            return;

        var isPriceQuiz = selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE;
        investmentGroup.SetActive(!isPriceQuiz);
        var investment = Currencies.CreateCost(CurrencyType.SC, selectedAuction.GetSuggestPrice(GameData.PlayerStatus.level));
        investmentValue.Content = PlayerWalletData.GetCostsText([investment], useSpaceFix: true, GameData.Wallet);
        tooExpensiveIcon.SetActive(!GameData.Wallet.CheckCost(investment));
        unitsCount?.Content = GetText(isPriceQuiz ? "PreAuction_UnitsGTP" : "PreAuction_Units", selectedAuction.unitAmount);
    }

    // --- items that can be won

    protected virtual void FillAllItemsCollected()
    {
        if (allItemsCollectedBar is null || selectedAuction is null)
            return;

        availableItems = GetAvailableItems(selectedAuction);
        discoveredItems = availableItems.FindAll(static item => GameData.Catalog.HasDiscoveredItem(item.itemConfigId));
        ShowDiscoveredItems(discoveredItems.Count, availableItems.Count, GetText(ItemsDiscoveredKey, discoveredItems.Count, availableItems.Count));
    }

    protected void ShowDiscoveredItems(int discoveredCount, int totalCount, string text)
    {
        if (allItemsCollectedBar is not { } bar)
            return;

        bar.ResetBar();
        bar.SetTargetFillValue(totalCount == 0 ? 0 : (float)discoveredCount / totalCount);
        bar.SetText(text);
    }

    /// <summary>Shows on a bar how many of the available items the player has discovered.</summary>
    protected void FillDiscoveredItems(FillBar bar)
    {
        bar.SetText(GetText("total_discovered_items", discoveredItems.Count, availableItems.Count));
        bar.SetTargetFillValue(availableItems.Count == 0 ? 0 : (float)discoveredItems.Count / availableItems.Count, force: true);
    }

    protected List<RuntimeItemData> GetAvailableItems(SettingsAuctionData auction)
    {
        var level = useMaxLevelForAvailableItems ? GameData.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel() : GameData.PlayerStatus.level;
        return [.. auction.GetAvailableAuctionItems(level).Keys.Select(CreateDisplayItem)];
    }

    /// <summary>Creates an undamaged item that is only displayed, but not stored.</summary>
    public static RuntimeItemData CreateDisplayItem(string itemConfigId) =>
        GameData.Items.CreateRuntimeItem(itemConfigId, itemConfigId, default);

    // --- entry buttons

    protected virtual void ConfigureButtons()
    {
        // doesn't change the buttons after the player has paid, so that they keep their price until the auction starts
        if (GameData.Gameplay.hasEntered)
            return;

        FillCooldown();
        enterAuctionButtons.ForEach(static button => button.Object.SetActive(false));
        enterByAdButton?.Object.SetActive(false);
        energyTimerRow.SetActive(false);
        if (selectedAuction is not { } auction)
            return;

        var isPlayable = auction.IsPlayable();
        var entry = auctionData is { } entryData && entryData.endDateTime > ServerTime ? entryData.numEntries + 1 : 1;
        GameData.Gameplay.currentEntranceCosts = auction.GetCostForCurrentNumEntries(entry);
        if (AuctionRequests.HasUnusedPaidEntry(auctionData))
        {
            ShowCostButton(enterAuctionButtons[0], Currencies.CreateCost(CurrencyType.ENERGY, 0), isPlayable);
            return;
        }

        var usesAd = false;
        var nextButton = 0;
        foreach (var cost in GameData.Gameplay.currentEntranceCosts?.cost ?? [])
            if (cost.currencyType != EnumType.CURRENCY)
            {
                usesAd = true;
                ShowAdButton(Currencies.CreateCost(CurrencyType.ENERGY, 0), cost.currencySubType ?? "", isPlayable, () =>
                {
                    paymentCurrency = nameof(EnumIcons.AD_WATCH);
                    EnterAuctionButtonEvent();
                });
            }
            else if (nextButton == enterAuctionButtons.Count)
            {
                Log.Error("Not enough buttons for all costs");
                break;
            }
            else
                ShowCostButton(enterAuctionButtons[nextButton++], new CostData(cost), isPlayable);

        // doesn't offer an ad for a reduced price during a tutorial, so that the player sees only one button
        if (!usesAd && !GuidedTutorial.HasStagesLeft && entry == 1 && auction.gameplayType == GameplayType.CLASSIC
            && auction.GetCostEnergy(hasDiscount: true, GameData.EconomySettings) is { } energy)
            ShowAdButton(Currencies.CreateCost(CurrencyType.ENERGY, energy), DiscountAdLocation, isPlayable, () =>
            {
                paymentCurrency = "";
                EnterAuctionDiscountButtonEvent();
            });
    }

    void ShowCostButton(CostButtonUI button, CostData cost, bool isPlayable)
    {
        button.Object.SetActive(true);
        button.SetIsFreeButton(cost.price == 0);
        button.FillCheckCostButton(() =>
        {
            paymentCurrency = cost.currencySubType.ToString();
            EnterAuctionButtonEvent();
        }, GetText(EnterAuctionKey), cost);
        if (!isPlayable)
            button.DisableButton(true);
        else if (cost.currencySubType == CurrencyType.ENERGY)
            ShowEnergyCountdown(cost.price);
    }

    void ShowAdButton(CostData cost, string location, bool isPlayable, Action enter)
    {
        if (enterByAdButton is not { } button)
            return;

        button.Object.SetActive(true);
        button.FillButton(null, _ => enter(), GetText(EnterAuctionKey), cost, location);
        awaitedAdLocation = IsAdAvailable(location) ? null : location;
        if (!isPlayable || awaitedAdLocation is not null)
            button.DisableButton(true);
    }

    static bool IsAdAvailable(string location) => GameData.AdsState.CanWatchAd(location);

    /// <summary>Enables the button for an ad as soon as its countdown to the next ad has ended.</summary>
    void EnableAdButtonWithNextAd()
    {
        if (awaitedAdLocation is null || !IsAdAvailable(awaitedAdLocation))
            return;
        awaitedAdLocation = null;
        ConfigureButtons();
    }

    void ShowEnergyCountdown(int requiredEnergy)
    {
        var wallet = GameData.Wallet;
        var missing = requiredEnergy - wallet.energy;
        energyTimerRow.SetActive(missing > 0);
        if (missing > 0)
            energyTimer.SetTimer((wallet.nextWinEnergy ?? ServerTime)
                .AddSeconds((missing - 1) * GameData.EconomySettings.secondsToWinEnergy), ConfigureButtons);
    }

    void FillCooldown()
    {
        var isRunning = auctionData is { } entryData && entryData.endDateTime > ServerTime;
        var isClosed = isRunning && auctionData!.numEntries >= selectedAuction!.GetLargestNumEntries() && !AuctionRequests.HasUnusedPaidEntry(auctionData);
        var isLast = isRunning && selectedPinData.TryGetTimer(selectedPin.gameplayPinSaveData, out var timer)
            && timer.pinTimerType == PinTimerType.ENDS_IN && timer.dateTime <= auctionData!.endDateTime;
        painelCooldown.SetActive(isRunning && !isLast);
        soldOutText.SetActive(isClosed && isLast);
        painelButtons.SetActive(!isClosed);
        if (!isRunning)
            return;

        cooldownText.Content = GetText(isClosed ? "cooldown_auction" : "cooldown_auction_prices");
        cooldownTimer.SetTimer(auctionData!.endDateTime, RefreshInfo);
    }

    protected virtual void EnterAuctionButtonEvent() => EnterSelectedAuction(hasDiscount: false);

    protected void EnterAuctionDiscountButtonEvent() => EnterSelectedAuction(hasDiscount: true);

    protected void EnterSelectedAuction(bool hasDiscount)
    {
        if (selectedAuction is { } auction)
            Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount, paymentCurrency, CloseWithDelay));
    }

    // --- updates while the panel is open

    protected void SetScoutState()
    {
        if (selectedPin.IsScoutPin() == isScout)
            return;

        isScout = !isScout;
        if (!GameData.MapPins.CanShow(selectedPin))
            Close();
    }

    protected virtual void RefreshInfo()
    {
        FillAuctionInfo();
        ConfigureButtons();
        FillAllItemsCollected();
        SetScoutState();
    }

    /// <summary>Closes the panel when the map pin's offer has ended. Waits a little longer while the player is busy with a popup or an ad.</summary>
    protected void CloseWhenOfferEnds(DateTime end) => StartRoutine(nameof(CloseWhenOfferEnds), CloseAfter(end));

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
        CloseLater().Forget();

        async Task CloseLater()
        {
            await Wait.Milliseconds(CloseDelayMilliseconds);
            if (GameData.Pages.currentPage == MapPageNames.AuctionInfo)
                Close();
        }
    }

    /// <summary>Hides the panel, stops updating its content, and moves the camera away from the map pin.</summary>
    public virtual void OnClose()
    {
        StopListeningEvents();
        StopRoutine(nameof(CloseWhenOfferEnds));
        selectedPin.EndSelection();
        HelperCore.ReturnToMainCamera();
        showScaleGameplayPins.ShowAllScaleGameplayPins();
        transition.DoTween(false);
    }
}
