namespace Vantor.UI;

partial class HaulCarSlotsIAPView
{
    const string Trailer = "ware_car_bucket";
    const float CardHeight = 152, PictureSize = 136;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("car_offers").FillParent();
        return root.Add<HaulCarSlotsIAPView>(view =>
        {
            var page = root.Dialog(new(Texts.Haul, "larger_car"), panel =>
            {
                view.pertinentBucket = Card(panel, Trailer, row => view.bucketButton = Buy(row));
                view.rentForUsesBucket = Card(panel, Trailer, row => view.rentForUsesButton = row.AdButton("", "", 170));
                view.rentForTimeBucket = Card(panel, Trailer, row => view.timedBucketButton = Buy(row));
                view.monsterTruck = Card(panel, "monster_truck_haul", row => view.truckButton = Buy(row));
                view.dealerNote = panel.Text("", Theme.Label with { Align = TextAlign.Centre });
            }, 680, Close).AsPage(PageName);
            view.title = root.Find("title")!.Get<Text>()!;
            page.onEnterPage.Add(view.FillView);
        }).Object.Get<UIPage>()!;
    }

    static GameProductBuyButton Buy(SceneObject row)
    {
        var button = GameProductBuyButton.Build(row);
        button.Object.SetSize(170, Theme.ButtonHeight);
        return button;
    }

    static Offer Card(SceneObject panel, string picture, Action<SceneObject> addButton)
    {
        var offer = new Offer { group = panel.Card(Theme.QuietEdge, new(-1, CardHeight), name: "offer") };
        var row = offer.group.Row(null, Theme.SpacingM, new Insets(Theme.SpacingM), "row").CentreChildren();
        row.FillParent();
        var pictureBox = row.Child("stage").SetSize(PictureSize + Theme.SpacingXL, CardHeight - 2 * Theme.SpacingS);
        pictureBox.AddSkyBackground(PictureSize);
        pictureBox.Picture(Icons.Portrait(picture), PictureSize).Object.PinAt(new(0.5f), new(PictureSize));
        row.Column(texts =>
        {
            offer.title = texts.Text("", Theme.Heading with { Size = 19 });
            offer.description = texts.Text("", Theme.Note);
            texts.Row(pills =>
            {
                var pill = pills.Child("slots").SetSize(78, 30);
                pill.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
                offer.slots = pill.Text("", Theme.TextOnGlass);
                offer.slots.Object.FillParent(4);
            }).CentreChildren();
        }, 4).SetSize(grow: 1);
        addButton(row);
        return offer;
    }
}
