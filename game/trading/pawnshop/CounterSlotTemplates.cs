namespace Vantor.UI.Kit;

/// <summary>Templates for the slots on the pawnshop's counter that the player doesn't own yet: slots for sale and locked slots.</summary>
static class CounterSlotTemplates
{
    public static readonly PooledTemplate<PurchasableSlot> ForSale = new("place_for_sale", static parent =>
    {
        var slot = BuildSlot(parent);
        var advice = BuildLabel(slot, 0);
        advice.Localized(new(Texts.Base, "buy_slot_before"));
        var buy = slot.CostButton("", name: "buy place");
        buy.Object.PinAt(new(0.5f, 0), new(150, 48), new(0, 50));
        var shown = CreateTransition(slot);
        return slot.Add<PurchasableSlot>(purchasableSlot =>
        {
            purchasableSlot.buySlotButton = buy;
            purchasableSlot.adviceBuyPreviousFirst = advice.Object.Parent!;
            purchasableSlot.slotTransition = shown;
        });
    });

    public static readonly PooledTemplate<LockedSlot> Locked = new("locked_place", static parent =>
    {
        var slot = BuildSlot(parent);
        var text = BuildLabel(slot, 50);
        var shown = CreateTransition(slot);
        var locked = slot.Add<LockedSlot>(lockedSlot =>
        {
            lockedSlot.informationTxt = text;
            lockedSlot.slotTransition = shown;
        });
        slot.Add<Button>().AddClickSound(AudioList.LOCKED).Clicked.Add(locked.ClickLockedSlot);
        return locked;
    });

    static SceneObject BuildSlot(SceneObject parent)
    {
        var slot = parent.Child("glass").SetSize(SlotPawnshop.Size.X, SlotPawnshop.Size.Y);
        slot.Rect!.SizeDelta = SlotPawnshop.Size;
        slot.Add<TextureLayer>();
        slot.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return slot;
    }

    static Text BuildLabel(SceneObject slot, float height)
    {
        var sign = slot.Child("sign").PinAt(new(0.5f, 0), new(214, 46), new(0, height));
        sign.AddBackground(Theme.Pill with { Radius = 14 });
        var text = sign.Text("", Theme.TextOnGlass with { Size = 14, MinSize = 10, Wraps = true, LineHeight = 1.1f });
        text.Object.FillParent(6);
        return text;
    }

    /// <summary>Returns a transition that hides a slot at once, because the next slots take its place without an animation.</summary>
    static GroupTransition CreateTransition(SceneObject slot)
    {
        var shown = slot.AddScaleTransition();
        ((ScaleTransition)shown.groups[0]).movementTime = 0;
        return shown;
    }
}
