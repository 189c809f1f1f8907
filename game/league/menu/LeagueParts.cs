using Vantor.League;

namespace Vantor.UI.Kit;

/// <summary>Creates parts that several league pages use.</summary>
public static class LeagueParts
{
    const float SignWidth = 372, Emblem = 58;

    public static readonly BoxStyle Wood = new() { Fill = Colour.FromHex("A9713F"), FillBelow = Colour.FromHex("8A582E"), Radius = 16, Edge = 6, EdgeColour = Colour.FromHex("5E3A1C"), Border = 3, BorderColour = Colour.FromHex("C98F58"), Shadow = 14, ShadowDrop = 5, ShadowColour = new(0, 0, 0, 0.35f) };

    /// <summary>Background of the signs. It is opaque, because the hall behind it is bright.</summary>
    static readonly BoxStyle plate = Theme.Tip with { Radius = 18 };

    public static LocalizedText Say(string key) => new(Texts.League, key);

    /// <summary>Creates the back button, and a sign with the division, the week and the remaining time.</summary>
    public static (UILeague League, UIDivisionLeague Division) Head(SceneObject page, Action back)
    {
        var button = page.IconButton(Style.Go, "back", back, RoomHead.Height, "leave");
        button.Object.Pinned(new(0, 1), new(RoomHead.Height), new(Theme.Wide, -RoomHead.Top)).Add<BackButtonUI>(one => one.button = button);
        var sign = page.Child("sign").Pinned(new(0, 1), new(SignWidth, RoomHead.Height), new(Theme.Wide + RoomHead.Height + Theme.Space, -RoomHead.Top));
        sign.Painted(plate);
        var emblem = sign.Picture(null, Emblem);
        emblem.Object.Pinned(new(0, 0.5f), new(Emblem), new(6, 2));
        var name = sign.Text("", Theme.OnGlass with { Size = 21, MinSize = 13, Align = TextAlign.Left });
        name.Object.Pinned(new(0, 0.5f), new(SignWidth - Emblem - 30, 26), new(Emblem + 14, 12));
        var week = sign.Text("", Theme.OnGlass with { Size = 14, Align = TextAlign.Left });
        week.Object.Pinned(new(0, 0.5f), new(110, 18), new(Emblem + 14, -14));
        var timer = sign.Timer(140, onGlass: true);
        timer.Object.Pinned(new(1, 0), new(140, 28), new(-Theme.Gap, 1));
        timer.Object.Get<Shape>()!.Style = Theme.Bare;
        var league = sign.Add<UILeague>(one =>
        {
            one.leagueSeaseonText = week;
            one.endLeagueTimer = timer;
        });
        Bonus(page, league);
        return (league, sign.Add<UIDivisionLeague>(one => (one.divisionIcon, one.divisionNameText) = (emblem, name)));
    }

    /// <summary>Creates the sign with this week's bonus. A tap on it opens the rules.</summary>
    static void Bonus(SceneObject page, UILeague league)
    {
        const float width = 360, stamp = 44;
        var sign = page.Child("bonus").Pinned(new(1, 1), new(width, RoomHead.Height), new(-Theme.Wide, -RoomHead.Top));
        sign.Add<Shape>(static shape => shape.Style = plate);
        sign.Add<Button>().Heard().Clicked.Add(static () => Send(new TriggerOpenPopup(LeaguePages.Rules)));
        var category = sign.Picture(null, stamp);
        category.Object.Pinned(new(0, 0.5f), new(stamp), new(Theme.Space, 0));
        var collection = sign.Icon("collection", stamp);
        collection.Object.Pinned(new(0, 0.5f), new(stamp), new(Theme.Space, 0));
        var rarity = sign.Child("rarity").Pinned(new(0, 0.5f), new(stamp - 4), new(Theme.Space + 2, 0)).Painted(Theme.Sign);
        rarity.Object.Icon("star_white", stamp - 18).Object.Pinned(new(0.5f), new(stamp - 18), new(0, 1));
        var text = sign.Text("", Theme.OnGlass with { Size = 16, MinSize = 10, Align = TextAlign.Left, Wraps = true });
        text.Object.Pinned(new(0, 0.5f), new(width - stamp - 118, 44), new(stamp + 2 * Theme.Space, 0));
        var percent = sign.Text("", Theme.OnColour(20, Theme.GreenEdge) with { Wraps = false });
        percent.Object.Pinned(new(1, 0.5f), new(82, 30), new(-Theme.Gap, 0));
        (league.modifierText, league.percentText) = (text, percent);
        league.stampModifier = sign.Add<StampModifierView>(one => (one.categoryIcon, one.collectionIcon, one.rarityBg) = (category, collection, rarity));
    }

    /// <summary>Creates a wooden board that shows a number with flipping digits.</summary>
    public static FlipBoard Board(SceneObject page, int digits = 6)
    {
        const float size = 44;
        var board = page.Child("board").Pinned(new(0.5f, 1), new(digits * (size + 6) + 96, 74), new(0, -RoomHead.Top - RoomHead.Height - Theme.Gap));
        board.Painted(Wood);
        board.Icon("net_worth", 44).Object.Pinned(new(0, 0.5f), new(44), new(16, 3));
        var texts = Enumerable.Range(0, digits).Select(digit =>
        {
            var plate = board.Child($"digit {digit}").Pinned(new(0, 0.5f), new(size, 52), new(70 + digit * (size + 6), 3));
            plate.Add<Layer>();
            plate.Painted(new BoxStyle { Fill = Colour.FromHex("2A3350"), FillBelow = Colour.FromHex("1B2238"), Radius = 8 });
            var text = plate.Text("", Theme.OnGlass with { Size = 34 });
            text.Object.Filling();
            return text;
        }).ToArray();
        return board.Add<FlipBoard>(one => one.digits = texts);
    }

    /// <summary>Creates a line with a player's portrait and name.</summary>
    public static UIPlayerInfo Person(this SceneObject parent, float portraitSize, float width, TextStyle textStyle)
    {
        var home = parent.Child("person").Sized(width, portraitSize);
        home.Rect!.SizeDelta = new(width, portraitSize);
        home.Child("disc").Pinned(new(0, 0.5f), new(portraitSize)).Painted(Theme.Disc);
        var picture = home.Picture(null, portraitSize);
        picture.Object.Pinned(new(0, 0.5f), new(portraitSize));
        picture.Style = People.OnDisc(portraitSize);
        var name = home.Text("", textStyle with { ReadsTags = false });
        name.Object.Pinned(new(0, 0.5f), new(width - portraitSize - Theme.Gap, 26), new(portraitSize + Theme.Gap, 0));
        return home.Add<UIPlayerInfo>(one => (one.userIcon, one.userNameText) = (picture, name));
    }

    /// <summary>Creates a popup with a picture, a message and buttons.</summary>
    public static UIPage Notice(SceneObject canvas, string name, string title, string text, string icon, Action close, params (Style Style, string Text, Action Action)[] answers) =>
        canvas.Child(name).Filling().Dialog(Say(title), panel =>
        {
            panel.Emblem(Icons.Get(icon));
            panel.Message(Say(text));
            panel.Row(row =>
            {
                foreach (var (style, answer, action) in answers)
                    row.ActionButton(style, Say(answer), action);
            });
        }, 560, close).Page(name);
}
