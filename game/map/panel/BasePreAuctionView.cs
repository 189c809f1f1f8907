using Vantor.Scout;

namespace Vantor;

/// <summary>What a pin offers: the auction, how much money to bring, what there is to find, and the way in.</summary>
public abstract partial class BasePreAuctionView : Component
{
    const string StorageTitle = "pre_auction_storage_title", ItemsDiscovered = "items_discovered", EnterAuction = "EnterAuction", DiscountLocation = "Energy~Discount";
    const int CloseDelay = 1000;

    public BaseTransition transition = null!;
    public Text pinTitle = null!, investmentValue = null!;
    public SceneObject investmentGroup = null!;
    public Text? unitsCount;
    public FillBar? allItemsCollectedBar;

    /// <summary>Pays with an ad, in part or alone.</summary>
    public AdCostButtonUI? enterByAdButton;

    /// <summary>One for each currency that is taken.</summary>
    public List<CostButtonUI> enterAuctionButtons = [];
    public ShowScaleGameplayPins showScaleGameplayPins = null!;
    public SceneObject painelCooldown = null!, painelButtons = null!;
    public TimerUI cooldownTimer = null!;
    public Text cooldownText = null!;

    /// <summary>Stands in place of the way in where no new units will come.</summary>
    public SceneObject soldOut = null!;

    /// <summary>Says when there will be enough energy.</summary>
    public TimerUI energyTimer = null!;
    public SceneObject energyWait = null!;
    public ComponentPreAuctionScavengeHuntView? scavengeHuntView;
    public ComponentPreAuctionGoalsView? goalsView;
    public ComponentPreAuctionUnlockRequirements? requirementsView;

    readonly Listeners listeners = new();
    SceneObject frame = null!, panel = null!;

    /// <summary>Counts what can turn up at the highest level, not at the player's.</summary>
    protected bool useMaxLevelForAvailableItems;
    protected GameplayInfoPopup gameplayInfoPopup = null!;
    protected BaseGameplayPin selectedPin = null!;
    protected GameplayPinData selectedPinData = null!;
    protected SettingsAuctionData? selectedAuction;
    protected string paymentCurrency = "";
    protected List<RuntimeItemData> availableItems = [], discoveredItems = [];
    protected bool isScout;

    protected static PlayerMapLocalGameplayPinsData Map => Containers.Get<RuntimePlayerMapGameplaysPinsScriptable>().Data;

    protected static PlayerData Player => Containers.Get<RuntimePlayerDataScriptable>().Data;

    protected static RuntimeGameplayData Gameplay => Containers.Get<RuntimeGameplayScriptable>().Data;

    protected static RuntimeCatalogScriptableData Catalog => Containers.Get<RuntimeCatalogScriptable>().Data;

    static DateTime Now => GameTimeController.GetServerCurrentTime();

    protected static string Say(string key, params ReadOnlySpan<object?> arguments) => TextFormat.Fill(StringTables.Get(Texts.Auction, key), arguments);

    /// <summary>How the player has used the auction; none when he was never in it.</summary>
    protected AuctionData? auctionData => selectedAuction is null ? null : Player.playerGameplayData.GetAuctionData(selectedAuction.id);

    public virtual void Initialize(GameplayInfoPopup popup) => gameplayInfoPopup = popup;

    public virtual void Fill()
    {
        isScout = false;
        selectedPin = Map.selectedPin!;
        selectedPinData = selectedPin.gameplayPinData;
        selectedPin.SetCameraPin();
        SelectAuction(GetDefaultAuction());
        gameplayInfoPopup.scoutButtonController.Fill(GetScout(), GetScoutLocation());
        FillAuctionInfo();
        ConfigureButtons();
        FillAllItemsCollected();
        SetScoutState();
        FillParts();
        transition.DoTween(true);
        StartListeningEvents();
    }

    void FillParts()
    {
        scavengeHuntView?.Fill(selectedPinData.id);
        goalsView?.Fill(selectedPinData.id);
        requirementsView?.Fill(selectedPinData.id);
    }

    /// <summary>Whoever looks at something else in between comes back to it.</summary>
    protected void SelectAuction(SettingsAuctionData? auction)
    {
        selectedAuction = auction;
        Map.SetSelectedPin(selectedPin, auction?.id);
        if (auction is not null)
            Gameplay.selectedAuction = auction;
    }

    /// <summary>The player's balances may change while he reads.</summary>
    void StartListeningEvents()
    {
        StopListeningEvents();
        listeners.Add<OnUpdateScout>(_ => RefreshInfo()).Add<OnWalletUpdated>(_ => ConfigureButtons()).Add<OnRecordsChanged>(_ =>
        {
            if (!Gameplay.hasEntered)
                FollowRecords();
        });
    }

    /// <summary>At the notice board, which opens over the panel, he may reach what kept him out.</summary>
    protected virtual void FollowRecords()
    {
        RefreshInfo();
        FillParts();
    }

    void StopListeningEvents() => listeners.RemoveAll();

    protected override void OnDestroyed() => StopListeningEvents();

    /// <summary>The search that can be bought here; most pins have none.</summary>
    protected virtual ScoutItemsBase GetScout() => ScoutFactory.CreateScout(ScoutType.NONE, "");

    protected virtual string GetScoutLocation() => "";

    protected virtual SettingsAuctionData? GetDefaultAuction() => selectedPinData.GetAuctionByOrder(1).Auction?.auction;

    protected virtual string GetPinTitle() => Say(StorageTitle, Math.Max(1, selectedAuction?.GetActivePoolLevel(Player.playerStatus.level).Level ?? 1));

    protected void FillAuctionInfo()
    {
        pinTitle.Content = GetPinTitle();
        if (selectedAuction is null)
            return;
        var isGuessing = selectedAuction.gameplayType == GameplayType.GUESS_THE_PRICE;
        investmentGroup.SetActive(!isGuessing);
        investmentValue.Content = PlayerWalletData.GetCostsText([Currencies.CreateCost(CurrencyType.SC, selectedAuction.GetSuggestPrice(Player.playerStatus.level))], useSpaceFix: true, Player.playerWallet);
        unitsCount?.Content = Say(isGuessing ? "PreAuction_UnitsGTP" : "PreAuction_Units", selectedAuction.unitAmount);
    }

    // --- what there is to find

    protected virtual void FillAllItemsCollected()
    {
        if (allItemsCollectedBar is null || selectedAuction is null)
            return;
        availableItems = GetAvailableItems(selectedAuction);
        discoveredItems = availableItems.FindAll(static item => Catalog.HasDiscoveredItem(item.itemConfigId));
        ShowBar(discoveredItems.Count, availableItems.Count, Say(ItemsDiscovered, discoveredItems.Count, availableItems.Count));
    }

    protected void ShowBar(int count, int all, string text)
    {
        if (allItemsCollectedBar is not { } bar)
            return;
        bar.ResetBar();
        bar.SetTargetFillValue(all == 0 ? 0 : (float)count / all);
        bar.SetText(text);
    }

    protected List<RuntimeItemData> GetAvailableItems(SettingsAuctionData auction)
    {
        var level = useMaxLevelForAvailableItems ? Containers.Get<SettingsPlayerLevelScriptable>().Data.GetMaxLevel() : Player.playerStatus.level;
        return [.. auction.GetAvailableAuctionItems(level).Keys.Select(CreateItem)];
    }

    /// <summary>An undamaged item of a kind, to show what it looks like.</summary>
    public static RuntimeItemData CreateItem(string itemConfigId) => Containers.Get<DatabaseItemsScriptable>().CreateRuntimeItem(itemConfigId, itemConfigId, default);

    // --- the way in

    protected virtual void ConfigureButtons()
    {
        // who goes in has paid, and sees no other price
        if (Gameplay.hasEntered)
            return;
        FillCooldown();
        enterAuctionButtons.ForEach(static button => button.Object.SetActive(false));
        enterByAdButton?.Object.SetActive(false);
        energyWait.SetActive(false);
        if (selectedAuction is not { } auction)
            return;
        var isPlayable = auction.IsPlayable();
        var entry = auctionData is { } use && use.endDateTime > Now ? use.numEntries + 1 : 1;
        Gameplay.currentEntranceCosts = auction.GetCostForCurrentNumEntries(entry);
        if (AuctionRequests.IsPaid(auctionData))
        {
            ShowCostButton(enterAuctionButtons[0], Currencies.CreateCost(CurrencyType.ENERGY, 0), isPlayable);
            return;
        }
        var (usesAd, next) = (false, 0);
        foreach (var cost in Gameplay.currentEntranceCosts?.cost ?? [])
            if (cost.currencyType != EnumType.CURRENCY)
            {
                usesAd = true;
                ShowAdButton(Currencies.CreateCost(CurrencyType.ENERGY, 0), cost.currencySubType ?? "", isPlayable, () =>
                {
                    paymentCurrency = nameof(EnumIcons.AD_WATCH);
                    EnterAuctionButtonEvent();
                });
            }
            else if (next == enterAuctionButtons.Count)
            {
                Log.Error("Not enough buttons for all costs");
                break;
            }
            else
                ShowCostButton(enterAuctionButtons[next++], new CostData(cost), isPlayable);
        // who is led sees a single way in
        if (!usesAd && !LedPart.IsOn && entry == 1 && auction.gameplayType == GameplayType.CLASSIC && auction.GetCostEnergy(hasDiscount: true, Containers.Get<SettingsEconomyConfigScriptable>().Data) is { } energy)
            ShowAdButton(Currencies.CreateCost(CurrencyType.ENERGY, energy), DiscountLocation, isPlayable, () =>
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
        }, Say(EnterAuction), cost);
        if (!isPlayable)
            button.DisableButton(true);
        else if (cost.currencySubType == CurrencyType.ENERGY)
            ShowEnergyWait(cost.price);
    }

    void ShowAdButton(CostData cost, string location, bool isPlayable, Action enter)
    {
        if (enterByAdButton is not { } button)
            return;
        button.Object.SetActive(true);
        button.FillButton(null, _ => enter(), Say(EnterAuction), cost, location);
        if (!isPlayable || !Containers.Get<RuntimeAdsStateScriptable>().Data.IsRewardedAdAvailable(location).isAvailable)
            button.DisableButton(true);
    }

    void ShowEnergyWait(int needed)
    {
        var wallet = Player.playerWallet;
        var missing = needed - wallet.energy;
        energyWait.SetActive(missing > 0);
        if (missing > 0)
            energyTimer.SetTimer((wallet.nextWinEnergy ?? Now).AddSeconds((missing - 1) * Containers.Get<SettingsEconomyConfigScriptable>().Data.secondsToWinEnergy), ConfigureButtons);
    }

    void FillCooldown()
    {
        var isRunning = auctionData is { } use && use.endDateTime > Now;
        var isClosed = isRunning && auctionData!.numEntries >= selectedAuction!.GetLargestNumEntries() && !AuctionRequests.IsPaid(auctionData);
        var isLast = isRunning && selectedPinData.TryGetTimer(selectedPin.gameplayPinSaveData, out var timer) && timer.pinTimerType == PinTimerType.ENDS_IN && timer.dateTime <= auctionData!.endDateTime;
        painelCooldown.SetActive(isRunning && !isLast);
        soldOut.SetActive(isClosed && isLast);
        painelButtons.SetActive(!isClosed);
        if (!isRunning)
            return;
        cooldownText.Content = Say(isClosed ? "cooldown_auction" : "cooldown_auction_prices");
        cooldownTimer.SetTimer(auctionData!.endDateTime, RefreshInfo);
    }

    protected virtual void EnterAuctionButtonEvent() => Enter(hasDiscount: false);

    protected void EnterAuctionDiscountButtonEvent() => Enter(hasDiscount: true);

    protected void Enter(bool hasDiscount)
    {
        if (selectedAuction is { } auction)
            Send(new OnAuctionEnterButtonPressed(auction.id, auction, hasDiscount, paymentCurrency, CloseWithDelay));
    }

    // --- while it is open

    protected void SetScoutState()
    {
        if (selectedPin.IsScoutPin() == isScout)
            return;
        isScout = !isScout;
        if (!Map.CanShow(selectedPin))
            Close();
    }

    protected virtual void RefreshInfo()
    {
        FillAuctionInfo();
        ConfigureButtons();
        FillAllItemsCollected();
        SetScoutState();
    }

    /// <summary>Its time is over. Who is just paying for the way in still has a moment to go there.</summary>
    protected void End(DateTime end) => StartRoutine(nameof(End), CloseAfter(end));

    IEnumerator CloseAfter(DateTime end)
    {
        yield return new WaitWhile(() => Errand.Delays(end));
        Close();
    }

    /// <summary>Back to the map.</summary>
    public virtual void Close() => Send(new TriggerChangePage(MapPages.Map));

    /// <summary>The auction's doors have closed by then; who is elsewhere already stays there.</summary>
    protected void CloseWithDelay()
    {
        CloseLater().Forget();

        async Task CloseLater()
        {
            await Wait.Milliseconds(CloseDelay);
            if (Containers.Get<RuntimePagesScriptable>().Data.currentPage == MapPages.Info)
                Close();
        }
    }

    /// <summary>Tidies up when the page closes.</summary>
    public virtual void OnClose()
    {
        StopListeningEvents();
        StopRoutine(nameof(End));
        selectedPin.LeavePinPreAction();
        Send(new TriggerChangeSecondaryVirtualCamera());
        showScaleGameplayPins.ShowAllScaleGameplayPins();
        transition.DoTween(false);
    }
}
