namespace Vantor.UI;

partial class SeasonPassMenu
{
    const float Below = RoomHeader.Top, SideWidth = 268;

    public static UIPage Build(SceneObject canvas)
    {
        var root = canvas.Child("season").FillParent();
        var window = root.Child("window").FillParent();
        var fade = window.Fade();
        root.Add<SeasonPassMenu>(menu =>
        {
            menu.weather = SeasonWeather.Build(window);
            menu.seasonPassScrollView = SeasonPassScrollView.Build(window, Below);
            menu.BuildHead(window);
            menu.BuildPass(window);
            menu.relics = SeasonPassRelicItemsView.Build(window.Column(null, Theme.SpacingM, name: "relics")
                .PinAt(new(1, 1), new(RelicItemView.Width, 3 * RelicItemView.Height + 2 * Theme.SpacingM), new(-48, -Below - Theme.SpacingXS)));
        });
        return root.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            page.onEnterPage.Add(root.Get<SeasonPassMenu>()!.OnEnterPage);
            page.onExitPage.Add(root.Get<SeasonPassMenu>()!.OnExitPage);
        });
    }

    void BuildHead(SceneObject window)
    {
        var back = window.IconButton(ButtonStyle.Go, "back", ClosePage, RoomHeader.Height, "leave");
        back.Object.PinAt(new(0, 1), new(RoomHeader.Height), new(Theme.SpacingL, -Below)).Add<BackButtonUI>(component => component.button = back);
        var sign = window.Child("sign").PinAt(new(0, 1), new(SideWidth, 316), new(Theme.SpacingL, -Below - RoomHeader.Height - Theme.SpacingS));
        sign.AddBackground(Theme.Pill with { Radius = 22 });
        housePicture = sign.Picture(null, 120);
        housePicture.Object.PinAt(new(0.5f, 1), new(120), new(0, -6));
        seasonName = sign.Text("", Theme.TextOnGlass with { Size = 22, MinSize = 14, Wraps = true });
        seasonName.Object.PinAt(new(0.5f, 1), new(SideWidth - 2 * Theme.SpacingS, 54), new(0, -126));
        endSeasonTimer = sign.Timer(170, isOnDarkBackground: true);
        endSeasonTimer.Object.PinAt(new(0.5f, 1), new(170, 34), new(0, -184));
        level = sign.Text("", Theme.TextOnGlass with { Size = 15, Align = TextAlign.Left });
        level.Object.PinAt(new(0, 0), new(130, 22), new(Theme.SpacingM, 56));
        points = sign.Text("", Theme.TextOnGlass with { Size = 17, Align = TextAlign.Right });
        points.Object.PinAt(new(1, 0), new(90, 22), new(-Theme.SpacingM - 28, 56));
        sign.Icon("seasonpoints").Object.PinAt(new(1, 0), new(26), new(-Theme.SpacingS, 54));
        seasonPassBarCurrentLevel = sign.ValueBar(Theme.Orange, Theme.OrangeBelow, 28, SideWidth - 2 * Theme.SpacingM);
        seasonPassBarCurrentLevel.Object.PinAt(new(0.5f, 0), new(SideWidth - 2 * Theme.SpacingM, 28), new(0, Theme.SpacingM));
    }

    void BuildPass(SceneObject window)
    {
        window.ActionButton(ButtonStyle.See, CurrentSeason.Text("season_tasks"), GoToSeasonTasks, name: "season tasks").Object
            .PinAt(new(0, 0), new(SideWidth, 58), new(Theme.SpacingL, Theme.SpacingL + 66 + Theme.SpacingS));
        var corner = window.Child("pass").PinAt(new(0, 0), new(SideWidth, 66), new(Theme.SpacingL, Theme.SpacingL));
        premiumButton = corner.ActionButton(ButtonStyle.Go, CurrentSeason.Text("season_open_golden_rooms"), OnBuyPremium, name: "buy pass").Object.FillParent();
        hasPremium = corner.Child("has pass").FillParent();
        hasPremium.AddBackground(Theme.Pill with { Radius = 18 });
        hasPremium.Icon("check_circle").Object.PinAt(new(0, 0.5f), new(36), new(Theme.SpacingS, 0));
        var text = hasPremium.Text(CurrentSeason.Text("season_has_pass"), Theme.TextOnGlass with { Size = 16, Align = TextAlign.Left });
        text.Object.FillParent();
        text.Rect.OffsetMin = new(56, 0);
        text.Rect.OffsetMax = new(-Theme.SpacingS, 0);
    }
}
