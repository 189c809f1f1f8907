using static Vantor.FleaMarket.FleaMarketBuildingMenu;

namespace Vantor.FleaMarket;

/// <summary>
/// The trading controls of one stall. The face and the speech balloon of the seller, and the scales, show what the seller thinks of the player's offer.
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
    public WorldPositionFollower offerLabelFollower = null!, speechBalloonFollower = null!;
    public Text speechText = null!, attemptsText = null!;

    /// <summary>The speech balloon of the seller.</summary>
    public GroupTransition speechBalloon = null!;

    /// <summary>The label beside the scales that shows what the seller offers.</summary>
    public GroupTransition offerLabel = null!;

    /// <summary>The slot for the item that the player offers.</summary>
    public GroupTransition itemInputTransition = null!;

    /// <summary>Backgrounds of the inputs. The input of the requested currency has a highlighted background.</summary>
    public Dictionary<CurrencyType, BoxGraphic> inputBackgrounds = [];

    FleaMarketStall stall = null!;
    readonly SingleTaskRunner requests = new();
    readonly Listeners enabledListeners = new();

    public FleaMarketBuildingMenu fleaMarketBuildingMenu { get; private set; } = null!;

    public FleaMarketSlotData fleaMarketSlotData { get; private set; } = new();

    public CharacterType characterType { get; private set; }

    /// <summary>The kind of item that the seller offers; null for money or material. Stays the same when the player has got the item.</summary>
    public string? OfferedItemId { get; private set; }

    static RuntimeFleaMarketData Market => GameData.FleaMarket;

    static CostData ExtraAttemptPrice => Market.settingsFleaMarketData.purchasedLastBargain!.price;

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
        offerLabelFollower.target = stall.weighingScales.SellerPan;
        speechBalloonFollower.target = stall.SpeechBalloonPoint;
        FillExtraAttemptButtons();

        ShowOfferWhenCameraArrives();
        RestartBargaining();
    }

    /// <summary>
    /// Shows the speech balloon, the label of the seller's offer and the slot for the player's item when the camera has nearly reached the stall. Before, they
    /// would cover other stalls.
    /// </summary>
    void ShowOfferWhenCameraArrives()
    {
        foreach (var element in (GroupTransition[])[speechBalloon, offerLabel, itemInputTransition])
        {
            var growing = element.Object.Get<ScaleTransition>()!;
            element.SetState(false);
            growing.enterDelay = FleaMarketCamera.SecondsUntilNearStall;
            element.Show();

            // only this first appearance waits for the camera, not that of the seller's next words
            growing.enterDelay = 0;
        }
    }

    /// <summary>Sets the texts, the price and the actions of the two buttons that buy another attempt to bargain.</summary>
    void FillExtraAttemptButtons()
    {
        var text = StringTables.Get(TextTables.FleaMarket, TRY_AGAIN);
        extraBargainCostButton.FillCheckCostButton(() => OnTryAgainOffer().Forget(), text, ExtraAttemptPrice);
        extraBargainAdButton.FillAdButton(TryAgainAfterAd, AD_LOCATION_EXTRA_BARGAIN, text);
    }

    /// <summary>Lets the player change an offer that the seller has refused. What the player offered is still on the scales.</summary>
    public void ContinueBargaining()
    {
        // a tap that was meant to end the seller's answer must not send the same offer again
        const float tapBlockSeconds = 0.5f;
        UpdateOfferLimits();
        TapShield.CoverArea(bargainButton.Rect.WorldBounds, tapBlockSeconds);
    }

    /// <summary>Shows the seller's offer anew, and clears what the player was going to give for it.</summary>
    public void RestartBargaining() => Refresh(startRefresh: true);

    /// <summary>Shows the seller's opinion after the player has changed the amounts or the item to give.</summary>
    void ShowReactionToPlayerOffer() => Refresh(startRefresh: false);

    /// <summary>Updates everything that depends on what the player offers. Does nothing if the seller's offer is over.</summary>
    /// <param name="startRefresh">True to show the seller's offer anew, and to clear what the player was going to give for it.</param>
    public void Refresh(bool startRefresh)
    {
        if (!fleaMarketSlotData.IsOpen)
            return;

        if (startRefresh)
        {
            ShowSellerGoods(fleaMarketSlotData.SellerGoods);
            RefreshBargainInputs();
        }

        ShowBargainButtons();
        ShowAttemptsLeft();
        HighlightRequestedInput();
        RefreshDialog();
    }

    void ShowSellerGoods(FleaMarketBagainOfferData goods)
    {
        offerView.Fill(goods);
        OfferedItemId = goods.bargainType == EnumType.ITEM ? goods.bargainSubType : null;
        offerDetailsButton.SetActive(OfferedItemId is not null);
    }

    /// <summary>Shows the button that offers the chosen things to the seller. Without attempts left, shows the button that buys another one instead.</summary>
    void ShowBargainButtons()
    {
        var mustBuyAttempt = fleaMarketSlotData.avaliableExtraAttempt;
        bargainButton.Object.SetActive(!mustBuyAttempt);
        bargainButton.button.IsInteractable = fleaMarketOffersInputController.bargainOffers.Count > 0;

        var isPaidWithAd = ExtraAttemptPrice.currencySubType == CurrencyType.AD_WATCH;
        extraBargainCostButton.Object.SetActive(mustBuyAttempt && !isPaidWithAd);
        extraBargainAdButton.Object.SetActive(mustBuyAttempt && isPaidWithAd && extraBargainAdButton.IsAdActive());
    }

    /// <summary>Shows how often the player can still bargain at this stall.</summary>
    void ShowAttemptsLeft()
    {
        var normalAttempts = Market.settingsFleaMarketData.bargainAcceptance.Length;
        var normalAttemptsLeft = Math.Max(0, normalAttempts - fleaMarketSlotData.attempts);

        // the player can buy a single additional attempt, after all normal ones
        var hasBoughtAttempt = fleaMarketSlotData.extraAttempt;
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

    /// <summary>Updates the face and the speech balloon of the seller, and the weighing scales, to match the player's current offer.</summary>
    void RefreshDialog()
    {
        var playerOffer = fleaMarketOffersInputController.bargainOffers;
        var sellerOpinion = Market.GetAttempBargainState(fleaMarketSlotData, playerOffer, GameData.Items, GameData.Inventory);
        ShowSellerOpinion(sellerOpinion);

        var hasPlayerOffer = sellerOpinion != BargainState.NONE;
        stall.weighingScales.SetBalance(hasPlayerOffer ? CompareWithSellerOffer(playerOffer) : 0);
        stall.weighingScales.ShowPlayerGoods(GetGoodsModelNames(playerOffer));
    }

    void ShowSellerOpinion(BargainState sellerOpinion)
    {
        var (mood, textKey) = sellerOpinion switch
        {
            BargainState.NONE => (ExpressionType.NEUTRAL, LOOKING_FOR_DIALOG),
            BargainState.SUCCESS => (ExpressionType.HAPPY, ACCEPT_PROPOSAL_DIALOG),
            BargainState.CONSIDERING => (ExpressionType.THOUGHTFUL, CONSIDERING_PROPOSAL_DIALOG),
            BargainState.FAILED => (ExpressionType.THOUGHTFUL, BAD_PROPOSAL_DIALOG),
            _ => throw new ArgumentException($"{sellerOpinion} is not valid!"),
        };
        stall.ShowSellerMood(mood);
        ShowSellerText(textKey);
    }

    /// <summary>Returns the models for the player's offer: one for each part or, if the player offers only one material, one for each piece of it.</summary>
    string[] GetGoodsModelNames(List<FleaMarketBagainOfferData> playerOffer)
    {
        // more pieces wouldn't fit on the scales
        const int maxPieces = 6;
        if (playerOffer is [{ bargainType: EnumType.MATERIAL } material])
            return [.. Enumerable.Repeat(GetGoodsModelName(material), Math.Min(material.amount, maxPieces))];
        return [.. playerOffer.Select(GetGoodsModelName)];
    }

    /// <summary>Returns the model for a part of the player's offer.</summary>
    string GetGoodsModelName(FleaMarketBagainOfferData entry)
    {
        if (entry.bargainType != EnumType.ITEM)
            return FleaMarketStall.GetGoodsModelName(entry);

        // the entry contains the id of the player's own item, but the model's name is the id of a kind of item
        var itemKindId = itemOfferInput.OfferedItem.itemConfigId;
        var entryForItemKind = new FleaMarketBagainOfferData { bargainType = EnumType.ITEM, bargainSubType = itemKindId };
        return FleaMarketStall.GetGoodsModelName(entryForItemKind);
    }

    /// <summary>Shows a text in the speech balloon of the seller. The wording depends on which character owns the stall.</summary>
    public void ShowSellerText(string key) =>
        speechText.Localize(new(TextTables.FleaMarket, $"{key}_{characterType}".ToLowerInvariant()), GetRequestItemString());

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
        var offeredItemId = fleaMarketSlotData.SellerGoods.bargainSubType;
        Send(new TriggerItemInfoRequest(GameData.Items.CreateRuntimeItem(playerItemId: "", offeredItemId, acquired: default)));
    }

    /// <summary>Offers the chosen amounts and the item to the seller, if the player has space for the seller's goods.</summary>
    public async Task OnBargain()
    {
        var playerOffer = fleaMarketOffersInputController.bargainOffers;
        if (playerOffer.Count == 0)
            return;

        // what the player gives away makes space for the seller's goods
        var givenItems = GetTotalAmount(playerOffer, EnumType.ITEM);
        var givenMaterials = GetTotalAmount(playerOffer, EnumType.MATERIAL);
        var (itemsFit, materialsFit) = HasSpaceToOffers(givenItems, givenMaterials);

        if (!itemsFit)
            Send(new TriggerOpenPopup(InventoryFullPopup.PageName));
        else if (!materialsFit)
            Send(new TriggerOpenPopup(MaterialStorageFullPopup.PageName));
        else
            await requests.RunUnlessBusy(() => SendOffer(playerOffer));
    }

    /// <summary>Offers the player's goods to the seller, and plays the seller's answer.</summary>
    async Task SendOffer(List<FleaMarketBagainOfferData> playerOffer)
    {
        var sentOffer = playerOffer.Select(static entry => entry.Copy()).ToArray();
        var result = await fleaMarketBuildingMenu.AttemptBargain(fleaMarketSlotData.offerId, sentOffer);
        if (!result.TryGetResponse(out var response))
            return;

        Send(new OnFleaMarketCompleteOffer(sentOffer, response.bargainResult));
        if (IsDestroyed)
            return;

        var sellerAnswer = fleaMarketBuildingMenu.tryRewardOfferView;
        await sellerAnswer.Fill(this, stall, response.bargainResult);
    }

    static int GetTotalAmount(IEnumerable<FleaMarketBagainOfferData> entries, EnumType type) =>
        entries.Where(entry => entry.bargainType == type).Sum(static entry => entry.amount);

    /// <summary>Checks whether the player has space for the seller's goods, after giving away some items and materials.</summary>
    /// <returns>Whether the offered items fit in the inventory, and whether the offered materials fit in the storage for materials.</returns>
    public (bool Items, bool Materials) HasSpaceToOffers(int givenItems, int givenMaterials)
    {
        var receivedItems = GetTotalAmount(fleaMarketSlotData.offer!, EnumType.ITEM);
        var receivedMaterials = GetTotalAmount(fleaMarketSlotData.offer!, EnumType.MATERIAL);
        var itemSpaces = GameData.Inventory.GetEmptySpaces() + givenItems;
        var materialSpaces = GameData.Wallet.GetAmountEmptySpaceMaterials() + givenMaterials;

        // an overfull storage has a negative number of spaces. This doesn't matter if the player receives nothing for it
        var itemsFit = receivedItems == 0 || receivedItems <= itemSpaces;
        var materialsFit = receivedMaterials == 0 || receivedMaterials <= materialSpaces;
        return (itemsFit, materialsFit);
    }

    /// <summary>Discards the seller's offer, and returns to the view of all stalls.</summary>
    public async Task OnDiscardOffer()
    {
        await fleaMarketBuildingMenu.DiscardOffer(fleaMarketSlotData.offerId);
        if (IsDestroyed)
            return;

        // if this was the last offer, the page already shows that the market is closed
        if (fleaMarketBuildingMenu.State != FleaMarketState.CLOSED)
            fleaMarketBuildingMenu.SetState(FleaMarketState.PREVIEW_SLOTS);
    }

    /// <summary>Buys another attempt to bargain.</summary>
    public async Task OnTryAgainOffer()
    {
        await fleaMarketBuildingMenu.PurchaseExtraBargain(fleaMarketSlotData.offerId);
        if (!IsDestroyed)
            ContinueBargaining();
    }

    void TryAgainAfterAd(OnShowAdEnd ad)
    {
        if (ad.isWatchedUntilEnd)
            OnTryAgainOffer().Forget();
    }

    public bool HasAnotherChance() => fleaMarketSlotData.avaliableExtraAttempt;
}
