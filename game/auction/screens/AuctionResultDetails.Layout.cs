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

    /// <summary>The object with the bidder's tag. It appears after the portrait.</summary>
    public SceneObject tagGroup = null!;

    public Text nameText = null!;

    SceneObject stand = null!;

    /// <summary>The place of the portrait above the podium's step.</summary>
    SceneObject place = null!;
    BoxGraphic standShape = null!;
    Text rankText = null!;
    SceneObject medalSign = null!;

    float PortraitSize => isPlayer ? PlayerSize : RivalSize;

    /// <param name="column">The distance from the middle of the podium, in columns. Negative values are on the left.</param>
    public static AuctionResultDetails Build(SceneObject parent, float column, bool isPlayer)
    {
        var root = parent.AddChild(isPlayer ? "player" : "rival")
            .PinAt(Anchor.Bottom, size: new(Width, 560), offset: new(column * ColumnDistance, FloorHeight));
        return root.Add<AuctionResultDetails>(panel =>
        {
            panel.isPlayer = isPlayer;
            if (isPlayer)
            {
                // the player stands in a golden light after a profit, and in a pale blue one after a loss
                panel.playerPositiveCase = AddSpotlight(root, colour: "FFE9A6");
                panel.playerNegativeCase = AddSpotlight(root, colour: "9DB4DC");
            }

            // the step of the podium. Its height changes with the bidder's rank
            panel.stand = root.AddChild("stand").PinAt(Anchor.Bottom, size: new(Width, 206));
            panel.BuildPortrait(column);
            panel.BuildFront(panel.stand.AddChild("front").FillParent());
            panel.BuildTagSigns();
        });
    }

    /// <summary>Builds the portrait above the podium's step. The step covers the portrait's lower edge.</summary>
    void BuildPortrait(float column)
    {
        var heightAboveStep = PortraitSize - HiddenPictureHeight;
        place = stand.AddChild("place").PinAt(Anchor.Top, size: new(PortraitSize), offset: new(0, heightAboveStep));

        // the bidder breathes heavily, and grows upwards from the step
        var portrait = place.AddChild("person").PinAt(Anchor.Bottom, size: new(PortraitSize));
        portrait.Add<CachedUiLayer>();
        portrait.Add<IdleMovement>(movement => (movement.SecondsAhead, movement.Liveliness) = (column * 0.8f, 3.5f));
        if (isPlayer)
        {
            playerPicture = portrait.AddEmptyPicture(PortraitSize);
            playerPicture.FillParent();
        }
        else
        {
            botCharacter = portrait.AddEmptyCharacter(PortraitSize, CharacterSize.HALF);
            botCharacter.FillParent();
        }
    }

    /// <summary>Builds the front of the podium's step, from top to bottom: the bidder's name, the numbers, and a medal with the rank.</summary>
    void BuildFront(SceneObject front)
    {
        standShape = front.Add<BoxGraphic>(static shape => shape.Style = stepStyle);
        nameText = front.AddEmptyText(Theme.CreateTextOnColour(size: 21, Theme.DarkBrown) with { Wraps = false });
        nameText.PinAt(Anchor.Top, size: new(Width - 24, 30), offset: new(0, -8));

        numberGroup = front.AddChild("figures").FillParent();
        BuildNumbers();

        medalSign = front.AddChild("rank").PinAt(Anchor.Bottom, size: new(50), offset: new(0, -16));
        medalSign.Add<BoxGraphic>(static shape => shape.Style = medalStyle);
        rankText = medalSign.AddEmptyText(Theme.TextOnGlass with { FontSize = 26 });
        rankText.FillParent();
    }

    /// <summary>Builds a sign with the profit, and a row below it with the number of items on the left and the experience on the right.</summary>
    void BuildNumbers()
    {
        var profitSign = numberGroup.AddChild("sum").PinAt(Anchor.Top, size: new(Width - 28, 46), offset: new(0, -42));
        profitSign.Add<BoxGraphic>(static shape => shape.Style = Theme.Pill);
        var profitText = profitSign.AddEmptyText(Theme.TextOnGlass with { FontSize = 28, Wraps = false });
        profitText.FillParent();
        profitTexts = [profitText];

        var row = numberGroup.AddChild("row").PinAt(Anchor.Top, size: new(Width - 36, 30), offset: new(0, -94));
        itemsTexts = [AddNumberText(row, isOnRightSide: false)];
        experienceTexts = [AddNumberText(row, isOnRightSide: true)];
    }

    /// <summary>Builds two signs above the portrait: an orange one for a positive tag, and a grey one for a negative tag. Both are hidden at first.</summary>
    void BuildTagSigns()
    {
        var heightAboveStep = PortraitSize - HiddenPictureHeight + 30;
        tagGroup = stand.AddChild("titles").PinAt(Anchor.Top, size: new(Width - 6, 40), offset: new(0, heightAboveStep));

        var (positiveSign, positiveText) = AddTagSign(tagGroup, Theme.OrangeSign);
        positiveTags = [positiveSign];
        positiveTagTexts = [positiveText];

        var (negativeSign, negativeText) = AddTagSign(tagGroup, Theme.GreySign);
        negativeTags = [negativeSign];
        negativeTagTexts = [negativeText];
    }

    /// <summary>Builds a cone of light that falls on the bidder from above. It is hidden at first.</summary>
    static SceneObject AddSpotlight(SceneObject parent, string colour)
    {
        var light = parent.AddChild("light").PinAt(Anchor.Bottom, size: new(520, 1000), offset: new(0, -20));
        var beam = light.AddIcon("beam", 520);
        beam.Style = PictureStyle.Stretch;
        beam.Tint = Colour.FromHex(colour);
        beam.FillParent();

        // a round light behind the bidder
        var glow = light.AddIcon("glow", 520);
        glow.Tint = Colour.FromHex(colour).WithAlpha(0.7f);
        glow.PinAt(Anchor.Bottom, size: new(560), offset: new(0, 130));

        light.SetActive(false);
        return light;
    }

    /// <summary>Adds a text that fills the left or the right half of a row.</summary>
    static Text AddNumberText(SceneObject row, bool isOnRightSide)
    {
        var text = row.AddEmptyText(Theme.CreateTextOnColour(size: 20, Theme.DarkBrown) with { Wraps = false });
        text.PinAt(isOnRightSide ? Anchor.Right : Anchor.Left, size: new(Width / 2 - 18, 30));
        return text;
    }

    /// <summary>Builds a hidden sign for the bidder's tag, with a text that is set later.</summary>
    static (SceneObject Sign, Text Text) AddTagSign(SceneObject parent, BoxStyle style)
    {
        var ribbon = parent.AddChild("title").FillParent();
        ribbon.Add<BoxGraphic>(shape => shape.Style = style with { CornerRadius = 20 });
        var text = ribbon.AddEmptyText(Theme.CreateTextOnColour(size: 18, Theme.DarkBrown));
        text.FillParent(Theme.SpacingXS);
        ribbon.SetActive(false);
        return (ribbon, text);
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
