using Vantor.League;

namespace Vantor.UI.Kit;

/// <summary>Creates interface elements that several pages of the league share.</summary>
public static class LeaguePartFactory
{
    const float SignWidth = 372, Emblem = 58;

    public static readonly BoxStyle WoodStyle = new()
    {
        Fill = Colour.FromHex("A9713F"),
        FillBelow = Colour.FromHex("8A582E"),
        Radius = 16,
        Edge = 6,
        EdgeColour = Colour.FromHex("5E3A1C"),
        Border = 3,
        BorderColour = Colour.FromHex("C98F58"),
        Shadow = 14,
        ShadowDrop = 5,
        ShadowColour = new(0, 0, 0, 0.35f),
    };

    /// <summary>The background of the signs at the top of the page. It is opaque, because the hall behind it is bright.</summary>
    static readonly BoxStyle signStyle = Theme.Tip with { Radius = 18 };

    public static LocalizedText GetText(string key) => new(Texts.League, key);

    /// <summary>Creates the header of a league page: a back button, and a sign with the division, the week and the remaining time.</summary>
    public static (UILeague League, UIDivisionLeague Division) BuildHeader(SceneObject page, Action onBack)
    {
        var button = page.IconButton(ButtonStyle.Go, "back", onBack, RoomHeader.Height, "leave");
        button.Object.PinAt(new(0, 1), new(RoomHeader.Height), new(Theme.SpacingL, -RoomHeader.Top)).Add<BackButtonUI>(one => one.button = button);
        var sign = page.Child("sign").PinAt(new(0, 1), new(SignWidth, RoomHeader.Height),
            new(Theme.SpacingL + RoomHeader.Height + Theme.SpacingS, -RoomHeader.Top));
        sign.AddBackground(signStyle);
        var emblem = sign.Picture(null, Emblem);
        emblem.Object.PinAt(new(0, 0.5f), new(Emblem), new(6, 2));
        var name = sign.Text("", Theme.TextOnGlass with { Size = 21, MinSize = 13, Align = TextAlign.Left });
        name.Object.PinAt(new(0, 0.5f), new(SignWidth - Emblem - 30, 26), new(Emblem + 14, 12));
        var week = sign.Text("", Theme.TextOnGlass with { Size = 14, Align = TextAlign.Left });
        week.Object.PinAt(new(0, 0.5f), new(110, 18), new(Emblem + 14, -14));
        var timer = sign.Timer(140, isOnDarkBackground: true);
        timer.Object.PinAt(new(1, 0), new(140, 28), new(-Theme.SpacingXS, 1));
        timer.Object.Get<BoxGraphic>()!.Style = Theme.Transparent;
        var league = sign.Add<UILeague>(one =>
        {
            one.leagueSeaseonText = week;
            one.endLeagueTimer = timer;
        });
        BuildBonusSign(page, league);
        return (league, sign.Add<UIDivisionLeague>(one => (one.divisionIcon, one.divisionNameText) = (emblem, name)));
    }

    /// <summary>Creates the sign with this week's bonus. A tap on it opens the rules.</summary>
    static void BuildBonusSign(SceneObject page, UILeague league)
    {
        const float width = 360, iconSize = 44;
        var sign = page.Child("bonus").PinAt(new(1, 1), new(width, RoomHeader.Height), new(-Theme.SpacingL, -RoomHeader.Top));
        sign.Add<BoxGraphic>(static shape => shape.Style = signStyle);
        sign.Add<Button>().AddClickSound().Clicked.Add(static () => Send(new TriggerOpenPopup(LeaguePages.Rules)));
        var category = sign.Picture(null, iconSize);
        category.Object.PinAt(new(0, 0.5f), new(iconSize), new(Theme.SpacingS, 0));
        var collection = sign.Icon("collection", iconSize);
        collection.Object.PinAt(new(0, 0.5f), new(iconSize), new(Theme.SpacingS, 0));
        var rarity = sign.Child("rarity").PinAt(new(0, 0.5f), new(iconSize - 4), new(Theme.SpacingS + 2, 0)).AddBackground(Theme.Sign);
        rarity.Object.Icon("star_white", iconSize - 18).Object.PinAt(new(0.5f), new(iconSize - 18), new(0, 1));
        var text = sign.Text("", Theme.TextOnGlass with { Size = 16, MinSize = 10, Align = TextAlign.Left, Wraps = true });
        text.Object.PinAt(new(0, 0.5f), new(width - iconSize - 118, 44), new(iconSize + 2 * Theme.SpacingS, 0));
        var percent = sign.Text("", Theme.TextOnColour(20, Theme.GreenEdge) with { Wraps = false });
        percent.Object.PinAt(new(1, 0.5f), new(82, 30), new(-Theme.SpacingXS, 0));
        (league.modifierText, league.percentText) = (text, percent);
        league.stampModifier = sign.Add<StampModifierView>(view => (view.categoryIcon, view.collectionIcon, view.rarityBg) = (category, collection, rarity));
    }

    /// <summary>Creates a wooden board that shows a number with flipping digits.</summary>
    public static FlipNumberDisplay BuildScoreBoard(SceneObject page, int digitCount = 6)
    {
        const float digitWidth = 44;
        var board = page.Child("board").PinAt(new(0.5f, 1), new(digitCount * (digitWidth + 6) + 96, 74),
            new(0, -RoomHeader.Top - RoomHeader.Height - Theme.SpacingXS));
        board.AddBackground(WoodStyle);
        board.Icon("net_worth", 44).Object.PinAt(new(0, 0.5f), new(44), new(16, 3));
        var texts = Enumerable.Range(0, digitCount).Select(digit =>
        {
            var plate = board.Child($"digit {digit}").PinAt(new(0, 0.5f), new(digitWidth, 52), new(70 + digit * (digitWidth + 6), 3));
            plate.Add<TextureLayer>();
            plate.AddBackground(new BoxStyle { Fill = Colour.FromHex("2A3350"), FillBelow = Colour.FromHex("1B2238"), Radius = 8 });
            var text = plate.Text("", Theme.TextOnGlass with { Size = 34 });
            text.Object.FillParent();
            return text;
        }).ToArray();
        return board.Add<FlipNumberDisplay>(display => display.digits = texts);
    }

    /// <summary>Creates a row with a player's portrait and name.</summary>
    public static UIPlayerInfo PlayerLine(this SceneObject parent, float portraitSize, float width, TextStyle textStyle)
    {
        var row = parent.Child("person").SetSize(width, portraitSize);
        row.Rect!.SizeDelta = new(width, portraitSize);
        row.Child("disc").PinAt(new(0, 0.5f), new(portraitSize)).AddBackground(Theme.Disc);
        var picture = row.Picture(null, portraitSize);
        picture.Object.PinAt(new(0, 0.5f), new(portraitSize));
        picture.Style = CharacterFactory.GetDiscStyle(portraitSize);
        var name = row.Text("", textStyle with { ReadsTags = false });
        name.Object.PinAt(new(0, 0.5f), new(width - portraitSize - Theme.SpacingXS, 26), new(portraitSize + Theme.SpacingXS, 0));
        return row.Add<UIPlayerInfo>(info => (info.userIcon, info.userNameText) = (picture, name));
    }

    /// <summary>Creates a popup with a picture, a message and buttons.</summary>
    public static UIPage MessagePopup(SceneObject canvas, string name, string title, string text,
        string icon, Action onClose, params (ButtonStyle Style, string Text, Action Action)[] buttons) =>
        canvas.Child(name).FillParent().Dialog(GetText(title), panel =>
        {
            panel.Emblem(Icons.Get(icon));
            panel.Message(GetText(text));
            panel.Row(row =>
            {
                foreach (var (style, buttonText, action) in buttons)
                    row.ActionButton(style, GetText(buttonText), action);
            });
        }, 560, onClose).AsPage(name);
}
