namespace Vantor.UI;

/// <summary>The data of a cell: one of the player's deals, and the methods to call when the player taps the cell or the deal ends.</summary>
public record GlobalMarketPlayerNegotiationCellData(
    GlobalMarketSlotSave globalMarketSlotSave, Action<GlobalMarketSlotSave> callbackOpenNegotiationView,
    Action<GlobalMarketSlotSave> callbackCollectNegotiation, Action callbackUpdateNegotiation);

/// <summary>The label on a crate. It shows one of the player's deals and its status.</summary>
public partial class GlobalMarketPlayerNegotiationCellView : Component
{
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

    /// <param name="requiredLevel">The building level that unlocks the slot; 0 if the cell shows no level.</param>
    public void UpdateContent(GlobalMarketPlayerNegotiationCellData? cellData, int requiredLevel = 0)
    {
        playerNegotiationCellData = cellData;
        currentStatus = GetStatus(Slot);
        crate.ShowStatus(currentStatus);
        locked.SetActive(requiredLevel > 0);
        if (requiredLevel > 0)
            lockedText.Content = TextFormat.FillPlaceholders(StringTables.Get(TextTables.Buildings, "building_opens_at"),
                StringTables.Get(TextTables.Buildings, "globalmarket_building_name"), requiredLevel);
        newDealButton.SetActive(currentStatus == SlotStatus.EMPTY);
        dealView.SetActive(Slot?.negotiationSaveData is not null);
        timerDuration.StopTimer();
        if (Slot?.negotiationSaveData is { } negotiation)
            ShowDeal(negotiation);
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

    void ShowDeal(NegotiationSaveData negotiation)
    {
        card.Style = GetStyle(currentStatus);
        offerIcon.SetActive(negotiation.negotiationType == TypeNegotiation.OFFER);
        requestIcon.SetActive(negotiation.negotiationType == TypeNegotiation.REQUISITION);
        textNegotiationFinalValue.Content = HelperConvertAndFormat.FormatNumberWithIcon(negotiation.GetValueWithTax(), EnumIcons.SC);
        LoadPicture(negotiation.itemData!).Forget();
        timerDuration.Object.SetActive(currentStatus == SlotStatus.ACTIVE);
        textTimeNegotiation.Object.SetActive(currentStatus == SlotStatus.EXPIRED);
        partnerLabel.Object.SetActive(currentStatus == SlotStatus.COLLECT);
        if (currentStatus == SlotStatus.ACTIVE)
            timerDuration.SetTimer(negotiation.endDateTime, playerNegotiationCellData!.callbackUpdateNegotiation);
        else if (currentStatus == SlotStatus.COLLECT)
            partnerLabel.ShowDealPartner(negotiation);
    }

    async Task LoadPicture(RuntimeItemData itemData) =>
        picture = await HelperCore.LoadAdressableIcon(item, picture, itemData.itemConfig is null ? "" : itemData.Definition.GetIconAddressableID());

    /// <summary>The object that the cell currently shows: the view of a deal, or the button that creates a new deal.</summary>
    SceneObject VisiblePart => currentStatus == SlotStatus.EMPTY ? newDealButton : dealView;

    /// <summary>Plays an animation in which this cell's deal slides here from the cell that showed it before.</summary>
    public void SlideFrom(GlobalMarketPlayerNegotiationCellView previousCell) =>
        ListReorderAnimation.SlideItemFromOffset(VisiblePart,
            (previousCell.Rect.WorldBounds.Centre - Rect.WorldBounds.Centre) * Rect.Height / Rect.WorldBounds.Height);

    /// <summary>Plays the animation in which the coins or the requested item jump out of the crate.</summary>
    public Task PlayCollectAnimation(NegotiationSaveData negotiation)
    {
        dealView.SetActive(false);
        var model = negotiation.negotiationType == TypeNegotiation.OFFER ? "flea_coins" : negotiation.itemData!.itemConfigId;
        return crate.PlayCollectAnimation(ModelLibrary.Shared.ContainsModel(model) ? model : "box_collection");
    }

    public void OnClickCellButton()
    {
        if (locked.IsActiveSelf)
            openUpgrade();
        if (playerNegotiationCellData is not { globalMarketSlotSave: var slot } data || ListReorderAnimation.BlocksTapsOn(VisiblePart))
            return;

        if (currentStatus == SlotStatus.COLLECT)
            data.callbackCollectNegotiation(slot);
        else if (currentStatus != SlotStatus.NONE)
            data.callbackOpenNegotiationView(slot);
    }

    public enum SlotStatus
    {
        EMPTY = 0,
        ACTIVE = 1,
        EXPIRED = 2,
        COLLECT = 3,
        NONE = 4,
    }
}
