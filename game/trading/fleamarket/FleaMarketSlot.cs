namespace Vantor.FleaMarket;

/// <summary>
/// The trading controls of one stall. The face and the speech bubble of the stall's owner, and the scales, show what the owner thinks of the player's offer.
/// </summary>
public partial class FleaMarketSlot : Component
{
    const string LOOKING_FOR_DIALOG = "looking_for_dialog", ACCEPT_PROPOSAL_DIALOG = "accept_proposal_dialog", BAD_PROPOSAL_DIALOG = "bad_proposal_dialog",
        CONSIDERING_PROPOSAL_DIALOG = "considering_proposal_dialog", ITEM_LOCALIZATION = "item",
        TRY_AGAIN = "try_again", AD_LOCATION_EXTRA_BARGAIN = "FleaMarket~ExtraBargain";

    const float MinFairRatio = 0.7f, MaxFairRatio = 1.4f;

    /// <summary>Name of the popup that asks for confirmation before the player discards the offer of a stall's owner.</summary>
    public const string DiscardOfferPopupName = "IN_FLEA_MARKET_DISCARD";

    public FleaMarketOffersInputController fleaMarketOffersInputController = null!;
    public ItemOfferInput itemOfferInput = null!;
    public ButtonUI bargainButton = null!, discardButton = null!;
    public CostButtonUI extraBargainCostButton = null!;
    public AdButton extraBargainAdButton = null!;
    public OfferItemView offerView = null!;

    /// <summary>The button that opens the details of the item that the stall's owner offers.</summary>
    public SceneObject offerDetailsButton = null!;
    public WorldPositionFollower offerFollower = null!, balloonFollower = null!;
    public Text balloonText = null!, attemptsText = null!;
    public GroupTransition balloon = null!;

    /// <summary>Backgrounds of the inputs. The input of the requested currency has a highlighted background.</summary>
    public Dictionary<CurrencyType, BoxGraphic> inputBackgrounds = [];

    FleaMarketStall stall = null!;
    readonly SingleTaskRunner requests = new();
    readonly Listeners enabledListeners = new();

    public FleaMarketBuildingMenu fleaMarketBuildingMenu { get; private set; } = null!;

    public FleaMarketSlotData fleaMarketSlotData { get; private set; } = new();

    public CharacterType characterType { get; private set; }

    static RuntimeFleaMarketData Market => GameData.Get<RuntimeFleaMarketScriptable>().Data;

    /// <summary>Each time the player's wallet changes while this view is open, updates how much the player can offer.</summary>
    protected override void OnEnabled() => enabledListeners.Add<OnWalletUpdated>(_ =>
    {
        if (fleaMarketSlotData.IsOpen && !fleaMarketBuildingMenu.tryRewardOfferView.IsOpen)
            fleaMarketOffersInputController.UpdateLimits();
    });

    protected override void OnDisabled() => enabledListeners.RemoveAll();

    public void Fill(FleaMarketBuildingMenu menu, FleaMarketSlotData slot, FleaMarketStall stall, CharacterType character)
    {
        fleaMarketBuildingMenu = menu;
        fleaMarketSlotData = slot;
        this.stall = stall;
        characterType = character;
        offerFollower.target = stall.weighingScales.StallOwnerPan;
        balloonFollower.target = stall.SpeechBubblePoint;
        var extraAttempt = Market.settingsFleaMarketData.purchasedLastBargain!;
        extraBargainCostButton.FillCheckCostButton(() => OnTryAgainOffer().Forget(), StringTables.Get(TextTables.FleaMarket, TRY_AGAIN), extraAttempt.price);
        extraBargainAdButton.FillAdButton(end =>
        {
            if (end.isWatchedUntilEnd)
                OnTryAgainOffer().Forget();
        }, AD_LOCATION_EXTRA_BARGAIN, StringTables.Get(TextTables.FleaMarket, TRY_AGAIN));
        balloon.DoTween(true);
        Refresh(true);
    }

    public void Refresh(bool startRefresh)
    {
        if (!fleaMarketSlotData.IsOpen)
            return;

        if (startRefresh)
        {
            offerView.Fill(fleaMarketSlotData.offer![0]);
            offerDetailsButton.SetActive(fleaMarketSlotData.offer[0].bargainType == EnumType.ITEM);
            RefreshBargainInputs();
        }

        var canBuy = fleaMarketSlotData.avaliableExtraAttempt;
        var price = Market.settingsFleaMarketData.purchasedLastBargain!.price;
        bargainButton.Object.SetActive(!canBuy);
        bargainButton.button.IsInteractable = fleaMarketOffersInputController.bargainOffers.Count > 0;
        extraBargainCostButton.Object.SetActive(canBuy && price.currencySubType != CurrencyType.AD_WATCH);
        extraBargainAdButton.Object.SetActive(canBuy && price.currencySubType == CurrencyType.AD_WATCH && extraBargainAdButton.IsAdActive());
        var attemptsLeft = fleaMarketSlotData.extraAttempt ? 1
            : Math.Max(0, Market.settingsFleaMarketData.bargainAcceptance.Length - fleaMarketSlotData.attempts);
        attemptsText.Localize(new(TextTables.FleaMarket, "attempts_left"), attemptsLeft);
        foreach (var (currency, background) in inputBackgrounds)
            if (currency == CurrencyType.ITEM)
                background.Object.SetActive(currency == fleaMarketSlotData.request);
            else
                background.Style = currency == fleaMarketSlotData.request ? requestedStyle : normalStyle;
        RefreshDialog();
    }

    public void RefreshBargainInputs()
    {
        fleaMarketOffersInputController.ResetAll();
        fleaMarketOffersInputController.InitializeMaxAndMinValues();
    }

    /// <summary>Updates the face and the speech bubble of the stall's owner, and the weighing scales, to match the player's current offer.</summary>
    void RefreshDialog()
    {
        var bargain = fleaMarketOffersInputController.bargainOffers;
        var (opinion, mood, key) = Market.GetAttempBargainState(fleaMarketSlotData, bargain, GameData.Items, GameData.Inventory) switch
        {
            BargainState.NONE => (BargainState.NONE, ExpressionType.NEUTRAL, LOOKING_FOR_DIALOG),
            BargainState.SUCCESS => (BargainState.SUCCESS, ExpressionType.HAPPY, ACCEPT_PROPOSAL_DIALOG),
            BargainState.CONSIDERING => (BargainState.CONSIDERING, ExpressionType.THOUGHTFUL, CONSIDERING_PROPOSAL_DIALOG),
            BargainState.FAILED => (BargainState.FAILED, ExpressionType.ANGRY, BAD_PROPOSAL_DIALOG),
            var state => throw new ArgumentException($"{state} is not valid!"),
        };
        stall.ShowOwnerMood(mood);
        ShowOwnerText(key);
        var price = Market.CalculateBargainValue(fleaMarketSlotData, fleaMarketSlotData.offer!, GameData.Items,
            GameData.Inventory, isPlayerOffer: false);
        stall.weighingScales.SetBalance(opinion == BargainState.NONE ? 0
            : Market.CalculateBargainValue(fleaMarketSlotData, bargain, GameData.Items, GameData.Inventory, isPlayerOffer: true) / price);
        stall.weighingScales.ShowPlayerGoods([.. bargain.Select(entry => FleaMarketStall.GetGoodsModelName(
            entry.bargainType == EnumType.ITEM ? new() { bargainType = EnumType.ITEM, bargainSubType = itemOfferInput.GetValue()[0].itemConfigId } : entry))]);
    }

    /// <summary>Shows a text in the speech bubble of the stall's owner. The wording depends on which character owns the stall.</summary>
    public void ShowOwnerText(string key) =>
        balloonText.Localize(new(TextTables.FleaMarket, $"{key}_{characterType}".ToLowerInvariant()), GetRequestItemString());

    string GetRequestItemString() => fleaMarketSlotData.request == CurrencyType.ITEM
        ? $"<b>{StringTables.Get(TextTables.FleaMarket, ITEM_LOCALIZATION)}</b>"
        : HelperConvertAndFormat.GetTextIcon(fleaMarketSlotData.request);

    /// <summary>Returns whether an item of the player is worth about as much as the goods that the stall's owner offers.</summary>
    public bool IsFairPrice(RuntimeItemData item)
    {
        var offeredItem = new FleaMarketBagainOfferData { bargainType = EnumType.ITEM, bargainSubType = item.playerItemId, amount = 1 };
        var itemValue = Market.CalculateBargainValue(fleaMarketSlotData, [offeredItem], GameData.Items, GameData.Inventory, isPlayerOffer: true);
        return itemValue / Market.CalculateBargainValue(fleaMarketSlotData, fleaMarketSlotData.offer ?? [], GameData.Items,
            GameData.Inventory, isPlayerOffer: false)
            is >= MinFairRatio and <= MaxFairRatio;
    }

    // --- actions of the player

    void ShowOfferDetails() => Send(new TriggerItemInfoRequest(GameData.Items.CreateRuntimeItem("", fleaMarketSlotData.offer![0].bargainSubType, default)));

    public async Task OnBargain()
    {
        if (fleaMarketOffersInputController.bargainOffers is not { Count: > 0 } offers)
            return;

        var (itemsFit, materialsFit) = HasSpaceToOffers(GetAmount(offers, EnumType.ITEM), GetAmount(offers, EnumType.MATERIAL));
        if (!itemsFit || !materialsFit)
        {
            Send(new TriggerOpenPopup(itemsFit ? MaterialStorageFullPopup.PageName : InventoryFullPopup.PageName));
            return;
        }

        await requests.RunUnlessBusy(async () =>
        {
            var bargain = offers.Select(static entry => entry.Copy()).ToArray();
            var result = await fleaMarketBuildingMenu.AttemptBargain(fleaMarketSlotData.offerId, bargain);
            if (!result.TryGetResponse(out var answer))
                return;

            Send(new OnFleaMarketCompleteOffer(bargain, answer.bargainResult));
            if (!IsDestroyed)
                await fleaMarketBuildingMenu.tryRewardOfferView.Fill(this, stall, answer.bargainResult, answer.rewards ?? []);
        });
    }

    static int GetAmount(IEnumerable<FleaMarketBagainOfferData> entries, EnumType type) =>
        entries.Where(entry => entry.bargainType == type).Sum(static entry => entry.amount);

    /// <summary>
    /// Checks whether the player has space for the goods that the stall's owner offers, after giving away the given numbers of items and materials.
    /// </summary>
    public (bool Items, bool Materials) HasSpaceToOffers(int givenItems, int givenMaterials)
    {
        var receivedItems = GetAmount(fleaMarketSlotData.offer!, EnumType.ITEM);
        var receivedMaterials = GetAmount(fleaMarketSlotData.offer!, EnumType.MATERIAL);
        return (receivedItems == 0 || givenItems + GameData.Inventory.GetEmptySpaces() >= receivedItems,
            receivedMaterials == 0 || givenMaterials + GameData.Wallet.GetAmountEmptySpaceMaterials() >= receivedMaterials);
    }

    public async Task OnDiscardOffer()
    {
        await fleaMarketBuildingMenu.DiscardOffer(fleaMarketSlotData.offerId);
        if (!IsDestroyed)
            fleaMarketBuildingMenu.SetState(fleaMarketBuildingMenu.State == FleaMarketBuildingMenu.FleaMarketState.CLOSED
                ? FleaMarketBuildingMenu.FleaMarketState.CLOSED
                : FleaMarketBuildingMenu.FleaMarketState.PREVIEW_SLOTS);
    }

    public async Task OnTryAgainOffer()
    {
        await fleaMarketBuildingMenu.PurchaseExtraBargain(fleaMarketSlotData.offerId);
        if (!IsDestroyed)
            Refresh(true);
    }

    public bool HasAnotherChance() => fleaMarketSlotData.avaliableExtraAttempt;
}
