namespace Vantor.UI;

partial class DumpsterBuildingMenu
{
    const float BottomMargin = 24, PriceButtonWidth = 250;

    public static DumpsterBuildingMenu Build(SceneObject canvas, DumpsterRoom room)
    {
        var root = canvas.AddChild("dumpster").FillParent();
        return root.Add<DumpsterBuildingMenu>(menu =>
        {
            var page = root.AddChild("page").FillParent();
            menu.room = room;
            menu.dumpsters = [.. room.bins.Select(bin => DumpsterUIEntry.Build(page, bin))];
            menu.AddHeader(page, new(TextTables.Buildings, "dumpster_building_name"));
            menu.BuildPriceButtons(page);

            var waiting = AddSign(page, "tomorrow", 470);
            waiting.AddText(new LocalizedText(DumpsterFeature.DumpsterTextTable, "fresh_trash"), Theme.TextOnGlass)
                .PinAt(Anchor.Left, size: new(300, 36), offset: new(Theme.SpacingM, 0));
            menu.newDayTimer = root.Add<TimerUI>();
            menu.txtNextAvailable = waiting.AddTimer(width: 130, isOnDarkBackground: true, hasRing: false);
            menu.txtNextAvailable.stopOnDisable = false;
            menu.txtNextAvailable.PinAt(Anchor.Right, size: new(130, 36), offset: new(-Theme.SpacingXS, 0));
            menu.waitForNextContent = waiting.AddFadeTransition();

            var hint = AddSign(page, "choose", 380);
            hint.AddText(new LocalizedText(DumpsterFeature.DumpsterTextTable, "choose_bin"), Theme.TextOnGlass).FillParent(Theme.SpacingXS);
            menu.chooseBinHint = hint.AddScaleTransition();
            var shown = page.AddFadeTransition();
            root.Add<RoomPage>(roomPage => roomPage.transitions = [shown]);
        });
    }

    void BuildPriceButtons(SceneObject page)
    {
        var row = page.AddRow(spacing: Theme.SpacingM, name: "prices")
            .PinAt(Anchor.Bottom, size: new(3 * PriceButtonWidth, Theme.ButtonHeight + 10), offset: new(0, BottomMargin));
        row.AlignChildren(Anchor.Centre);
        scCostButton = row.AddCostButton("", width: PriceButtonWidth, name: "dig for coins");
        hcCostButton = row.AddCostButton("", width: PriceButtonWidth, style: ButtonStyle.Navigation, name: "dig for gems");
        adButton = row.AddAdButton("", AD_LOCATION, PriceButtonWidth);
        availableContent = row.AddFadeTransition();
    }

    static SceneObject AddSign(SceneObject page, string name, float width)
    {
        var sign = page.AddChild(name).PinAt(Anchor.Bottom, size: new(width, 52), offset: new(0, BottomMargin));
        sign.AddBackground(Theme.Pill);
        return sign;
    }
}
