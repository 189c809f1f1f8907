namespace Vantor.FleaMarket;

/// <summary>
/// The trading controls of one stall. The face and the speech bubble of the seller, and the scales, show what the seller thinks of the player's offer.
/// </summary>
public partial class FleaMarketSlot : Component
{
    const string LOOKING_FOR_DIALOG = "looking_for_dialog", ACCEPT_PROPOSAL_DIALOG = "accept_proposal_dialog", BAD_PROPOSAL_DIALOG = "bad_proposal_dialog",
        CONSIDERING_PROPOSAL_DIALOG = "considering_proposal_dialog", ITEM_LOCALIZATION = "item",
        TRY_AGAIN = "try_again", AD_LOCATION_EXTRA_BARGAIN = "FleaMarket~ExtraBargain";

    const float MinFairRatio = 0.7f, MaxFairRatio = 1.4f;

    /// <summary>Name of the popup that asks for confirmation before the player discards the offer of a seller.</summary>
    public const string DiscardOfferPopupName = "IN_FLEA_MARKET_DISCARD";

    public FleaMarketOffersInputController fleaMarketOffersInputController = null!;
    public ItemOfferInput itemOfferInput = null!;
    public ButtonUI bargainButton = null!, discardButton = null!;
    public CostButtonUI extraBargainCostButton = null!;
    public AdButton extraBargainAdButton = null!;
    public OfferItemView offerView = null!;

    /// <summary>The button that opens the details of the item that the seller offers.</summary>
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

    static RuntimeFleaMarketData Market => GameData.FleaMarket;

    protected override void OnEnabled() => enabledListeners.Add<OnWalletUpdated>(_ => UpdateOfferLimits());

    protected override void OnDisabled() => enabledListeners.RemoveAll();

    /// <summary>Updates how much the player can offer. Does nothing while the seller answers an offer.</summary>
    void UpdateOfferLimits()
    {
        if (fleaMarketSlotData.IsOpen && !fleaMarketBuildingMenu.tryRewardOfferView.IsOpen)
            fleaMarketOffersInputController.UpdateLimits();
    }

    /// <summary>Shows the offer of a stall that the player has selected.</summary>
    public void Fill(FleaMarketBuildingMenu menu, FleaMarketSlotData slot, FleaMarketStall stall, CharacterType character)
    {
        fleaMarketBuildingMenu = menu;
        fleaMarketSlotData = slot;
        this.stall = stall;
        characterType = character;
        offerFollower.target = stall.weighingScales.SellerPan;
        balloonFollower.target = stall.SpeechBubblePoint;

        var tryAgainText = StringTables.Get(TextTables.FleaMarket, TRY_AGAIN);
        var extraAttemptPrice = Market.settingsFleaMarketData.purchasedLastBargain!.price;
        extraBargainCostButton.FillCheckCostButton(() => OnTryAgainOffer().Forget(), tryAgainText, extraAttemptPrice);
        extraBargainAdButton.FillAdButton(TryAgainAfterAd, AD_LOCATION_EXTRA_BARGAIN, tryAgainText);

        balloon.Show();
        RestartBargaining();
    }

    /// <summary>Shows the seller's offer anew, and clears what the player was going to give for it.</summary>
    public void RestartBargaining() => Refresh(startRefresh: true);

    /// <summary>Shows the seller's opinion after the player has changed the amounts or the item to give.</summary>
    void ShowReactionToPlayerOffer() => Refresh(startRefresh: false);

    /// <param name="startRefresh">True to show the seller's offer anew, and to clear what the player was going to give for it.</param>
    public void Refresh(bool startRefresh)
    {
        if (!fleaMarketSlotData.IsOpen)
            return;

        if (startRefresh)
        {
            var offer = fleaMarketSlotData.offer![0];
            offerView.Fill(offer);
            offerDetailsButton.SetActive(offer.bargainType == EnumType.ITEM);
            RefreshBargainInputs();
        }

        ShowAttempts();
        HighlightRequestedInput();
        RefreshDialog();
    }

    /// <summary>Shows how many attempts the player has left, with the button for the next one. After the last attempt, the player can buy another.</summary>
    void ShowAttempts()
    {
        var canBuyAttempt = fleaMarketSlotData.avaliableExtraAttempt;
        var hasBoughtAttempt = fleaMarketSlotData.extraAttempt;
        bargainButton.Object.SetActive(!canBuyAttempt);
        bargainButton.button.IsInteractable = fleaMarketOffersInputController.bargainOffers.Count > 0;

        // the additional attempt costs a currency or an ad, and has a separate button for each
        var settings = Market.settingsFleaMarketData;
        var isPaidWithAd = settings.purchasedLastBargain!.price.currencySubType == CurrencyType.AD_WATCH;
        extraBargainCostButton.Object.SetActive(canBuyAttempt && !isPaidWithAd);
        extraBargainAdButton.Object.SetActive(canBuyAttempt && isPaidWithAd && extraBargainAdButton.IsAdActive());

        var normalAttemptsLeft = Math.Max(0, settings.bargainAcceptance.Length - fleaMarketSlotData.attempts);
        var attemptsLeft = hasBoughtAttempt ? 1 : normalAttemptsLeft;
        attemptsText.Localize(new(TextTables.FleaMarket, "attempts_left"), attemptsLeft);
    }

    /// <summary>Highlights the input for the currency, material or item that the seller asks for.</summary>
    void HighlightRequestedInput()
    {
        foreach (var (currency, background) in inputBackgrounds)
        {
            var isRequested = currency == fleaMarketSlotData.request;

            // the slot for an item has a separate frame
            if (currency == CurrencyType.ITEM)
                background.Object.SetActive(isRequested);
            else
                background.Style = isRequested ? requestedStyle : normalStyle;
        }
    }

    /// <summary>Clears the player's offer.</summary>
    public void RefreshBargainInputs()
    {
        fleaMarketOffersInputController.ResetAll();
        fleaMarketOffersInputController.InitializeMaxAndMinValues();
    }

    /// <summary>Updates the face and the speech bubble of the seller, and the weighing scales, to match the player's current offer.</summary>
    void RefreshDialog()
    {
        var playerOffer = fleaMarketOffersInputController.bargainOffers;
        var opinion = Market.GetAttempBargainState(fleaMarketSlotData, playerOffer, GameData.Items, GameData.Inventory);
        var (mood, textKey) = opinion switch
        {
            BargainState.NONE => (ExpressionType.NEUTRAL, LOOKING_FOR_DIALOG),
            BargainState.SUCCESS => (ExpressionType.HAPPY, ACCEPT_PROPOSAL_DIALOG),
            BargainState.CONSIDERING => (ExpressionType.THOUGHTFUL, CONSIDERING_PROPOSAL_DIALOG),
            BargainState.FAILED => (ExpressionType.ANGRY, BAD_PROPOSAL_DIALOG),
            _ => throw new ArgumentException($"{opinion} is not valid!"),
        };
        stall.ShowSellerMood(mood);
        ShowSellerText(textKey);

        var hasPlayerOffer = opinion != BargainState.NONE;
        stall.weighingScales.SetBalance(hasPlayerOffer ? CompareWithSellerOffer(playerOffer) : 0);
        stall.weighingScales.ShowPlayerGoods([.. playerOffer.Select(GetGoodsModelName)]);
    }

    /// <summary>Returns the model for a part of the player's offer.</summary>
    string GetGoodsModelName(FleaMarketBagainOfferData entry)
    {
        if (entry.bargainType != EnumType.ITEM)
            return FleaMarketStall.GetGoodsModelName(entry);

        // the player's offer contains the id of a single item, but the model belongs to a kind of item
        var item = itemOfferInput.GetValue()[0];
        return FleaMarketStall.GetGoodsModelName(new() { bargainType = EnumType.ITEM, bargainSubType = item.itemConfigId });
    }

    /// <summary>Shows a text in the speech bubble of the seller. The wording depends on which character owns the stall.</summary>
    public void ShowSellerText(string key) =>
        balloonText.Localize(new(TextTables.FleaMarket, $"{key}_{characterType}".ToLowerInvariant()), GetRequestItemString());

    /// <summary>Returns the word or the icon for what the seller asks for.</summary>
    string GetRequestItemString() => fleaMarketSlotData.request == CurrencyType.ITEM
        ? $"<b>{StringTables.Get(TextTables.FleaMarket, ITEM_LOCALIZATION)}</b>"
        : HelperConvertAndFormat.GetTextIcon(fleaMarketSlotData.request);

    /// <summary>Returns whether an item of the player is worth about as much as the goods that the seller offers.</summary>
    public bool IsFairPrice(RuntimeItemData item)
    {
        var offeredItem = new FleaMarketBagainOfferData { bargainType = EnumType.ITEM, bargainSubType = item.playerItemId, amount = 1 };
        return CompareWithSellerOffer([offeredItem]) is >= MinFairRatio and <= MaxFairRatio;
    }

    /// <summary>Returns the value of what the player gives, divided by the value of the seller's offer.</summary>
    float CompareWithSellerOffer(IEnumerable<FleaMarketBagainOfferData> playerOffer)
    {
        var playerOfferValue = GetValue(playerOffer, isPlayerOffer: true);
        return playerOfferValue / GetValue(fleaMarketSlotData.offer ?? [], isPlayerOffer: false);

        float GetValue(IEnumerable<FleaMarketBagainOfferData> entries, bool isPlayerOffer) =>
            Market.CalculateBargainValue(fleaMarketSlotData, entries, GameData.Items, GameData.Inventory, isPlayerOffer);
    }

    // --- actions of the player

    /// <summary>Shows the details of the item that the seller offers.</summary>
    void ShowOfferDetails()
    {
        var offeredItemId = fleaMarketSlotData.offer![0].bargainSubType;
        Send(new TriggerItemInfoRequest(GameData.Items.CreateRuntimeItem(playerItemId: "", offeredItemId, acquired: default)));
    }

    /// <summary>Offers the chosen amounts and the item to the seller, if the player has space for the seller's goods.</summary>
    public async Task OnBargain()
    {
        var playerOffer = fleaMarketOffersInputController.bargainOffers;
        if (playerOffer.Count == 0)
            return;

        // what the player gives away makes space for the seller's goods
        var givenItems = GetAmount(playerOffer, EnumType.ITEM);
        var givenMaterials = GetAmount(playerOffer, EnumType.MATERIAL);
        var (itemsFit, materialsFit) = HasSpaceToOffers(givenItems, givenMaterials);

        if (!itemsFit)
            Send(new TriggerOpenPopup(InventoryFullPopup.PageName));
        else if (!materialsFit)
            Send(new TriggerOpenPopup(MaterialStorageFullPopup.PageName));
        else
            await requests.RunUnlessBusy(() => SendOffer(playerOffer));
    }

    async Task SendOffer(List<FleaMarketBagainOfferData> playerOffer)
    {
        var bargain = playerOffer.Select(static entry => entry.Copy()).ToArray();
        var result = await fleaMarketBuildingMenu.AttemptBargain(fleaMarketSlotData.offerId, bargain);
        if (!result.TryGetResponse(out var response))
            return;

        Send(new OnFleaMarketCompleteOffer(bargain, response.bargainResult));
        if (!IsDestroyed)
            await fleaMarketBuildingMenu.tryRewardOfferView.Fill(this, stall, response.bargainResult, response.rewards ?? []);
    }

    static int GetAmount(IEnumerable<FleaMarketBagainOfferData> entries, EnumType type) =>
        entries.Where(entry => entry.bargainType == type).Sum(static entry => entry.amount);

    /// <summary>
    /// Checks whether the player has space for the goods that the seller offers, after giving away the given numbers of items and materials.
    /// </summary>
    /// <returns>Whether the offered items fit in the inventory, and whether the offered materials fit in the storage for materials.</returns>
    public (bool Items, bool Materials) HasSpaceToOffers(int givenItems, int givenMaterials)
    {
        var receivedItems = GetAmount(fleaMarketSlotData.offer!, EnumType.ITEM);
        var itemsFit = receivedItems == 0 || givenItems + GameData.Inventory.GetEmptySpaces() >= receivedItems;

        var receivedMaterials = GetAmount(fleaMarketSlotData.offer!, EnumType.MATERIAL);
        var materialsFit = receivedMaterials == 0 || givenMaterials + GameData.Wallet.GetAmountEmptySpaceMaterials() >= receivedMaterials;

        return (itemsFit, materialsFit);
    }

    /// <summary>Discards the seller's offer, and returns to the view of all stalls.</summary>
    public async Task OnDiscardOffer()
    {
        await fleaMarketBuildingMenu.DiscardOffer(fleaMarketSlotData.offerId);
        if (IsDestroyed)
            return;

        // if this was the last offer, the page already shows that the market is closed
        if (fleaMarketBuildingMenu.State != FleaMarketBuildingMenu.FleaMarketState.CLOSED)
            fleaMarketBuildingMenu.SetState(FleaMarketBuildingMenu.FleaMarketState.PREVIEW_SLOTS);
    }

    /// <summary>Buys another attempt to bargain.</summary>
    public async Task OnTryAgainOffer()
    {
        await fleaMarketBuildingMenu.PurchaseExtraBargain(fleaMarketSlotData.offerId);
        if (!IsDestroyed)
            RestartBargaining();
    }

    void TryAgainAfterAd(OnShowAdEnd ad)
    {
        if (ad.isWatchedUntilEnd)
            OnTryAgainOffer().Forget();
    }

    public bool HasAnotherChance() => fleaMarketSlotData.avaliableExtraAttempt;
}
