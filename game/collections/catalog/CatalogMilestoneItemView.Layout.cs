namespace Vantor.UI;

partial class CatalogMilestoneItemView
{
    public const float CellWidth = 176;

    const float CellHeight = 248, BoxSize = 108, BarPositionY = 104;

    public static readonly PooledTemplate<ReusableCell<CatalogMilestoneData, ContextCatalogMilestones>> CellTemplate = new("milestone", static parent =>
    {
        var root = parent.AddChild("milestone");
        root.Rect!.SizeDelta = new(CellWidth, CellHeight);
        root.Add<CachedUiLayer>();
        var nextBar = AddBar(root, new(1, 0), CellWidth);
        var previousBar = AddBar(root, new(0, 0), CellWidth / 2);
        nextBar.Object.Rect!.AnchoredPosition = new(CellWidth / 2, BarPositionY);
        var dot = root.AddChild("dot").PinAt(Anchor.Bottom, size: new(34), offset: new(0, BarPositionY - 8)).AddBackground(Theme.UpcomingStop);
        var step = root.AddEmptyText(Theme.CardName with { FontSize = 16, Wraps = false });
        step.PinAt(Anchor.Bottom, size: new(CellWidth - 10, 26), offset: new(0, 66));
        var reward = root.AddChild("reward").PinAt(Anchor.Top, size: new(BoxSize), offset: new(0, -8));
        var closed = reward.AddEmptyPicture(BoxSize);
        closed.FillParent();
        var open = reward.AddEmptyPicture(BoxSize);
        open.FillParent();
        open.Tint = new Colour(1, 1, 1, 0.45f);
        var amount = reward.AddEmptyText(Theme.CreateTextOnColour(22, Theme.DarkBrown));
        amount.PinAt(Anchor.BottomRight, size: new(50, 30));
        var check = reward.AddIcon("check_circle", 44).Object.PinAt(Anchor.BottomRight, size: new(44), offset: new(6, -6));
        CatalogMilestoneItemView view = null!;
        var collect = root.AddActionButton(ButtonStyle.Primary,
            new LocalizedText(TextTables.Common, "collect"), () => view.CollectReward(), CellWidth - 30, 46);
        collect.PinAt(Anchor.Bottom, size: new(CellWidth - 30, 46), offset: new(0, 10));
        return view = root.Add<CatalogMilestoneItemView>(one =>
        {
            one.milestoneDot = dot;
            one.stepAmount = step;
            one.rewardValue = amount;
            one.rewardObj = reward;
            one.checkImage = check;
            one.collectButton = collect.Object;
            one.collectedRewardImage = open;
            one.toCollectRewardImage = closed;
            one.nextStatusBar = nextBar;
            one.beforeStatusBar = previousBar;
        });
    });

    static FillBar AddBar(SceneObject parent, Vector2 corner, float width)
    {
        var bar = parent.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: 18, width);
        bar.PinAt(corner, size: new(width, 18), offset: new(0, BarPositionY));
        return bar;
    }
}
