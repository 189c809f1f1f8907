namespace Vantor.UI;

partial class AuctionResultsBidderCell
{
    const float Width = 560, Height = 108;

    /// <summary>The distance from the left edge to the name and the bar. The portrait is to the left of them.</summary>
    const float TextLeft = 124;

    /// <summary>Builds a cell with the parts that all kinds of cells have.</summary>
    /// <param name="addOwnParts">Adds the parts that only this kind of cell has. They are drawn behind all others.</param>
    protected static T Build<T>(SceneObject parent, BoxStyle style, Action<T, SceneObject> addOwnParts) where T : AuctionResultsBidderCell, new()
    {
        var root = parent.AddChild("bidder").SetFixedSize(Width, Height);
        root.Add<BoxGraphic>(shape => shape.Style = style);
        return root.Add<T>(cell =>
        {
            addOwnParts(cell, root);
            cell.BuildPortrait(root);
            cell.BuildTexts(root);
            cell.BuildProfitBar(root);
        });
    }

    void BuildPortrait(SceneObject root)
    {
        // the portrait isn't linked to a bidder, because its picture is set directly
        uiBidderThumb = UIBidderThumb.Build(root, bidderIndex: -1, exitDirection: -1, "face");
        var frame = uiBidderThumb.Object.Parent!.PinAt(Anchor.Left, size: new(UIBidderThumb.PortraitSize), offset: new(-10, 0));
        frame.LocalScale = new(0.72f);
    }

    /// <summary>Builds the texts of the upper half: the player's name on the left, the experience in the middle, and the profit on the right.</summary>
    void BuildTexts(SceneObject root)
    {
        nameText = root.AddText(new LocalizedText(TextTables.Auction, "result_you"), Theme.Heading with { FontSize = 20 });
        nameText.PinAt(Anchor.TopLeft, size: new(180, 30), offset: new(TextLeft, -12));
        profitText = root.AddEmptyText(Theme.Number with { Align = TextAlign.Right });
        profitText.PinAt(Anchor.TopRight, size: new(170, 34), offset: new(-Theme.SpacingM, -10));

        xpContainer = root.AddChild("experience").PinAt(Anchor.Top, size: new(110, 30), offset: new(30, -12));
        experienceText = xpContainer.AddEmptyText(Theme.Label with { FontSize = 18 });
        experienceText.FillParent();
    }

    void BuildProfitBar(SceneObject root)
    {
        const float margin = 20, height = 26, width = Width - TextLeft - margin;
        barFillImage = root.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, height, width);
        barFillImage.PinAt(Anchor.BottomLeft, size: new(width, height), offset: new(TextLeft, margin));
        barGradientImage = barFillImage.FindFilledPart();
    }
}
