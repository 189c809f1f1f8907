namespace Vantor.UI.Kit;

/// <summary>Templates for the slots on the pawnshop's counter that the player doesn't own yet: slots for sale and locked slots.</summary>
static class PawnshopCounterSlotTemplates
{
    public static readonly PooledTemplate<PurchasableSlot> PurchasableSlotTemplate = new("place_for_sale", static parent =>
    {
        var slot = BuildSlot(parent);
        var advice = BuildLabel(slot, height: 0);
        advice.Localize(new(TextTables.Common, "buy_slot_before"));
        var buyButton = slot.AddCostButton("", name: "buy place");
        buyButton.PinAt(Anchor.Bottom, size: new(150, 48), offset: new(0, 50));
        var transition = CreateTransition(slot);

        return slot.Add<PurchasableSlot>(purchasableSlot =>
        {
            purchasableSlot.buySlotButton = buyButton;

            // the label with its background
            purchasableSlot.adviceBuyPreviousFirst = advice.Object.Parent!;
            purchasableSlot.slotTransition = transition;
        });
    });

    public static readonly PooledTemplate<LockedSlot> LockedSlotTemplate = new("locked_place", static parent =>
    {
        var slot = BuildSlot(parent);
        var text = BuildLabel(slot, height: 50);
        var transition = CreateTransition(slot);
        var lockedSlot = slot.Add<LockedSlot>(component =>
        {
            component.informationTxt = text;
            component.slotTransition = transition;
        });

        slot.Add<Button>().AddClickSound(AudioList.LOCKED).Clicked.Add(lockedSlot.ClickLockedSlot);
        return lockedSlot;
    });

    /// <summary>Builds an invisible area, because the slot itself is a model in the room.</summary>
    static SceneObject BuildSlot(SceneObject parent)
    {
        var slot = parent.AddChild("glass").SetFixedSize(SlotPawnshop.SlotSize.X, SlotPawnshop.SlotSize.Y);
        slot.Add<CachedUiLayer>();
        slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return slot;
    }

    /// <param name="height">Distance from the label's lower edge to that of the slot.</param>
    static Text BuildLabel(SceneObject slot, float height)
    {
        var sign = slot.AddChild("sign").PinAt(Anchor.Bottom, size: new(214, 46), offset: new(0, height));
        sign.AddBackground(Theme.Pill with { CornerRadius = 14 });
        var text = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, MinFontSize = 10, Wraps = true, LineHeightFactor = 1.1f });
        text.FillParent(6);
        return text;
    }

    /// <summary>Returns a transition that hides a slot immediately, without an animation.</summary>
    static GroupTransition CreateTransition(SceneObject slot)
    {
        var transition = slot.AddScaleTransition();
        ((ScaleTransition)transition.groups[0]).movementTime = 0;
        SlotPawnshop.EnlargeInTallWindow(slot, slot.Parent!);
        return transition;
    }
}
