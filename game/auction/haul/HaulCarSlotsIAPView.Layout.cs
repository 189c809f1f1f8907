namespace Vantor.UI;

partial class HaulCarSlotsIAPView
{
    const string TrailerPicture = "ware_car_bucket";
    const float PopupWidth = 680, CardHeight = 152, PictureSize = 136, ButtonWidth = 170;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("car_offers").FillParent();
        var view = root.Add<HaulCarSlotsIAPView>();
        var page = root.AddDialog(new(TextTables.Haul, "larger_car"), view.BuildOffers, PopupWidth, Close).ConvertToPage(PageName);
        view.title = root.Find("title")!.Get<Text>()!;
        page.onEnterPage.Add(view.FillView);
        return page;
    }

    /// <summary>Builds one card for each offer. Only the available offers are shown later.</summary>
    void BuildOffers(SceneObject panel)
    {
        permanentTrailerOffer = AddOfferCard(panel, TrailerPicture, out var permanentTrailerRow);
        buyTrailerButton = AddBuyButton(permanentTrailerRow);

        rentForUsesOffer = AddOfferCard(panel, TrailerPicture, out var rentForUsesRow);
        rentForUsesButton = rentForUsesRow.AddAdButton(label: "", adLocation: "", ButtonWidth); // the label and the ad are set when the offer is shown

        rentForTimeOffer = AddOfferCard(panel, TrailerPicture, out var rentForTimeRow);
        rentForTimeButton = AddBuyButton(rentForTimeRow);

        largerCarOffer = AddOfferCard(panel, "monster_truck_haul", out var largerCarRow);
        buyLargerCarButton = AddBuyButton(largerCarRow);

        carDealerNoteText = panel.AddEmptyText(Theme.Label with { Align = TextAlign.Centre });
    }

    static GameProductBuyButton AddBuyButton(SceneObject row)
    {
        var button = GameProductBuyButton.Build(row);
        button.Object.SetSize(ButtonWidth, Theme.ButtonHeight);
        return button;
    }

    /// <summary>Adds a card with a picture and the texts of an offer.</summary>
    /// <param name="row">The content of the card, to which the caller adds a button on the right.</param>
    static Offer AddOfferCard(SceneObject panel, string picture, out SceneObject row)
    {
        const float widthOfPanel = -1;
        var card = panel.AddCard(Theme.NeutralEdge, size: new(widthOfPanel, CardHeight), name: "offer");
        row = card.AddRow(spacing: Theme.SpacingM, padding: new Insets(Theme.SpacingM), name: "row").CentreChildrenVertically();
        row.FillParent();

        var pictureBox = row.AddChild("stage").SetSize(PictureSize + Theme.SpacingXL, height: CardHeight - 2 * Theme.SpacingS);
        pictureBox.AddSkyBackground(PictureSize);
        pictureBox.AddPicture(Icons.GetModelPicture(picture), PictureSize).PinAt(Anchor.Centre, size: new(PictureSize));

        var texts = row.AddColumn(spacing: 4).SetSize(grow: 1);
        return new()
        {
            group = card,
            title = texts.AddEmptyText(Theme.Heading with { FontSize = 19 }),
            description = texts.AddEmptyText(Theme.Note),
            slots = AddSlotsSign(texts),
        };
    }

    /// <summary>Adds a small sign that shows how many slots an offer brings.</summary>
    static Text AddSlotsSign(SceneObject texts)
    {
        var signRow = texts.AddRow().CentreChildrenVertically();
        var sign = signRow.AddChild("slots").SetSize(width: 78, height: 30);
        sign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        var text = sign.AddEmptyText(Theme.TextOnGlass);
        text.FillParent(margin: 4);
        return text;
    }
}
