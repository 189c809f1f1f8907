namespace Vantor.UI;

partial class AuctionResultDetails
{
    const float Pitch = 234, Width = 220, Floor = 92, Face = 180, OwnFace = 206;

    static readonly BoxStyle
        step = new() { Fill = Colour.FromHex("5F86C4"), FillBelow = Colour.FromHex("33507F"), Radius = 18, Border = 3, BorderColour = Colour.FromHex("86A9DE"), Shadow = 18, ShadowDrop = 8 },
        first = step with { Fill = Colour.FromHex("FFD76A"), FillBelow = Colour.FromHex("E08E1E"), BorderColour = Colour.FromHex("FFEBAF") },
        medal = Theme.Sign with { Fill = Theme.Orange, Border = 3 };

    /// <summary>Come with the second wave.</summary>
    public SceneObject figures = null!, titles = null!;

    SceneObject stand = null!;
    Shape standShape = null!;
    Text rankText = null!;

    /// <param name="place">In columns from the middle.</param>
    public static AuctionResultDetails Build(SceneObject parent, float place, bool isPlayer)
    {
        var home = parent.Child(isPlayer ? "player" : "rival").Pinned(new(0.5f, 0), new(Width, 560), new(place * Pitch, Floor));
        return home.Add<AuctionResultDetails>(panel =>
        {
            panel.isPlayer = isPlayer;
            if (isPlayer)
            {
                panel.playerPositiveCase = Light(home, "FFE9A6");
                panel.playerNegativeCase = Light(home, "8FA6CC");
            }
            panel.stand = home.Child("stand").Pinned(new(0.5f, 0), new(Width, 206));
            panel.standShape = panel.stand.Add<Shape>(static shape => shape.Style = step);
            var size = isPlayer ? OwnFace : Face;
            var person = panel.stand.Child("person").Pinned(new(0.5f, 1), new(size), new(0, size - 10));
            if (isPlayer)
            {
                panel.playerPicture = person.Picture(null, size);
                panel.playerPicture.Object.Filling();
            }
            else
            {
                panel.botCharacter = person.Person(CharacterType.NONE, size: size);
                panel.botCharacter.onAwake = false;
                panel.botCharacter.Object.Filling();
            }
            var rank = panel.stand.Child("rank").Pinned(new(0.5f, 1), new(46), new(0, 22));
            rank.Add<Shape>(static shape => shape.Style = medal);
            panel.rankText = rank.Text("", Theme.OnGlass with { Size = 24 });
            panel.rankText.Object.Filling();
            panel.figures = panel.stand.Child("figures").Filling();
            var sum = panel.figures.Child("sum").Pinned(new(0.5f, 1), new(Width - 28, 50), new(0, -32));
            sum.Add<Shape>(static shape => shape.Style = Theme.Pill);
            panel.profitTexts = [sum.Text("", Theme.OnGlass with { Size = 30, Wraps = false })];
            panel.profitTexts[0].Object.Filling();
            var row = panel.figures.Child("row").Pinned(new(0.5f, 1), new(Width - 36, 30), new(0, -90));
            panel.itemsTexts = [Half(row, 0)];
            panel.experienceTexts = [Half(row, 1)];
            panel.titles = panel.stand.Child("titles").Pinned(new(0.5f, 1), new(Width + 6, 40), new(0, size + 34));
            (panel.positiveTags, panel.positiveTagTexts) = Ribbon(panel.titles, Theme.StopReached);
            (panel.negativeTags, panel.negativeTagTexts) = Ribbon(panel.titles, Theme.StopAhead);
        });
    }

    /// <summary>A cone from above.</summary>
    static SceneObject Light(SceneObject home, string colour)
    {
        var light = home.Icon("glow", 620);
        light.Object.Pinned(new(0.5f, 0), new(560, 900), new(0, -60));
        light.Tint = Colour.FromHex(colour).WithAlpha(0.85f);
        light.Object.SetActive(false);
        return light.Object;
    }

    static Text Half(SceneObject row, float side)
    {
        var text = row.Text("", Theme.OnColour(20, Theme.Ink) with { Wraps = false });
        text.Object.Pinned(new(side, 0.5f), new(Width / 2 - 18, 30));
        return text;
    }

    static (List<SceneObject> Tags, List<Text> Texts) Ribbon(SceneObject parent, BoxStyle style)
    {
        var ribbon = parent.Child("title").Filling();
        ribbon.Add<Shape>(shape => shape.Style = style with { Radius = 20 });
        var text = ribbon.Text("", Theme.OnColour(18, Theme.Ink));
        text.Object.Filling(Theme.Gap);
        ribbon.SetActive(false);
        return ([ribbon], [text]);
    }

    /// <param name="rank">0 for the best.</param>
    internal void SetHeight(float height, int rank)
    {
        stand.Rect!.SizeDelta = new(Width, height);
        standShape.Style = rank == 0 ? first : step;
        rankText.Content = (rank + 1).ToString(CultureInfo.InvariantCulture);
    }
}
