namespace Vantor.UI;

partial class CollectionRewardsView
{
    const float PopupWidth = 660, PanelOffset = -28;

    RewardsGridView rewardsGrid = null!;

    public static CollectionRewardsView Build(SceneObject parent)
    {
        var root = parent.AddChild("reward of a collection").FillParent();
        return root.Add<CollectionRewardsView>(view =>
        {
            // the title names the new statue, and is set when the view is filled
            var dialog = root.AddDialogWithUntranslatedTitle(title: "", view.BuildPanel, PopupWidth);
            view.SetDialog(dialog);

            // moves the panel down, so that the top bar stays visible when the rewards fly to it
            view.panel = root.Find("panel")!;
            view.panel.Rect!.AnchoredPosition = new(0, PanelOffset);
            view.statueUnlockedText = CityPanelFactory.GetPanelTitleLabel(root);
            CentreTitle(view.statueUnlockedText);

            var boxes = root.AddChild("boxes").FillParent();
            boxes.AddBackground(Theme.NightBackground);
            view.BuildBoxes(boxes);
        });
    }

    /// <summary>Sets the dialog that this class and its base class show and hide. Each of the two classes has its own field for it.</summary>
    void SetDialog(GroupTransition dialog)
    {
        collectRewardGroup = dialog;
        rewardViewTransition = dialog;
    }

    /// <summary>Centres the title over the whole panel. This panel has no close button that needs room beside the title.</summary>
    static void CentreTitle(Text title)
    {
        title.Style = title.Style with { Align = TextAlign.Centre };

        // the same margin as at the left side
        title.Rect.OffsetMax = new(-30, 0);
    }

    void BuildPanel(SceneObject body)
    {
        BuildStatueAndReward(body.AddChild("top").SetSize(height: 214));
        networthText = body.AddEmptyText(Theme.Number with { FontSize = 28, Align = TextAlign.Centre, Colour = Theme.GreenEdge });
        BuildBar(body);
        speechText = body.AddSpeechBalloon(CharacterType.DOZAVEVI, ExpressionType.HAPPY, 84);
        BuildButtons(body.AddChild("buttons").SetSize(height: Theme.ButtonHeight));
    }

    /// <summary>Builds the statue on the left side, and on the right side the reward box, below which its content appears later.</summary>
    void BuildStatueAndReward(SceneObject parent)
    {
        Vector2 leftCentre = new(0.27f, 0.5f), rightCentre = new(0.77f, 0.5f);
        parent.AddIcon("glow", 250).PinAt(leftCentre, size: new(250));
        statueImage = parent.AddEmptyPicture(210);
        statueImage.PinAt(leftCentre, size: new(210));

        boxHolder = parent.AddChild("box").PinAt(rightCentre, size: new(190));
        boxImage = boxHolder.AddEmptyPicture(190);
        boxImage.FillParent();

        rewardsHolder = parent.AddChild("rewards").PinAt(rightCentre, size: new(300, 120), offset: new(0, -52));
        rewardsGrid = rewardsHolder.AddRewardsGrid();
        rewardsGrid.FillParent();
    }

    /// <summary>Builds two buttons in the same place. The first one opens the reward box, and the second one then takes its place.</summary>
    void BuildButtons(SceneObject parent)
    {
        openBoxButton = AddButton(parent, ButtonStyle.Accent, new(TextTables.Collection, "open_box"), OpenRewardBox);
        collectButton = AddButton(parent, ButtonStyle.Primary, new(TextTables.Common, "collect"), AcceptRewardsAndClose);
    }

    /// <summary>Adds a button that the Enter key and the back key press while it is visible.</summary>
    static ButtonUI AddButton(SceneObject parent, ButtonStyle style, LocalizedText text, Action action)
    {
        const float width = 280;
        var button = parent.AddActionButton(style, text, action, width).PressOnEnterKey();
        button.PinAt(Anchor.Centre, size: new(width, Theme.ButtonHeight));
        button.Object.Add<BackButtonUI>(back => back.button = button.button);
        return button;
    }

    void OpenRewardBox() => CollectRewards();

    void AcceptRewardsAndClose() => Close();

    /// <summary>Builds the progress bar of the statue, with a mark for each level.</summary>
    void BuildBar(SceneObject body)
    {
        const float barHeight = 18;
        var track = body.AddChild("metals").SetSize(height: 56);
        var bar = track.AddAnimatedProgressBar(Theme.Orange, Theme.OrangeBottom, height: barHeight);
        PlaceAtUpperEdge(bar.Object, barHeight);

        collectionBar = track.Add<CollectionBar>(view =>
        {
            view.starsBar = bar;
            view.barStatueLabels = [BuildLevelLabel(track, 1), BuildLevelLabel(track, 2), BuildLevelLabel(track, 3)];
        });
    }

    /// <summary>Stretches a bar over the width of its parent, and places it at the parent's upper edge.</summary>
    static void PlaceAtUpperEdge(SceneObject bar, float height)
    {
        bar.FillParent();
        bar.Rect!.AnchorMin = Anchor.TopLeft;
        bar.Rect.AnchorMax = Anchor.TopRight;
        bar.Rect.SizeDelta = new(0, height);
        bar.Rect.AnchoredPosition = new(0, -height / 2);
    }

    /// <summary>Builds the label of one statue level: its net worth, and a check mark that replaces it once the level is reached.</summary>
    /// <param name="level">1 for bronze, 2 for silver, 3 for gold. The marks of the levels divide the bar into three equal parts.</param>
    static CollectionBar.BarStatueLabel BuildLevelLabel(SceneObject track, int level)
    {
        const float checkSize = 30;
        var isAtEnd = level == 3;
        var markPosition = level / 3f;

        var check = track.AddIcon("check_circle", checkSize);
        PlaceAtMark(check.Object, mark: new(markPosition, 1), size: new(checkSize), isAtEnd, height: 6);

        var textAlign = isAtEnd ? TextAlign.Right : TextAlign.Centre;
        var text = track.AddEmptyText(Theme.CardName with { FontSize = 15, Align = textAlign, Wraps = false });
        PlaceAtMark(text.Object, mark: new(markPosition, 0), size: new(100, 22), isAtEnd, height: 4);
        return new() { text = text, check = check.Object };
    }

    /// <summary>Places the middle of an object at a mark on the bar. At the end of the bar, the object ends there, too.</summary>
    /// <param name="mark">The position of the mark, as a fraction of the size of the bar's area.</param>
    static void PlaceAtMark(SceneObject part, Vector2 mark, Vector2 size, bool isAtEnd, float height)
    {
        // without an offset, a mark at one third of the bar would be at one third of the object
        var distanceFromMiddle = (mark.X - 0.5f) * size.X;
        part.PinAt(mark, size, offset: new(isAtEnd ? 0 : distanceFromMiddle, height));
    }
}
