namespace Vantor.UI;

partial class CatalogMilestoneItemView
{
    public const float Width = 176;

    const float Height = 248, Box = 108, BarY = 104;

    public static readonly PooledTemplate<FancyCell<CatalogMilestoneData, ContextCatalogMilestones>> Cell = new("milestone", static parent =>
    {
        var root = parent.Child("milestone");
        root.Rect!.SizeDelta = new(Width, Height);
        root.Add<TextureLayer>();
        var nextBar = Bar(root, new(1, 0), Width);
        var previousBar = Bar(root, new(0, 0), Width / 2);
        nextBar.Object.Rect!.AnchoredPosition = new(Width / 2, BarY);
        var dot = root.Child("dot").PinAt(new(0.5f, 0), new(34), new(0, BarY - 8)).AddBackground(Theme.StopAhead);
        var step = root.Text("", Theme.CardName with { Size = 16, Wraps = false });
        step.Object.PinAt(new(0.5f, 0), new(Width - 10, 26), new(0, 66));
        var reward = root.Child("reward").PinAt(new(0.5f, 1), new(Box), new(0, -8));
        var closed = reward.Picture(null, Box);
        closed.Object.FillParent();
        var open = reward.Picture(null, Box);
        open.Object.FillParent();
        open.Tint = new Colour(1, 1, 1, 0.45f);
        var amount = reward.Text("", Theme.TextOnColour(22, Theme.Ink));
        amount.Object.PinAt(new(1, 0), new(50, 30));
        var check = reward.Icon("check_circle", 44).Object.PinAt(new(1, 0), new(44), new(6, -6));
        CatalogMilestoneItemView view = null!;
        var collect = root.ActionButton(ButtonStyle.Buy, new LocalizedText(Texts.Base, "collect"), () => view.CollectReward(), Width - 30, 46);
        collect.Object.PinAt(new(0.5f, 0), new(Width - 30, 46), new(0, 10));
        return view = root.Add<CatalogMilestoneItemView>(one =>
        {
            one.stop = dot;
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

    static FillBar Bar(SceneObject parent, Vector2 corner, float width)
    {
        var bar = parent.AnimatedBar(Theme.Orange, Theme.OrangeBelow, 18, width);
        bar.Object.PinAt(corner, new(width, 18), new(0, BarY));
        return bar;
    }
}
