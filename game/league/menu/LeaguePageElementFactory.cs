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

    /// <summary>The background of the signs at the top of the page. It is almost opaque, because the hall behind it is bright.</summary>
    static readonly BoxStyle signStyle = Theme.Tooltip with { CornerRadius = 18 };

    public static LocalizedText GetLeagueText(string key) => new(TextTables.League, key);

    /// <summary>Creates the header of a league page: a back button, and a sign with the division, the week and the remaining time.</summary>
    public static (UILeague League, UIDivisionLeague Division) AddHeader(SceneObject page, Action onBack)
    {
        var backButton = page.AddIconButton(ButtonStyle.Accent, "back", onBack, RoomHeaderFactory.HeaderHeight, "leave");
        backButton.PinAt(Anchor.TopLeft, size: new(RoomHeaderFactory.HeaderHeight), offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));

        // lets the back key of the device press the button
        backButton.Object.Add<BackButtonUI>(backKey => backKey.button = backButton);

        // the sign is beside the button
        var signX = Theme.SpacingL + RoomHeaderFactory.HeaderHeight + Theme.SpacingS;
        var sign = page.AddChild("sign");
        sign.PinAt(Anchor.TopLeft, size: new(SignWidth, RoomHeaderFactory.HeaderHeight), offset: new(signX, -RoomHeaderFactory.HeaderDistanceFromTop));
        sign.AddBackground(signStyle);
        var division = AddDivisionName(sign);
        var league = AddWeekAndTimer(sign);
        AddBonusSign(page, league);
        return (league, division);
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

    /// <summary>Adds the number of the league's week and the time until its end to the sign in the header.</summary>
    static UILeague AddWeekAndTimer(SceneObject sign)
    {
        // both are in the lower half of the sign: the number below the division's name, and the time at the right
        const float distanceBelowCentre = 14, timerWidth = 140;
        var weekNumber = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Align = TextAlign.Left });
        weekNumber.PinAt(Anchor.Left, size: new(110, 18), offset: new(SignTextX, -distanceBelowCentre));

        var timer = AddTimerWithoutBackground(sign, timerWidth);
        timer.PinAt(Anchor.BottomRight, size: new(timerWidth, 28), offset: new(-Theme.SpacingXS, 1));
        return sign.Add<UILeague>(league =>
        {
            // a season of the league lasts one week
            league.leagueSeaseonText = weekNumber;
            league.endLeagueTimer = timer;
        });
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

        // from left to right: an icon, the items that get the bonus, and its percentage
        const float textX = BonusIconSize + 2 * Theme.SpacingS, percentWidth = 82;
        const float textWidth = BonusSignWidth - textX - percentWidth - Theme.SpacingS;
        league.stampModifier = AddBonusIcons(sign);
        league.modifierText = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 10, Align = TextAlign.Left, Wraps = true });
        league.modifierText.PinAt(Anchor.Left, size: new(textWidth, 44), offset: new(textX, 0));
        league.percentText = sign.AddEmptyText(Theme.CreateTextOnColour(20, Theme.GreenEdge) with { Wraps = false });
        league.percentText.PinAt(Anchor.Right, size: new(percentWidth, 30), offset: new(-Theme.SpacingXS, 0));
    }

    /// <summary>Adds one icon for each type of bonus: for a category, a collection or a rarity. All have the same place. The view shows only one.</summary>
    static StampModifierView AddBonusIcons(SceneObject sign)
    {
        var iconOffset = new Vector2(Theme.SpacingS, 0);
        var category = sign.AddEmptyPicture(BonusIconSize).PinAt(Anchor.Left, size: new(BonusIconSize), iconOffset);
        var collection = sign.AddIcon("collection", BonusIconSize).PinAt(Anchor.Left, size: new(BonusIconSize), iconOffset);

        // the icon for a rarity is a star on a disc, which gets the colour of the rarity
        const float discMargin = 2, discSize = BonusIconSize - 2 * discMargin, starSize = BonusIconSize - 18;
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

    /// <summary>Creates a wooden board that shows a number with flipping digits.</summary>
    public static FlipNumberDisplay AddScoreDisplay(SceneObject page, int digitCount = 6)
    {
        // the board is below the header
        const float boardHeight = 74, iconSize = 44;
        var boardTop = RoomHeaderFactory.HeaderDistanceFromTop + RoomHeaderFactory.HeaderHeight + Theme.SpacingXS;
        var boardWidth = SpaceBeforeDigits + digitCount * DigitDistance + SpaceAfterDigits;
        var board = page.AddChild("board").PinAt(Anchor.Top, size: new(boardWidth, boardHeight), offset: new(0, -boardTop));
        board.AddBackground(WoodStyle);
        board.AddIcon("net_worth", iconSize).PinAt(Anchor.Left, size: new(iconSize), offset: new(Theme.SpacingM, 3));

        var digitTexts = new Text[digitCount];
        for (var index = 0; index < digitCount; index++)
            digitTexts[index] = AddDigit(board, index);
        return board.Add<FlipNumberDisplay>(display => display.digitTexts = digitTexts);
    }

    /// <summary>Adds a plate for one digit of a number.</summary>
    /// <param name="index">The position of the digit in the number, from 0 at the left.</param>
    static Text AddDigit(SceneObject board, int index)
    {
        var plateX = SpaceBeforeDigits + index * DigitDistance;
        var plate = board.AddChild($"digit {index}").PinAt(Anchor.Left, size: new(DigitWidth, 52), offset: new(plateX, 3));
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
