namespace Vantor.UI;

partial class PawnshopCheckOfferPopup
{
    const float Width = 900, Body = 444, Person = 404, PersonWidth = 270, Find = 250;

    public static PawnshopCheckOfferPopup Build(SceneObject parent)
    {
        var root = ScenePages.AddLayerBelowTopBar(parent, "offer");
        var popup = root.Add<PawnshopCheckOfferPopup>();
        popup.transition = (GroupTransition)root.PlainDialog("", popup.Fill, Width, popup.Close);
        popup.titleText = root.Find("title")!.Get<Text>()!;
        popup.titleText.Rect.OffsetMin = new(PersonWidth + Theme.SpacingM, 0);
        // adds the buyer's picture to the panel itself, so that it can extend beyond the panel's edge
        var panel = root.Find("panel")!;
        popup.character = panel.Person(CharacterType.NONE, size: Person, framing: CharacterSize.HALF);
        popup.character.onAwake = false;
        var person = popup.character.Object;
        person.PinAt(Vector2.Zero, person.Rect!.SizeDelta, new(-92, 10));
        return popup;
    }

    void Fill(SceneObject body)
    {
        var row = body.Row(null, Theme.SpacingL, name: "offer").SetSize(height: Body - Theme.SpacingXL);
        row.Child("person").SetSize(PersonWidth - Theme.SpacingXL);
        row.Column(FillOffer, Theme.SpacingS, name: "sum").SetSize(grow: 1);
        var card = row.ItemPresentationCard(new(Find, Body - Theme.SpacingXL), new(Texts.Pawnshop, "worth"));
        itemCell = card.Object.Add<ItemCell>(cell => cell.itemUI = card);
    }

    void FillOffer(SceneObject column)
    {
        var balloon = column.Child("balloon").SetSize(height: 92);
        balloonOffer = balloon.AddBackground(Theme.Card with { Radius = 24 });
        offerValueText = balloon.Text("", Theme.Number with { Size = 44, Align = TextAlign.Centre });
        offerValueText.Object.FillParent(Theme.SpacingS);
        var difference = column.Child("difference").SetSize(height: 40);
        diffPercentage = difference.PercentageLabel(120);
        diffPercentage.Object.PinAt(new(0.5f), new(120, 36));
        diffTransition = diffPercentage.Object.AddScaleTransition();
        column.Row(time =>
        {
            time.Text(new LocalizedText(Texts.Pawnshop, "stands_by_offer"), Theme.Label).Object.SetSize(height: 34, grow: 1);
            offerTimer = time.Timer(110);
            // the timer keeps running while it is hidden, because the popup may open for the next offer before it has closed completely
            offerTimer.stopOnDisable = false;
        }, Theme.SpacingXS).CentreChildren();
        acceptOfferButton = column.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Pawnshop, "sell"), name: "accept").PressOnEnter().AddTapGuard();
        hurryUpButton = column.CostButton("", style: ButtonStyle.See, name: "next offer");
        hurryUpAdButton = column.AdButton("", AdLocations.NextBuyer);
    }
}
