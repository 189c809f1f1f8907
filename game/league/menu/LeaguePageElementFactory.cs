using Vantor.League;

namespace Vantor.UI.Kit;

/// <summary>Creates interface elements that several pages of the league share.</summary>
public static class LeaguePageElementFactory
{
    const float SignWidth = 372, EmblemSize = 58;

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
        var button = page.AddIconButton(ButtonStyle.Accent, "back", onBack, RoomHeaderFactory.HeaderHeight, "leave");
        button.Object.PinAt(Anchor.TopLeft, size: new(RoomHeaderFactory.HeaderHeight), offset: new(Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop))
            .Add<BackButtonUI>(one => one.button = button);
        var sign = page.AddChild("sign").PinAt(Anchor.TopLeft, size: new(SignWidth, RoomHeaderFactory.HeaderHeight),
            offset: new(Theme.SpacingL + RoomHeaderFactory.HeaderHeight + Theme.SpacingS, -RoomHeaderFactory.HeaderDistanceFromTop));
        sign.AddBackground(signStyle);
        var emblem = sign.AddEmptyPicture(EmblemSize);
        emblem.PinAt(Anchor.Left, size: new(EmblemSize), offset: new(6, 2));
        var name = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 21, MinFontSize = 13, Align = TextAlign.Left });
        name.PinAt(Anchor.Left, size: new(SignWidth - EmblemSize - 30, 26), offset: new(EmblemSize + 14, 12));
        var week = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 14, Align = TextAlign.Left });
        week.PinAt(Anchor.Left, size: new(110, 18), offset: new(EmblemSize + 14, -14));
        var timer = sign.AddTimer(width: 140, isOnDarkBackground: true);
        timer.PinAt(Anchor.BottomRight, size: new(140, 28), offset: new(-Theme.SpacingXS, 1));
        timer.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        var league = sign.Add<UILeague>(one =>
        {
            one.leagueSeaseonText = week;
            one.endLeagueTimer = timer;
        });
        AddBonusSign(page, league);
        return (league, sign.Add<UIDivisionLeague>(one => (one.divisionIcon, one.divisionNameText) = (emblem, name)));
    }

    /// <summary>Creates the sign with this week's bonus. A tap on it opens the rules.</summary>
    static void AddBonusSign(SceneObject page, UILeague league)
    {
        const float width = 360, iconSize = 44;
        var sign = page.AddChild("bonus").PinAt(Anchor.TopRight, size: new(width, RoomHeaderFactory.HeaderHeight),
            offset: new(-Theme.SpacingL, -RoomHeaderFactory.HeaderDistanceFromTop));
        sign.Add<BoxGraphic>(static shape => shape.Style = signStyle);
        sign.Add<Button>().AddClickSound().Clicked.Add(static () => Send(new TriggerOpenPopup(LeaguePageNames.RulesPopup)));
        var category = sign.AddEmptyPicture(iconSize);
        category.PinAt(Anchor.Left, size: new(iconSize), offset: new(Theme.SpacingS, 0));
        var collection = sign.AddIcon("collection", iconSize);
        collection.PinAt(Anchor.Left, size: new(iconSize), offset: new(Theme.SpacingS, 0));
        var rarity = sign.AddChild("rarity").PinAt(Anchor.Left, size: new(iconSize - 4), offset: new(Theme.SpacingS + 2, 0)).AddBackground(Theme.RoundSign);
        rarity.Object.AddIcon("star_white", iconSize - 18).PinAt(Anchor.Centre, size: new(iconSize - 18), offset: new(0, 1));
        var text = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 16, MinFontSize = 10, Align = TextAlign.Left, Wraps = true });
        text.PinAt(Anchor.Left, size: new(width - iconSize - 118, 44), offset: new(iconSize + 2 * Theme.SpacingS, 0));
        var percent = sign.AddEmptyText(Theme.CreateTextOnColour(20, Theme.GreenEdge) with { Wraps = false });
        percent.PinAt(Anchor.Right, size: new(82, 30), offset: new(-Theme.SpacingXS, 0));
        league.modifierText = text;
        league.percentText = percent;
        league.stampModifier = sign.Add<StampModifierView>(view => (view.categoryIcon, view.collectionIcon, view.rarityBg) = (category, collection, rarity));
    }

    /// <summary>Creates a wooden board that shows a number with flipping digits.</summary>
    public static FlipNumberDisplay AddScoreDisplay(SceneObject page, int digitCount = 6)
    {
        const float digitWidth = 44;
        var board = page.AddChild("board").PinAt(Anchor.Top, size: new(digitCount * (digitWidth + 6) + 96, 74),
            offset: new(0, -RoomHeaderFactory.HeaderDistanceFromTop - RoomHeaderFactory.HeaderHeight - Theme.SpacingXS));
        board.AddBackground(WoodStyle);
        board.AddIcon("net_worth", 44).PinAt(Anchor.Left, size: new(44), offset: new(16, 3));
        var texts = Enumerable.Range(0, digitCount).Select(digit =>
        {
            var plate = board.AddChild($"digit {digit}").PinAt(Anchor.Left, size: new(digitWidth, 52), offset: new(70 + digit * (digitWidth + 6), 3));
            plate.Add<CachedUiLayer>();
            plate.AddBackground(new BoxStyle { FillColour = Colour.FromHex("2A3350"), GradientBottomColour = Colour.FromHex("1B2238"), CornerRadius = 8 });
            var text = plate.AddEmptyText(Theme.TextOnGlass with { FontSize = 34 });
            text.FillParent();
            return text;
        }).ToArray();
        return board.Add<FlipNumberDisplay>(display => display.digitTexts = texts);
    }

    /// <summary>Creates a row with a player's portrait and name.</summary>
    public static UIPlayerInfo AddPlayerRow(this SceneObject parent, float portraitSize, float width, TextStyle textStyle)
    {
        var row = parent.AddChild("person").SetSize(width, portraitSize);
        row.Rect!.SizeDelta = new(width, portraitSize);
        row.AddChild("disc").PinAt(Anchor.Left, size: new(portraitSize)).AddBackground(Theme.Disc);
        var picture = row.AddEmptyPicture(portraitSize);
        picture.PinAt(Anchor.Left, size: new(portraitSize));
        picture.Style = CharacterFactory.GetRoundPortraitStyle(portraitSize);
        var name = row.AddEmptyText(textStyle with { ReadsTags = false });
        name.PinAt(Anchor.Left, size: new(width - portraitSize - Theme.SpacingXS, 26), offset: new(portraitSize + Theme.SpacingXS, 0));
        return row.Add<UIPlayerInfo>(info => (info.userIcon, info.userNameText) = (picture, name));
    }

    /// <summary>Creates a popup with a picture, a message and buttons.</summary>
    public static UIPage AddMessagePopup(SceneObject canvas, string name, string title, string text,
        string icon, Action onClose, params (ButtonStyle Style, string Text, Action Action)[] buttons) =>
        canvas.AddChild(name).FillParent().AddDialog(GetLeagueText(title), panel =>
        {
            panel.AddEmblem(Icons.Get(icon));
            panel.AddPopupMessage(GetLeagueText(text));
            panel.AddRow(row =>
            {
                foreach (var (style, buttonText, action) in buttons)
                    row.AddActionButton(style, GetLeagueText(buttonText), action);
            });
        }, width: 560, onClose).ConvertToPage(name);
}
