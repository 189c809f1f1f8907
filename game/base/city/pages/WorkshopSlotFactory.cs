namespace Vantor.UI.Kit;

/// <summary>Creates the slots that the player doesn't have yet in a workshop: for sale, for rent, or locked.</summary>
public static class WorkshopSlotFactory
{
    const float SlotWidth = 118;

    /// <summary>The width of buttons and texts in a slot.</summary>
    const float ContentWidth = SlotWidth - 14;

    public static readonly PooledTemplate<PurchasableSlot> PurchasableSlotTemplate = new("purchasable_slot", static parent =>
    {
        var slot = AddEmptySlot(parent, "purchasable_slot");
        slot.AddIcon("plus", 36).PinAt(Anchor.Top, size: new(36), offset: new(0, -16));

        // shown if the player must buy another slot first
        var advice = AddSlotText(slot);
        advice.Localize(new(TextTables.Common, "buy_slot_before"));

        var buyButton = slot.AddCostButton("", width: ContentWidth);
        buyButton.PinAt(Anchor.Bottom, size: new(ContentWidth, 46), offset: new(0, 9));

        var transition = slot.AddScaleTransition();
        return slot.Add<PurchasableSlot>(purchasable =>
        {
            purchasable.buySlotButton = buyButton;
            purchasable.adviceBuyPreviousFirst = advice.Object;
            purchasable.slotTransition = transition;
        });
    });

    public static readonly PooledTemplate<LockedSlot> LockedSlotTemplate = new("locked_slot", static parent =>
    {
        var slot = AddEmptySlot(parent, "locked_slot");
        slot.AddIcon("lock", 40).PinAt(Anchor.Top, size: new(40), offset: new(0, -18));
        var text = slot.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 9, Wraps = true });
        text.PinAt(Anchor.Bottom, size: new(ContentWidth, 82), offset: new(0, 8));

        var transition = slot.AddScaleTransition();
        var locked = slot.Add<LockedSlot>(lockedSlot =>
        {
            lockedSlot.informationTxt = text;
            lockedSlot.slotTransition = transition;
        });
        slot.Add<Button>().AddClickSound(AudioList.LOCKED).Clicked.Add(locked.ClickLockedSlot);
        return locked;
    });

    /// <summary>Adds a slot that the player can use for a time after watching an ad.</summary>
    /// <param name="adLocation">The name of this ad.</param>
    public static RentSlot AddRentableSlot(this SceneObject parent, string adLocation)
    {
        var slot = AddEmptySlot(parent, "rent_slot");
        slot.AddIcon("clock", 40).PinAt(Anchor.Top, size: new(40), offset: new(0, -16));
        var text = AddSlotText(slot);
        text.Localize(new(TextTables.Common, "rent_slot"));

        var adButton = slot.AddAdButton(label: "", adLocation, ContentWidth);
        adButton.PinAt(Anchor.Bottom, size: new(ContentWidth, 46), offset: new(0, 9));

        var transition = slot.AddScaleTransition();
        return slot.Add<RentSlot>(rentSlot =>
        {
            rentSlot.rentSlotButton = adButton;
            rentSlot.slotTransition = transition;
        });
    }

    /// <summary>Adds a slot for rent to a row, and a component that later adds slots for sale and locked slots.</summary>
    /// <param name="slotBenefit">The benefit of the building's levels that determines the number of slots.</param>
    /// <param name="adLocation">The name of the ad that the player watches to rent a slot.</param>
    public static BuildingSlotsComponent AddSlotsForSaleAndRent(this SceneObject row, BenefitType slotBenefit, string adLocation)
    {
        var rentSlot = row.AddRentableSlot(adLocation);
        return row.Add<BuildingSlotsComponent>(slots =>
        {
            slots.slotBenefitType = slotBenefit;
            slots.slotsContent = row;
            slots.rentSlot = rentSlot;
            slots.purchasableSlotPrefab = PurchasableSlotTemplate;
            slots.lockedSlotPrefab = LockedSlotTemplate;
        });
    }

    /// <summary>Adds a slot with a background, as large as an item's card.</summary>
    static SceneObject AddEmptySlot(SceneObject parent, string name)
    {
        var slot = parent.AddChild(name).SetSize(ItemCardFactory.SmallCardSize.X, ItemCardFactory.SmallCardSize.Y);
        slot.Rect!.SizeDelta = ItemCardFactory.SmallCardSize;
        slot.Add<CachedUiLayer>();
        slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Tooltip);
        return slot;
    }

    static Text AddSlotText(SceneObject slot)
    {
        var text = slot.AddEmptyText(Theme.TextOnGlass with { FontSize = 13, MinFontSize = 9, Wraps = true });
        text.PinAt(Anchor.Bottom, size: new(ContentWidth, 34), offset: new(0, 58));
        return text;
    }
}
