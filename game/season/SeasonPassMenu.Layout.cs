namespace Vantor.UI;

partial class SeasonPassMenu
{
    const float TopMargin = RoomHeaderFactory.HeaderDistanceFromTop, InfoWidth = 268;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("season").FillParent();
        var window = root.AddChild("window").FillParent();
        var fade = window.AddFadeInAndOut();
        root.Add<SeasonPassMenu>(menu =>
        {
            menu.weatherBackground = SeasonWeatherBackground.Build(window);
            menu.seasonPassScrollView = SeasonPassScrollView.Build(window, TopMargin);
            menu.BuildBackButton(window);
            menu.BuildInfoPanel(window);
            menu.BuildPassButtons(window);
            menu.BuildRelicPosters(window);
        });
        return root.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            page.onEnterPage.Add(root.Get<SeasonPassMenu>()!.OnEnterPage);
            page.onExitPage.Add(root.Get<SeasonPassMenu>()!.OnExitPage);
        });
    }

    void BuildBackButton(SceneObject window)
    {
        var back = window.AddIconButton(ButtonStyle.Accent, "back", ClosePage, RoomHeaderFactory.HeaderHeight, "leave");
        back.Object.PinAt(Anchor.TopLeft, size: new(RoomHeaderFactory.HeaderHeight), offset: new(Theme.SpacingL, -TopMargin));
        back.Object.Add<BackButtonUI>(component => component.button = back);
    }

    /// <summary>Builds the panel below the back button: the season's house and name, the remaining time, and the player's progress.</summary>
    void BuildInfoPanel(SceneObject window)
    {
        var panelTop = -TopMargin - RoomHeaderFactory.HeaderHeight - Theme.SpacingS;
        var panel = window.AddChild("sign").PinAt(Anchor.TopLeft, size: new(InfoWidth, 316), offset: new(Theme.SpacingL, panelTop));
        panel.AddBackground(Theme.Pill with { CornerRadius = 22 });

        housePicture = panel.AddEmptyPicture(120);
        housePicture.PinAt(Anchor.Top, size: new(120), offset: new(0, -6));

        seasonNameText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 22, MinFontSize = 14, Wraps = true });
        seasonNameText.PinAt(Anchor.Top, size: new(InfoWidth - 2 * Theme.SpacingS, 54), offset: new(0, -126));

        endSeasonTimer = panel.AddTimer(width: 170, isOnDarkBackground: true);
        endSeasonTimer.PinAt(Anchor.Top, size: new(170, 34), offset: new(0, -184));

        BuildProgress(panel);
    }

    /// <summary>Builds the lower part of the panel: level and points side by side, and the progress bar below them.</summary>
    void BuildProgress(SceneObject panel)
    {
        level = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Align = TextAlign.Left });
        level.PinAt(Anchor.BottomLeft, size: new(130, 22), offset: new(Theme.SpacingM, 56));

        // the points stand to the left of their icon
        pointsText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        pointsText.PinAt(Anchor.BottomRight, size: new(90, 22), offset: new(-Theme.SpacingM - 28, 56));
        panel.AddIcon("seasonpoints").PinAt(Anchor.BottomRight, size: new(26), offset: new(-Theme.SpacingS, 54));

        var barWidth = InfoWidth - 2 * Theme.SpacingM;
        seasonPassBarCurrentLevel = panel.AddProgressBarWithText(Theme.Orange, Theme.OrangeBottom, height: 28, barWidth);
        seasonPassBarCurrentLevel.PinAt(Anchor.Bottom, size: new(barWidth, 28), offset: new(0, Theme.SpacingM));
    }

    /// <summary>Builds the buttons in the lower left corner. A label covers the one that sells the pass when the player owns it.</summary>
    void BuildPassButtons(SceneObject window)
    {
        const float passHeight = 66;

        // this button stands above the one for the pass
        window.AddActionButton(ButtonStyle.Navigation, CurrentSeason.GetSeasonText("season_tasks"), GoToSeasonTasks, name: "season tasks")
            .PinAt(Anchor.BottomLeft, size: new(InfoWidth, 58), offset: new(Theme.SpacingL, Theme.SpacingL + passHeight + Theme.SpacingS));

        var passArea = window.AddChild("pass").PinAt(Anchor.BottomLeft, size: new(InfoWidth, passHeight), offset: new(Theme.SpacingL, Theme.SpacingL));
        var buyButton = passArea.AddActionButton(ButtonStyle.Accent, CurrentSeason.GetSeasonText("season_open_golden_rooms"), OnBuyPremium, name: "buy pass");
        premiumButton = buyButton.Object.FillParent();

        ownedPassLabel = passArea.AddChild("has pass").FillParent();
        ownedPassLabel.AddBackground(Theme.Pill with { CornerRadius = 18 });
        ownedPassLabel.AddIcon("check_circle").PinAt(Anchor.Left, size: new(36), offset: new(Theme.SpacingS, 0));
        var text = ownedPassLabel.AddText(CurrentSeason.GetSeasonText("season_has_pass"), Theme.TextOnGlass with { FontSize = 16, Align = TextAlign.Left });
        text.FillParent();
        text.Rect.OffsetMin = new(56, 0);
        text.Rect.OffsetMax = new(-Theme.SpacingS, 0);
    }

    /// <summary>Builds a column for three posters along the right edge.</summary>
    void BuildRelicPosters(SceneObject window)
    {
        var columnHeight = 3 * RelicItemView.PosterHeight + 2 * Theme.SpacingM;
        var column = window.AddColumn(spacing: Theme.SpacingM, name: "relics")
            .PinAt(Anchor.TopRight, size: new(RelicItemView.PosterWidth, columnHeight), offset: new(-48, -TopMargin - Theme.SpacingXS));
        relicPosters = SeasonPassRelicItemsView.Build(column);
    }
}
