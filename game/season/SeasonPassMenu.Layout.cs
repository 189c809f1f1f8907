namespace Vantor.UI;

partial class SeasonPassMenu
{
    const float Below = RoomHead.Top, SideWidth = 268;

    public static UIPage Build(SceneObject canvas)
    {
        var home = canvas.Child("season").Filling();
        var window = home.Child("window").Filling();
        var fade = window.Fade();
        home.Add<SeasonPassMenu>(menu =>
        {
            menu.weather = SeasonWeather.Build(window);
            menu.seasonPassScrollView = SeasonPassScrollView.Build(window, Below);
            menu.BuildHead(window);
            menu.BuildPass(window);
            menu.relics = SeasonPassRelicItemsView.Build(window.Column(null, Theme.Room, name: "relics").Pinned(new(1, 1), new(RelicItemView.Width, 3 * RelicItemView.Height + 2 * Theme.Room), new(-48, -Below - Theme.Gap)));
        });
        return home.Add<UIPage>(page =>
        {
            page.transitions = [fade];
            page.onEnterPage.Add(home.Get<SeasonPassMenu>()!.OnEnterPage);
            page.onExitPage.Add(home.Get<SeasonPassMenu>()!.OnExitPage);
        });
    }

    void BuildHead(SceneObject window)
    {
        var back = window.IconButton(Style.Go, "back", ClosePage, RoomHead.Height, "leave");
        back.Object.Pinned(new(0, 1), new(RoomHead.Height), new(Theme.Wide, -Below)).Add<BackButtonUI>(one => one.button = back);
        var sign = window.Child("sign").Pinned(new(0, 1), new(SideWidth, 316), new(Theme.Wide, -Below - RoomHead.Height - Theme.Space));
        sign.Painted(Theme.Pill with { Radius = 22 });
        front = sign.Picture(null, 120);
        front.Object.Pinned(new(0.5f, 1), new(120), new(0, -6));
        seasonName = sign.Text("", Theme.OnGlass with { Size = 22, MinSize = 14, Wraps = true });
        seasonName.Object.Pinned(new(0.5f, 1), new(SideWidth - 2 * Theme.Space, 54), new(0, -126));
        endSeasonTimer = sign.Timer(170, onGlass: true);
        endSeasonTimer.Object.Pinned(new(0.5f, 1), new(170, 34), new(0, -184));
        level = sign.Text("", Theme.OnGlass with { Size = 15, Align = TextAlign.Left });
        level.Object.Pinned(new(0, 0), new(130, 22), new(Theme.Room, 56));
        points = sign.Text("", Theme.OnGlass with { Size = 17, Align = TextAlign.Right });
        points.Object.Pinned(new(1, 0), new(90, 22), new(-Theme.Room - 28, 56));
        sign.Icon("seasonpoints").Object.Pinned(new(1, 0), new(26), new(-Theme.Space, 54));
        seasonPassBarCurrentLevel = sign.ValueBar(Theme.Orange, Theme.OrangeBelow, 28, SideWidth - 2 * Theme.Room);
        seasonPassBarCurrentLevel.Object.Pinned(new(0.5f, 0), new(SideWidth - 2 * Theme.Room, 28), new(0, Theme.Room));
    }

    void BuildPass(SceneObject window)
    {
        window.ActionButton(Style.See, Season.Text("season_tasks"), GoToSeasonTasks, name: "season tasks").Object.Pinned(new(0, 0), new(SideWidth, 58), new(Theme.Wide, Theme.Wide + 66 + Theme.Space));
        var place = window.Child("pass").Pinned(new(0, 0), new(SideWidth, 66), new(Theme.Wide, Theme.Wide));
        premiumButton = place.ActionButton(Style.Go, Season.Text("season_open_golden_rooms"), OnBuyPremium, name: "buy pass").Object.Filling();
        hasPremium = place.Child("has pass").Filling();
        hasPremium.Painted(Theme.Pill with { Radius = 18 });
        hasPremium.Icon("check_circle").Object.Pinned(new(0, 0.5f), new(36), new(Theme.Space, 0));
        var text = hasPremium.Text(Season.Text("season_has_pass"), Theme.OnGlass with { Size = 16, Align = TextAlign.Left });
        text.Object.Filling();
        text.Rect.OffsetMin = new(56, 0);
        text.Rect.OffsetMax = new(-Theme.Space, 0);
    }
}
