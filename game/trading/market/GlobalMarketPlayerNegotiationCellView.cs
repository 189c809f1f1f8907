namespace Vantor.UI;

/// <summary>The data of a cell: one of the player's deals, and the methods to call when the player taps the cell or the deal ends.</summary>
public record GlobalMarketPlayerNegotiationCellData(
    GlobalMarketSlotSave globalMarketSlotSave, Action<GlobalMarketSlotSave> callbackOpenNegotiationView,
    Action<GlobalMarketSlotSave> callbackCollectNegotiation, Action callbackUpdateNegotiation);

/// <summary>The label on a crate. It shows one of the player's deals and its status.</summary>
public partial class GlobalMarketPlayerNegotiationCellView : Component
{
    const string CoinsModelName = "flea_coins";

    public GlobalMarketCrate crate = null!;
    public SceneObject newDealButton = null!, dealView = null!, locked = null!, offerIcon = null!, requestIcon = null!;
    public Text lockedText = null!, textNegotiationFinalValue = null!, textTimeNegotiation = null!;
    public BoxGraphic card = null!;
    public Image item = null!;
    public TimerUI timerDuration = null!;
    public DealPartnerLabel partnerLabel = null!;
    public Button button = null!;

    /// <summary>Called to open the upgrade page, when the player taps a slot that is unlocked by the next building level.</summary>
    public Action openUpgrade = null!;

    AddressableAsset<Picture>? picture;

    /// <summary>null for a slot that the player hasn't unlocked.</summary>
    public GlobalMarketPlayerNegotiationCellData? playerNegotiationCellData { get; private set; }

    public SlotStatus currentStatus { get; private set; } = SlotStatus.NONE;

    GlobalMarketSlotSave? Slot => playerNegotiationCellData?.globalMarketSlotSave;

    /// <summary>The number of the slot that the cell shows; null for a slot that the player hasn't unlocked.</summary>
    public int? SlotNumber => Slot?.slotNumber;

    /// <summary>The deal that the cell shows; null if the slot is empty or locked.</summary>
    public NegotiationSaveData? Deal => Slot?.negotiationSaveData;

    /// <summary>Shows the deal in a slot, the button for a new deal if the slot is empty, or the building level that unlocks the slot.</summary>
    /// <param name="cellData">null for a slot that the player hasn't unlocked.</param>
    /// <param name="requiredLevel">The building level that unlocks the slot; 0 if the cell shows no level.</param>
    public void UpdateContent(GlobalMarketPlayerNegotiationCellData? cellData, int requiredLevel = 0)
    {
        // Slot and Deal are parts of this data
        var hadDeal = Deal is not null;
        playerNegotiationCellData = cellData;
        currentStatus = GetStatus(Slot);
        crate.ShowStatus(currentStatus);

        var showsLevel = requiredLevel > 0;
        locked.SetActive(showsLevel);
        if (showsLevel)
            ShowRequiredLevel(requiredLevel);

        newDealButton.SetActive(currentStatus == SlotStatus.EMPTY);
        if (hadDeal && currentStatus == SlotStatus.EMPTY)
            GrowAfter(newDealButton, delaySeconds: ListReorderAnimation.SlideSeconds);
        dealView.SetActive(Deal is not null);
        timerDuration.StopTimer();
        if (Deal is not null)
            ShowDeal(Deal);
    }

    /// <summary>Shows the deal's label when a plane has taken its crate away, because the label would cover the crate.</summary>
    public void ShowDealAfterTakeoff() => GrowAfter(dealView, GlobalMarketCrate.TakeoffSeconds);

    static void GrowAfter(SceneObject part, float delaySeconds)
    {
        const float growSeconds = 0.2f;
        part.LocalScale = default;
        part.TweenScale(Vector3.One, growSeconds, Ease.BackOut, delaySeconds);
    }

    void ShowRequiredLevel(int buildingLevel)
    {
        var buildingName = StringTables.Get(TextTables.Buildings, "globalmarket_building_name");
        lockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Buildings, "building_opens_at"), buildingName, buildingLevel);
    }

    static SlotStatus GetStatus(GlobalMarketSlotSave? slot)
    {
        if (slot is null)
            return SlotStatus.NONE;

        var deal = slot.negotiationSaveData;
        if (deal is null)
            return SlotStatus.EMPTY;
        if (deal.successful)
            return SlotStatus.COLLECT;

        var now = GameTimeController.GetServerCurrentTime();
        if (deal.IsActive(now))
            return SlotStatus.ACTIVE;
        if (deal.HasExpired(now))
            return SlotStatus.EXPIRED;

        // the player is still creating this deal, so it has no end time yet
        return SlotStatus.NONE;
    }

    /// <summary>Shows a deal's item and price, and below them its status.</summary>
    void ShowDeal(NegotiationSaveData deal)
    {
        card.Style = GetStyle(currentStatus);
        offerIcon.SetActive(deal.negotiationType == TypeNegotiation.OFFER);
        requestIcon.SetActive(deal.negotiationType == TypeNegotiation.REQUISITION);
        textNegotiationFinalValue.Content = HelperConvertAndFormat.FormatNumberWithIcon(deal.GetValueWithTax(), EnumIcons.SC);
        LoadPicture(deal.itemData!).Forget();
        ShowStatusLine(deal);
    }

    /// <summary>Shows the remaining time of an active deal, the text for an expired one, or the player who has accepted the deal.</summary>
    void ShowStatusLine(NegotiationSaveData deal)
    {
        var expiredText = textTimeNegotiation;
        timerDuration.Object.SetActive(currentStatus == SlotStatus.ACTIVE);
        expiredText.Object.SetActive(currentStatus == SlotStatus.EXPIRED);
        partnerLabel.Object.SetActive(currentStatus == SlotStatus.COLLECT);

        // the callback loads the deals again when the deal ends
        if (currentStatus == SlotStatus.ACTIVE)
            timerDuration.SetTimer(deal.endDateTime, callback: playerNegotiationCellData!.callbackUpdateNegotiation);
        else if (currentStatus == SlotStatus.COLLECT)
            partnerLabel.ShowDealPartner(deal);
    }

    async Task LoadPicture(RuntimeItemData itemData)
    {
        // an item that this version of the game doesn't know has no settings, and therefore no icon
        var iconId = itemData.itemConfig is null ? "" : itemData.Definition.GetIconAddressableID();
        picture = await HelperCore.LoadAdressableIcon(item, picture, iconId);
    }

    /// <summary>The object that the cell currently shows: the view of a deal, or the button that creates a new deal.</summary>
    SceneObject VisiblePart => currentStatus == SlotStatus.EMPTY ? newDealButton : dealView;

    /// <summary>Plays an animation in which this cell's deal slides here from the cell that showed it before.</summary>
    public void SlideFrom(GlobalMarketPlayerNegotiationCellView previousCell)
    {
        var offsetOnScreen = previousCell.Rect.WorldBounds.Centre - Rect.WorldBounds.Centre;

        // converts the offset from units of the screen to those of the layout
        var offset = offsetOnScreen * Rect.Height / Rect.WorldBounds.Height;
        ListReorderAnimation.SlideItemFromOffset(VisiblePart, offset);
    }

    /// <summary>Ignores taps for a moment, because they may be meant for the deal that the cell showed before.</summary>
    public void IgnoreTapsForMoment()
    {
        // a cell that slides ignores taps. The way from the cell to itself has no length, so that nothing moves
        SlideFrom(this);
    }

    /// <summary>Plays the animation in which the offered item, or the coins for a requested one, fly into the crate, and a plane takes it away.</summary>
    /// <param name="contentOnScreen">Where the item or the coins begin to fly, in pixels.</param>
    public Task PlaySendAnimation(Vector2 contentOnScreen)
    {
        var isOffer = Deal!.negotiationType == TypeNegotiation.OFFER;
        return crate.PlaySendAnimation(isOffer ? GetItemModelName(Deal) : CoinsModelName, contentOnScreen);
    }

    /// <summary>Plays the animation in which the coins or the requested item jump out of the crate.</summary>
    public Task PlayCollectAnimation(NegotiationSaveData negotiation)
    {
        dealView.SetActive(false);
        var isOffer = negotiation.negotiationType == TypeNegotiation.OFFER;
        return crate.PlayCollectAnimation(isOffer ? CoinsModelName : GetItemModelName(negotiation));
    }

    /// <summary>Returns the model of the deal's item. An item without a model of its own is shown as a box.</summary>
    static string GetItemModelName(NegotiationSaveData deal)
    {
        var itemConfigId = deal.itemData!.itemConfigId;
        return ModelLibrary.Shared.ContainsModel(itemConfigId) ? itemConfigId : "box_collection";
    }

    /// <summary>Collects a finished deal, or opens the page of any other deal. For an empty slot, opens the page on which the player begins a deal.</summary>
    public void OnClickCellButton()
    {
        // this slot shows the building level that unlocks it
        if (locked.IsActiveSelf)
        {
            openUpgrade();
            return;
        }

        // the other locked slots don't react to taps
        if (playerNegotiationCellData is not { } data)
            return;

        // if a deal has just slid into this cell, the tap may be meant for another deal
        if (ListReorderAnimation.BlocksTapsOn(VisiblePart))
            return;

        if (currentStatus == SlotStatus.COLLECT)
            data.callbackCollectNegotiation(data.globalMarketSlotSave);
        else if (currentStatus != SlotStatus.NONE)
            data.callbackOpenNegotiationView(data.globalMarketSlotSave);
    }

    /// <summary>COLLECT: another player has accepted the deal. NONE: the player hasn't unlocked the slot.</summary>
    public enum SlotStatus
    {
        EMPTY = 0,
        ACTIVE = 1,
        EXPIRED = 2,
        COLLECT = 3,
        NONE = 4,
    }
}
