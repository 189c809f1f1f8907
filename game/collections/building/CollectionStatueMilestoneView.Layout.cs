namespace Vantor;

partial class CollectionStatueMilestoneView
{
    const float StatueSize = 72, Width = StatueSize + 30, Height = StatueSize + 22;

    /// <param name="centre">The centre of the milestone, measured from the panel's lower left corner.</param>
    public static CollectionStatueMilestoneView Build(SceneObject panel, StatuesLevel level, Vector2 centre)
    {
        var size = new Vector2(Width, Height);
        var root = panel.AddChild($"{level}").PinAt(Anchor.BottomLeft, size, offset: centre - size / 2);
        root.Add<CachedUiLayer>();

        // lets the player tap anywhere on the milestone
        root.Add<BoxGraphic>(static shape => shape.Style = Theme.Transparent);

        return root.Add<CollectionStatueMilestoneView>(view =>
        {
            view.statuesLevel = level;
            view.BuildStatue(root);
            var hint = view.BuildHint(root);
            view.milestoneTransition = root.AddScaleTransition();

            // a tap shows the hint
            view.rewardFloatingTransition = hint.AddFadeTransition();
            root.Add<Button>(button => button.Clicked.Add(view.OpenRewardFloating)).AddClickSound();
        });
    }

    /// <summary>Builds the picture of the statue with a check mark, and below it the statue's net worth.</summary>
    void BuildStatue(SceneObject root)
    {
        var disc = root.AddChild("disc").PinAt(Anchor.Top, size: new(StatueSize));
        disc.AddBackground(Theme.Disc with { BorderWidth = 3, BorderColour = Colour.White });

        // a little smaller than the disc
        const float pictureSize = StatueSize - 10;
        statueRewardImage = disc.AddEmptyPicture(pictureSize);
        statueRewardImage.PinAt(Anchor.Centre, size: new(pictureSize));
        completedImage = disc.AddIcon("check_circle", 30).Object.PinAt(Anchor.BottomRight, size: new(30), offset: new(4, -4));

        milestoneNwValueText = root.AddEmptyText(Theme.CardName with { FontSize = 15, Wraps = false });
        milestoneNwValueText.PinAt(Anchor.Bottom, size: new(Width, 20), offset: new(0, 2));
        milestoneNwValueText.Object.AddIcon("net_worth", 18).PinAt(Anchor.Left, size: new(18), offset: new(3, 0));
    }

    /// <summary>Builds the text that appears above the milestone when the player taps it.</summary>
    SceneObject BuildHint(SceneObject root)
    {
        var hint = root.AddChild("hint").PinAt(Anchor.Top, size: new(230, 70), offset: new(0, 76));
        hint.AddBackground(Theme.Tooltip);
        rewardText = hint.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Wraps = true });
        rewardText.FillParent(Theme.SpacingXS);
        return hint;
    }
}
