namespace Vantor.UI.Kit;

/// <summary>Templates for the counter's slots that the player doesn't have yet: those for sale, and those that are locked.</summary>
static class CounterSlotTemplates
{
    public static readonly PooledTemplate<PurchasableSlot> ForSale = new("place_for_sale", static parent =>
    {
        var place = BuildSlot(parent);
        var advice = BuildLabel(place, 0);
        advice.Localized(new(Texts.Base, "buy_slot_before"));
        var buy = place.CostButton("", name: "buy place");
        buy.Object.PinAt(new(0.5f, 0), new(150, 48), new(0, 50));
        var shown = CreateTransition(place);
        return place.Add<PurchasableSlot>(one =>
        {
            one.buySlotButton = buy;
            one.adviceBuyPreviousFirst = advice.Object.Parent!;
            one.slotTransition = shown;
        });
    });

    public static readonly PooledTemplate<LockedSlot> Locked = new("locked_place", static parent =>
    {
        var place = BuildSlot(parent);
        var text = BuildLabel(place, 50);
        var shown = CreateTransition(place);
        var locked = place.Add<LockedSlot>(one =>
        {
            one.informationTxt = text;
            one.slotTransition = shown;
        });
        place.Add<Button>().AddClickSound(AudioList.LOCKED).Clicked.Add(locked.ClickLockedSlot);
        return locked;
    });

    static SceneObject BuildSlot(SceneObject parent)
    {
        var place = parent.Child("glass").SetSize(SlotPawnshop.Size.X, SlotPawnshop.Size.Y);
        place.Rect!.SizeDelta = SlotPawnshop.Size;
        place.Add<TextureLayer>();
        place.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        return place;
    }

    static Text BuildLabel(SceneObject place, float height)
    {
        var sign = place.Child("sign").PinAt(new(0.5f, 0), new(214, 46), new(0, height));
        sign.AddBackground(Theme.Pill with { Radius = 14 });
        var text = sign.Text("", Theme.TextOnGlass with { Size = 14, MinSize = 10, Wraps = true, LineHeight = 1.1f });
        text.Object.FillParent(6);
        return text;
    }

    /// <summary>Returns a transition that takes no time, because the slots behind this one move up at once.</summary>
    static GroupTransition CreateTransition(SceneObject place)
    {
        var shown = place.AddScaleTransition();
        ((ScaleTransition)shown.groups[0]).movementTime = 0;
        return shown;
    }
}
