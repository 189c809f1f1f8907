namespace Vantor.UI;

partial class DumpsterBuildingMenu
{
    const float Foot = 24, PriceWidth = 250;

    public static DumpsterBuildingMenu Build(SceneObject canvas, DumpsterRoom room)
    {
        var root = canvas.Child("dumpster").FillParent();
        return root.Add<DumpsterBuildingMenu>(menu =>
        {
            var page = root.Child("page").FillParent();
            menu.room = room;
            menu.dumpsters = [.. room.bins.Select(bin => DumpsterUIEntry.Build(page, bin))];
            menu.BuildHeader(page, new(Texts.Buildings, "dumpster_building_name"));
            menu.BuildPriceButtons(page);

            var waiting = Sign(page, "tomorrow", 470);
            waiting.Text(new LocalizedText(DumpsterFeature.Texts, "fresh_trash"), Theme.TextOnGlass).Object
                .PinAt(new(0, 0.5f), new(300, 36), new(Theme.SpacingM, 0));
            menu.newDayTimer = root.Add<TimerUI>();
            menu.txtNextAvailable = waiting.Timer(130, isOnDarkBackground: true, hasRing: false);
            menu.txtNextAvailable.stopOnDisable = false;
            menu.txtNextAvailable.Object.PinAt(new(1, 0.5f), new(130, 36), new(-Theme.SpacingXS, 0));
            menu.waitForNextContent = waiting.AddFadeTransition();
            menu.waitForNextContent.SetState(false);

            var hint = Sign(page, "choose", 380);
            hint.Text(new LocalizedText(DumpsterFeature.Texts, "choose_bin"), Theme.TextOnGlass).Object.FillParent(Theme.SpacingXS);
            menu.chooseHint = hint.AddScaleTransition();
            menu.chooseHint.SetState(false);
            var shown = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [shown]);
        });
    }

    void BuildPriceButtons(SceneObject page)
    {
        var row = page.Row(null, Theme.SpacingM, name: "prices").PinAt(new(0.5f, 0), new(3 * PriceWidth, Theme.ButtonHeight + 10), new(0, Foot));
        row.Get<RowLayout>()!.Alignment = new(0.5f);
        row.Get<RowLayout>()!.StretchesChildren = false;
        scCostButton = row.CostButton("", width: PriceWidth, name: "dig for coins");
        hcCostButton = row.CostButton("", width: PriceWidth, style: ButtonStyle.See, name: "dig for gems");
        adButton = row.AdButton("", AD_LOCATION, PriceWidth);
        availableContent = row.AddFadeTransition();
    }

    static SceneObject Sign(SceneObject page, string name, float width)
    {
        var sign = page.Child(name).PinAt(new(0.5f, 0), new(width, 52), new(0, Foot));
        sign.AddBackground(Theme.Pill);
        return sign;
    }
}
