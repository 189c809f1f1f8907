namespace Vantor.UI;

partial class CatalogMilestoneItemView
{
    public const float CellWidth = 176;

    const float CellHeight = 248, BoxSize = 108, BarPositionY = 104, BarHeight = 18;

    public static readonly PooledTemplate<ReusableCell<CatalogMilestoneData, ContextCatalogMilestones>> CellTemplate = new("milestone", Build);

    static CatalogMilestoneItemView Build(SceneObject parent)
    {
        var root = parent.AddChild("milestone");
        root.Rect!.SizeDelta = new(CellWidth, CellHeight);
        root.Add<CachedUiLayer>();

        return root.Add<CatalogMilestoneItemView>(view =>
        {
            view.BuildTrack(root);
            view.BuildReward(root);
            view.BuildCollectButton(root);
        });
    }

    void BuildCollectButton(SceneObject root)
    {
        const float width = CellWidth - 30, height = 46;
        var button = root.AddActionButton(ButtonStyle.Primary, new LocalizedText(TextTables.Common, "collect"), CollectReward, width, height);
        button.PinAt(Anchor.Bottom, size: new(width, height), offset: new(0, 10));
        collectButton = button.Object;
    }

    /// <summary>Builds the progress bars on both sides of the milestone, the dot between them, and below it the required number of items.</summary>
    void BuildTrack(SceneObject root)
    {
        // from the middle of this cell to the middle of the next one
        nextStatusBar = AddBar(root, Anchor.BottomRight, width: CellWidth);
        nextStatusBar.Object.Rect!.AnchoredPosition = new(CellWidth / 2, BarPositionY);

        // from the left edge to the middle of this cell
        beforeStatusBar = AddBar(root, Anchor.BottomLeft, width: CellWidth / 2);

        // the dot is higher than the bars, and has the same centre
        const float dotSize = 34, dotPositionY = BarPositionY - (dotSize - BarHeight) / 2;
        milestoneDot = root.AddChild("dot").PinAt(Anchor.Bottom, size: new(dotSize), offset: new(0, dotPositionY)).AddBackground(Theme.GreySign);
        stepAmount = root.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        stepAmount.PinAt(Anchor.Bottom, size: new(CellWidth - 10, 26), offset: new(0, 66));
    }

    /// <summary>Builds the reward box: a closed one, an open one for a collected reward, the number of boxes, and a check mark.</summary>
    void BuildReward(SceneObject root)
    {
        rewardObj = root.AddChild("reward").PinAt(Anchor.Top, size: new(BoxSize), offset: new(0, -8));
        ClosedBox = rewardObj.AddEmptyPicture(BoxSize);
        ClosedBox.FillParent();

        // the open box is in the same place, and pale
        OpenBox = rewardObj.AddEmptyPicture(BoxSize);
        OpenBox.FillParent();
        OpenBox.Tint = Colour.White.WithAlpha(0.45f);

        rewardValue = rewardObj.AddEmptyText(Theme.CreateTextOnColour(22, Theme.DarkBrown));
        rewardValue.PinAt(Anchor.BottomRight, size: new(50, 30));
        checkImage = rewardObj.AddIcon("check_circle", 44).Object.PinAt(Anchor.BottomRight, size: new(44), offset: new(6, -6));
    }

    static FillBar AddBar(SceneObject parent, Vector2 corner, float width)
    {
        var bar = parent.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, BarHeight, width);
        bar.PinAt(corner, size: new(width, BarHeight), offset: new(0, BarPositionY));
        return bar;
    }
}
