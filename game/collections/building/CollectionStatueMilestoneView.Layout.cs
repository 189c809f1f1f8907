namespace Vantor;

partial class CollectionStatueMilestoneView
{
    const float Size = 72;

    /// <param name="position">The centre of the milestone, measured from the panel's lower left corner.</param>
    public static CollectionStatueMilestoneView Build(SceneObject panel, StatuesLevel level, Vector2 position)
    {
        var root = panel.Child($"{level}").PinAt(Vector2.Zero, new(Size + 30, Size + 22), position - new Vector2((Size + 30) / 2, (Size + 14) / 2));
        root.Add<TextureLayer>();
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);
        var disc = root.Child("disc").PinAt(new(0.5f, 1), new(Size));
        disc.AddBackground(Theme.Disc with { Border = 3, BorderColour = Colour.White });
        var statue = disc.Picture(null, Size - 8);
        statue.Object.PinAt(new(0.5f), new(Size - 10));
        var check = disc.Icon("check_circle", 30);
        check.Object.PinAt(new(1, 0), new(30), new(4, -4));
        var networth = root.Text("", Theme.CardName with { Size = 15, Wraps = false });
        networth.Object.PinAt(new(0.5f, 0), new(Size + 30, 20), new(0, 2));
        networth.Object.Icon("net_worth", 18).Object.PinAt(new(0, 0.5f), new(18), new(3, 0));
        var hint = root.Child("hint").PinAt(new(0.5f, 1), new(230, 70), new(0, 76));
        hint.AddBackground(Theme.Tip);
        var text = hint.Text("", Theme.TextOnGlass with { Size = 15, Wraps = true });
        text.Object.FillParent(Theme.SpacingXS);
        return root.Add<CollectionStatueMilestoneView>(view =>
        {
            view.statuesLevel = level;
            view.statueRewardImage = statue;
            view.completedImage = check.Object;
            view.milestoneNwValueText = networth;
            view.milestoneTransition = root.AddScaleTransition();
            view.rewardText = text;
            view.rewardFloatingTransition = hint.AddFadeTransition();
            root.Add<Button>(button => button.Clicked.Add(view.OpenRewardFloating)).AddClickSound();
        });
    }
}
