namespace Vantor.UI.Kit;

/// <summary>Templates for the counter's slots that the player doesn't have yet: those for sale, and those that are locked.</summary>
static class GlassPlaces
{
    public static readonly Template<PurchasableSlot> ForSale = new("place_for_sale", static parent =>
    {
        var place = Place(parent);
        var advice = Sign(place, 0);
        advice.Localized(new(Texts.Base, "buy_slot_before"));
        var buy = place.CostButton("", name: "buy place");
        buy.Object.Pinned(new(0.5f, 0), new(150, 48), new(0, 50));
        var shown = At(place);
        return place.Add<PurchasableSlot>(one =>
        {
            one.buySlotButton = buy;
            one.adviceBuyPreviousFirst = advice.Object.Parent!;
            one.slotTransition = shown;
        });
    });

    public static readonly Template<LockedSlot> Locked = new("locked_place", static parent =>
    {
        var place = Place(parent);
        var text = Sign(place, 50);
        var shown = At(place);
        var locked = place.Add<LockedSlot>(one =>
        {
            one.informationTxt = text;
            one.slotTransition = shown;
        });
        place.Add<Button>().Heard(AudioList.LOCKED).Clicked.Add(locked.ClickLockedSlot);
        return locked;
    });

    static SceneObject Place(SceneObject parent)
    {
        var place = parent.Child("glass").Sized(SlotPawnshop.Size.X, SlotPawnshop.Size.Y);
        place.Rect!.SizeDelta = SlotPawnshop.Size;
        place.Add<Layer>();
        place.Add<Shape>(static shape => shape.Style = Theme.Bare);
        return place;
    }

    static Text Sign(SceneObject place, float height)
    {
        var sign = place.Child("sign").Pinned(new(0.5f, 0), new(214, 46), new(0, height));
        sign.Painted(Theme.Pill with { Radius = 14 });
        var text = sign.Text("", Theme.OnGlass with { Size = 14, MinSize = 10, Wraps = true, LineHeight = 1.1f });
        text.Object.Filling(6);
        return text;
    }

    /// <summary>Returns a transition that takes no time, because the slots behind this one move up at once.</summary>
    static GroupTransition At(SceneObject place)
    {
        var shown = place.Popping();
        ((ScaleTransition)shown.groups[0]).movementTime = 0;
        return shown;
    }
}
