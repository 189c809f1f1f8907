namespace Vantor.UI;

partial class AuctionResultDetails
{
    const float Pitch = 236, Width = 222, Floor = 88, Face = 296, OwnFace = 320, BehindStand = 46;

    static readonly BoxStyle
        step = new()
        {
            Fill = Colour.FromHex("5F86C4"),
            FillBelow = Colour.FromHex("33507F"),
            Radius = 18,
            Border = 3,
            BorderColour = Colour.FromHex("86A9DE"),
            Shadow = 18,
            ShadowDrop = 8,
        },
        first = step with { Fill = Colour.FromHex("FFD76A"), FillBelow = Colour.FromHex("E08E1E"), BorderColour = Colour.FromHex("FFEBAF") },
        medal = Theme.Sign with { Fill = Theme.Orange, Border = 3 };

    /// <summary>The object with the bidder's profit, items and experience. It appears after the portrait.</summary>
    public SceneObject figures = null!;

    /// <summary>The object with the bidder's title. It appears after the portrait.</summary>
    public SceneObject titles = null!;

    public Text nameText = null!;

    SceneObject stand = null!;
    BoxGraphic standShape = null!;
    Text rankText = null!;
    SceneObject medalSign = null!;

    /// <param name="column">The distance from the middle of the podium, in columns. Negative values are on the left.</param>
    public static AuctionResultDetails Build(SceneObject parent, float column, bool isPlayer)
    {
        var root = parent.Child(isPlayer ? "player" : "rival").PinAt(new(0.5f, 0), new(Width, 560), new(column * Pitch, Floor));
        return root.Add<AuctionResultDetails>(panel =>
        {
            panel.isPlayer = isPlayer;
            if (isPlayer)
            {
                panel.playerPositiveCase = Light(root, "FFE9A6");
                panel.playerNegativeCase = Light(root, "9DB4DC");
            }
            panel.stand = root.Child("stand").PinAt(new(0.5f, 0), new(Width, 206));
            var size = isPlayer ? OwnFace : Face;
            var person = panel.stand.Child("person").PinAt(new(0.5f, 1), new(size), new(0, size - BehindStand));
            if (isPlayer)
            {
                panel.playerPicture = person.Picture(null, size);
                panel.playerPicture.Object.FillParent();
            }
            else
            {
                panel.botCharacter = person.Person(CharacterType.NONE, size: size, framing: CharacterSize.HALF);
                panel.botCharacter.onAwake = false;
                panel.botCharacter.Object.FillParent();
            }
            panel.BuildFront(panel.stand.Child("front").FillParent());
            panel.titles = panel.stand.Child("titles").PinAt(new(0.5f, 1), new(Width - 6, 40), new(0, size - BehindStand + 30));
            (panel.positiveTags, panel.positiveTagTexts) = Ribbon(panel.titles, Theme.StopReached);
            (panel.negativeTags, panel.negativeTagTexts) = Ribbon(panel.titles, Theme.StopAhead);
        });
    }

    void BuildFront(SceneObject front)
    {
        standShape = front.Add<BoxGraphic>(static shape => shape.Style = step);
        nameText = front.Text("", Theme.TextOnColour(21, Theme.Ink) with { Wraps = false });
        nameText.Object.PinAt(new(0.5f, 1), new(Width - 24, 30), new(0, -8));
        figures = front.Child("figures").FillParent();
        var sum = figures.Child("sum").PinAt(new(0.5f, 1), new(Width - 28, 46), new(0, -42));
        sum.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        profitTexts = [sum.Text("", Theme.TextOnGlass with { Size = 28, Wraps = false })];
        profitTexts[0].Object.FillParent();
        var row = figures.Child("row").PinAt(new(0.5f, 1), new(Width - 36, 30), new(0, -94));
        itemsTexts = [Half(row, 0)];
        experienceTexts = [Half(row, 1)];
        var rank = medalSign = front.Child("rank").PinAt(new(0.5f, 0), new(50), new(0, -16));
        rank.Add<BoxGraphic>(static shape => shape.Style = medal);
        rankText = rank.Text("", Theme.TextOnGlass with { Size = 26 });
        rankText.Object.FillParent();
    }

    /// <summary>Builds a cone of light that falls on the bidder from above.</summary>
    static SceneObject Light(SceneObject parent, string colour)
    {
        var light = parent.Child("light").PinAt(new(0.5f, 0), new(520, 1000), new(0, -20));
        var (beam, glow) = (light.Icon("beam", 520), light.Icon("glow", 520));
        beam.Style = PictureStyle.Stretch;
        beam.Object.FillParent();
        glow.Object.PinAt(new(0.5f, 0), new(560), new(0, 130));
        beam.Tint = Colour.FromHex(colour);
        glow.Tint = Colour.FromHex(colour).WithAlpha(0.7f);
        light.SetActive(false);
        return light;
    }

    static Text Half(SceneObject row, float horizontalAnchor)
    {
        var text = row.Text("", Theme.TextOnColour(20, Theme.Ink) with { Wraps = false });
        text.Object.PinAt(new(horizontalAnchor, 0.5f), new(Width / 2 - 18, 30));
        return text;
    }

    static (List<SceneObject> Tags, List<Text> Texts) Ribbon(SceneObject parent, BoxStyle style)
    {
        var ribbon = parent.Child("title").FillParent();
        ribbon.Add<BoxGraphic>(shape => shape.Style = style with { Radius = 20 });
        var text = ribbon.Text("", Theme.TextOnColour(18, Theme.Ink));
        text.Object.FillParent(Theme.SpacingXS);
        ribbon.SetActive(false);
        return ([ribbon], [text]);
    }

    /// <param name="rank">The bidder's rank, 0 for the highest profit. Only bidders with a profit get a medal or a golden step.</param>
    internal void SetHeight(float height, int rank)
    {
        stand.Rect!.SizeDelta = new(Width, height);
        standShape.Style = rank == 0 && profit > 0 ? first : step;
        medalSign.SetActive(profit > 0);
        rankText.Content = (rank + 1).ToString(CultureInfo.InvariantCulture);
    }
}
