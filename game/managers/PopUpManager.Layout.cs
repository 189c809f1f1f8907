namespace Vantor;

partial class PopUpManager
{
    const float PopupWidth = 860, PaperWidth = 788, PaperHeight = 212, PhotoSize = 150, OfferHeight = 160, DurationWidth = 104;

    static readonly BoxStyle
        paperStyle = new()
        {
            FillColour = Colour.White,
            GradientBottomColour = Colour.FromHex("F4F1EA"),
            CornerRadius = 6,
            ShadowWidth = 12,
            ShadowOffset = 4,
            ShadowColour = new(0.16f, 0.11f, 0.05f, 0.3f),
        },
        photoStyle = paperStyle with { CornerRadius = 4, FillColour = Colour.FromHex("FFFDF8") },
        photoBackground = new() { FillColour = Colour.FromHex("A9DDE6"), GradientBottomColour = Colour.FromHex("7CC3D1"), CornerRadius = 2 };

    public static PopUpManager Build(SceneObject page, CharacterType character, LocalizedText letter) =>
        page.AddChild("application").FillParent().Add<PopUpManager>(popup =>
        {
            popup.transition = popup.Object.AddDialog(new(TextTables.Store, "manager_application"), BuildContent, PopupWidth, popup.ClosePopUp);

            void BuildContent(SceneObject panel)
            {
                BuildLetter(panel.AddChild("letter").SetSize(height: PaperHeight), character, letter);
                panel.AddRow(popup.BuildOffers, Theme.SpacingM, name: "ways");
            }
        });

    /// <summary>Builds a sheet of paper with the manager's photo, name and letter.</summary>
    static void BuildLetter(SceneObject parent, CharacterType character, LocalizedText letter)
    {
        // the sheet is slightly tilted
        var sheet = parent.AddChild("sheet").PinAt(Anchor.Centre, size: new(PaperWidth, PaperHeight - 12));
        sheet.LocalEulerAngles = new(0, 0, 0.6f);
        sheet.AddBackground(paperStyle);
        AddPhoto(sheet, character);
        AddNameAndText(sheet, character, letter);
    }

    /// <summary>Adds the manager's name, and the letter's text below it. Both fill the space at the right of the photo.</summary>
    static void AddNameAndText(SceneObject sheet, CharacterType character, LocalizedText letter)
    {
        const float spaceAroundPhoto = 56, distanceFromRight = 28, width = PaperWidth - PhotoSize - spaceAroundPhoto - distanceFromRight;
        const float nameTop = 24, nameHeight = 36, letterBottom = 16, letterHeight = 116;

        var characterName = new LocalizedText(TextTables.Characters, $"character_{character}_name".ToLowerInvariant());
        var name = sheet.AddText(characterName, Theme.Heading with { FontSize = 26, Align = TextAlign.Left });
        name.PinAt(Anchor.TopRight, size: new(width, nameHeight), offset: new(-distanceFromRight, -nameTop));

        var text = sheet.AddText(letter, Theme.Body with { FontSize = 20, MinFontSize = 12, VerticalAlign = TextVerticalAlign.Top });
        text.PinAt(Anchor.BottomRight, size: new(width, letterHeight), offset: new(-distanceFromRight, letterBottom));
    }

    /// <summary>Adds a photo of the manager, with a white border that is wider at the lower edge. The photo is slightly tilted.</summary>
    static void AddPhoto(SceneObject sheet, CharacterType character)
    {
        const float border = 8, extraBottomBorder = 14, sceneSize = PhotoSize - 2 * border;
        var photo = sheet.AddChild("photo").PinAt(Anchor.Left, size: new(PhotoSize, PhotoSize + extraBottomBorder), offset: new(22, 4));
        photo.LocalEulerAngles = new(0, 0, 4);
        photo.AddBackground(photoStyle);

        var scene = photo.AddChild("scene").PinAt(Anchor.Top, size: new(sceneSize), offset: new(0, -border));
        scene.AddBackground(photoBackground);
        scene.AddCharacter(character, ExpressionType.HAPPY, sceneSize, CharacterSize.HALF).FillParent();
    }

    /// <summary>Builds the two offers side by side: hiring the manager for money, and hiring the manager by watching an ad.</summary>
    void BuildOffers(SceneObject row)
    {
        BuildMoneyOffer(row);
        BuildAdOffer(row);
    }

    void BuildMoneyOffer(SceneObject row)
    {
        contentIap = AddOfferCard(row, "hire");
        var column = AddOfferColumn(contentIap);
        (descriptionIap, durationTimerIap) = AddTerms(column);

        // only one of these buttons is visible, depending on whether the manager can be tried for free
        freeButton = column.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Store, "manager_free"), ActivateFree, name: "free hour").PressOnEnterKey();
        buffIAPButton = column.AddIAPButton();
    }

    void BuildAdOffer(SceneObject row)
    {
        contentAds = AddOfferCard(row, "play");
        var column = AddOfferColumn(contentAds);
        (descriptionAds, durationTimerAds) = AddTerms(column);

        // ShowAdOffer sets the button's text and ad location
        adButton = column.AddAdButton(label: "", adLocation: "");
    }

    static SceneObject AddOfferCard(SceneObject row, string name)
    {
        // the visible cards share the width of the row
        const float widthFromRow = -1;
        var card = row.AddCard(Theme.NeutralEdge, new(widthFromRow, OfferHeight), name: name);
        return card.SetSize(height: OfferHeight, grow: 1);
    }

    static SceneObject AddOfferColumn(SceneObject card) => card.AddColumn(spacing: Theme.SpacingS, padding: new Insets(Theme.SpacingM)).FillParent();

    /// <summary>Adds the texts for the manager's discount and for the duration of the contract.</summary>
    static (Text Description, Text Duration) AddTerms(SceneObject column)
    {
        var terms = column.AddRow(spacing: Theme.SpacingXS).CentreChildrenVertically();
        var description = terms.AddEmptyText(Theme.Heading with { FontSize = 19, MinFontSize = 13 });
        description.Object.SetSize(height: 56, grow: 1);
        terms.AddIcon("clock", 26);
        var duration = terms.AddEmptyText(Theme.Number with { FontSize = 20 });
        duration.Object.SetSize(DurationWidth);
        return (description, duration);
    }
}
