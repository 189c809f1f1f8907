namespace Vantor.UI;

partial class DumpsterBuildingMenu
{
    const float Foot = 24, PriceWidth = 250;

    public static DumpsterBuildingMenu Build(SceneObject canvas, YardRoom room)
    {
        var home = canvas.Child("dumpster").Filling();
        return home.Add<DumpsterBuildingMenu>(menu =>
        {
            var page = home.Child("page").Filling();
            menu.room = room;
            menu.dumpsters = [.. room.bins.Select(bin => DumpsterUIEntry.Build(page, bin))];
            menu.BuildHead(page, new(Texts.Buildings, "dumpster_building_name"));
            menu.FillPrices(page);

            var waiting = Sign(page, "tomorrow", 470);
            waiting.Text(new LocalizedText(DumpsterFeature.Texts, "fresh_trash"), Theme.OnGlass).Object.Pinned(new(0, 0.5f), new(300, 36), new(Theme.Room, 0));
            menu.newDay = home.Add<TimerUI>();
            menu.txtNextAvailable = waiting.Timer(130, onGlass: true, hasRing: false);
            menu.txtNextAvailable.stopOnDisable = false;
            menu.txtNextAvailable.Object.Pinned(new(1, 0.5f), new(130, 36), new(-Theme.Gap, 0));
            menu.waitForNextContent = waiting.Fading();
            menu.waitForNextContent.SetState(false);

            var hint = Sign(page, "choose", 380);
            hint.Text(new LocalizedText(DumpsterFeature.Texts, "choose_bin"), Theme.OnGlass).Object.Filling(Theme.Gap);
            menu.chooseHint = hint.Popping();
            menu.chooseHint.SetState(false);
            var shown = page.Fading();
            home.Add<RoomPage>(one => one.transitions = [shown]);
        });
    }

    void FillPrices(SceneObject page)
    {
        var row = page.Row(null, Theme.Room, name: "prices").Pinned(new(0.5f, 0), new(3 * PriceWidth, Theme.ButtonHeight + 10), new(0, Foot));
        row.Get<RowGroup>()!.Alignment = new(0.5f);
        row.Get<RowGroup>()!.Stretches = false;
        scCostButton = row.CostButton("", width: PriceWidth, name: "dig for coins");
        hcCostButton = row.CostButton("", width: PriceWidth, style: Style.See, name: "dig for gems");
        adButton = row.AdButton("", AD_LOCATION, PriceWidth);
        availableContent = row.Fading();
    }

    static SceneObject Sign(SceneObject page, string name, float width)
    {
        var sign = page.Child(name).Pinned(new(0.5f, 0), new(width, 52), new(0, Foot));
        sign.Painted(Theme.Pill);
        return sign;
    }
}
