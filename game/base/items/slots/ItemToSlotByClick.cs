namespace Vantor.UI;

/// <summary>When the player taps an item in the inventory, puts the item into the building's first empty slot.</summary>
public class ItemToSlotByClick : Component
{
    const string ITEM_ADDED_KEY = "feedback_item_added_to_slot", NO_EMPTY_SLOTS_KEY = "feedback_no_empty_slots";

    /// <summary>The template of the text that floats up from the tapped item if no slot is free.</summary>
    public PooledTemplate<TextualFeedbackFX> prefabFeedbackFX = null!;

    /// <summary>The template of the text that floats up from the slot.</summary>
    PooledTemplate<TextualFeedbackFX> addedMessageFX = null!;
    public Colour itemAddedColor = Colour.White, noSlotsColor = Colour.White;
    public NewInventory inventory = null!;

    /// <summary>True to use an item for each tap of a double tap. Set it only if the player can take items out of the slots again for free.</summary>
    public bool acceptsDoubleTaps;

    /// <summary>Where the text about an added item begins to rise: 0 is the lower edge of the slot, 1 its upper edge.</summary>
    public float addedMessageHeight = 0.3f;

    /// <summary>How far the text about an added item is to the right of the slot's middle, in units of the layout.</summary>
    public float addedMessageOffsetX;

    /// <summary>How far the text about an added item rises, in units of the layout.</summary>
    public float addedMessageRise = 80;

    /// <summary>The popup in which the player can rent a slot by watching an ad, or null.</summary>
    public OfferAdSlot? offerPopup;

    /// <summary>Returns the building's first empty slot, or null.</summary>
    public Func<SlotDropItem?>? GetEmptySlot { get; private set; }

    /// <param name="owner">The object to which the component is added. While this object is inactive, taps on items are ignored.</param>
    public static ItemToSlotByClick Build(SceneObject owner, NewInventory drawer, Func<SlotDropItem?> getEmptySlot) => owner.Add<ItemToSlotByClick>(component =>
    {
        component.inventory = drawer;
        component.prefabFeedbackFX = Kit.EffectFactory.FloatingTextTemplate;
        component.addedMessageFX = Kit.EffectFactory.FloatingConfirmationTemplate;
        component.noSlotsColor = Theme.LossColour;
        component.Fill(getEmptySlot);
    });

    public void Fill(Func<SlotDropItem?> getEmptySlot) => GetEmptySlot = getEmptySlot;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        if (!HelperCore.IsFeatureEnabled(FeatureToggle.ITEM_TO_SLOT_BY_CLICK))
            return;

        listeners.Add<OnItemCellClicked>(OnItemCellClicked);
        listeners.Add<TriggerCheckSlotOffer>(check => CheckSlotOffer(check.itemCell));
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    /// <summary>Puts the tapped item into an empty slot. If there is none, offers the player to rent one.</summary>
    void OnItemCellClicked(OnItemCellClicked click)
    {
        var cell = click.itemCell;
        if (!IsUsableCellOfThisInventory(cell))
            return;

        // ignores the second tap of a double tap, which would use the next item
        if (!acceptsDoubleTaps)
            World.Ui.Input.IgnoreDoubleTap();

        var emptySlot = GetEmptySlot?.Invoke();
        if (emptySlot is not null)
        {
            PutItemIntoSlot(emptySlot, cell).Forget();
            return;
        }

        var hasOfferedSlot = CheckSlotOffer(cell);
        if (!hasOfferedSlot)
            ShowMessage(NO_EMPTY_SLOTS_KEY, cell.Object.Position, noSlotsColor, prefabFeedbackFX);
    }

    /// <summary>Returns whether the cell lies in this inventory's list and can be used. Taps in all inventories send the same event.</summary>
    bool IsUsableCellOfThisInventory(ItemCell cell) =>
        cell.draggableItem is { canDrag: true, IsOutsideList: false } && inventory.uiItemList.GetItemCells().Contains(cell);

    /// <summary>Puts the cell into the slot if the slot accepts it, and confirms this with a text that floats up from the slot.</summary>
    async Task PutItemIntoSlot(SlotDropItem slot, ItemCell cell)
    {
        var isAccepted = await slot.PutCellIfAccepted(cell);
        if (!isAccepted)
            return;

        // popups about the item would cover the text, so it appears after the player has closed them
        await slot.TaskBeforeAddedMessage;

        // the player may have closed the page or taken the item out again in the meantime
        var isPageOpen = !IsDestroyed && Object.IsActiveInHierarchy;
        if (isPageOpen && slot.IsOccupied())
            ShowAddedMessage(slot);
    }

    /// <summary>Returns the point from which the message rises. In the lower half of a slot, it ends below what a building shows above the slot.</summary>
    Vector3 GetMessagePosition(SlotDropItem slot)
    {
        var slotBounds = slot.Rect.WorldBounds;
        var unitsToPixels = slotBounds.Width / slot.Rect.Width;
        var x = slotBounds.Centre.X + addedMessageOffsetX * unitsToPixels;
        var y = Maths.Lerp(slotBounds.Min.Y, slotBounds.Max.Y, addedMessageHeight);
        return new(x, y, slot.Object.Position.Z);
    }

    /// <summary>Offers the player to rent a slot if all others are taken. Returns whether the offer was shown.</summary>
    public bool CheckSlotOffer(ItemCell cell)
    {
        if (offerPopup is null)
            return false;

        var hasEmptySlot = GetEmptySlot?.Invoke() is not null;
        if (hasEmptySlot || !offerPopup.rentSlot.IsAvailableToRent())
            return false;

        offerPopup.Open(cell);
        return true;
    }

    /// <summary>Lets a text rise from the slot, which says that the item was added.</summary>
    void ShowAddedMessage(SlotDropItem slot)
    {
        var message = addedMessageFX.Take(inventory.draggingParent);
        var text = StringTables.Get(TextTables.Common, ITEM_ADDED_KEY);

        // change the rise only for this message, because other pages will use the same object again
        var usualRise = message.verticalMovement;
        message.verticalMovement = addedMessageRise;
        message.InitializeAndPlay(text, GetMessagePosition(slot), itemAddedColor);
        message.verticalMovement = usualRise;
    }

    void ShowMessage(string key, Vector3 position, Colour colour, PooledTemplate<TextualFeedbackFX> template) => template.Take(inventory.draggingParent)
        .InitializeAndPlay(StringTables.Get(TextTables.Common, key), position, colour);
}
