namespace Vantor.UI;

partial class PawnshopCheckOfferPopup
{
    const float Width = 900, Body = 444, Person = 404, PersonWidth = 270, Find = 250;

    public static PawnshopCheckOfferPopup Build(SceneObject layer)
    {
        var home = ScenePages.BehindTopBar(layer, "offer");
        var popup = home.Add<PawnshopCheckOfferPopup>();
        popup.transition = (GroupTransition)home.PlainDialog("", popup.Fill, Width, popup.Close);
        popup.titleText = home.Find("title")!.Get<Text>()!;
        popup.titleText.Rect.OffsetMin = new(PersonWidth + Theme.Room, 0);
        // the buyer's picture overlaps the panel's lower edge
        var panel = home.Find("panel")!;
        popup.character = panel.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
        popup.character.onAwake = false;
        var person = popup.character.Object;
        person.Pinned(Vector2.Zero, person.Rect!.SizeDelta, new(-92, 10));
        return popup;
    }

    void Fill(SceneObject body)
    {
        var row = body.Row(null, Theme.Wide, name: "offer").Sized(height: Body - Theme.Far);
        row.Child("person").Sized(PersonWidth - Theme.Far);
        row.Column(FillOffer, Theme.Space, name: "sum").Sized(grow: 1);
        var card = row.ItemShow(new(Find, Body - Theme.Far), new(Texts.Pawnshop, "worth"));
        itemCell = card.Object.Add<ItemCell>(cell => cell.itemUI = card);
    }

    void FillOffer(SceneObject column)
    {
        var balloon = column.Child("balloon").Sized(height: 92);
        balloonOffer = balloon.Painted(Theme.Card with { Radius = 24 });
        offerValueText = balloon.Text("", Theme.Number with { Size = 44, Align = TextAlign.Centre });
        offerValueText.Object.Filling(Theme.Space);
        var difference = column.Child("difference").Sized(height: 40);
        diffPercentage = difference.Percentage(120);
        diffPercentage.Object.Pinned(new(0.5f), new(120, 36));
        diffTransition = diffPercentage.Object.Popping();
        column.Row(time =>
        {
            time.Text(new LocalizedText(Texts.Pawnshop, "stands_by_offer"), Theme.Label).Object.Sized(height: 34, grow: 1);
            offerTimer = time.Timer(110);
            // keeps running while disabled, because the popup may open for the next offer while it is still closing
            offerTimer.stopOnDisable = false;
        }, Theme.Gap).Centred();
        acceptOfferButton = column.ActionButton(Style.Buy, new LocalizedText(Texts.Pawnshop, "sell"), name: "accept").OnEnter().Guarded();
        hurryUpButton = column.CostButton("", style: Style.See, name: "next offer");
        hurryUpAdButton = column.AdButton("", AdLocations.NextBuyer);
    }
}
