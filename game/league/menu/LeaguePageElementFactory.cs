using Vantor.League;

namespace Vantor.UI.Kit;

/// <summary>Creates interface elements that several pages of the league share.</summary>
public static class LeaguePageElementFactory
{
    const float SignWidth = 372, EmblemSize = 58, BonusSignWidth = 360, BonusIconSize = 44;

    /// <summary>The distance of the texts in the header's sign from its left side. They are beside the emblem.</summary>
    const float SignTextX = EmblemSize + 14;

    /// <summary>The width of a plate with one digit, and the distance between the left sides of two plates.</summary>
    const float DigitWidth = 44, DigitDistance = DigitWidth + 6;

    /// <summary>The space on the score board at the left of the first digit, where the icon is, and at the right of the last one.</summary>
    const float SpaceBeforeDigits = 70, SpaceAfterDigits = 26;

    const int ScoreDigitCount = 6;

    public static readonly BoxStyle WoodStyle = new()
    {
        FillColour = Colour.FromHex("A9713F"),
        GradientBottomColour = Colour.FromHex("8A582E"),
        CornerRadius = 16,
        EdgeHeight = 6,
        EdgeColour = Colour.FromHex("5E3A1C"),
        BorderWidth = 3,
        BorderColour = Colour.FromHex("C98F58"),
        ShadowWidth = 14,
        ShadowOffset = 5,
        ShadowColour = new(0, 0, 0, 0.35f),
    };

    /// <summary>How much higher the middle of a wooden board's face is than the middle of the whole board. The board's edge is below the face.</summary>
    public static float BoardFaceY => WoodStyle.EdgeHeight / 2;

    /// <summary>The background of the signs at the top of the page. It is almost opaque, because the hall behind it is bright.</summary>
    static readonly BoxStyle signStyle = Theme.Tooltip with { CornerRadius = 18 };

    public static LocalizedText GetLeagueText(string key) => new(TextTables.League, key);

    /// <summary>Creates the header of the league's page: a back button, a sign with the division, the week and the remaining time, and a sign with this week's
    /// bonus.</summary>
    public static (UILeague League, UIDivisionLeague Division, TimerUI Countdown) AddHeader(SceneObject page, Action onBack)
    {
        // the button is square, and the sign is beside it
        const float height = RoomHeaderFactory.HeaderHeight, distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop;
        const float buttonX = Theme.SpacingL, signX = buttonX + height + Theme.SpacingS;
        var backButton = page.AddIconButton(ButtonStyle.Accent, "back", onBack, size: height, name: "leave");
        backButton.PinAt(Anchor.TopLeft, size: new(height), offset: new(buttonX, -distanceFromTop));

        // lets the back key of the device press the button
        backButton.Object.Add<BackButtonUI>(backKey => backKey.button = backButton);

        var sign = page.AddChild("sign").PinAt(Anchor.TopLeft, size: new(SignWidth, height), offset: new(signX, -distanceFromTop));
        sign.AddBackground(signStyle);
        var division = AddDivisionName(sign);

        // this component fills both the week's number and the bonus
        var league = AddWeekNumber(sign);
        AddBonusSign(page, league);

        // the remaining time is at the right of the week's number
        const float timerWidth = 140;
        var countdown = AddTimerWithoutBackground(sign, timerWidth);
        countdown.PinAt(Anchor.BottomRight, size: new(timerWidth, 28), offset: new(-Theme.SpacingXS, 1));
        return (league, division, countdown);
    }

    /// <summary>Adds the division's emblem and its name to the sign in the header.</summary>
    static UIDivisionLeague AddDivisionName(SceneObject sign)
    {
        var emblem = sign.AddEmptyPicture(EmblemSize);
        emblem.PinAt(Anchor.Left, size: new(EmblemSize), offset: new(6, 2));

        // the name is in the upper half of the sign
        const float nameWidth = SignWidth - SignTextX - Theme.SpacingM, nameHeight = 26, heightAboveCentre = 12;
        var name = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 21, MinFontSize = 13, Align = TextAlign.Left });
        name.PinAt(Anchor.Left, size: new(nameWidth, nameHeight), offset: new(SignTextX, heightAboveCentre));

        return sign.Add<UIDivisionLeague>(division =>
        {
            division.divisionIcon = emblem;
            division.divisionNameText = name;
        });
    }

    /// <summary>Adds the number of the league's week to the sign in the header, below the division's name.</summary>
    static UILeague AddWeekNumber(SceneObject sign)
    {
        const float distanceBelowCentre = 14;
        var weekNumber = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Align = TextAlign.Left });
        weekNumber.PinAt(Anchor.Left, size: new(110, 18), offset: new(SignTextX, -distanceBelowCentre));

        // a season of the league lasts one week
        return sign.Add<UILeague>(league => league.leagueSeaseonText = weekNumber);
    }

    /// <summary>Adds a countdown to a dark sign, which is its background.</summary>
    public static TimerUI AddTimerWithoutBackground(SceneObject sign, float width)
    {
        var timer = sign.AddTimer(width, isOnDarkBackground: true);
        timer.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        return timer;
    }

    /// <summary>Creates the sign with this week's bonus. A tap on it opens the rules.</summary>
    static void AddBonusSign(SceneObject page, UILeague league)
    {
        var sign = page.AddChild("bonus");
        sign.PinAt(Anchor.TopRight, size: new(BonusSignWidth, RoomHeaderFactory.HeaderHeight),
            offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));
        sign.Add<BoxGraphic>(static shape => shape.Style = signStyle);
        sign.Add<Button>().AddClickSound().Clicked.Add(static () => Send(new TriggerOpenPopup(LeaguePageNames.RulesPopup)));
        league.stampModifier = AddBonusIcons(sign);
        AddBonusTexts(sign, league);
    }

    /// <summary>Adds the text that says which items get the bonus, and at its right the bonus in per cent.</summary>
    static void AddBonusTexts(SceneObject sign, UILeague league)
    {
        const float textX = BonusIconSize + 2 * Theme.SpacingS, percentWidth = 82;
        const float textWidth = BonusSignWidth - textX - percentWidth - Theme.SpacingS;
        league.modifierText = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 10, Align = TextAlign.Left, Wraps = true });
        league.modifierText.PinAt(Anchor.Left, size: new(textWidth, 44), offset: new(textX, 0));
        league.percentText = sign.AddEmptyText(Theme.CreateTextOnColour(20, Theme.GreenEdge) with { Wraps = false });
        league.percentText.PinAt(Anchor.Right, size: new(percentWidth, 30), offset: new(-Theme.SpacingXS, 0));
    }

    /// <summary>Adds the icons for a bonus on a category, a collection or a rarity. They have the same place, and only one is visible.</summary>
    static StampModifierView AddBonusIcons(SceneObject sign)
    {
        var iconOffset = new Vector2(Theme.SpacingS, 0);
        var category = sign.AddEmptyPicture(BonusIconSize).PinAt(Anchor.Left, size: new(BonusIconSize), iconOffset);
        var collection = sign.AddIcon("collection", BonusIconSize).PinAt(Anchor.Left, size: new(BonusIconSize), iconOffset);

        // the icon for a rarity is a star on a disc, which gets the colour of the rarity
        const float discMargin = 2, discSize = BonusIconSize - 2 * discMargin, starSize = 26;
        var disc = sign.AddChild("rarity").PinAt(Anchor.Left, size: new(discSize), offset: new(Theme.SpacingS + discMargin, 0));
        var rarity = disc.AddBackground(Theme.RoundSign);
        disc.AddIcon("star_white", starSize).PinAt(Anchor.Centre, size: new(starSize), offset: new(0, 1));

        return sign.Add<StampModifierView>(view =>
        {
            view.categoryIcon = category;
            view.collectionIcon = collection;
            view.rarityBg = rarity;
        });
    }

    /// <summary>Creates a wooden board below the page's header. It shows a number with flipping digits.</summary>
    /// <param name="x">The board's distance from the middle of the page, to the right.</param>
    public static FlipNumberDisplay AddScoreDisplay(SceneObject page, float x)
    {
        const float boardWidth = SpaceBeforeDigits + ScoreDigitCount * DigitDistance + SpaceAfterDigits, boardHeight = 74, iconSize = 44;
        const float distanceFromTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + Theme.SpacingXS;
        var board = page.AddChild("board").PinAt(Anchor.Top, size: new(boardWidth, boardHeight), offset: new(x, -distanceFromTop));
        board.AddBackground(WoodStyle);
        board.AddIcon("net_worth", iconSize).PinAt(Anchor.Left, size: new(iconSize), offset: new(Theme.SpacingM, BoardFaceY));

        var digitTexts = new Text[ScoreDigitCount];
        for (var index = 0; index < digitTexts.Length; index++)
            digitTexts[index] = AddDigitPlate(board, index);
        return board.Add<FlipNumberDisplay>(display => display.digitTexts = digitTexts);
    }

    /// <summary>Adds a dark plate for one digit of the number on the board. Returns the text of the digit.</summary>
    /// <param name="index">The position of the digit in the number, from 0 at the left.</param>
    static Text AddDigitPlate(SceneObject board, int index)
    {
        const float plateHeight = 52;
        var plateX = SpaceBeforeDigits + index * DigitDistance;
        var plate = board.AddChild($"digit {index}").PinAt(Anchor.Left, size: new(DigitWidth, plateHeight), offset: new(plateX, BoardFaceY));
        plate.Add<CachedUiLayer>();
        plate.AddBackground(new BoxStyle { FillColour = Colour.FromHex("2A3350"), GradientBottomColour = Colour.FromHex("1B2238"), CornerRadius = 8 });

        var text = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 34 });
        text.FillParent();
        return text;
    }

    /// <summary>Creates a row with a player's portrait and name.</summary>
    public static UIPlayerInfo AddPlayerRow(this SceneObject parent, float portraitSize, float width, TextStyle textStyle)
    {
        var row = parent.AddChild("person").SetFixedSize(width, height: portraitSize);
        row.AddChild("disc").PinAt(Anchor.Left, size: new(portraitSize)).AddBackground(Theme.Disc);

        var picture = row.AddEmptyPicture(portraitSize);
        picture.PinAt(Anchor.Left, size: new(portraitSize));
        picture.Style = CharacterFactory.GetRoundPortraitStyle(portraitSize);

        // the name is beside the portrait. It is shown exactly as the player has written it, even if it looks like a formatting tag
        const float nameHeight = 26;
        var nameX = portraitSize + Theme.SpacingXS;
        var name = row.AddEmptyText(textStyle with { ReadsTags = false });
        name.PinAt(Anchor.Left, size: new(width - nameX, nameHeight), offset: new(nameX, 0));

        return row.Add<UIPlayerInfo>(info =>
        {
            info.userIcon = picture;
            info.userNameText = name;
        });
    }

    /// <summary>Creates a popup with a picture, a message and buttons. All texts are given by their keys.</summary>
    public static UIPage AddMessagePopup(SceneObject canvas, string name, string titleKey, string textKey,
        string icon, Action onClose, params (ButtonStyle Style, string TextKey, Action Action)[] buttons)
    {
        var dialog = canvas.AddChild(name).FillParent().AddDialog(GetLeagueText(titleKey), panel =>
        {
            panel.AddEmblem(Icons.Get(icon));
            panel.AddPopupMessage(GetLeagueText(textKey));
            var buttonRow = panel.AddRow();
            foreach (var (style, buttonTextKey, action) in buttons)
                buttonRow.AddActionButton(style, GetLeagueText(buttonTextKey), action);
        }, width: 560, onClose);
        return dialog.ConvertToPage(name);
    }
}
