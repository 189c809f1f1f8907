namespace Vantor.UI.Kit;

/// <summary>Creates the slots that the player doesn't have yet in a workshop: for sale, for rent, or locked.</summary>
public static class WorkshopSlots
{
    const float Width = 118;

    public static readonly PooledTemplate<PurchasableSlot> Purchasable = new("purchasable_slot", static parent =>
    {
        var slot = Place(parent, "purchasable_slot");
        slot.Icon("plus", 36).Object.PinAt(new(0.5f, 1), new(36), new(0, -16));
        var advice = Words(slot);
        advice.Localized(new(Texts.Base, "buy_slot_before"));
        var buyButton = slot.CostButton("", width: Width - 14);
        buyButton.Object.PinAt(new(0.5f, 0), new(Width - 14, 46), new(0, 9));
        var transition = slot.AddScaleTransition();
        return slot.Add<PurchasableSlot>(purchasable =>
        {
            purchasable.buySlotButton = buyButton;
            purchasable.adviceBuyPreviousFirst = advice.Object;
            purchasable.slotTransition = transition;
        });
    });

    public static readonly PooledTemplate<LockedSlot> Locked = new("locked_slot", static parent =>
    {
        var slot = Place(parent, "locked_slot");
        slot.Icon("lock", 40).Object.PinAt(new(0.5f, 1), new(40), new(0, -18));
        var text = slot.Text("", Theme.TextOnGlass with { Size = 14, MinSize = 9, Wraps = true });
        text.Object.PinAt(new(0.5f, 0), new(Width - 14, 82), new(0, 8));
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
    public static RentSlot RentSlot(this SceneObject parent, string adLocation)
    {
        var slot = Place(parent, "rent_slot");
        slot.Icon("clock", 40).Object.PinAt(new(0.5f, 1), new(40), new(0, -16));
        Words(slot).Localized(new(Texts.Base, "rent_slot"));
        var adButton = slot.AdButton("", adLocation, Width - 14);
        adButton.Object.PinAt(new(0.5f, 0), new(Width - 14, 46), new(0, 9));
        var transition = slot.AddScaleTransition();
        return slot.Add<RentSlot>(rentSlot =>
        {
            rentSlot.rentSlotButton = adButton;
            rentSlot.slotTransition = transition;
        });
    }

    /// <summary>Adds slots to the end of a row that the player can buy, rent or unlock.</summary>
    public static BuildingSlotsComponent ExtraSlots(this SceneObject row, BenefitType benefit, string adLocation)
    {
        var rent = row.RentSlot(adLocation);
        return row.Add<BuildingSlotsComponent>(slots =>
        {
            slots.slotBenefitType = benefit;
            slots.slotsContent = row;
            slots.rentSlot = rent;
            slots.purchasableSlotPrefab = Purchasable;
            slots.lockedSlotPrefab = Locked;
        });
    }

    static SceneObject Place(SceneObject parent, string name)
    {
        var slot = parent.Child(name).SetSize(ItemCardFactory.CellSize.X, ItemCardFactory.CellSize.Y);
        slot.Rect!.SizeDelta = ItemCardFactory.CellSize;
        slot.Add<TextureLayer>();
        slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Tip);
        return slot;
    }

    static Text Words(SceneObject slot)
    {
        var text = slot.Text("", Theme.TextOnGlass with { Size = 13, MinSize = 9, Wraps = true });
        text.Object.PinAt(new(0.5f, 0), new(Width - 14, 34), new(0, 58));
        return text;
    }
}
