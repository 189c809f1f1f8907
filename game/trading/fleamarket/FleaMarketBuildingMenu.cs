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
    public GroupTransition previewTransition = null!, slotsTransition = null!, closedTransition = null!;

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

    static RuntimeFleaMarketData runtimeFleaMarket => GameData.Get<RuntimeFleaMarketScriptable>().Data;

    protected override void OnCreated() => listeners.Add<TriggerItemInfoRequest>(request =>
    {
        if (request.runtimeItemData is { } item)
            itemInfoView.FillView(item);
    });

    /// <summary>
    /// After a trade, changes of the player's data are delayed until the stall's owner has answered. Applies them now, in case the player leaves the page
    /// before the answer.
    /// </summary>
    protected override void OnDestroyed()
    {
        listeners.RemoveAll();
        Send(new TriggerCheckAndUpdate());
    }

    public override async Task Load()
    {
        GameData.PreloadState.LoadBuildingDependencies(BuildingType.FLEAMARKET);
        await LoadFleaMarket();
        var characters = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data;
        var models = (runtimeFleaMarket.playerFleaMarketData?.slots ?? []).Where(static slot => slot.IsOpen)
            .SelectMany(slot => (string[])[FleaMarketStall.GetGoodsModelName(slot.offer![0]),
                $"character_{characters.GetCharcterType(slot.slotNumber - 1)}".ToLowerInvariant(), $"flea_tent_{slot.slotNumber}"])
            .Concat(FleaMarketVisitors.VisitorModelNames).ToArray();

        // builds the models on another thread, so that the game doesn't stutter
        await BackgroundWork.Run(() => ModelLibrary.Shared.BuildMeshes(models.Select(static model => (model, ""))));
    }

    async Task LoadFleaMarket()
    {
        if (await runtimeFleaMarket.GetFleaMarketInfo(GetBuildingId(BuildingType.FLEAMARKET) ?? ""))
            GameData.PreloadState.SetSuccessfulLoad(EndpointType.GetFleaMarketFair);
    }

    public override void FillMenu()
    {
        base.FillMenu();
        State = FleaMarketState.NONE;
        UpdateNotifications();
        RefreshState(true);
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

    public void RefreshState(bool startRefresh)
    {
        if (runtimeFleaMarket.playerFleaMarketData is not { } market)
            return;

        ShowStalls(market);
        timerToRefreshOffers.SetTimer(market.nextResetAt, OnTimesUpToResetOffers);
        SetState(runtimeFleaMarket.FleaMarketIsClosed ? FleaMarketState.CLOSED
            : startRefresh || State == FleaMarketState.CLOSED ? FleaMarketState.PREVIEW_SLOTS
            : State);
    }

    void ShowStalls(FleaMarketData market)
    {
        var characters = GameData.Get<SettingsFleaMarketCharactersScriptable>().Data;
        var path = BuildingDatabase.GetBuildingPathByBuildingType(BuildingType.FLEAMARKET)!.Data;
        for (var index = 0; index < room.stalls.Length; index++)
        {
            var slot = market.slots.Find(slot => slot.slotNumber == index + 1);
            room.stalls[index].ShowStall(slot is not null, characters.GetCharcterType(index), slot is { IsOpen: true } ? slot.offer![0] : null);
            stallLabels[index].ShowOfferOrLock(slot, index == market.slots.Count ? path.GetRequiredBuildingLevel(index + 1, BenefitType.TENTS) : 0);
        }
    }

    public void SetState(FleaMarketState state)
    {
        if (State == state)
            return;

        State = state;
        previewTransition.DoTween(state == FleaMarketState.PREVIEW_SLOTS);
        slotsTransition.DoTween(state == FleaMarketState.SLOTS);
        closedTransition.DoTween(state == FleaMarketState.CLOSED);
        room.SetMarketClosed(state == FleaMarketState.CLOSED);
        if (state != FleaMarketState.SLOTS)
        {
            inventory.Close();
            slotView.balloon.DoTween(false);
            room.camera.LookAtStallOrMarket(null);
        }

        if (state == FleaMarketState.CLOSED)
            ShowNewOffersButtons();
    }

    void ShowNewOffersButtons()
    {
        var call = StringTables.Get(TextTables.FleaMarket, "new_offers");
        resetOffersButton.FillCheckCostButton(() => ResetOffers().Forget(), call,
            Currencies.CreateCost(CurrencyType.HC, runtimeFleaMarket.settingsFleaMarketData.dailyOffersResetHC));
        resetOffersButton.Object.SetActive(runtimeFleaMarket.CanResetOffers);
        adOfferButton.FillAdButton(end =>
        {
            if (end.isWatchedUntilEnd)
                AdResetOffers(RESET_OFFERS_AD_LOCATION).Forget();
        }, RESET_OFFERS_AD_LOCATION, call);
    }

    /// <summary>Selects a stall and moves the camera to it.</summary>
    public void SetSelectedFleaMarket(FleaMarketSlotData slot)
    {
        SelectedFleaMarketSlotData = slot;
        var stall = room.stalls[slot.slotNumber - 1];
        room.camera.LookAtStallOrMarket(stall);
        slotView.Fill(this, slot, stall, GameData.Get<SettingsFleaMarketCharactersScriptable>().Data.GetCharcterType(slot.slotNumber - 1));
        Array.ForEach(arrows, static arrow => arrow.SetActive(runtimeFleaMarket.GetOpenSlots().Count > 1));
        HelperCore.TriggerAudio("flea_steps");
        SetState(FleaMarketState.SLOTS);
    }

    public void RestoreSelection(int slotNumber)
    {
        if (runtimeFleaMarket.GetOpenSlots().Find(slot => slot.slotNumber == slotNumber) is { } slot)
            SetSelectedFleaMarket(slot);
    }

    public int GetPageSlot(FleaMarketSlotData slot) => runtimeFleaMarket.GetOpenSlots().IndexOf(slot);

    /// <summary>Selects the next stall with an open offer, or the previous one if <paramref name="direction"/> is negative.</summary>
    public void SelectNextStall(int direction)
    {
        if (State != FleaMarketState.SLOTS || tryRewardOfferView.IsOpen || SelectedFleaMarketSlotData is not { } current)
            return;

        var open = runtimeFleaMarket.GetOpenSlots();
        var next = direction > 0
            ? open.Find(slot => slot.slotNumber > current.slotNumber) ?? open[0]
            : open.FindLast(slot => slot.slotNumber < current.slotNumber) ?? open[^1];
        if (next != current)
            SetSelectedFleaMarket(next);
    }

    void UpdateNotifications()
    {
        var seen = GameData.Get<RuntimeOneTimeNotificationsScriptable>().Data.fleaMarketOffers;
        seen.Clear();
        seen.AddRange(runtimeFleaMarket.playerFleaMarketData?.slots.Select(static slot => slot.offerId) ?? []);
    }

    /// <summary>
    /// Loads the new offers after the countdown has ended. If a stall's owner is just answering an offer, first waits until this answer has ended.
    /// </summary>
    public void OnTimesUpToResetOffers() => LoadNewOffers().Forget();

    async Task LoadNewOffers()
    {
        while (tryRewardOfferView.IsOpen)
            await Wait.Seconds(1);
        await LoadFleaMarket();
        if (IsDestroyed)
            return;

        UpdateNotifications();
        RefreshState(true);
    }

    // --- requests

    public Task<WebResult<ResponseBargainFleaMarket>> AttemptBargain(string offerId, FleaMarketBagainOfferData[] bargain) =>
        runtimeFleaMarket.PostAttemptBargain(offerId, bargain);

    public Task DiscardOffer(string offerId) => RefreshAfterRequest(runtimeFleaMarket.PostDiscardOffer(offerId));

    public async Task PurchaseExtraBargain(string offerId) => await runtimeFleaMarket.PostPurchaseExtraBargain(offerId);

    public Task ResetOffers() => RefreshAfterRequest(runtimeFleaMarket.PostResetOffers());

    public Task AdResetOffers(string adControlId) => RefreshAfterRequest(runtimeFleaMarket.PostAdResetOffers(adControlId));

    async Task RefreshAfterRequest(Task<WebResult<ResponseFleaMarket>> request)
    {
        await request;
        if (IsDestroyed)
            return;

        UpdateNotifications();
        RefreshState(false);
    }

    public enum FleaMarketState
    {
        NONE = -1,

        /// <summary>The page shows the whole lane with all stalls.</summary>
        PREVIEW_SLOTS = 0,

        /// <summary>The page shows one stall, where the player offers a trade to the stall's owner.</summary>
        SLOTS = 1,

        /// <summary>No stall has an offer left.</summary>
        CLOSED = 2,
    }
}
