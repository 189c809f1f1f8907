namespace Vantor.UI;

partial class AuctionResultsBidderCell
{
    const float Width = 560, Height = 108;

    protected static T Build<T>(SceneObject parent, BoxStyle style, Action<T, SceneObject> fill) where T : AuctionResultsBidderCell, new()
    {
        var root = parent.AddChild("bidder").SetSize(Width, Height);
        root.Rect!.SizeDelta = new(Width, Height);
        root.Add<BoxGraphic>(shape => shape.Style = style);
        return root.Add<T>(cell =>
        {
            fill(cell, root);
            cell.uiBidderThumb = UIBidderThumb.Build(root, -1, -1, "face");
            cell.uiBidderThumb.Object.Parent!.PinAt(Anchor.Left, size: new(UIBidderThumb.PortraitSize), offset: new(-10, 0)).LocalScale = new(0.72f);
            cell.nameText = root.AddText(new LocalizedText(TextTables.Auction, "result_you"), Theme.Heading with { FontSize = 20 });
            cell.nameText.PinAt(Anchor.TopLeft, size: new(180, 30), offset: new(124, -12));
            cell.profitText = root.AddEmptyText(Theme.Number with { Align = TextAlign.Right });
            cell.profitText.PinAt(Anchor.TopRight, size: new(170, 34), offset: new(-Theme.SpacingM, -10));
            cell.xpContainer = root.AddChild("experience").PinAt(Anchor.Top, size: new(110, 30), offset: new(30, -12));
            cell.experienceText = cell.xpContainer.AddEmptyText(Theme.Label with { FontSize = 18 });
            cell.experienceText.FillParent();
            cell.barFillImage = root.AddAnimatedProgressBar(Theme.Green, Theme.GreenBottom, height: 26, Width - 144);
            cell.barFillImage.PinAt(Anchor.BottomLeft, size: new(Width - 144, 26), offset: new(124, 20));
            cell.barGradientImage = cell.barFillImage.Object.GetInBranch<BoxGraphic>(withInactive: true)!.Object.Find("fill")!.Get<BoxGraphic>()!;
        });
    }
}
