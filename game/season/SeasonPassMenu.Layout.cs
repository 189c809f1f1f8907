namespace Vantor.UI;

partial class SeasonPassMenu
{
    const float TopMargin = RoomHeaderFactory.HeaderDistanceFromTop, InfoWidth = 268;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.AddChild("season").FillParent();
        var window = root.AddChild("window").FillParent();

        // longer than usual, because the page replaces the whole city
        var fade = window.AddFadeInAndOut(secondsPerFade: 0.35f);
        var menu = root.Add<SeasonPassMenu>(created =>
        {
            created.weatherBackground = SeasonWeatherBackground.Build(window);
            created.seasonPassScrollView = SeasonPassScrollView.Build(window);
            created.BuildBackButton(window);
            created.BuildInfoPanel(window);
            created.BuildPassButtons(window);
            created.BuildRelicPosters(window);
        });
        return root.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            page.onEnterPage.Add(menu.OnEnterPage);
            page.onExitPage.Add(menu.OnExitPage);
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
        const float panelHeight = 316, houseSize = 120, nameHeight = 54;
        const float nameTop = houseSize + 6, timerTop = nameTop + nameHeight + 4;

        var panelTop = TopMargin + RoomHeaderFactory.HeaderHeight + Theme.SpacingS;
        var panel = window.AddChild("sign").PinAt(Anchor.TopLeft, size: new(InfoWidth, panelHeight), offset: new(Theme.SpacingL, -panelTop));
        panel.AddBackground(Theme.Pill with { CornerRadius = 22 });

        housePicture = panel.AddEmptyPicture(houseSize);
        housePicture.PinAt(Anchor.Top, size: new(houseSize), offset: new(0, -6));

        seasonNameText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 22, MinFontSize = 14, Wraps = true });
        seasonNameText.PinAt(Anchor.Top, size: new(InfoWidth - 2 * Theme.SpacingS, nameHeight), offset: new(0, -nameTop));

        endSeasonTimer = panel.AddTimer(width: 170, isOnDarkBackground: true);
        endSeasonTimer.PinAt(Anchor.Top, size: new(170, 34), offset: new(0, -timerTop));

        BuildProgress(panel);
    }

    /// <summary>Builds the lower part of the panel: level and points side by side, and the progress bar below them.</summary>
    void BuildProgress(SceneObject panel)
    {
        const float barHeight = 28, textBottom = Theme.SpacingM + barHeight + Theme.SpacingS;
        level = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Align = TextAlign.Left });
        level.PinAt(Anchor.BottomLeft, size: new(130, 22), offset: new(Theme.SpacingM, textBottom));

        // the points stand to the left of their icon
        const float iconSize = 26, iconRight = Theme.SpacingS, pointsRight = iconRight + iconSize + 6;
        pointsText = panel.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        pointsText.PinAt(Anchor.BottomRight, size: new(90, 22), offset: new(-pointsRight, textBottom));
        panel.AddIcon("seasonpoints").PinAt(Anchor.BottomRight, size: new(iconSize), offset: new(-iconRight, textBottom - 2));

        var barWidth = InfoWidth - 2 * Theme.SpacingM;
        seasonPassBarCurrentLevel = panel.AddProgressBarWithText(Theme.Orange, Theme.OrangeBottom, barHeight, barWidth);
        seasonPassBarCurrentLevel.PinAt(Anchor.Bottom, size: new(barWidth, barHeight), offset: new(0, Theme.SpacingM));
    }

    /// <summary>
    /// Builds two buttons in the lower left corner: one leads to the season's tasks, and the one below it sells the pass. When the player owns the pass, a
    /// label covers the lower button.
    /// </summary>
    void BuildPassButtons(SceneObject window)
    {
        const float passHeight = 66, tasksButtonBottom = Theme.SpacingL + passHeight + Theme.SpacingS;
        window.AddActionButton(ButtonStyle.Navigation, CurrentSeason.GetSeasonText("season_tasks"), GoToSeasonTasks, name: "season tasks")
            .PinAt(Anchor.BottomLeft, size: new(InfoWidth, 58), offset: new(Theme.SpacingL, tasksButtonBottom));

        var passArea = window.AddChild("pass").PinAt(Anchor.BottomLeft, size: new(InfoWidth, passHeight), offset: new(Theme.SpacingL, Theme.SpacingL));
        var buyButton = passArea.AddActionButton(ButtonStyle.Accent, CurrentSeason.GetSeasonText("season_open_golden_rooms"), OnBuyPremium, name: "buy pass");
        premiumButton = buyButton.Object.FillParent();
        BuildOwnedPassLabel(passArea);
    }

    /// <summary>Builds a check mark, and to the right of it a text that says that the player owns the pass.</summary>
    void BuildOwnedPassLabel(SceneObject passArea)
    {
        const float iconSize = 36, textLeft = 56;
        ownedPassLabel = passArea.AddChild("has pass").FillParent();
        ownedPassLabel.AddBackground(Theme.Pill with { CornerRadius = 18 });
        ownedPassLabel.AddIcon("check_circle").PinAt(Anchor.Left, size: new(iconSize), offset: new(Theme.SpacingS, 0));

        var text = ownedPassLabel.AddText(CurrentSeason.GetSeasonText("season_has_pass"), Theme.TextOnGlass with { FontSize = 16, Align = TextAlign.Left });
        text.FillParent();
        text.Rect.OffsetMin = new(textLeft, 0);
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
