namespace Vantor.UI;

partial class HaulCarSlotsIAPView
{
    const string TrailerPicture = "ware_car_bucket";
    const float CardHeight = 152, PictureSize = 136;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("car_offers").FillParent();
        return root.Add<HaulCarSlotsIAPView>(view =>
        {
            var page = root.AddDialog(new(TextTables.Haul, "larger_car"), panel =>
            {
                view.permanentBucketOffer = AddOfferCard(panel, TrailerPicture, row => view.buyBucketButton = AddBuyButton(row));
                view.rentForUsesOffer = AddOfferCard(panel, TrailerPicture, row => view.rentForUsesButton = row.AddAdButton("", "", 170));
                view.rentForTimeOffer = AddOfferCard(panel, TrailerPicture, row => view.rentBucketButton = AddBuyButton(row));
                view.largerCarOffer = AddOfferCard(panel, "monster_truck_haul", row => view.buyLargerCarButton = AddBuyButton(row));
                view.carDealerNoteText = panel.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
            }, width: 680, Close).ConvertToPage(PageName);
            view.title = root.Find("title")!.Get<Text>()!;
            page.onEnterPage.Add(view.FillView);
        }).Object.Get<UIPage>()!;
    }

    static GameProductBuyButton AddBuyButton(SceneObject row)
    {
        var button = GameProductBuyButton.Build(row);
        button.Object.SetSize(170, Theme.ButtonHeight);
        return button;
    }

    static Offer AddOfferCard(SceneObject panel, string picture, Action<SceneObject> addButton)
    {
        var offer = new Offer { group = panel.AddCard(Theme.NeutralEdge, new(-1, CardHeight), name: "offer") };
        var row = offer.group.AddRow(spacing: Theme.SpacingM, padding: new Insets(Theme.SpacingM), name: "row").CentreChildrenVertically();
        row.FillParent();
        var pictureBox = row.AddChild("stage").SetSize(PictureSize + Theme.SpacingXL, CardHeight - 2 * Theme.SpacingS);
        pictureBox.AddSkyBackground(PictureSize);
        pictureBox.AddPicture(Icons.GetPortrait(picture), PictureSize).PinAt(Anchor.Centre, size: new(PictureSize));
        row.AddColumn(texts =>
        {
            offer.title = texts.AddEmptyText(Theme.Heading with { FontSize = 19 });
            offer.description = texts.AddEmptyText(Theme.Note);
            texts.AddRow(pills =>
            {
                var pill = pills.AddChild("slots").SetSize(78, 30);
                pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
                offer.slots = pill.AddEmptyText(Theme.TextOnGlass);
                offer.slots.FillParent(4);
            }).CentreChildrenVertically();
        }, 4).SetSize(grow: 1);
        addButton(row);
        return offer;
    }
}
