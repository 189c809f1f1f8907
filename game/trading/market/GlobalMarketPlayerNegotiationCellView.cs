namespace Vantor.UI;

/// <summary>Data and callbacks for the cell of one of the player's deals.</summary>
public record GlobalMarketPlayerNegotiationCellData(
    GlobalMarketSlotSave globalMarketSlotSave, Action<GlobalMarketSlotSave> callbackOpenNegotiationView,
    Action<GlobalMarketSlotSave> callbackCollectNegotiation, Action callbackUpdateNegotiation);

/// <summary>The label on a crate: shows one of the player's deals and its status.</summary>
public partial class GlobalMarketPlayerNegotiationCellView : Component
{
    public enum SlotStatus
    {
        EMPTY = 0,
        ACTIVE = 1,
        EXPIRED = 2,
        COLLECT = 3,
        NONE = 4,
    }

    public GlobalMarketCrate place = null!;
    public SceneObject newDealButton = null!, deal = null!, locked = null!, offerIcon = null!, requestIcon = null!;
    public Text lockedText = null!, textNegotiationFinalValue = null!, textTimeNegotiation = null!;
    public BoxGraphic card = null!;
    public Image item = null!;
    public TimerUI timerDuration = null!;
    public PlayerLabel partnerLabel = null!;
    public Button button = null!;

    /// <summary>Opens the upgrade page, when the player taps a slot that only a higher building level unlocks.</summary>
    public Action openUpgrade = null!;

    AddressableAsset<Picture>? picture;

    /// <summary>null for a slot that the player hasn't unlocked.</summary>
    public GlobalMarketPlayerNegotiationCellData? playerNegotiationCellData { get; private set; }

    public SlotStatus currentStatus { get; private set; } = SlotStatus.NONE;

    GlobalMarketSlotSave? Slot => playerNegotiationCellData?.globalMarketSlotSave;

    /// <param name="opensAt">The building level that unlocks the slot; 0 shows no level.</param>
    public void UpdateContent(GlobalMarketPlayerNegotiationCellData? cellData, int opensAt = 0)
    {
        playerNegotiationCellData = cellData;
        currentStatus = GetStatus(Slot);
        place.ShowStatus(currentStatus);
        locked.SetActive(opensAt > 0);
        if (opensAt > 0)
            lockedText.Content = TextFormat.Fill(StringTables.Get(Texts.Buildings, "building_opens_at"),
                StringTables.Get(Texts.Buildings, "globalmarket_building_name"), opensAt);
        newDealButton.SetActive(currentStatus == SlotStatus.EMPTY);
        deal.SetActive(Slot?.negotiationSaveData is not null);
        timerDuration.StopTimer();
        if (Slot?.negotiationSaveData is { } own)
            ShowDeal(own);
    }

    static SlotStatus GetStatus(GlobalMarketSlotSave? slot)
    {
        var now = GameTimeController.GetServerCurrentTime();
        return slot switch
        {
            null => SlotStatus.NONE,
            { negotiationSaveData: null } => SlotStatus.EMPTY,
            { negotiationSaveData.successful: true } => SlotStatus.COLLECT,
            { negotiationSaveData: { } deal } when deal.IsActive(now) => SlotStatus.ACTIVE,
            { negotiationSaveData: { } deal } when deal.HasExpired(now) => SlotStatus.EXPIRED,
            _ => SlotStatus.NONE,
        };
    }

    void ShowDeal(NegotiationSaveData own)
    {
        card.Style = GetStyle(currentStatus);
        offerIcon.SetActive(own.negotiationType == TypeNegotiation.OFFER);
        requestIcon.SetActive(own.negotiationType == TypeNegotiation.REQUISITION);
        textNegotiationFinalValue.Content = HelperConvertAndFormat.FormatNumberWithIcon(own.GetValueWithTax(), EnumIcons.SC);
        LoadPicture(own.itemData!).Forget();
        timerDuration.Object.SetActive(currentStatus == SlotStatus.ACTIVE);
        textTimeNegotiation.Object.SetActive(currentStatus == SlotStatus.EXPIRED);
        partnerLabel.Object.SetActive(currentStatus == SlotStatus.COLLECT);
        if (currentStatus == SlotStatus.ACTIVE)
            timerDuration.SetTimer(own.endDateTime, playerNegotiationCellData!.callbackUpdateNegotiation);
        else if (currentStatus == SlotStatus.COLLECT)
            partnerLabel.Fill(own);
    }

    async Task LoadPicture(RuntimeItemData find) =>
        picture = await HelperCore.LoadAdressableIcon(item, picture, find.itemConfig is null ? "" : find.Kind.GetIconAddressableID());

    /// <summary>The visible part of the cell: its deal, or the button for a new one.</summary>
    SceneObject VisiblePart => currentStatus == SlotStatus.EMPTY ? newDealButton : deal;

    /// <summary>Slides the content in from the cell that showed it before.</summary>
    public void SlideFrom(GlobalMarketPlayerNegotiationCellView other) =>
        ListReorderAnimation.Slide(VisiblePart, (other.Rect.WorldBounds.Centre - Rect.WorldBounds.Centre) * Rect.Height / Rect.WorldBounds.Height);

    /// <summary>Plays the animation in which the coins or the requested item jump out of the crate.</summary>
    public Task PlayCollectAnimation(NegotiationSaveData own)
    {
        deal.SetActive(false);
        var model = own.negotiationType == TypeNegotiation.OFFER ? "flea_coins" : own.itemData!.itemConfigId;
        return place.PlayCollectAnimation(ModelLibrary.Content.Exists(model) ? model : "box_collection");
    }

    public void OnClickCellButton()
    {
        if (locked.ActiveSelf)
            openUpgrade();
        if (playerNegotiationCellData is not { globalMarketSlotSave: var slot } data || ListReorderAnimation.BlocksTaps(VisiblePart))
            return;
        if (currentStatus == SlotStatus.COLLECT)
            data.callbackCollectNegotiation(slot);
        else if (currentStatus != SlotStatus.NONE)
            data.callbackOpenNegotiationView(slot);
    }
}
