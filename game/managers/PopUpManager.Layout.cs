namespace Vantor;

partial class PopUpManager
{
    const float Width = 860, PaperWidth = 788, PaperHeight = 212, Photo = 150, OfferHeight = 160, DurationWidth = 104;

    static readonly BoxStyle
        paper = new()
        {
            Fill = Colour.White,
            FillBelow = Colour.FromHex("F4F1EA"),
            Radius = 6,
            Shadow = 12,
            ShadowDrop = 4,
            ShadowColour = new(0.16f, 0.11f, 0.05f, 0.3f),
        },
        photo = paper with { Radius = 4, Fill = Colour.FromHex("FFFDF8") },
        background = new() { Fill = Colour.FromHex("A9DDE6"), FillBelow = Colour.FromHex("7CC3D1"), Radius = 2 };

    public static PopUpManager Build(SceneObject page, CharacterType character, LocalizedText letter) =>
        page.Child("application").FillParent().Add<PopUpManager>(popup =>
            popup.transition = popup.Object.Dialog(new(Texts.Store, "manager_application"), panel =>
            {
                BuildLetter(panel.Child("letter").SetSize(height: PaperHeight), character, letter);
                panel.Row(popup.FillOffers, Theme.SpacingM, name: "ways");
            }, Width, popup.ClosePopUp));

    static void BuildLetter(SceneObject parent, CharacterType character, LocalizedText letter)
    {
        var sheet = parent.Child("sheet").PinAt(new(0.5f), new(PaperWidth, PaperHeight - 12));
        sheet.LocalAngles = new(0, 0, 0.6f);
        sheet.AddBackground(paper);
        var picture = sheet.Child("photo").PinAt(new(0, 0.5f), new(Photo, Photo + 14), new(22, 4));
        picture.LocalAngles = new(0, 0, 4);
        picture.AddBackground(photo);
        var scene = picture.Child("scene").PinAt(new(0.5f, 1), new(Photo - 16), new(0, -8));
        scene.AddBackground(background);
        scene.Person(character, ExpressionType.HAPPY, Photo - 16, CharacterSize.HALF).Object.FillParent();
        var textWidth = PaperWidth - Photo - 84;
        var name = sheet.Text(new LocalizedText(Texts.Characters, $"character_{character}_name".ToLowerInvariant()),
            Theme.Heading with { Size = 26, Align = TextAlign.Left });
        name.Object.PinAt(new(1, 1), new(textWidth, 36), new(-28, -24));
        var text = sheet.Text(letter, Theme.Body with { Size = 20, MinSize = 12, VerticalAlign = TextVerticalAlign.Top });
        text.Object.PinAt(new(1, 0), new(textWidth, PaperHeight - 96), new(-28, 16));
    }

    /// <summary>Builds the two offers side by side. If the first one is free, it is shown alone and takes the whole row.</summary>
    void FillOffers(SceneObject row)
    {
        (contentIap, descriptionIap, durationTimerIap) = Offer(row, "hire", card =>
        {
            freeButton = card.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Store, "manager_free"), ActivateFree, name: "free hour").PressOnEnter();
            buffIAPButton = card.IAPButton();
        });
        (contentAds, descriptionAds, durationTimerAds) = Offer(row, "play", card => adButton = card.AdButton("", ""));
    }

    static (SceneObject Card, Text Description, Text Duration) Offer(SceneObject row, string name, Action<SceneObject> addButtons)
    {
        Text description = null!, duration = null!;
        var card = row.Card(Theme.QuietEdge, new(-1, OfferHeight), name: name);
        card.SetSize(height: OfferHeight, grow: 1);
        card.Column(lines =>
        {
            lines.Row(terms =>
            {
                description = terms.Text("", Theme.Heading with { Size = 19, MinSize = 13 });
                description.Object.SetSize(height: 56, grow: 1);
                terms.Icon("clock", 26);
                duration = terms.Text("", Theme.Number with { Size = 20 });
                duration.Object.SetSize(DurationWidth);
            }, Theme.SpacingXS).CentreChildren();
            addButtons(lines);
        }, Theme.SpacingS, new Insets(Theme.SpacingM)).FillParent();
        return (card, description, duration);
    }
}
