namespace Vantor.UI;

/// <summary>When the player taps an item in the inventory, puts the item into the building's first empty slot.</summary>
public class ItemToSlotByClick : Component
{
    const string ITEM_ADDED_KEY = "feedback_item_added_to_slot", NO_EMPTY_SLOTS_KEY = "feedback_no_empty_slots";

    /// <summary>The template of the text that floats up from the tapped item.</summary>
    public PooledTemplate<TextualFeedbackFX> prefabFeedbackFX = null!;
    public Colour itemAddedColor = Colour.White, noSlotsColor = Colour.White;
    public NewInventory inventory = null!;

    /// <summary>True to use an item for each tap of a double tap. Set it only if the player can take items out of the slots again for free.</summary>
    public bool acceptsDoubleTaps;

    /// <summary>The popup in which the player can rent a slot by watching an ad, or null.</summary>
    public OfferAdSlot? offerPopup;

    /// <summary>Returns the building's first empty slot, or null.</summary>
    public Func<SlotDropItem?>? GetEmptySlot { get; private set; }

    /// <param name="owner">The object to which the component is added. While this object is inactive, taps on items are ignored.</param>
    public static ItemToSlotByClick Build(SceneObject owner, NewInventory drawer, Func<SlotDropItem?> getEmptySlot) => owner.Add<ItemToSlotByClick>(component =>
    {
        component.inventory = drawer;
        component.prefabFeedbackFX = Kit.EffectFactory.FloatingTextTemplate;
        component.itemAddedColor = Theme.GainColour;
        component.noSlotsColor = Theme.LossColour;
        component.Fill(getEmptySlot);
    });

    public void Fill(Func<SlotDropItem?> getEmptySlot) => GetEmptySlot = getEmptySlot;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        if (HelperCore.IsFeatureEnabled(FeatureToggle.ITEM_TO_SLOT_BY_CLICK))
            listeners.Add<OnItemCellClicked>(OnItemCellClicked).Add<TriggerCheckSlotOffer>(check => CheckSlotOffer(check.itemCell));
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    void OnItemCellClicked(OnItemCellClicked click)
    {
        var cell = click.itemCell;
        // ignore cells that aren't in this inventory's list, because taps in all inventories send this event
        if (cell.draggableItem is not { canDrag: true, IsOutsideList: false } || !inventory.uiItemList.GetItemCells().Contains(cell))
            return;

        // ignores the second tap of a double tap, which would use the next item
        if (!acceptsDoubleTaps)
            World.Ui.Input.IgnoreDoubleTap();
        if (GetEmptySlot?.Invoke() is { } slot)
            PutItemIntoSlot(slot, cell).Forget();
        else if (!CheckSlotOffer(cell))
            ShowMessage(NO_EMPTY_SLOTS_KEY, cell.Object.Position, noSlotsColor);
    }

    /// <summary>Puts the cell into the slot, and confirms this with a floating text.
    /// The text waits until the player has answered all popups about the item, because they would cover it.</summary>
    async Task PutItemIntoSlot(SlotDropItem slot, ItemCell cell)
    {
        var position = cell.Object.Position;
        if (!await slot.ValidateDrop(cell))
            return;

        await slot.QuestionsAnswered;
        if (!IsDestroyed && Object.IsActiveInHierarchy && slot.IsOccupied())
            ShowMessage(ITEM_ADDED_KEY, position, itemAddedColor);
    }

    /// <summary>Offers the player to rent a slot if all others are taken. Returns whether the offer was shown.</summary>
    public bool CheckSlotOffer(ItemCell cell)
    {
        if (offerPopup is null || GetEmptySlot?.Invoke() is not null || !offerPopup.rentSlot.IsAvailableToRent())
            return false;
        offerPopup.Open(cell);
        return true;
    }

    void ShowMessage(string key, Vector3 position, Colour colour) => prefabFeedbackFX.Take(inventory.draggingParent)
        .InitializeAndPlay(StringTables.Get(TextTables.Common, key), position, colour);
}
