namespace Vantor.UI;

partial class DutchGameplayView
{
    const float ColumnHeight = 424, ColumnWidth = 44, ColumnX = 450, SignWidth = 176, SignHeight = 62;

    /// <summary>
    /// The distance from the top of the price column to the highest price. Without this distance, the sign with the price would overlap the inspection board.
    /// </summary>
    const float HighestPriceOffset = 58;

    /// <summary>The auctioneer's position above the price column, relative to the screen's upper left corner.</summary>
    static readonly Vector2 positionAboveColumn = new(ColumnX, -4);

    protected override BidderPlacement[] BidderPlacements => placementsInColumn;

    protected override void BuildPartsForAuctionKind(SceneObject parent)
    {
        base.BuildPartsForAuctionKind(parent);
        foreach (var thumb in bidderThumbs)
            thumb.MoveWalletBesidePortrait();

        var column = BuildPriceColumn();
        BuildPriceMarker(column);
        BuildPriceSign();

        // the price is green up to 45 % of the opening price, orange up to 75 %, and red above
        colorByValue = column.Add<ColorByValue>(static colours => colours.colorSettingsArray =
            [new(Theme.GreenBottom, 0.45f), new(Theme.OrangeBottom, 0.75f), new(Theme.Red, 1)]);
    }

    /// <summary>Builds the marker that carries the current price. It moves between the highest price at the top and 0 at the bottom.</summary>
    void BuildPriceMarker(SceneObject column)
    {
        topTransform = column.AddChild("top").PinAt(Anchor.Top, size: new(2), offset: new(0, -HighestPriceOffset));
        bottomTransform = column.AddChild("bottom").PinAt(Anchor.Bottom, size: new(2), offset: new(0, 16));
        markerTransform = column.AddChild("marker").PinAt(Anchor.Top, size: new(2), offset: new(0, -HighestPriceOffset));
        markerTransform.Add<CachedUiLayer>();
    }

    /// <summary>Builds the column along which the price sinks, with nine marks. It fades out together with the player's buttons.</summary>
    SceneObject BuildPriceColumn()
    {
        var column = controls.Object.AddChild("price column")
            .PinAt(Anchor.TopLeft, size: new(ColumnWidth, ColumnHeight), offset: new(ColumnX - ColumnWidth / 2, -166));
        column.AddBackground(Theme.Pill with
        {
            CornerRadius = ColumnWidth / 2,
            FillColour = Theme.Red,
            GradientBottomColour = Theme.Blue,
            BorderWidth = 5,
            BorderColour = Colour.White,
            ShadowWidth = 16,
            ShadowOffset = 5,
        });

        for (var tenth = 1; tenth < 10; tenth++)
        {
            var isInMiddle = tenth == 5;
            var widthFraction = isInMiddle ? 0.7f : 0.4f;
            column.AddChild("mark").PinAt(new(0.5f, tenth / 10f), size: new(ColumnWidth * widthFraction, 3))
                .AddBackground(BoxStyle.Plain with { FillColour = Colour.White.WithAlpha(0.6f) });
        }

        return column;
    }

    /// <summary>Builds the sign with the current price, to the left of the column.</summary>
    void BuildPriceSign()
    {
        const float distanceFromColumn = 10, wayFromMarker = SignWidth / 2 + ColumnWidth / 2 + distanceFromColumn;
        var sign = markerTransform.AddChild("price").PinAt(Anchor.Centre, size: new(SignWidth, SignHeight), offset: new(-wayFromMarker, 0));

        // in a tall window, the inspection board is on the left of the column, so the sign moves to the other side
        sign.Add<TallWindowShift>(static shift => shift.Way = new(2 * wayFromMarker, 0));
        valueImage = sign.AddBackground(Theme.Pill with
        {
            FillColour = Colour.White,
            GradientBottomColour = Colour.White,
            CornerRadius = 20,
            BorderWidth = 4,
            BorderColour = Colour.White,
            ShadowWidth = 12,
            ShadowOffset = 4,
        });
        valueText = sign.AddEmptyText(Theme.TextOnPicture with { FontSize = 28 });
        valueText.FillParent(6);
    }
}
