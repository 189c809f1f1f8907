namespace Vantor.UI;

/// <summary>Puts a tapped item into the first free slot of its building.</summary>
public class ItemToSlotByClick : Component
{
    const string ITEM_ADDED_KEY = "feedback_item_added_to_slot", NO_EMPTY_SLOTS_KEY = "feedback_no_empty_slots";

    /// <summary>A text that floats up from the tapped item.</summary>
    public Template<TextualFeedbackFX> prefabFeedbackFX = null!;
    public Colour itemAddedColor = Colour.White, noSlotsColor = Colour.White;
    public NewInventory inventory = null!;

    /// <summary>Offers a further slot for an ad.</summary>
    public OfferAdSlot? offerPopup;

    /// <summary>The building's first free slot.</summary>
    public Func<SlotDropItem?>? GetEmptySlot { get; private set; }

    /// <param name="home">It hears taps while this is active.</param>
    public static ItemToSlotByClick Build(SceneObject home, NewInventory drawer, Func<SlotDropItem?> getEmptySlot) => home.Add<ItemToSlotByClick>(tap =>
    {
        (tap.inventory, tap.prefabFeedbackFX) = (drawer, Kit.Effects.RisingWords);
        (tap.itemAddedColor, tap.noSlotsColor) = (Theme.Raised, Theme.Lowered);
        tap.Fill(getEmptySlot);
    });

    public void Fill(Func<SlotDropItem?> getEmptySlot) => GetEmptySlot = getEmptySlot;

    readonly Listeners listeners = new();

    protected override void OnEnabled()
    {
        if (HelperCore.IsFeatureEnabled(FeatureToggle.ITEM_TO_SLOT_BY_CLICK))
            listeners.Add<OnItemCellClicked>(OnClicked).Add<TriggerCheckSlotOffer>(check => CheckSlotOffer(check.itemCell));
    }

    protected override void OnDisabled() => listeners.RemoveAll();

    void OnClicked(OnItemCellClicked click)
    {
        var cell = click.itemCell;
        // drawers of other pages hear it too
        if (cell.draggableItem is not { canDrag: true, IsAway: false } || !inventory.uiItemList.GetItemCells().Contains(cell))
            return;
        if (GetEmptySlot?.Invoke() is { } slot)
            PutInto(slot, cell).Forget();
        else if (!CheckSlotOffer(cell))
            Say(NO_EMPTY_SLOTS_KEY, cell.Object.Position, noSlotsColor);
    }

    /// <summary>Says so once the slot has taken the item, where he tapped it. No window that asks about it lies over the words, and on another page they would be torn away.</summary>
    async Task PutInto(SlotDropItem slot, ItemCell cell)
    {
        var place = cell.Object.Position;
        if (!await slot.ValidateDrop(cell))
            return;
        await slot.Decided;
        if (!IsDestroyed && Object.ActiveInHierarchy && slot.IsOccupied())
            Say(ITEM_ADDED_KEY, place, itemAddedColor);
    }

    /// <summary>Offers to rent a slot, if all are taken and one is to be had.</summary>
    public bool CheckSlotOffer(ItemCell cell)
    {
        if (offerPopup is null || GetEmptySlot?.Invoke() is not null || !offerPopup.rentSlot.IsAvailableToRent())
            return false;
        offerPopup.Open(cell);
        return true;
    }

    void Say(string key, Vector3 place, Colour colour) => prefabFeedbackFX.Take(inventory.draggingParent)
        .InitializeAndPlay(StringTables.Get(Texts.Base, key), place, colour);
}
