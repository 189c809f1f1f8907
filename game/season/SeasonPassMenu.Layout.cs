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
            menu.BuildInfoPanel(window);
            menu.BuildPassButtons(window);
            menu.relicPosters = SeasonPassRelicItemsView.Build(window.AddColumn(spacing: Theme.SpacingM, name: "relics")
                .PinAt(Anchor.TopRight, new(RelicItemView.PosterWidth, 3 * RelicItemView.PosterHeight + 2 * Theme.SpacingM),
                    new(-48, -TopMargin - Theme.SpacingXS)));
        });
        return root.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            page.onEnterPage.Add(root.Get<SeasonPassMenu>()!.OnEnterPage);
            page.onExitPage.Add(root.Get<SeasonPassMenu>()!.OnExitPage);
        });
    }

    void BuildInfoPanel(SceneObject window)
    {
        var back = window.AddIconButton(ButtonStyle.Accent, "back", ClosePage, RoomHeaderFactory.HeaderHeight, "leave");
        back.Object.PinAt(Anchor.TopLeft, size: new(RoomHeaderFactory.HeaderHeight), offset: new(Theme.SpacingL, -TopMargin))
            .Add<BackButtonUI>(component => component.button = back);
        var sign = window.AddChild("sign").PinAt(Anchor.TopLeft, size: new(InfoWidth, 316),
            offset: new(Theme.SpacingL, -TopMargin - RoomHeaderFactory.HeaderHeight - Theme.SpacingS));
        sign.AddBackground(Theme.Pill with { CornerRadius = 22 });
        housePicture = sign.AddEmptyPicture(120);
        housePicture.PinAt(Anchor.Top, size: new(120), offset: new(0, -6));
        seasonNameText = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 22, MinFontSize = 14, Wraps = true });
        seasonNameText.PinAt(Anchor.Top, size: new(InfoWidth - 2 * Theme.SpacingS, 54), offset: new(0, -126));
        endSeasonTimer = sign.AddTimer(width: 170, isOnDarkBackground: true);
        endSeasonTimer.PinAt(Anchor.Top, size: new(170, 34), offset: new(0, -184));
        level = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 15, Align = TextAlign.Left });
        level.PinAt(Anchor.BottomLeft, size: new(130, 22), offset: new(Theme.SpacingM, 56));
        pointsText = sign.AddEmptyText(Theme.TextOnGlass with { FontSize = 17, Align = TextAlign.Right });
        pointsText.PinAt(Anchor.BottomRight, size: new(90, 22), offset: new(-Theme.SpacingM - 28, 56));
        sign.AddIcon("seasonpoints").PinAt(Anchor.BottomRight, size: new(26), offset: new(-Theme.SpacingS, 54));
        seasonPassBarCurrentLevel = sign.AddProgressBarWithText(Theme.Orange, Theme.OrangeBottom, height: 28, InfoWidth - 2 * Theme.SpacingM);
        seasonPassBarCurrentLevel.PinAt(Anchor.Bottom, size: new(InfoWidth - 2 * Theme.SpacingM, 28), offset: new(0, Theme.SpacingM));
    }

    void BuildPassButtons(SceneObject window)
    {
        window.AddActionButton(ButtonStyle.Navigation, CurrentSeason.GetSeasonText("season_tasks"), GoToSeasonTasks, name: "season tasks")
            .PinAt(Anchor.BottomLeft, size: new(InfoWidth, 58), offset: new(Theme.SpacingL, Theme.SpacingL + 66 + Theme.SpacingS));
        var corner = window.AddChild("pass").PinAt(Anchor.BottomLeft, size: new(InfoWidth, 66), offset: new(Theme.SpacingL, Theme.SpacingL));
        premiumButton = corner.AddActionButton(ButtonStyle.Accent,
            CurrentSeason.GetSeasonText("season_open_golden_rooms"), OnBuyPremium, name: "buy pass").Object.FillParent();
        ownedPassLabel = corner.AddChild("has pass").FillParent();
        ownedPassLabel.AddBackground(Theme.Pill with { CornerRadius = 18 });
        ownedPassLabel.AddIcon("check_circle").PinAt(Anchor.Left, size: new(36), offset: new(Theme.SpacingS, 0));
        var text = ownedPassLabel.AddText(CurrentSeason.GetSeasonText("season_has_pass"), Theme.TextOnGlass with { FontSize = 16, Align = TextAlign.Left });
        text.FillParent();
        text.Rect.OffsetMin = new(56, 0);
        text.Rect.OffsetMax = new(-Theme.SpacingS, 0);
    }
}
