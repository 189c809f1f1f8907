namespace Vantor.UI;

partial class AuctionResultDetails
{
    const float ColumnDistance = 236, Width = 222, FloorHeight = 88, RivalSize = 296, PlayerSize = 320, HiddenPictureHeight = 46;

    static readonly BoxStyle
        stepStyle = new()
        {
            FillColour = Colour.FromHex("5F86C4"),
            GradientBottomColour = Colour.FromHex("33507F"),
            CornerRadius = 18,
            BorderWidth = 3,
            BorderColour = Colour.FromHex("86A9DE"),
            ShadowWidth = 18,
            ShadowOffset = 8,
        },
        firstStepStyle = stepStyle with
        {
            FillColour = Colour.FromHex("FFD76A"),
            GradientBottomColour = Colour.FromHex("E08E1E"),
            BorderColour = Colour.FromHex("FFEBAF"),
        },
        medalStyle = Theme.RoundSign with { FillColour = Theme.Orange, BorderWidth = 3 };

    /// <summary>The object with the bidder's profit, items and experience. It appears after the portrait.</summary>
    public SceneObject numberGroup = null!;

    /// <summary>The object with the bidder's title. It appears after the portrait.</summary>
    public SceneObject titleGroup = null!;

    public Text nameText = null!;

    SceneObject stand = null!;
    BoxGraphic standShape = null!;
    Text rankText = null!;
    SceneObject medalSign = null!;

    /// <param name="column">The distance from the middle of the podium, in columns. Negative values are on the left.</param>
    public static AuctionResultDetails Build(SceneObject parent, float column, bool isPlayer)
    {
        var root = parent.AddChild(isPlayer ? "player" : "rival").PinAt(Anchor.Bottom, new(Width, 560), new(column * ColumnDistance, FloorHeight));
        return root.Add<AuctionResultDetails>(panel =>
        {
            panel.isPlayer = isPlayer;
            if (isPlayer)
            {
                panel.playerPositiveCase = AddSpotlight(root, "FFE9A6");
                panel.playerNegativeCase = AddSpotlight(root, "9DB4DC");
            }

            panel.stand = root.AddChild("stand").PinAt(Anchor.Bottom, size: new(Width, 206));
            var size = isPlayer ? PlayerSize : RivalSize;
            var person = panel.stand.AddChild("person").PinAt(Anchor.Top, size: new(size), offset: new(0, size - HiddenPictureHeight));
            if (isPlayer)
            {
                panel.playerPicture = person.AddEmptyPicture(size);
                panel.playerPicture.FillParent();
            }
            else
            {
                panel.botCharacter = person.AddCharacter(CharacterType.NONE, size: size, framing: CharacterSize.HALF);
                panel.botCharacter.onAwake = false;
                panel.botCharacter.FillParent();
            }

            panel.BuildFront(panel.stand.AddChild("front").FillParent());
            panel.titleGroup = panel.stand.AddChild("titles").PinAt(Anchor.Top, size: new(Width - 6, 40), offset: new(0, size - HiddenPictureHeight + 30));
            (panel.positiveTags, panel.positiveTagTexts) = AddTitleSign(panel.titleGroup, Theme.ReachedStop);
            (panel.negativeTags, panel.negativeTagTexts) = AddTitleSign(panel.titleGroup, Theme.UpcomingStop);
        });
    }

    void BuildFront(SceneObject front)
    {
        standShape = front.Add<BoxGraphic>(static shape => shape.Style = stepStyle);
        nameText = front.AddEmptyText(Theme.CreateTextOnColour(21, Theme.DarkBrown) with { Wraps = false });
        nameText.PinAt(Anchor.Top, size: new(Width - 24, 30), offset: new(0, -8));
        numberGroup = front.AddChild("figures").FillParent();
        var sum = numberGroup.AddChild("sum").PinAt(Anchor.Top, size: new(Width - 28, 46), offset: new(0, -42));
        sum.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        profitTexts = [sum.AddEmptyText(Theme.TextOnGlass with { FontSize = 28, Wraps = false })];
        profitTexts[0].FillParent();
        var row = numberGroup.AddChild("row").PinAt(Anchor.Top, size: new(Width - 36, 30), offset: new(0, -94));
        itemsTexts = [AddNumberText(row, 0)];
        experienceTexts = [AddNumberText(row, 1)];
        var rank = medalSign = front.AddChild("rank").PinAt(Anchor.Bottom, size: new(50), offset: new(0, -16));
        rank.Add<BoxGraphic>(static shape => shape.Style = medalStyle);
        rankText = rank.AddEmptyText(Theme.TextOnGlass with { FontSize = 26 });
        rankText.FillParent();
    }

    /// <summary>Builds a cone of light that falls on the bidder from above.</summary>
    static SceneObject AddSpotlight(SceneObject parent, string colour)
    {
        var light = parent.AddChild("light").PinAt(Anchor.Bottom, size: new(520, 1000), offset: new(0, -20));
        var beam = light.AddIcon("beam", 520);
        var glow = light.AddIcon("glow", 520);
        beam.Style = PictureStyle.Stretch;
        beam.FillParent();
        glow.PinAt(Anchor.Bottom, size: new(560), offset: new(0, 130));
        beam.Tint = Colour.FromHex(colour);
        glow.Tint = Colour.FromHex(colour).WithAlpha(0.7f);
        light.SetActive(false);
        return light;
    }

    static Text AddNumberText(SceneObject row, float horizontalAnchor)
    {
        var text = row.AddEmptyText(Theme.CreateTextOnColour(20, Theme.DarkBrown) with { Wraps = false });
        text.PinAt(new(horizontalAnchor, 0.5f), size: new(Width / 2 - 18, 30));
        return text;
    }

    static (List<SceneObject> Tags, List<Text> Texts) AddTitleSign(SceneObject parent, BoxStyle style)
    {
        var ribbon = parent.AddChild("title").FillParent();
        ribbon.Add<BoxGraphic>(shape => shape.Style = style with { CornerRadius = 20 });
        var text = ribbon.AddEmptyText(Theme.CreateTextOnColour(18, Theme.DarkBrown));
        text.FillParent(Theme.SpacingXS);
        ribbon.SetActive(false);
        return ([ribbon], [text]);
    }

    /// <param name="rank">The bidder's rank, 0 for the highest profit. Only bidders with a profit get a medal or a golden step.</param>
    internal void SetPodiumStep(float height, int rank)
    {
        stand.Rect!.SizeDelta = new(Width, height);
        standShape.Style = rank == 0 && profit > 0 ? firstStepStyle : stepStyle;
        medalSign.SetActive(profit > 0);
        rankText.Content = (rank + 1).ToString(CultureInfo.InvariantCulture);
    }
}
