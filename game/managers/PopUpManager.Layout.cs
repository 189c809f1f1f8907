namespace Vantor;

partial class PopUpManager
{
    const float Width = 800, PaperWidth = 286, PaperHeight = 344, Photo = 138, OfferHeight = 166, DurationWidth = 104;

    static readonly BoxStyle
        paper = new() { Fill = Colour.White, FillBelow = Colour.FromHex("F4F1EA"), Radius = 6, Shadow = 12, ShadowDrop = 4, ShadowColour = new(0.16f, 0.11f, 0.05f, 0.3f) },
        photo = paper with { Radius = 4, Fill = Colour.FromHex("FFFDF8") },
        background = new() { Fill = Colour.FromHex("A9DDE6"), FillBelow = Colour.FromHex("7CC3D1"), Radius = 2 };

    public static PopUpManager Build(SceneObject page, CharacterType who, LocalizedText letter) => page.Child("application").Filling().Add<PopUpManager>(popup =>
        popup.transition = popup.Object.Dialog(new(Texts.Store, "manager_application"), panel =>
        {
            var row = panel.Row(null, Theme.Wide, name: "table").Sized(height: PaperHeight);
            Letter(row, who, letter);
            row.Column(popup.FillOffers, Theme.Space, name: "ways").Sized(grow: 1);
        }, Width, popup.ClosePopUp));

    static void Letter(SceneObject row, CharacterType who, LocalizedText letter)
    {
        var place = row.Child("letter").Sized(PaperWidth, PaperHeight);
        var sheet = place.Child("sheet").Pinned(new(0.5f), new(PaperWidth - 16, PaperHeight - 8));
        sheet.LocalAngles = new(0, 0, 1.6f);
        sheet.Painted(paper);
        var picture = sheet.Child("photo").Pinned(new(0, 1), new(Photo, Photo + 14), new(18, 12));
        picture.LocalAngles = new(0, 0, 4);
        picture.Painted(photo);
        var scene = picture.Child("scene").Pinned(new(0.5f, 1), new(Photo - 16), new(0, -8));
        scene.Painted(background);
        scene.Person(who, ExpressionType.HAPPY, Photo - 16, CharacterSize.HALF).Object.Filling();
        var name = sheet.Text(new LocalizedText(Texts.Characters, $"character_{who}_name".ToLowerInvariant()), Theme.Heading with { Size = 26, Align = TextAlign.Centre });
        name.Object.Pinned(new(1, 1), new(PaperWidth - Photo - 50, 40), new(-8, -62));
        var text = sheet.Text(letter, Theme.Body with { Size = 18, MinSize = 12 });
        text.Object.Pinned(new(0.5f, 0), new(PaperWidth - 56, PaperHeight - Photo - 54), new(0, 20));
    }

    void FillOffers(SceneObject column)
    {
        // the free hour stands alone, in the middle
        column.Get<ColumnGroup>()!.Alignment = new(0.5f);
        (contentIap, descriptionIap, durationTimerIap) = Offer(column, "hire", card =>
        {
            freeButton = card.ActionButton(Style.Buy, new LocalizedText(Texts.Store, "manager_free"), ActivateFree, name: "free hour").OnEnter();
            buffIAPButton = card.IAPButton();
        });
        (contentAds, descriptionAds, durationTimerAds) = Offer(column, "play", card => adButton = card.AdButton("", ""));
    }

    static (SceneObject Card, Text Description, Text Duration) Offer(SceneObject column, string name, Action<SceneObject> buttons)
    {
        Text description = null!, duration = null!;
        var card = column.Card(Theme.QuietEdge, new(-1, OfferHeight), name: name);
        card.Column(lines =>
        {
            lines.Row(row =>
            {
                description = row.Text("", Theme.Heading with { Size = 19, MinSize = 13 });
                description.Object.Sized(height: 56, grow: 1);
                row.Icon("clock", 26);
                duration = row.Text("", Theme.Number with { Size = 20 });
                duration.Object.Sized(DurationWidth);
            }, Theme.Gap).Centred();
            buttons(lines);
        }, Theme.Space, new Edges(Theme.Room)).Filling();
        return (card, description, duration);
    }
}
