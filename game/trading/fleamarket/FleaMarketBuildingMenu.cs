namespace Vantor.FleaMarket;

/// <summary>The flea market's page. It first shows the lane with all stalls, then the stall that the player selects.</summary>
public partial class FleaMarketBuildingMenu : BaseUpgradeBuildingMenu, IRestorableSelection
{
    public const string RESET_OFFERS_AD_LOCATION = "FleaMarket~ResetOffers";

    public FleaMarketRoom room = null!;
    public FleaMarketStallLabel[] stallLabels = [];
    public FleaMarketSlot slotView = null!;
    public TryRewardOfferView tryRewardOfferView = null!;
    public NewInventory inventory = null!;
    public ItemFullView itemInfoView = null!;

    /// <summary>The labels of all stalls, the controls for a single stall, and the buttons for new offers. Only one of them is visible.</summary>
    public GroupTransition allStallsTransition = null!, singleStallTransition = null!, marketClosedTransition = null!;

    /// <summary>Buttons that lead to the previous and the next stall.</summary>
    public SceneObject[] arrows = [];

    /// <summary>The countdown to the next offers.</summary>
    public TimerUI timerToRefreshOffers = null!;
    public CostButtonUI resetOffersButton = null!;
    public AdButton adOfferButton = null!;

    readonly Listeners listeners = new();
    bool isLeaving;

    public FleaMarketState State { get; private set; } = FleaMarketState.NONE;

    /// <summary>The offer of the stall that the camera shows, or of the last stall that it has shown.</summary>
    public FleaMarketSlotData? SelectedFleaMarketSlotData { get; private set; }

    public int? SelectionIndex => State == FleaMarketState.SLOTS ? SelectedFleaMarketSlotData?.slotNumber : null;

    protected override void OnCreated()
    {
        World.GetSingleton<OpenMenuHolder>().Menu = this;
        listeners.Add<TriggerItemInfoRequest>(request =>
        {
            if (request.runtimeItemData is { } item)
                itemInfoView.FillView(item);
        });
    }

    /// <summary>
    /// After a trade, changes of the player's data are delayed until the seller has answered. Applies them now, in case the player leaves the page
    /// before the answer.
    /// </summary>
    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        HelperCore.ApplyDelayedUpdates();
    }

    public override async Task Load()
    {
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.FLEAMARKET);
        await LoadFleaMarket();

        // builds the models on another thread, so that the game doesn't stutter
        var models = GetNeededModels();
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(models));
    }

    /// <summary>Returns the models that the room needs: for each open offer its goods, seller and tent, and the visitors.</summary>
    static List<(string Name, string State)> GetNeededModels()
    {
        var characters = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data;
        var models = new List<(string Name, string State)>();
        foreach (var slot in GameData.FleaMarket.playerFleaMarketData?.slots ?? [])
        {
            if (!slot.IsOpen)
                continue;

            models.Add((FleaMarketStall.GetGoodsModelName(slot.SellerGoods), State: ""));
            models.Add(($"flea_tent_{slot.slotNumber}", State: ""));

            // when the seller changes the posture, other states of the model appear for a moment
            var sellerName = $"character_{characters.GetCharcterType(slot.slotNumber - 1)}".ToLowerInvariant();
            models.Add((sellerName, State: ""));
            models.AddRange(PersonPosture.StatesBetweenPostures.Select(state => (sellerName, state)));
        }

        models.AddRange(FleaMarketVisitors.VisitorModelNames.Select(static name => (name, State: "")));
        return models;
    }

    async Task LoadFleaMarket()
    {
        var playerBuildingId = GetBuildingId(BuildingType.FLEAMARKET) ?? "";
        var isLoaded = await GameData.FleaMarket.GetFleaMarketInfo(playerBuildingId);
        if (isLoaded)
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetFleaMarketFair);
    }

    public override void FillMenu()
    {
        base.FillMenu();
        State = FleaMarketState.NONE;
        MarkOffersAsSeen();
        ReturnToAllStalls();
    }

    /// <summary>If a single stall is open, returns to the view of all stalls; otherwise leaves the flea market.</summary>
    public override void Close()
    {
        if (State != FleaMarketState.SLOTS || isLeaving)
            LeaveBuilding();
        else if (!tryRewardOfferView.IsOpen)
            SetState(FleaMarketState.PREVIEW_SLOTS);
    }

    public override void LeaveBuilding()
    {
        isLeaving = true;
        base.LeaveBuilding();
    }

    // --- display

    /// <summary>Shows the current offers in the view of all stalls, even if the player has selected a single stall.</summary>
    public void ReturnToAllStalls() => RefreshState(startRefresh: true);

    /// <summary>Shows the current offers. A stall that the player has selected stays open.</summary>
    public void UpdateStalls() => RefreshState(startRefresh: false);

    /// <summary>Shows the current offers, or that the market is closed if none is left.</summary>
    /// <param name="startRefresh">True to return to the view of all stalls. Otherwise, a stall that the player has selected stays open.</param>
    public void RefreshState(bool startRefresh)
    {
        if (GameData.FleaMarket.playerFleaMarketData is not { } market)
            return;

        ShowStalls(market);
        timerToRefreshOffers.SetTimer(market.nextResetAt, OnTimesUpToResetOffers);

        var wasClosed = State == FleaMarketState.CLOSED;
        if (GameData.FleaMarket.FleaMarketIsClosed)
            SetState(FleaMarketState.CLOSED);
        else if (startRefresh || wasClosed)
            SetState(FleaMarketState.PREVIEW_SLOTS);
    }

    /// <summary>Shows in the room and on the labels what each stall offers, or that it is locked.</summary>
    void ShowStalls(FleaMarketData market)
    {
        var characters = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data;
        var unlockedStallCount = market.slots.Count;
        for (var index = 0; index < room.stalls.Length; index++)
        {
            var stallNumber = index + 1;
            var slot = market.slots.Find(slot => slot.slotNumber == stallNumber);
            var goods = slot is { IsOpen: true } ? slot.SellerGoods : null;
            room.stalls[index].ShowStall(isUnlocked: slot is not null, characters.GetCharcterType(index), goods);

            // only the first locked stall has a label with the building level that unlocks it
            var isFirstLockedStall = index == unlockedStallCount;
            var shownLevel = isFirstLockedStall ? GetRequiredLevel(stallNumber) : 0;
            stallLabels[index].ShowOfferOrLock(slot, requiredBuildingLevel: shownLevel);
        }
    }

    int GetRequiredLevel(int stallNumber)
    {
        var buildingPath = BuildingDatabase.GetBuildingPathByBuildingType(BuildingType.FLEAMARKET)!.Data;
        return buildingPath.GetRequiredBuildingLevel(stallNumber, BenefitType.TENTS);
    }

    /// <summary>Shows the part of the page that belongs to a state, and hides all others.</summary>
    public void SetState(FleaMarketState state)
    {
        if (State == state)
            return;

        State = state;
        var showsSingleStall = state == FleaMarketState.SLOTS;
        var isMarketClosed = state == FleaMarketState.CLOSED;
        allStallsTransition.DoTween(state == FleaMarketState.PREVIEW_SLOTS);
        singleStallTransition.DoTween(showsSingleStall);
        marketClosedTransition.Hide();
        room.SetMarketClosed(isMarketClosed);

        if (!showsSingleStall)
        {
            ClearSelectedStall();
            inventory.Close();
            slotView.speechBalloon.Hide();
            room.camera.LookAtMarket();
        }

        if (isMarketClosed)
            StartRoutine("offer new sellers", OfferNewSellersWhenMarketIsEmpty());
    }

    /// <summary>Waits until the last seller has left. Then shows that everything is sold, and the buttons with which the player gets new offers.</summary>
    IEnumerator OfferNewSellersWhenMarketIsEmpty()
    {
        while (Array.Exists(room.stalls, static stall => stall.IsSellerVisible))
            yield return null;

        // new offers may have arrived in the meantime
        if (State != FleaMarketState.CLOSED)
            yield break;

        marketClosedTransition.Show();
        FillNewOffersButtons();
    }

    /// <summary>Sets the texts, the price and the actions of the buttons with which the player gets new offers, for gems or by watching an ad.</summary>
    void FillNewOffersButtons()
    {
        var buttonText = StringTables.Get(TextTables.FleaMarket, "new_offers");
        var price = Currencies.CreateCost(CurrencyType.HC, GameData.FleaMarket.settingsFleaMarketData.dailyOffersResetHC);
        resetOffersButton.FillCheckCostButton(() => ResetOffers().Forget(), buttonText, price);
        resetOffersButton.Object.SetActive(GameData.FleaMarket.CanResetOffers);
        adOfferButton.FillAdButton(ResetOffersAfterAd, RESET_OFFERS_AD_LOCATION, buttonText);
    }

    void ResetOffersAfterAd(OnShowAdEnd ad)
    {
        if (ad.isWatchedUntilEnd)
            AdResetOffers(RESET_OFFERS_AD_LOCATION).Forget();
    }

    /// <summary>Selects a stall and moves the camera to it.</summary>
    public void SelectStall(FleaMarketSlotData slot) => SetSelectedFleaMarket(slot);

    /// <summary>Shows the controls for a stall that has an open offer, and moves the camera to the stall.</summary>
    public void SetSelectedFleaMarket(FleaMarketSlotData slot)
    {
        ClearSelectedStall();
        SelectedFleaMarketSlotData = slot;
        var stallIndex = slot.slotNumber - 1;
        var stall = room.stalls[stallIndex];
        var seller = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.GetCharcterType(stallIndex);
        room.camera.LookAtStall(stall);
        slotView.Fill(this, slot, stall, seller);

        var hasOtherOffers = GameData.FleaMarket.GetOpenSlots().Count > 1;
        foreach (var arrow in arrows)
            arrow.SetActive(hasOtherOffers);
        HelperCore.TriggerAudio("flea_steps");
        SetState(FleaMarketState.SLOTS);
    }

    /// <summary>Takes the player's goods off the scales of the stall that the player leaves.</summary>
    void ClearSelectedStall()
    {
        if (SelectedFleaMarketSlotData is { } slot)
            room.stalls[slot.slotNumber - 1].ClearPlayerOffer();
    }

    public void RestoreSelection(int slotNumber)
    {
        var slot = GameData.FleaMarket.GetOpenSlots().Find(slot => slot.slotNumber == slotNumber);
        if (slot is not null)
            SelectStall(slot);
    }

    /// <summary>Returns the index of a stall among those with an open offer, or -1.</summary>
    public int GetPageSlot(FleaMarketSlotData slot) => GameData.FleaMarket.GetOpenSlots().IndexOf(slot);

    /// <summary>
    /// Selects the next stall with an open offer, or the previous one if <paramref name="direction"/> is negative. After the last stall comes the first one.
    /// </summary>
    public void SelectNextStall(int direction)
    {
        if (State != FleaMarketState.SLOTS || tryRewardOfferView.IsOpen)
            return;
        if (SelectedFleaMarketSlotData is not { } current)
            return;

        var openSlots = GameData.FleaMarket.GetOpenSlots();
        var next = direction > 0
            ? openSlots.Find(slot => slot.slotNumber > current.slotNumber) ?? openSlots[0]
            : openSlots.FindLast(slot => slot.slotNumber < current.slotNumber) ?? openSlots[^1];
        if (next != current)
            SelectStall(next);
    }

    /// <summary>Marks the current offers as seen, so that the flea market gets no badge for them in the city.</summary>
    void MarkOffersAsSeen()
    {
        var seenOfferIds = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        seenOfferIds.Clear();
        if (GameData.FleaMarket.playerFleaMarketData is { } market)
            seenOfferIds.AddRange(market.slots.Select(static slot => slot.offerId));
    }

    /// <summary>
    /// Loads the new offers after the countdown has ended. If a seller is just answering an offer, first waits until this answer has ended.
    /// </summary>
    public void OnTimesUpToResetOffers() => LoadNewOffers().Forget();

    async Task LoadNewOffers()
    {
        // waits until the seller has answered the player's offer
        while (tryRewardOfferView.IsOpen)
            await Wait.Seconds(1);

        await LoadFleaMarket();
        if (IsDestroyed)
            return;

        MarkOffersAsSeen();
        ReturnToAllStalls();
    }

    // --- requests

    public Task<WebResult<ResponseBargainFleaMarket>> AttemptBargain(string offerId, FleaMarketBagainOfferData[] bargain) =>
        GameData.FleaMarket.PostAttemptBargain(offerId, bargain);

    public Task DiscardOffer(string offerId) => UpdateStallsAfter(GameData.FleaMarket.PostDiscardOffer(offerId));

    public async Task PurchaseExtraBargain(string offerId) => await GameData.FleaMarket.PostPurchaseExtraBargain(offerId);

    /// <summary>Pays gems for new offers at all stalls.</summary>
    public Task ResetOffers() => UpdateStallsAfter(GameData.FleaMarket.PostResetOffers());

    public Task AdResetOffers(string adControlId) => UpdateStallsAfter(GameData.FleaMarket.PostAdResetOffers(adControlId));

    /// <summary>Waits until a request has changed the offers at the stalls, and then shows them.</summary>
    async Task UpdateStallsAfter(Task<WebResult<ResponseFleaMarket>> request)
    {
        await request;
        if (IsDestroyed)
            return;

        MarkOffersAsSeen();
        UpdateStalls();
    }

    /// <summary>Keeps other pages and toasts from appearing while a seller answers an offer, and until the camera has moved away.</summary>
    sealed class FleaMarketAnswerBlocker : IPopupBlocker
    {
        public bool IsActive => World.Current.GetSingleton<OpenMenuHolder>().Menu is { IsDestroyed: false } menu
            && (menu.tryRewardOfferView.IsOpen || menu.room.camera.IsMoving);
    }

    /// <summary>Holds the flea market's page while it exists, so that the blocker, which is asked in each frame, needn't search for it.</summary>
    sealed class OpenMenuHolder
    {
        public FleaMarketBuildingMenu? Menu;
    }

    public enum FleaMarketState
    {
        NONE = -1,

        /// <summary>The page shows the whole lane with all stalls.</summary>
        PREVIEW_SLOTS = 0,

        /// <summary>The page shows one stall, where the player offers a trade to the seller.</summary>
        SLOTS = 1,

        /// <summary>No stall has an offer left.</summary>
        CLOSED = 2,
    }
}
